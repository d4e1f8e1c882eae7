#pragma once

#include "engine/commands/bookcmd.h"
#include "engine/model/objects/ovpicture.h"

namespace Ov {

/// Gives all pages and the cover one background, but those whose own is locked or one of the user's photos,
/// which may be missing. It works in the sort view, too.
class BookBackgroundsCmd : public BookCmd {
public:
    BookBackgroundsCmd(EditedSpread& spread, const OvPicture& picture)
        : BookCmd(spread, "Set background for all pages"), m_picture(picture) {}

private:
    bool run() override;

    OvPicture m_picture;
};

}  // namespace Ov
