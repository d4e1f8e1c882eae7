#pragma once

#include <map>

#include "engine/commands/snapshotcmd.h"
#include "engine/model/page/ovpage.h"

namespace Ov {

/// A command on the pages shown. It keeps their facing pages, too: a photo over the gutter changes both.
class CanvasCmd : public SnapshotCmd {
protected:
    /// Whether it adds, removes, replaces, frames or lays out pictures, which the side panels show.
    enum class Changes { geometry, pictures };

    explicit CanvasCmd(EditedSpread& spread, Changes changes = Changes::geometry, Kind kind = Kind::runs);

    /// Another page that it will change, with the facing one; before anything has changed.
    void keepPage(int page);

    /// A page that the user has arranged needs no layout any more, and a change that leaves all as it was is
    /// none.
    bool settle() override;
    void exchangePages() override;
    NumberedPages getPagesInPlace() const override;
    NumberedPages getKeptPages() override;
    EditedParts getEditedParts() const override;

private:
    const Changes m_changes;
    std::map<int, OvPage> m_pages;
};

}  // namespace Ov
