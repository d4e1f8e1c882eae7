#include "engine/export/photocheck.h"

#include "engine/core/experr.h"
#include "engine/export/pipeline.h"
#include "engine/media/photoheaderstore.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov::Export {

PageProcessor::Answer PhotoCheck::preCheck() {
    wxString unreadable;
    for (const int page : getExportOrder(m_context.document)) {
        std::set<wxString> seen;
        for (const OvPageObject& object : m_context.document.getPage(page).objects()) {
            const auto* picture = asExactly<OvPicture>(object);
            if (!picture || !picture->getImageReference().isFile()) continue;
            const wxString& path = picture->getImageReference().path;
            if (!seen.insert(path).second || Media::PhotoHeaderStore::instance().get(path).width > 0) continue;
            unreadable += "\n\n" + path + PartnerTextVariables::format("\nPage: %d", page);
        }
    }
    if (unreadable.empty()) return Answer::Continue;
    throw ExpErr(95, 1, 0,
                 PartnerTextVariables::translate("These photos are missing or can't be read:") + unreadable);
}

}  // namespace Ov::Export
