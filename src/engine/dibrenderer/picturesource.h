#pragma once

#include <wx/string.h>

#include <memory>

class OvPicture;

namespace Ov {

class Image;

/// Where a renderer gets the photos: the image caches fill this in, one for the canvas and one for page
/// thumbnails. The images carry the picture's colour correction and its effects, but for the opacity. Each
/// renderer has a source of its own.
class PictureSource {
public:
    virtual ~PictureSource() = default;

    /// None or an empty one: the picture isn't drawn. With `load` a picture that isn't there yet may be read,
    /// or answered with something to show until it is.
    virtual std::shared_ptr<const Image> getImage(const OvPicture& picture, bool load) = 0;

    /// What is asked for between these two is shown from then on; all else can be dropped.
    virtual void beginPass() {}
    virtual void endPass() {}
};

}  // namespace Ov
