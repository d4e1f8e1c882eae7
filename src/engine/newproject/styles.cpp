// Which styles a product is offered, and how the chosen one is told to the script.
#include "engine/newproject/styles.h"

#include <wx/log.h>

#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/templates/quickbook.h"

namespace Ov::StartTab {

namespace {

// Also the default for a missing "stylePath", so a script that declares nothing counts like one
// that declares this text.
const wxString noStyle = "No Style";

// Being stable, it keeps the order that the caller made within both halves. A group is judged by
// its first item, which exists because a style is never empty.
std::vector<Style> bestFitFirst(std::vector<Style> styles) {
    std::ranges::stable_partition(styles, [](const Style& style) { return style[0]->enableBestTemplateFit; });
    return styles;
}

/// By its signature alone: loading the projects of all styles would keep their tiles waiting.
bool isWhole(const Media::StreamQuickBookItem& item) {
    if (item.readBytes()) return true;
    wxLogError("%s is left out: its entry is missing or damaged", item.reference().location);
    return false;
}

// Paths ending in "Sea_LS" and "Sea_SQ" both give "Sea" and so share a group. The codes are
// removed wherever they stand in the path, not only at its end.
wxString groupKey(wxString path) {
    for (const char* code : {"_LS", "_ls", "_SQ", "_sq", "_PT", "_pt"}) path.Replace(code, "");
    return path;
}

// The first match counts: an item for both landscape and portrait gets the landscape code, and one
// for neither gets the square one.
wxString shapeCode(const Media::StreamQuickBookItem& item) {
    for (const int orientation : {PageFormat::landscape, PageFormat::portrait}) {
        if (item.hasOrientation(orientation)) return PageFormat::codeOf(orientation);
    }
    return PageFormat::codeOf(PageFormat::square);
}

}  // namespace

// isWhole reads the item's bytes, so it is asked last, only of items that fit the product and its
// shape.
std::vector<Style> listStyles(const DocType::Base& product) {
    std::vector<Style> styles;
    for (const auto& item : Media::Store::instance().getQuickBookItems()) {
        if (QuickBook::isForDocType(*item, product) &&
            item->hasOrientation(product.getPageFormat().orientation) && isWhole(*item))
            styles.push_back({item});
    }
    // Ignores case, and leaves equal labels in the order of the store.
    std::ranges::stable_sort(styles, {}, [](const Style& style) { return style[0]->label.Lower(); });
    return bestFitFirst(std::move(styles));
}

std::vector<Style> listStyleGroups(const DocType::Base& product) {
    std::map<wxString, Style> groups;
    for (const auto& item : Media::Store::instance().getQuickBookItems()) {
        // Damaged items are dropped before grouping, so a group exists only with at least one
        // whole item, and `group[0]` below is valid.
        if (isWhole(*item)) groups[groupKey(item->reference().path)].push_back(item);
    }
    std::vector<Style> styles;
    for (const auto& [key, group] : groups) {
        if (QuickBook::isForDocType(*group[0], product)) styles.push_back(group);
    }
    return bestFitFirst(std::move(styles));
}

// Outside a group the names carry no suffix, so a style must then hold a single item, or the last
// would overwrite the others. The plain "stylePath" is the one that findChosenStyle reads back.
void declareStyle(VariableList& variables, const Style& style, bool isGroup) {
    variables.setString("styleLabel", style[0]->label);
    if (isGroup) variables.setBool("onlyOneQuickbookPageFormat", style.size() == 1);
    for (const auto& item : style) {
        const auto book = QuickBook::of(*item);
        if (!book) throw Script::Exception("can't read the style %s", item->reference().location);
        const wxString shape = isGroup ? shapeCode(*item) : wxString();
        variables.setInt("maxNrPicsPerPage" + shape, book->getMaxPhotosPerPage());
        variables.setInt("minNrPicsPerPage" + shape, 1);
        variables.setInt("nrPagesPerBook" + shape, book->getPageCount());
        variables.setString("stylePath" + shape, item->reference().location);
        variables.setBool("skipAutoFill" + shape, book->skipAutoFill);
        if (isGroup) variables.setBool("quickbookPageFormat" + shape, true);
    }
}

bool hasChosenStyle(const Script::Engine& engine) {
    return engine.getString("stylePath", noStyle) != noStyle;
}

std::shared_ptr<const QuickBook> findChosenStyle(const Script::Engine& engine) {
    if (!hasChosenStyle(engine)) return nullptr;
    // Looks the book up by the location that declareStyle stored. Null comes back if the store has
    // no such item or its book can't be had.
    const auto item = Media::Store::instance().getQuickBookItem(engine.getString("stylePath"));
    return item ? QuickBook::of(*item) : nullptr;
}

}  // namespace Ov::StartTab
