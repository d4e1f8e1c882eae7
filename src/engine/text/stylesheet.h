#pragma once

#include <wx/string.h>

#include <map>

#include "engine/values/textstyledef.h"

namespace Ov::DocType {
class Base;
}

/// The named text styles of one document. No lock: the window thread changes it, others get copies.
class StyleSheet {
public:
    /// Products with styles of their own besides the common ones.
    enum class Product { other, weekDiary, monthCalendar, deskCalendar, recipes };
    using Styles = std::map<wxString, TextStyleDef>;

    StyleSheet() = default;
    /// The built-in styles of a product; a face that isn't installed is replaced by the default face.
    explicit StyleSheet(Product product);
    /// Defined in model/doctypes, where the products' classes are known.
    explicit StyleSheet(const Ov::DocType::Base& docType);

    /// Null when the sheet has no such style.
    const TextStyleDef* find(const wxString& id) const;
    /// For changing a style: adds an empty one when there is none. Reading and drawing use find.
    TextStyleDef& getStyle(const wxString& id) { return styles_[id]; }
    const Styles& styles() const { return styles_; }

    void serialize(persist::ArchiveCursor& archive);

    /// Where style names are looked up: the sheet of the document that is current for the calling thread.
    /// The documents fill this in; without it every name reads as an empty style.
    using CurrentSheet = StyleSheet* (*)();
    static void setCurrentSheet(CurrentSheet source);
    static StyleSheet* current();

private:
    Styles styles_;
};
