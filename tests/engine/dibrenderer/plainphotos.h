/*
 * Hands out one shared image of 300 by 200 for whatever picture is asked for, so tests need no
 * photo files.
 */
#pragma once

#include "engine/dibrenderer/picturesource.h"
#include "engine/image/image.h"

/// Every photo is of one colour.
class PlainPhotos : public Ov::PictureSource {
public:
    explicit PlainPhotos(const OvColour& colour) { m_image->fill(colour); }
    std::shared_ptr<const Ov::Image> getImage(const OvPicture&, bool) override { return m_image; }

private:
    std::shared_ptr<Ov::Image> m_image = std::make_shared<Ov::Image>(300, 200);
};
