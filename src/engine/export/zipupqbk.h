#pragma once

#include <wx/filename.h>

#include "engine/export/pageprocessor.h"
#include "engine/model/document/ovdoc.h"

namespace Ov::Export {

/// Stores the project's file, as it was last saved, in the Master File: the lab can give it back from there.
class ZipUpQBK : public PageProcessor {
public:
    using PageProcessor::PageProcessor;

    Answer finish() override {
        const wxString& path = m_context.document.getFilePath();
        m_context.getArchive().addFile(path, wxFileName(path).GetFullName());
        return Answer::Continue;
    }
};

}  // namespace Ov::Export
