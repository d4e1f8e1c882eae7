/*
 * Chooses the fallback face for texts: the branding's face, exchanged on certain Chinese systems
 * through a function that is installed at run time and shared by all instances.
 */
#include "engine/settings/appearancekeys.h"

#include <wx/intl.h>

#include <atomic>

namespace Ov {

namespace {

std::atomic<AppearanceKeys::FontSubstitution> fontSubstitution = nullptr;

bool isChineseSystem() {
    // The system's language is asked once and the answer kept until the program ends.
    static const bool isChinese = [] {
        const int language = wxLocale::GetSystemLanguage();
        return language == wxLANGUAGE_CHINESE_TAIWAN || language == wxLANGUAGE_CHINESE_HONGKONG ||
               language == wxLANGUAGE_CHINESE_SINGAPORE || language == wxLANGUAGE_CHINESE_MACAO;
    }();
    return isChinese;
}

}  // namespace

void AppearanceKeys::setFontSubstitution(FontSubstitution substitution) {
    fontSubstitution = substitution;
}

wxString AppearanceKeys::getDefaultTextStyleFont() const {
    const wxString face = brandingValue("defaultTextStyleFont", "Tahoma");
    // One read into a local makes the test and the call below use the same pointer, even if
    // another thread sets a new one in between.
    const FontSubstitution substitution = fontSubstitution;
    if (!substitution || !isChineseSystem()) return face;
    const wxString substitute = substitution(face);
    return substitute.empty() ? face : substitute;
}

}  // namespace Ov
