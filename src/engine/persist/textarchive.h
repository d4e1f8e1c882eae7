#pragma once

#include "engine/persist/archivecursor.h"

namespace persist {

/// Stores objects into a text in memory: those that would be saved alike give the same text.
class TextArchive : public ArchiveCursor {
public:
    TextArchive() {
        m_writer.collect();
        startStoring();
    }
    std::u16string_view getText() const { return m_writer.getCollected(); }
};

}  // namespace persist
