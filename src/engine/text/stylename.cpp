/*
 * Takes the ending " font" off a style's displayed name, in whatever case it is written.
 */
#include "engine/text/stylename.h"

#include "engine/values/textstyledef.h"

namespace Ov {

wxString shortNameOf(const TextStyleDef& style) {
    const wxString name = style.displayName();
    const wxString ending = " font";
    return name.Lower().EndsWith(ending) ? name.Left(name.length() - ending.length()) : name;
}

}  // namespace Ov
