/*
 * Splits a location into its parts once, in the constructor. Without a known scheme the object
 * stays invalid, though location, directory and extension are set.
 */
#include "engine/media/imagereference.h"

#include "engine/media/imageitem.h"
#include "engine/media/panorama.h"
#include "engine/media/store.h"

ImageReference::ImageReference(const wxString& text) : location(text) {
    location.Replace("\\", "/");
    // AfterLast() gives the whole text when there is no dot, hence the test.
    if (location.Find('.', true) != wxNOT_FOUND) extension = location.AfterLast('.').Lower();
    directory = location.BeforeLast('/');
    while (directory.EndsWith("/")) directory.RemoveLast();

    if (location.StartsWith("file://", &path)) {
        scheme = "file";
    } else if (location.StartsWith("pkg://")) {
        scheme = "pkg";
        wxString rest = location;
        rest.Replace("pkg://", "");
        package = rest.BeforeFirst('/');
        path = rest.AfterFirst('/');
    } else {
        return;
    }
    name = path.AfterLast('/');
    baseName = name.BeforeLast('.');
    valid = true;
}

bool ImageReference::isPanoramaFor(const PageFormat& format) const {
    const auto item = Ov::Media::Store::instance().getImageItem(location);
    const auto size = item ? item->getPixelSize(Ov::Media::Resolution::print) : std::nullopt;
    return size && size->height > 0 && Ov::Media::isPanorama(double(size->width) / size->height, format);
}
