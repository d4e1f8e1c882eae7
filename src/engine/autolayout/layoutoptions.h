#pragma once

#include <memory>
#include <optional>

class OvPage;

namespace Ov {

class ScriptVariables;
namespace Template {
class StoreBase;
}
namespace Theme {
class Doc;
}

/// How a run lays pages out: what the Layout Wizard, a start script or the book's theme asks for.
struct LayoutOptions {
    /// Where no template suits a page, ACE lays it out.
    enum class Kind { templates, ace, grid };

    /// Every page, by the script's "layoutType" and "stylePath". None for a type that doesn't exist; throws
    /// what the script throws when it names none. Window thread.
    static std::optional<LayoutOptions> fromScript(const ScriptVariables& script);
    static LayoutOptions forTheme(const Theme::Doc& theme);

    /// Other pages stay as they are.
    bool concerns(const OvPage& page) const;
    /// Whether its photos may get other places. The page of a diary's week gets the paper of the run only.
    bool arranges(const OvPage& page) const;

    bool none = false;        ///< no page is laid out
    bool allPages = false;    ///< otherwise those that need it
    bool keepsCover = false;  ///< one among the pages that is done gets the paper of the style only
    Kind kind = Kind::templates;
    bool resizeLowRes = false;
    bool randomize = false;

    /// Null: the theme's, else the installed and the saved templates. A quick book's store also gives the
    /// pages that ACE lays out its background and frame.
    std::shared_ptr<const Template::StoreBase> store = {};
    bool skipQuickPages = true;
    const Theme::Doc* theme = nullptr;
};

}  // namespace Ov
