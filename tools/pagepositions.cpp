/*
 * Walks through a book's pages in order and prints each object's rectangle, name and frame as one
 * line of text.
 */
#include "pagepositions.h"

#include <fstream>

#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"

namespace {

wxString toText(const OvRect& rect) {
    constexpr double evenly = 1e-6;  // or equal books differ where a half is rounded
    // 12.2499999999 and 12.2500000001 both print as 12.3; without the shift they would be 12.2 and
    // 12.3.
    return wxString::Format("%.1f %.1f %.1f %.1f", rect.x + evenly, rect.y + evenly, rect.w + evenly,
                            rect.h + evenly);
}

}  // namespace

void writePagePositions(const wxString& path, const OvDoc& book) {
    std::ofstream file(path.utf8_string());
    for (int page = 0; page <= book.getNrPages(); ++page) {
        file << "page " << page << "\n";
        for (const OvPageObject& object : book.getPage(page).objects()) {
            const auto* picture = dynamic_cast<const OvPicture*>(&object);
            // The file name alone, so that the same photo in another folder makes no difference.
            const wxString name = picture ? picture->getImageReference().location.AfterLast('/')
                                          : object.getText() + object.getDefaultText();
            file << "  " << toText(object.getRect()) << "  " << name.BeforeFirst('\n');
            if (picture) file << "  shows " << toText(picture->getLocalRect());
            if (object.hasFrame()) file << "  framed";
            file << "\n";
        }
    }
}
