// Where the photos of a page lie, and what they would lie on in new places: the user's words, or the photo
// that is the background.
#pragma once

#include <optional>
#include <vector>

#include "engine/model/document/pagearea.h"
#include "engine/values/ovrect.h"

class OvPage;
class OvPageObject;

namespace Ov {

/// The part of the rectangle that the others cover together.
double coveredShare(const OvRect& rect, const std::vector<OvRect>& others);

/// One of the user's photos, and no paper: it is there to be seen, and no other background takes its place.
bool isPhotoAsBackground(const OvPageObject& background);

/// Whether a layout on that area would cover the photo that is the page's background.
bool hidesBackground(const OvPage& layout, const OvPage& page, const PageArea& area);

/// What lies under all photos of a page, such as a mat, stays there when it is laid out; all other stickers
/// lie on top. Photos that stay in their places count where there are no others.
bool liesUnderPhotos(const OvPage& page, const OvPageObject& object);

/// What photos and places take up together; nothing without any.
std::optional<OvRect> roomOfPhotos(const OvPage& page);

/// A text with words. An empty one is waiting for them.
bool isWritten(const OvPageObject& object);
/// Where the user has written something.
std::vector<OvRect> roomsOfWords(const OvPage& page);

/// How much of a text of this page photos in these places would lie under: of the one that they hit most.
/// The user's own texts stay when a page is laid out, and can hardly be read on a photo. So of two layouts,
/// by a template or by ACE, that which leaves them free is the better one.
double shareOfWordsOnPhotos(const OvPage& page, const std::vector<OvRect>& photos);

}  // namespace Ov
