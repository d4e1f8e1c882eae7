#pragma once

#include <map>

#include "engine/export/pageprocessor.h"

namespace Ov::Export {

/// Tells the lab in "items.xml" what the pages take from each content package.
class UsedItemsProcessor : public PageProcessor {
public:
    using PageProcessor::PageProcessor;

    Answer processPage(int index, const OvPage& page) override;
    Answer finish() override;

private:
    struct PackageUsage {
        int embellishments = 0;
        int backgrounds = 0;
        int frames = 0;
    };
    std::map<wxString, PackageUsage> m_usedPackages;
};

}  // namespace Ov::Export
