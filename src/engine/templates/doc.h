#pragma once

#include <wx/string.h>

#include "engine/model/document/pagearea.h"
#include "engine/model/page/ovpage.h"
#include "engine/values/pageformat.h"

class wxInputStream;
namespace Ov::DocType {
class Base;
}

namespace Ov::Template {

/// What a page keeps of its content when it becomes a template.
struct SaveOptions {
    bool keepPhotos = false;
    bool keepText = false;
    bool replaceText = false;  ///< by "Type text here"; it holds over keepText
};

/// Marks the embellishments, texts and locks of a layout as its own, as the templates that the program comes
/// with have it.
void markDecoration(OvPage& layout);

/// One page layout. A plain value; any thread may use its own or read a shared one.
class Doc {
public:
    Doc() = default;
    explicit Doc(const wxString& name) : name(name) {}

    /// The target orientation may differ from the product's: the layout is reshaped then.
    void setFromPage(const OvPage& source, const wxString& filePath, const SaveOptions& options,
                     const DocType::Base& product, int orientation);
    /// A copy of the other one in this orientation; an "LS" at the start of its file's name follows.
    void assign(const Doc& other, int orientation);

    /// False, and nothing changes, when it can't be read as a template. They never throw.
    bool load(const wxString& filePath);
    bool loadFromStream(wxInputStream& stream);
    /// Writes the file that `name` is. Throws the text for the user; an older file is whole then.
    void save() const;

    void mirror();
    /// To a page of other measures.
    void moveTo(const PageArea& target);
    int countPhotoPlaces() const { return page.countPlaceholders(); }
    bool isGiftCard() const;

    /// The page's photos, and what else it keeps, in this layout, with the background fitted. Without
    /// `replaceText` a page that has written texts keeps them instead of getting the template's; those that a
    /// template has brought move to the places of this one's, or share them. Photos over both pages, or round
    /// the spine of `otherHalf`, stay, and those without a place stand beside the others.
    OvPage applyToPage(const OvPage& source, const PageArea& target, bool replaceText = true,
                       const OvPage& otherHalf = {}) const;

    /// Whether the product itself comes with it: what users save is no product's design.
    bool isDesignOf(const DocType::Base& product) const;

    wxString name;   ///< the path of its file, or the reference of its item
    int number = 1;  ///< of its page there
    OvPage page;
    PageFormat pageFormat;
    wxString docTypeName;
    PageArea area;  ///< of the page that it was drawn on
    wxString category;
    int sortOrder = 0;
    bool useForAuto = true;
    bool quickPage = false;
    bool isSaved = false;  ///< by the user

private:
    void reshape(int orientation);
};

}  // namespace Ov::Template
