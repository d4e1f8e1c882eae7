#pragma once

#include "engine/model/doctypes/filledpages.h"
#include "engine/model/doctypes/photofolderlist.h"
#include "engine/script/scriptengine.h"

class OvDoc;

namespace Ov::StartTab {

/// What a filling is going to make. The start tab tells it, and the filling keeps to it.
struct FillPlan {
    int photos = 0;      ///< the chosen ones that can be read
    int shown = 0;       ///< those that inner pages have room for; the others are left out
    int pages = 0;       ///< all inner ones
    int emptyPages = 0;  ///< those that stay blank for want of photos
    int places = 0;      ///< of a product that has its pages from the start, unless it gets more
    DocType::Sharing sharing = {};
};

/// In the order in which they come. With "fillPages" each gets a page of its own.
PhotoFolderList listPhotos(const std::vector<wxString>& folders, bool fillPages);

/// The project is as `Product::create` makes it; style and numbers are those of the script and the user's
/// preferences.
FillPlan planFilling(const OvDoc& created, const Script::Engine& engine, const PhotoFolderList& photos,
                     bool fillPages);
/// The same without a style.
FillPlan planFilling(const OvDoc& created, int photos, const DocType::Sharing& sharing);

/// The number nearest to the wish that the product can have, in whole sheets.
int limitPageCount(int wished, const DocType::Base& product);

/// Of these numbers of pages the one nearest to the wish that takes all the photos, or else the highest.
int chooseNearestPageCount(const std::vector<int32_t>& counts, int wished, int photos, const OvDoc& created);

}  // namespace Ov::StartTab
