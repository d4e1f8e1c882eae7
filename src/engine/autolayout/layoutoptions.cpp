/*
 * Turns a start script or a theme into the settings of a layout run, then answers for each page
 * whether the run touches it and whether its photos may move. The second answer builds on the
 * first, so a page that is left alone is not arranged either.
 */
#include "engine/autolayout/layoutoptions.h"

#include "engine/model/objects/ovpageobject.h"
#include "engine/model/page/ovpage.h"
#include "engine/script/scriptvariables.h"
#include "engine/templates/store.h"

namespace Ov {

std::optional<LayoutOptions> LayoutOptions::fromScript(const ScriptVariables& script) {
    LayoutOptions options;
    options.allPages = true;
    options.keepsCover = true;
    const wxString type = script.getString("layoutType");
    if (type == "Grid") {
        options.kind = Kind::grid;
    } else if (type == "ACE") {
        options.kind = Kind::ace;
        options.resizeLowRes = script.isDeclared("resizeLowRes");
        options.randomize = script.isDeclared("randomize");
    } else if (type == "Template") {
        options.resizeLowRes = true;  // nobody has chosen sizes here
    } else {
        return std::nullopt;
    }

    // This holds for all three types, so a grid can bring a store as well. With "No Style" the
    // store stays null and quick pages are still skipped.
    if (script.isDeclared("stylePath") && script.getString("stylePath") != "No Style") {
        const auto store = std::make_shared<Template::QuickBookStore>();
        store->setQuickBook(script.getString("stylePath"));
        options.store = store;
        options.skipQuickPages = false;
    }
    return options;
}

LayoutOptions LayoutOptions::forTheme(const Theme::Doc& theme) {
    LayoutOptions options;
    options.resizeLowRes = true;
    // Only the address is kept, so the theme has to outlive these options and their copies.
    options.theme = &theme;
    return options;
}

bool LayoutOptions::concerns(const OvPage& page) const {
    // `none` wins, even over `allPages`.
    return !none && (allPages || page.hasObjectNeedingLayout());
}

bool LayoutOptions::arranges(const OvPage& page) const {
    return concerns(page) && std::ranges::none_of(page.objects(), &OvPageObject::isCalendarObject);
}

}  // namespace Ov
