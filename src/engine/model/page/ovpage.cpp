/*
 * Copies, fills, empties and saves a page's list of objects and looks after the background at its
 * bottom. Conditional removals share takeOut, which sorts the objects into two lists and hands one
 * out. The mutex isn't recursive, so no function may call another that locks the same page while
 * it holds the lock; range checks, conditions and the cloning of added objects therefore come
 * first. Plain reading takes no lock, as changes come from the owner's thread alone.
 */
#include "engine/model/page/ovpage.h"

#include <wx/log.h>

#include <stdexcept>

#include "engine/media/imagereference.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/logo.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/page/pageobjectlist.h"
#include "engine/persist/textarchive.h"
#include "engine/values/rects.h"

using Ov::asExactly;
using Ov::isExactly;
using Ov::PageObjects::Logo;

namespace {

// wxLogTrace shows these messages once wxLog::AddTraceMask has been given this word.
constexpr const char* traceMask = "pages";
constexpr double smallestLogo = 6;

}  // namespace

OvPage::OvPage() {
    wxLogTrace(traceMask, "%p: OvPage::OvPage", this);
}

OvPage::OvPage(const OvPage& other) : m_objects(other.copyObjects()) {
    wxLogTrace(traceMask, "%p: OvPage::OvPage (const OvPage& %p)", this, &other);
}

// The mutex can't be moved, so the new page has one of its own. The other page's lock isn't taken:
// no thread may be copying that page meanwhile.
OvPage::OvPage(OvPage&& other) noexcept : m_objects(std::move(other.m_objects)) {}

OvPage& OvPage::operator=(const OvPage& other) {
    wxLogTrace(traceMask, "%p: OvPage = (%p)", this, &other);
    // The copy is finished, and the other page's lock released, before the move assignment takes
    // this page's lock. Two locks are thus not held at once, and if cloning throws, this page
    // keeps its objects.
    if (this != &other) *this = OvPage(other);
    return *this;
}

OvPage& OvPage::operator=(OvPage&& other) noexcept {
    const std::scoped_lock lock(m_mutex);
    // The old objects go to the other page and are deleted with it; after a copy assignment that
    // is the temporary.
    std::swap(m_objects, other.m_objects);
    return *this;
}

OvPage::~OvPage() {
    wxLogTrace(traceMask, "%p: OvPage::~OvPage", this);
}

OvPage::Owned OvPage::copyObjects() const {
    // Held while cloning, so that another thread can copy the page while its owner wants to change
    // the list.
    const std::scoped_lock lock(m_mutex);
    Owned copies;
    copies.reserve(m_objects.size());
    for (const auto& object : m_objects) copies.push_back(object->clone());
    return copies;
}

void OvPage::flush() {
    wxLogTrace(traceMask, "%p: OvPage::flush", this);
    const std::scoped_lock lock(m_mutex);
    m_objects.clear();
}

OvPageObject* OvPage::getObject(int index) {
    return const_cast<OvPageObject*>(std::as_const(*this).getObject(index));
}

const OvPageObject* OvPage::getObject(int index) const {
    if (index < 0 || index >= getObjectCount()) throw std::out_of_range("invalid vector<T> subscript");
    return m_objects[index].get();
}

// The list holds bare pointers that the page still owns; they become invalid when their objects
// are deleted.
PageObjectList OvPage::getObjects() {
    PageObjectList list;
    for (const auto& object : m_objects) list.push_back(object.get());
    return list;
}

std::unique_ptr<OvPageObject> OvPage::setObject(unsigned index, std::unique_ptr<OvPageObject> object) {
    // A negative index turns into a huge unsigned one and is refused here as well.
    if (index >= m_objects.size()) throw std::out_of_range("invalid vector<T> subscript");
    const std::scoped_lock lock(m_mutex);
    // The old object passes to the caller. Whoever ignores the answer deletes it.
    return std::exchange(m_objects[index], std::move(object));
}

bool OvPage::compare(const OvPage& other) const {
    // Compares pointers, not contents. As each object has one owner, two different pages are equal
    // here only when both are empty.
    return m_objects == other.m_objects;
}

bool OvPage::hasSameContent(const OvPage& other) const {
    // Different counts settle it without the cost of writing both pages out as text.
    if (getObjectCount() != other.getObjectCount()) return false;
    persist::TextArchive own;
    persist::TextArchive others;
    own.writeObject("page", *this);
    others.writeObject("page", other);
    return own.getText() == others.getText();
}

void OvPage::serialize(persist::ArchiveCursor& archive) {
    if (archive.loading()) {
        // Loaded objects are appended, so a page that is to hold nothing else must be empty
        // before.
        xml_serialize(archive, "pictures", std::back_inserter(m_objects));
    } else {
        xml_serialize(archive, "pictures", m_objects.begin(), m_objects.end());
    }
}

void OvPage::dump(const wxString& prefix) const {
    for (const OvPageObject& object : objects()) wxLogTrace(traceMask, "%s %s", prefix, object.dump());
}

// ---- Adding

void OvPage::insert(size_t position, std::unique_ptr<OvPageObject> object) {
    const std::scoped_lock lock(m_mutex);
    m_objects.insert(m_objects.begin() + position, std::move(object));
}

int OvPage::addObject(const OvPageObject& object) {
    wxLogTrace(traceMask, "%p: OvPage::addObject (%p)", this, &object);
    // The clone is made before insert takes the lock, so the object may be one of this very page.
    insert(m_objects.size(), object.clone());
    return getObjectCount() - 1;
}

