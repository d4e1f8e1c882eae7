/*
 * Looks for a missing photo in folders derived from those that the user has located for other
 * photos. listPlaces puts the candidate folders in order of trust, findFile looks for the name in
 * each, and the file found is compared with the time and shape stored in the book's pictures. The
 * less a folder is tied to the photo, the more has to agree. The first file that passes is the
 * answer, so the order of the places matters.
 */
#include "engine/editing/movedphotos.h"

#include <wx/filefn.h>

#include <algorithm>
#include <filesystem>
#include <set>

#include "engine/media/photofolder.h"
#include "engine/media/photoheaderstore.h"
#include "engine/media/store.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/platform/utf8.h"

namespace Ov {

namespace {

using Media::Store;

std::optional<wxString> findFile(const wxString& folder, const wxString& name) {
    // The folder may end in a slash already: in listPlaces "/b/x/.." becomes "/b/".
    const wxString exact = "file://" + folder + (folder.EndsWith("/") ? "" : "/") + name;
    if (Store::instance().hasItem(exact)) return exact;
    // Only when the exact name isn't there. A folder that can't be listed counts as empty.
    for (const wxString& path : Media::listPhotos(folder).value_or(std::vector<wxString>())) {
        if (isSameFileName(path.AfterLast('/'), name)) return "file://" + path;
    }
    return {};
}

/// Whether one of the book's pictures has what is asked for.
template <class Condition>
bool isAnyPicture(const OvDoc& document, Condition condition) {
    for (int page = 0; page <= document.getNrPages(); ++page) {
        for (const OvPageObject& object : document.getPage(page).objects()) {
            const auto* picture = asExactly<OvPicture>(object);
            if (picture && condition(*picture)) return true;
        }
    }
    return false;
}

template <class Condition>
bool isAnyPictureOf(const OvDoc& document, const wxString& photo, Condition condition) {
    return isAnyPicture(document, [&](const OvPicture& picture) {
        return picture.getImageReference().location == photo && condition(picture);
    });
}

bool isInBook(const OvDoc& document, const wxString& photo) {
    return isAnyPictureOf(document, photo, [](const OvPicture&) { return true; });
}

/// Memory cards tell no single seconds.
bool isSameTime(const wxDateTime& a, const wxDateTime& b) {
    // Validity is tested first, because an invalid wxDateTime has no ticks to ask for. Two seconds
    // apart is still the same time, three is not.
    return a.IsValid() && b.IsValid() && std::abs(a.GetTicks() - b.GetTicks()) <= 2;
}

bool hasStoredTime(const OvDoc& document, const wxString& photo, const wxString& location) {
    const wxDateTime time = Store::instance().getImageItem(location)->getModificationTime();
    return isAnyPictureOf(document, photo,
                          [&](const OvPicture& picture) { return isSameTime(picture.getTimestamp(), time); });
}

/// Copying can give many photos one time, by which none of them can be known.
bool sharesItsTime(const OvDoc& document, const wxString& photo) {
    wxDateTime time;
    // Used only to fetch the time: the condition accepts the first picture of the photo, and the
    // search ends there. If the book has none, the time stays invalid and matches nothing, so the
    // answer is false.
    isAnyPictureOf(document, photo, [&](const OvPicture& picture) {
        time = picture.getTimestamp();
        return true;
    });
    const wxString name = photo.AfterLast('/');
    return isAnyPicture(document, [&](const OvPicture& picture) {
        return picture.getImageReference().name != name && isSameTime(picture.getTimestamp(), time);
    });
}

bool hasStoredShape(const OvDoc& document, const wxString& photo, const wxString& location) {
    const auto pixels = Store::instance().getImageItem(location)->getPixelSize(Media::Resolution::print);
    // Without a height there is no ratio to compare, so the file isn't accepted.
    if (!pixels || pixels->height <= 0) return false;
    const double shape = double(pixels->width) / pixels->height;
    constexpr double similar = 0.1;  // as far as a picture keeps its place
    return isAnyPictureOf(document, photo, [&](const OvPicture& picture) {
        // A file of 6000 x 4000 has the shape 1.5. A stored 4:3 picture has 1.33, which is 0.17
        // off and too far. For a picture that isn't upright the sides may be swapped: a file of
        // 4000 x 6000 has 0.67, and 1 / 1.5 matches it.
        const OvRect whole = picture.getStoredRect();
        const double stored = whole.w / whole.h;
        return std::abs(stored - shape) <= similar ||
               (!picture.isUpright() && std::abs(1 / stored - shape) <= similar);
    });
}

/// A folder in which the photo may lie now.
struct Place {
    wxString folder;
    bool keepsTimes = true;  ///< else its files can be known by their shape only
    // The folder was located for the very one that the photo lay in.
    bool isOwn = false;
    bool isForeign = false;  ///< only the photo's name and time speak for it
};

std::filesystem::path toPath(const wxString& folder) {
    return folder.utf8_string();
}

std::vector<Place> listPlaces(const wxString& formerFolder, const LocatedFolders& folders) {
    std::vector<Place> places;
    const auto add = [&](const Place& place) {
        // The first entry of a folder wins with its flags. So the photo's own folder isn't
        // weakened to a foreign one by the last loop, which adds all located folders.
        if (std::ranges::find(places, place.folder, &Place::folder) == places.end()) places.push_back(place);
    };
    if (const auto own = folders.find(formerFolder); own != folders.end())
        add({own->second.path, own->second.keepsTimes, true});
    for (const auto& [former, located] : folders) {
        // Applies the way between the two former folders to the new one. If "/a/2020" has gone to
        // "/b/2020", then "/a/2021" lies at "../2021" from it and is looked for in "/b/2021". The
        // way is empty where no relative path exists, as between an absolute and a relative one.
        const auto way = toPath(formerFolder).lexically_relative(toPath(former));
        if (former == formerFolder || way.empty()) continue;
        const auto along = (toPath(located.path) / way).lexically_normal();
        add({wxString::FromUTF8(along.string()), located.keepsTimes});
    }
    // Marked as keeping times even where the located folder doesn't, so that findMovedPhoto can't
    // waive the time here.
    for (const auto& [former, located] : folders) add({located.path, true, false, true});
    return places;
}

/// Whether the project has the file already, or another photo of that name that has gone to this folder.
bool isOthers(const OvDoc& document, const wxString& photo, const wxString& file,
              const LocatedFolders& folders) {
    if (isInBook(document, file)) return true;
    return std::ranges::any_of(folders, [&](const auto& folder) {
        const auto& [former, located] = folder;
        // The namesake from another former folder that went to the same place. If "/a/1.jpg" and
        // "/b/1.jpg" both belong in "/c", a file there that fits the other one is left to it. A
        // namesake that isn't in the book has no picture to fit.
        const wxString other = former + "/" + photo.AfterLast('/');
        return other != photo && located.path == wxPathOnly(ImageReference(file).path) &&
               (located.keepsTimes ? hasStoredTime : hasStoredShape)(document, other, file);
    });
}

}  // namespace

bool isReadablePhoto(const wxString& location) {
    return Media::PhotoHeaderStore::instance().get(ImageReference(location).path).width > 0;
}

bool isSameFileName(const wxString& a, const wxString& b) {
    return composeAccents(a).IsSameAs(composeAccents(b), false);
}

LocatedFolder describeFolder(const OvDoc& document, const wxString& photo, const wxString& location) {
    // The stored time is found through pictures that still have the old location. After relinking
    // none would match, and the folder would seem to have lost its times.
    return {wxPathOnly(ImageReference(location).path), hasStoredTime(document, photo, location)};
}

std::vector<wxString> listSearchedFolders(const std::vector<wxString>& photos,
                                          const LocatedFolders& folders) {
    std::set<wxString> formerFolders, searched;
    for (const wxString& photo : photos) formerFolders.insert(ImageReference(photo).directory);
    for (const wxString& former : formerFolders) {
        for (const Place& place : listPlaces(former, folders)) searched.insert(place.folder);
    }
    // Sorted by name, not in the order of the search.
    return {searched.begin(), searched.end()};
}

std::optional<wxString> findMovedPhoto(const OvDoc& document, const wxString& photo,
                                       const LocatedFolders& folders) {
    const ImageReference missing(photo);
    for (const Place& place : listPlaces(missing.directory, folders)) {
        const auto found = findFile(place.folder, missing.name);
        if (!found || (place.isForeign && sharesItsTime(document, photo))) continue;
        const bool hasItsTime = hasStoredTime(document, photo, *found);
        // In its own folder, name and time are enough, and the shape isn't asked for. If the file
        // can't be read, the stricter test below still decides.
        if (place.isOwn && hasItsTime && isReadablePhoto(*found)) return found;
        // Where times were lost, the shape stands in for them. A file that fails here doesn't end
        // the search; the next place is tried.
        if ((hasItsTime || !place.keepsTimes) && hasStoredShape(document, photo, *found) &&
            !isOthers(document, photo, *found, folders))
            return found;
    }
    return {};
}

}  // namespace Ov
