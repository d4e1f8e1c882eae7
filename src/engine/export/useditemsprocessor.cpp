/*
 * Counts over all pages how often pictures use the backgrounds, embellishments and frames of each
 * package, and writes the sums as XML at the end. The counts build up in one map while the pages
 * pass, so finish() has to come after the last page. They are uses, not different items: one
 * background on three pages counts three times.
 */
#include "engine/export/useditemsprocessor.h"

#include "engine/core/texts.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/page/ovpage.h"

namespace Ov::Export {

PageProcessor::Answer UsedItemsProcessor::processPage(int, const OvPage& page) {
    for (const OvPageObject& object : page.objects()) {
        const OvPicture* picture = asExactly<OvPicture>(object);
        if (!picture) continue;
        if (picture->isPackageImage()) {
            // Creates the entry if need be, so a package is listed even if its picture is neither
            // background nor embellishment.
            PackageUsage& usage = m_usedPackages[picture->getImageReference().package];
            if (picture->isBackground())
                ++usage.backgrounds;
            else if (picture->isEmbellishment())
                ++usage.embellishments;
        }
        // Apart from the test above, since a user's own photo can have a package's frame. One
        // picture may thus count for two packages.
        if (const FrameType frame = picture->getFrameType(); frame.style == FrameType::image)
            ++m_usedPackages[ImageReference(frame.path).package].frames;
    }
    return Answer::Continue;
}

// The map sorts by name, which keeps the order of the lines steady. Without packages the element
// is written empty.
PageProcessor::Answer UsedItemsProcessor::finish() {
    wxString text = "<items>\n";
    for (const auto& [name, usage] : m_usedPackages) {
        text += wxString::Format(
            "\t<package name=\"%s\" embellishments=\"%d\" backgrounds=\"%d\" frames=\"%d\" />\n",
            xmlEscape(name), usage.embellishments, usage.backgrounds, usage.frames);
    }
    m_context.getArchive().addText("items.xml", text + "</items>");
    return Answer::Continue;
}

}  // namespace Ov::Export
