// Making a template of a page, giving it another shape, and its file.
#include "engine/templates/doc.h"

#include <wx/file.h>
#include <wx/filename.h>
#include <wx/log.h>
#include <wx/wfstream.h>

#include "engine/core/exceptiontext.h"
#include "engine/core/textexception.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/photoplace.h"
#include "engine/persist/xmlarchive.h"
#include "engine/platform/wholefile.h"
#include "engine/settings/fixedkeys.h"
#include "engine/settings/translate.h"
#include "engine/values/rects.h"

namespace Ov::Template {

namespace {

// Written into each file; loadFromStream refuses a higher number.
constexpr int32_t fileVersion = 1;

PageArea areaOfFirstPage(const DocType::Base& product) {
    return PageArea::of(OvDoc(product.clone()), 1);
}

/// A product that doesn't come in this format borrows the measures of a photobook.
PageArea areaOfFirstPage(const wxString& typeName, const PageFormat& format) {
    try {
        const auto product = DocType::Base::docType(typeName, format, PhotoSortOrder::none);
        // The record itself isn't used. If this call or another in the block throws, the
        // photobook's measures are taken.
        product->getProductRecord();
        return areaOfFirstPage(*product);
    } catch (const std::exception&) {
        return areaOfFirstPage(
            *DocType::Base::docType("Photobook", PageFormat(format.orientation, 2), PhotoSortOrder::none));
    }
}

// Turns around the origin, with y pointing down: {10, 20, 30, 40} becomes {-60, 10, 40, 30}.
// Negative coordinates do no harm as long as the area is turned the same way.
OvRect turnedClockwise(const OvRect& rect) {
    return {-(rect.y + rect.h), rect.x, rect.h, rect.w};
}

// With the axis at 100, a rectangle from 20 to 70 goes to 130 to 180.
OvRect mirrored(const OvRect& rect, double axis) {
    return {2 * axis - (rect.x + rect.w), rect.y, rect.w, rect.h};
}

bool areAlike(double a, double b) {
    return std::abs(a - b) < 0.5;
}

/// The text that such a thin line belongs to, or null.
const OvPageObject* findTextBelow(const OvPage& page, const OvPageObject& line) {
    constexpr double near = 5;  // millimetres
    const OvRect room = roomOf(line);
    // What is higher than a millimetre is no line. The text must start less than 5 below the
    // line's top and match its left edge and width within 5.
    if (!line.isEmbellishment() || room.h > 1) return nullptr;
    for (const OvPageObject& text : page.objects()) {
        const OvRect box = roomOf(text);
        if (isExactly<OvText>(text) && std::abs(box.x - room.x) < near && std::abs(box.w - room.w) < near &&
            box.y > room.y && box.y < room.y + near)
            return &text;
    }
    return nullptr;
}

/// Texts side by side keep their reading order on either page, so they are mirrored together: the box around
/// them. So are the thin lines above them; those of equally wide columns may change places. A caption stays
/// with its photo.
OvRect mirroredTogether(const OvPage& page, const OvPageObject& object) {
    const OvPageObject* text = isExactly<OvText>(object) ? &object : findTextBelow(page, object);
    if (!text) return roomOf(object);
    const OvRect room = roomOf(*text);
    OvRect line = room;
    bool areCaptions = true;
    bool areEqual = true;
    for (const OvPageObject& other : page.objects()) {
        const OvRect box = roomOf(other);
        // A row is made of the texts whose top and height agree within half a millimetre. The text
        // itself passes too, so the box always holds it.
        if (!isExactly<OvText>(other) || !areAlike(box.y, room.y) || !areAlike(box.h, room.h)) continue;
        line = unite(line, box);
        areEqual &= areAlike(box.w, room.w);
        // One text without a photo of the same left edge and width is enough to make the row no
        // captions.
        areCaptions &= std::ranges::any_of(page.objects(), [&](const OvPageObject& photo) {
            return isPhotoOrPlace(photo) && areAlike(roomOf(photo).x, box.x) &&
                   areAlike(roomOf(photo).w, box.w);
        });
    }
    // A photo that overlaps the row's box stands between or on the texts; then each is mirrored by
    // itself.
    const bool isParted = std::ranges::any_of(page.objects(), [&](const OvPageObject& photo) {
        return isPhotoOrPlace(photo) && overlaps(roomOf(photo), line);
    });
    return areCaptions || isParted || (text != &object && areEqual) ? roomOf(object) : line;
}

// The names and their order match those in loadFromStream, so change both together. A failure is
// thrown, and save removes what was written.
void writeFile(const Doc& doc, const wxString& path) {
    const std::vector<uint8_t> key = getFixedKey(FixedKey::Template);
    persist::XmlArchive archive;
    archive.open(path, true, key.data(), static_cast<int>(key.size()));
    archive.write("version", fileVersion);
    archive.write("docType", doc.docTypeName);
    archive.writeObject("pageFormat", doc.pageFormat);
    archive.writeObject("safeRect", doc.area.safe);
    archive.writeObject("pageRect", doc.area.page);
    archive.writeObject("bleedRect", doc.area.bleed);
    archive.writeObject("page", doc.page);
    archive.close();
    // Renaming may reach the disk before the content does.
    wxFile file(path, wxFile::read_write);
    if (!file.IsOpened() || !file.Flush()) throw TextException("it can't be flushed");
}

}  // namespace

void markDecoration(OvPage& layout) {
    for (OvPageObject& object : layout.objects()) {
        if (object.lockDelete) object.setTag(templateLockTag, "1");
        // An object that has the tag keeps its value, so marking a layout twice changes nothing.
        if (object.getTagTable().find(decorationTag)) continue;
        if (object.isEmbellishment() && !object.isBackground()) object.setTag(decorationTag, "1");
        if (isExactly<OvText>(object)) object.setTag(decorationTag, "");  // no words that it came with
    }
}

void Doc::setFromPage(const OvPage& source, const wxString& filePath, const SaveOptions& options,
                      const DocType::Base& product, int orientation) {
    page.flush();
    for (const OvPageObject& original : source.objects()) {
        const bool isText = isExactly<OvText>(original);
        // Stamps, calendar parts and spanned objects never get into a template; texts do only if
        // one of the two options asks for them.
        if (original.isProductStamp() || original.isCalendarObject() || isSpanned(original) ||
            (isText && !options.replaceText && !options.keepText))
            continue;
        // Everything below changes the copy in this template, not the source page.
        OvPageObject& object = *page.getObject(page.addObject(original));
        object.needsLayout = false;
        // This wins when both text options are set.
        if (isText && options.replaceText) {
            object.setText(translate("Type text here"));
            object.setPlaceholder(true);
        }
        // Kept photos stay visible but count as places, so that others can take their room.
        if (options.keepPhotos && isPhotoOrPlace(object)) object.setPlaceholder(true);
    }
    if (!options.keepPhotos) page.replaceUserPhotosWithPlaceholders();

    name = filePath;
    docTypeName = product.getTypeName();
    pageFormat = product.getPageFormat();
    area = areaOfFirstPage(product);
    // Must come last: reshape compares with the orientation of pageFormat and converts from area,
    // which both have to describe the page as it was drawn.
    reshape(orientation);
}

bool Doc::isGiftCard() const try {
    return DocType::Base::docType(docTypeName, pageFormat, PhotoSortOrder::none)->isCard();
} catch (const std::exception&) {
    return false;  // a product of another version
}

// A saved template is no design of the product, even if it was made for it.
bool Doc::isDesignOf(const DocType::Base& product) const {
    return !isSaved && docTypeName == product.getTypeName();
}

void Doc::assign(const Doc& other, int orientation) {
    *this = other;
    reshape(orientation);
}

void Doc::reshape(int orientation) {
    if (orientation == pageFormat.orientation) return;
    pageFormat.orientation = orientation;
    // The new orientation is already in pageFormat here, so these are the measures of the turned
    // product.
    const PageArea target = areaOfFirstPage(docTypeName, pageFormat);
    const PageArea turned{turnedClockwise(area.safe), turnedClockwise(area.page),
                          turnedClockwise(area.bleed)};
    for (OvPageObject& object : page.objects()) {
        // Turned with the page, places keep their proportions; squeezed they would suit no photo.
        const bool turns = orientation == PageFormat::portrait && isPhotoOrPlace(object);
        if (turns) giveRoom(object, turnedClockwise(roomOf(object)));
        // The source area must lie in the same coordinates as the object: the turned one for a
        // turned place, the old one for all else. Mixing them would throw places off the page.
        moveToArea(object, turns ? turned : area, target);
    }
    area = target;

    wxFileName file(name);
    // Only file names with this beginning get the code of the new format in its stead; the rest of
    // the name stays.
    if (wxString rest; file.GetName().StartsWith("LS", &rest)) {
        file.SetName(pageFormat.getCode() + rest);
        name = file.GetFullPath();
    }
}

void Doc::mirror() {
    // The axis is the middle of the safe rectangle, which therefore maps onto itself and needs no
    // change below.
    const double axis = area.safe.x + area.safe.w / 2;
    std::vector<OvRect> rooms;
    for (const OvPageObject& object : page.objects()) {
        // All new rooms are found before anything moves, because mirroredTogether compares an
        // object with its neighbours where they lie now.
        const OvRect together = mirroredTogether(page, object);
        rooms.push_back(roomOf(object));
        // The object shifts as far as its row does. With the axis at 100, texts at 20 to 80 and 90
        // to 120 form a box from 20 to 120, which goes to 80; both move by 60 and keep their
        // order.
        rooms.back().x += mirrored(together, axis).x - together.x;
    }
    for (int i = 0; i < page.getObjectCount(); ++i) {
        OvPageObject& object = *page.getObject(i);
        // The lock is lifted only while canAlign is asked, and put back whatever the answer.
        const bool isLocked = std::exchange(object.lockMove, false);  // only to those who use the template
        const bool isMirrored = object.canAlign();
        object.lockMove = isLocked;
        if (!isMirrored) continue;
        giveRoom(object, rooms[i]);
        // Only the tilt off the nearest right angle is reversed: 95 degrees leave 5, so the fine
        // rotation falls by 10 and the object ends at 85. At exactly 90 nothing changes.
        const double tilt = std::remainder(object.getRotation(), 90);
        if (tilt != 0) object.setFineRotation(object.getFineRotation() - 2 * tilt);
    }
    // The margins change sides: with the safe rectangle from 20 to 200 and the page from 0 to 210,
    // the page goes to 10 to 220.
    area.page = mirrored(area.page, axis);
    area.bleed = mirrored(area.bleed, axis);
}

void Doc::moveTo(const PageArea& target) {
    moveToArea(page, area, target);
    // Only now, since the move above still needs the old area.
    area = target;
}

bool Doc::load(const wxString& filePath) {
    if (!wxFileExists(filePath)) return false;
    wxFFileInputStream stream(filePath);
    if (!stream.IsOk() || !loadFromStream(stream)) return false;
    // The name changes only after a successful read, so a failed load leaves the whole template as
    // it was.
    name = filePath;
    return true;
}

bool Doc::loadFromStream(wxInputStream& stream) try {
    const std::vector<uint8_t> key = getFixedKey(FixedKey::Template);
    persist::XmlArchive archive;
    archive.loadFromStream(stream, key.data(), static_cast<int>(key.size()));
    int32_t version = 0;
    archive.read("version", version);
    if (version > fileVersion) throw TextException("it comes from a newer version");

    // Reading goes into a copy that replaces this template at the very end; an error halfway
    // leaves it untouched. The copy's page is emptied first, so that none of the old objects
    // remain.
    Doc read = *this;
    read.page.flush();
    archive.read("docType", read.docTypeName);
    archive.readObject("pageFormat", read.pageFormat);
    archive.readObject("safeRect", read.area.safe);
    archive.readObject("pageRect", read.area.page);
    archive.readObject("bleedRect", read.area.bleed);
    archive.readObject("page", read.page);
    if (!read.area.hasSize()) throw TextException("its safe rectangle has no size");
    // Also marks the layouts whose files don't have the tags.
    markDecoration(read.page);
    *this = std::move(read);
    return true;
} catch (const std::exception& error) {
    wxLogError("The template %s can't be read: %s", name, textOf(error));
    return false;
}

void Doc::save() const {
    // Checked beforehand, because renaming another file over a read-only one can succeed.
    if (wxFileExists(name) && !wxFileName::IsFileWritable(name))
        throw TextException(translate("Can't save over '%s', the file is read-only", name));
    // The old file stays until the new one has been written, flushed and read back. Only then does
    // the renaming replace it, so a failure before that loses nothing.
    const wxString beside = name + ".saving";
    try {
        wxFileName(name).Mkdir(wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
        writeFile(*this, beside);
        // Read into a temporary template, so this one doesn't take over the name of the file
        // beside it.
        if (!Doc(name).load(beside)) throw TextException("it can't be read back");
        if (wxRename(beside, name) != 0) throw TextException("it can't be renamed");
        flushFolderOf(name);
    } catch (const std::exception& error) {
        wxLogError("The template %s can't be saved: %s", name, textOf(error));
        // After a successful renaming nothing is left beside, hence the question. The cause goes
        // to the log, while the caller gets one general message.
        if (wxFileExists(beside)) wxRemove(beside);
        throw TextException(translate("Error saving template"));
    }
}

}  // namespace Ov::Template
