/*
 * Keeps a limited list of small pictures and dates, the last used first, and has workers read what
 * is missing. request queues a Reading per photo, a worker fills the entry in it, and onRead moves
 * that entry into the list and calls m_onArrival, after which get finds it. get itself works only
 * from memory. The queue's generation ties this together: clear begins a new one, and what was
 * read for an older one is dropped on arrival.
 */
#include "app/sort/thumbnails.h"

#include "engine/core/exceptiontext.h"
#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/dibrenderer/screenpicture.h"
#include "engine/library/thumb.h"
#include "engine/media/imageitem.h"
#include "engine/media/store.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/work/eventhandlerregistry.h"
#include "engine/work/workitemevent.h"

namespace Ov::Sort {

namespace {

constexpr int workers = 2;
constexpr size_t looksKept = 8;

}  // namespace

// It holds its own copy of the picture, so the worker doesn't depend on the list's objects, and
// carries the result back in its entry.
class Thumbnails::Reading : public WorkItem {
public:
    Reading(int generation, const OvPicture& picture, int pixels)
        : WorkItem(generation),
          entry{picture.getImageReference().location},
          m_picture(picture),
          m_side(pixels) {}

    std::unique_ptr<WorkItem> clone() const override { return std::make_unique<Reading>(*this); }
    // Each reading equals only itself. Doubles are kept out earlier, by m_requested.
    bool isSameJob(const WorkItem* other) const override { return other == this; }
    wxString getName() const override { return "SortThumbnail"; }

    int run(wxEvtHandler*) override {
        try {
            read();
        } catch (const std::exception& error) {
            // A failed reading counts as done too. Its entry arrives without a picture but is
            // found from then on, so request doesn't ask for the same photo again and again.
            wxLogMessage("No thumbnail of %s: %s", entry.location, textOf(error));
        }
        return RunDone;
    }

    Entry entry;

private:
    void read() {
        const ImageReference& photo = m_picture.getImageReference();
        const auto item = Media::Store::instance().getImageItem(photo.location);
        if (!item) return;
        // A file that is missing sorts as the oldest of all, which is no date to show.
        if (const wxDateTime date = item->getDateTaken(); date.IsValid() && date.GetTicks() != 0)
            entry.date = date;
        // Ours are half as large, so the plain one has the pixels for a screen of double scale too.
        std::optional<Image> image = getThumbImage(photo, true, 1);
        if (!image) return;
        // The page thumbnails can begin with it, unless it has lost what was transparent.
        if (photo.isFile() && !photo.extension.IsSameAs("png", false)) {
            // This comes before the steps below, which put the image on white and shrink it.
            PictureCache::instance().insert(m_picture, *image, true);
        }

        image->flattenOnColour(OvColour(255, 255, 255));
        image->scaleToFit(m_side, m_side);
        // Both versions are prepared here, so that switching the correction on or off needs no new
        // reading.
        entry.plain = entry.corrected = *image;
        correctPicture(entry.corrected, *item);
    }

    const OvPicture m_picture;
    const int m_side;
};

Thumbnails::Thumbnails(std::function<void()> onArrival) : m_onArrival(std::move(onArrival)) {
    EventHandlerRegistry::getInstance().add(this);
    Bind(EVT_WORK_ITEM, &Thumbnails::onRead, this);
}

Thumbnails::~Thumbnails() {
    // This runs before the members are destroyed, so the handler is off the registry by the time
    // the queue goes.
    EventHandlerRegistry::getInstance().remove(this);
}

std::list<Thumbnails::Entry>::iterator Thumbnails::find(const OvPicture& picture) {
    return std::ranges::find(m_entries, picture.getImageReference().location, &Entry::location);
}

void Thumbnails::request(const std::vector<const OvPicture*>& pictures) {
    std::vector<const OvPicture*> missing;
    bool anyNew = false;
    for (const OvPicture* picture : pictures) {
        if (find(*picture) != m_entries.end()) continue;
        missing.push_back(picture);
        anyNew |= !m_requested.contains(picture->getImageReference().location);
    }
    // If all that is missing is already on its way, the queue is left alone. Once a single new
    // photo is among them, the queue is emptied and everything missing is put in again, in the
    // order asked for.
    if (!anyNew) return;

    if (!m_queue) m_queue.emplace(this, "SortThumbnails", workers);
    // Unlike clear, this begins no new generation, so a reading that a worker has already started
    // is still accepted.
    m_queue->clear();
    m_requested.clear();
    for (const OvPicture* picture : missing) {
        // Two tiles with the same photo need only one reading; the second insert fails and is
        // skipped.
        if (!m_requested.insert(picture->getImageReference().location).second) continue;
        m_queue->add(std::make_unique<Reading>(m_queue->getGeneration(), *picture, side * m_scale));
    }
}

void Thumbnails::onRead(WorkItemEvent& event) {
    auto& reading = static_cast<Reading&>(*event.getItem());
    if (reading.getTag() != m_queue->getGeneration()) return;
    m_requested.erase(reading.entry.location);
    // A photo may arrive twice, if it was being read when the queue was filled anew. The older
    // entry goes, so that a location stays unique. The location is needed up to here and is moved
    // away with the entry below.
    std::erase_if(m_entries, [&](const Entry& entry) { return entry.location == reading.entry.location; });
    m_entries.push_front(std::move(reading.entry));
    if (m_entries.size() > capacity) m_entries.pop_back();
    m_onArrival();
}

Thumbnails::Shown Thumbnails::get(const OvPicture& picture) {
    const auto entry = find(picture);
    if (entry == m_entries.end()) return {};
    // Splicing moves the node without copying it, and the iterator stays valid for the lines
    // below.
    m_entries.splice(m_entries.begin(), m_entries, entry);
    if (!entry->plain.isOk()) return {{}, entry->date};

    const int rotation = static_cast<int>(picture.getRotation());
    const bool corrected = picture.getAutoColourCorrection();
    // Emptied before the lookup, as the reference taken below would not survive it. With a limit
    // of 8 a ninth look still gets in, and the next call starts over.
    if (entry->looks.size() > looksKept) entry->looks.clear();
    wxBitmap& bitmap =
        entry->looks[wxString::Format("%d %d %s", rotation, corrected, picture.imageEffects.getCacheKey())];
    // The lookup adds an empty bitmap for a look that is new, which is how it is told from one
    // drawn before.
    if (!bitmap.IsOk()) {
        Image image = corrected ? entry->corrected : entry->plain;
        image.rotate(rotation);
        image.scaleToFit(side * m_scale, side * m_scale);
        image.applyEffects(picture.imageEffects);
        bitmap = image.toBitmap(true);
        // At scale 2 the bitmap has up to 100 pixels a side and still measures 50 in the window.
        bitmap.SetScaleFactor(m_scale);
    }
    return {bitmap, entry->date};
}

void Thumbnails::setScale(int scale) {
    // Entries were read for the old scale's pixels, so a real change drops them all.
    if (std::exchange(m_scale, scale) != scale) clear();
}

void Thumbnails::clear() {
    m_entries.clear();
    m_requested.clear();
    if (!m_queue) return;
    m_queue->clear();
    // Emptying the queue doesn't reach a reading in progress; the new generation makes onRead
    // reject it.
    m_queue->newGeneration();
}

}  // namespace Ov::Sort
