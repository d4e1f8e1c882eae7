#pragma once

#include <chrono>

#include "engine/export/pageprocessor.h"

namespace Ov {
class UserInfo;
}

namespace Ov::Export {

/// Describes the export for the lab: "meta.txt", "exportlog.txt" and "warning.txt". It stands after the steps
/// that have lines for them.
class MetadataProcessor : public PageProcessor {
public:
    /// The details may be none, and must live as long.
    MetadataProcessor(ExportContext& context, const UserInfo* customerDetails)
        : PageProcessor(context), m_customerDetails(customerDetails) {}

    Answer begin() override;
    Answer finish() override;

private:
    wxString buildMetaText() const;

    const UserInfo* const m_customerDetails;
    std::chrono::steady_clock::time_point m_start;
};

}  // namespace Ov::Export
