#pragma once

#include <wx/string.h>

#include <map>
#include <memory>
#include <set>

#include "engine/values/textstyledef.h"

namespace Ov {

/// What a text object holds: either the name of a style of the current document or a style of its own.
class TextStyleBase {
public:
    virtual ~TextStyleBase() = default;

    /// Changes nothing: a style that the document lacks reads as an empty one. To change a document's style,
    /// take it from the sheet.
    virtual const TextStyleDef& getStyle() const = 0;
    virtual std::unique_ptr<TextStyleBase> clone() const = 0;
    virtual void serialize(persist::ArchiveCursor& archive) = 0;
    /// Renames the faces of an own style; the document's styles stay.
    virtual void replaceFace(const std::map<wxString, wxString>& newNames) = 0;
    /// Adds the face of an own style.
    virtual void collectFonts(std::set<wxString>& faces) const = 0;
    virtual bool isCustom() const { return false; }
};

}  // namespace Ov
