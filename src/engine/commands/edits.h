// How a plain function of the spread becomes one step of undo: changePages(spread, turnSelection, 90, true).
// A command gets a class of its own, see snapshotcmd.h, only when it has something to remember.
#pragma once

#include <wx/string.h>

#include <functional>
#include <type_traits>

#include "engine/editing/editedspread.h"

namespace Ov {

/// A change to the pages. One that answers false has changed nothing, and is no step.
using SpreadEdit = std::function<bool(EditedSpread&)>;

/// The function with what it takes besides the spread. One without an answer always changes something.
template <class Function, class... Arguments>
SpreadEdit makeEdit(Function function, Arguments... arguments) {
    return [=](EditedSpread& spread) {
        if constexpr (std::is_void_v<std::invoke_result_t<Function, EditedSpread&, const Arguments&...>>) {
            function(spread, arguments...);
            return true;
        } else {
            return function(spread, arguments...);
        }
    };
}

/// What it may change: undo keeps no more, and what shows no more needn't follow.
enum class EditReach {
    pages,     ///< those shown and their facing ones
    pictures,  ///< the same, and the panels show pictures that come, go or get another frame or look
    book       ///< any page
};

/// Runs it and makes it a step of the history. The name is in the program's own words.
bool submitEdit(EditedSpread& spread, EditReach reach, SpreadEdit edit, const wxString& name = {});

template <class Function, class... Arguments>
bool changePages(EditedSpread& spread, Function function, Arguments... arguments) {
    return submitEdit(spread, EditReach::pages, makeEdit(function, arguments...));
}
template <class Function, class... Arguments>
bool changePictures(EditedSpread& spread, Function function, Arguments... arguments) {
    return submitEdit(spread, EditReach::pictures, makeEdit(function, arguments...));
}
/// The function is one of the document, such as &OvDoc::clearCaptions.
template <class Function, class... Arguments>
bool changeBook(EditedSpread& spread, const wxString& name, Function function, Arguments... arguments) {
    const auto edit = [=](EditedSpread& changed) {
        return std::invoke(function, changed.getDocument(), arguments...);
    };
    return submitEdit(spread, EditReach::book, makeEdit(edit), name);
}

}  // namespace Ov