int OvPage::insertObjectAtBottom(const OvPageObject& object) {
    return insertObject(0, object);
}

int OvPage::insertObject(int index, const OvPageObject& object) {
    // A negative index means the bottom. On a page of three objects, -1 gives 0 and 7 gives 3, the
    // new top.
    const int position = std::clamp(index, 0, getObjectCount());
    insert(position, object.clone());
    return position;
}

void OvPage::addObjectsOf(const OvPage& other) {
    // Copied first, under the other page's lock alone. So a page can even be added to itself
    // without locking its mutex twice.
    Owned copies = other.copyObjects();
    const std::scoped_lock lock(m_mutex);
    std::ranges::move(copies, std::back_inserter(m_objects));
}

// ---- Removing

void OvPage::deleteObject(int index) {
    // Called for its range check: it throws, whereas erasing past the end would be undefined.
    getObject(index);
    const std::scoped_lock lock(m_mutex);
    m_objects.erase(m_objects.begin() + index);
}

// The objects taken out and those kept each stay in their old order. The chosen ones are
// remembered by address, which holds because nothing changes the list between the question and the
// move.
OvPage::Owned OvPage::takeOut(const std::function<bool(const OvPageObject&)>& condition) {
    // Asked before the lock is taken, for others have locks of their own.
    std::set<const OvPageObject*> chosen;
    for (const OvPageObject& object : objects()) {
        if (condition(object)) chosen.insert(&object);
    }
    Owned taken;
    Owned kept;
    const std::scoped_lock lock(m_mutex);
    for (auto& object : m_objects)
        (chosen.contains(object.get()) ? taken : kept).push_back(std::move(object));
    m_objects = std::move(kept);
    return taken;
}

bool OvPage::removeIf(const std::function<bool(const OvPageObject&)>& condition) {
    // The objects are deleted here, after takeOut has released the lock.
    return !takeOut(condition).empty();
}

bool OvPage::removeObjectsOutside(const OvRect& rect) {
    return removeIf([&](const OvPageObject& object) { return !Ov::overlaps(object.getBoundsAt({}), rect); });
}

void OvPage::removeTexts() {
    removeIf(isExactly<OvText, OvPageObject>);
}

void OvPage::removeLogos() {
    removeIf(isExactly<Logo, OvPageObject>);
}

bool OvPage::removeSmallLogos() {
    return removeIf([](const OvPageObject& object) {
        const OvRect rect = object.getRect();
        // One short side is enough: 5 by 20 goes, 6 by 6 stays.
        return isExactly<Logo>(object) && (rect.w < smallestLogo || rect.h < smallestLogo);
    });
}

void OvPage::removeBackgroundAndEmbellishmentPictures() {
    removeIf([](const OvPageObject& object) {
        return isExactly<OvPicture>(object) && (object.isEmbellishment() || object.isBackground());
    });
}

void OvPage::removePicturesOfPackages(const std::set<wxString>& packages) {
    removeIf([&](const OvPageObject& object) {
        const auto* picture = asExactly<OvPicture>(object);
        // The package name counts only for a reference into a package, so other pictures stay
        // whatever that field holds.
        return picture && picture->getImageReference().isPackage() &&
               packages.contains(picture->getImageReference().package);
    });
}

// ---- The background

bool OvPage::hasBackground() const {
    return !m_objects.empty() && m_objects.front()->isBackground();
}

// Looks through the whole page, unlike hasBackground, which knows the bottom object alone.
bool OvPage::hasLockedBackground() const {
    return std::ranges::any_of(objects(), [](const OvPageObject& object) {
        return object.isBackground() && object.lockSetOrClearBackground;
    });
}

// Marks and sizes the object but leaves it at its index. Unless that is 0, hasBackground doesn't
// see it there.
void OvPage::setObjectBackground(const OvRect& rect, int index) {
    OvPageObject& object = *getObject(index);
    object.setBackground(true);
    // Cut as if it were not turned, a photo taken upright would have half of itself beside the page.
    object.fitToRect(Ov::swappedIfAcross(rect, object.getRotation()));
    // A turned picture goes on to be filled against the page's own rect, without the swapped
    // sides.
    if (object.getRotation() == 0) return;
    if (auto* picture = dynamic_cast<OvPicture*>(&object)) picture->fillRectTrimmed(rect, false);
}

// Without a current document the new background is put in at the size it came with. Span links are
// renewed only if this page is itself the document's page of that number, not a copy of it or a
// page outside the book.
void OvPage::replaceBackground(const OvPageObject& object, int page) {
    if (object.isPlaceholder()) return;
    auto background = object.clone();  // first, for the object may be the one that goes
    if (hasBackground()) deleteObject(0);
    insert(0, std::move(background));
    const auto document = Ov::currentDocument();
    if (!document) return;
    m_objects.front()->fitToRect(document->getPageRectRelative(page, true));
    // What was on the page has moved up.
    if (page <= document->getNrPages() && &document->getPage(page) == this) document->relinkSpans(page, -1);
}

wxString OvPage::removeBackground() {
    if (!hasBackground()) return {};
    const auto* picture = dynamic_cast<const OvPicture*>(m_objects.front().get());
    // Read before the deletion, which ends the picture's life. A background that is no picture
    // goes too, but answers an empty location.
    const wxString location = picture ? picture->getImageReference().location : wxString();
    deleteObject(0);
    return location;
}

void OvPage::fitBackground(const OvRect& rect) {
    if (hasBackground()) m_objects.front()->fillRect(rect);
}
