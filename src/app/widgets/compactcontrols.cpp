/*
 * Changes the look of GTK's widgets by style sheets that hold for the whole screen. Each sheet is
 * installed when its function first needs it. Three of them match only below a widget with a
 * certain class, which the function then gives to the panel, while the rules for lists match
 * everywhere.
 */
#include "app/widgets/compactcontrols.h"

#include <gtk/gtk.h>
#include <wx/settings.h>
#include <wx/window.h>

#include "app/widgets/listplaces.h"

namespace Ov {

namespace {

constexpr char compactRules[] = R"(
    .compact combobox, .compact spinbutton { font-size: 12px; }
    .compact spinbutton, .compact spinbutton entry, .compact combobox entry { min-height: 22px; }
    .compact spinbutton entry, .compact combobox entry { min-width: 0; padding: 0 4px; }
    .compact spinbutton button, .compact combobox button { min-height: 0; min-width: 16px; padding: 0 2px; }
)";

// Opacity works on the whole widget, so it also pales a label whose own colour hides the theme's
// disabled one.
constexpr char choiceRules[] =
    ".choices radiobutton:disabled, .choices checkbutton:disabled { opacity: 0.5; }";

// Texts are measured without the room that some themes leave around them, and not while their letters grow.
constexpr char listRules[] = R"(
    combobox { -GtkComboBox-appears-as-list: 1; }
    widget > label { padding: 0; transition: none; }
)";

// Text, ground and border are set together, since a dark theme's pale letters would vanish on
// white. The parts inside a spin control have no ground of their own and let that of the whole
// control show through.
constexpr char lightRules[] = R"(
    .light entry, .light spinbutton, .light combobox button {
        color: #2e3436; caret-color: #2e3436; background: #ffffff; border-color: #cdc7c2; text-shadow: none;
    }
    .light spinbutton entry, .light spinbutton button { color: #2e3436; background: none; border-color: #cdc7c2; }
    .light entry:disabled, .light spinbutton:disabled, .light combobox button:disabled {
        color: #929595; background: #f4f5f6;
    }
    .light entry:focus, .light spinbutton:focus, .light combobox button:focus { border-color: #3584e4; }
    .light entry selection, .light spinbutton selection { color: #ffffff; background: #3584e4; }
    .light progressbar trough { background: #e1dedb; border-color: #cdc7c2; }
)";

// Needs a default screen, so it runs from the functions below and not while globals are
// initialised. The screen keeps its own reference to the provider, which is why ours can be
// dropped. The result is there only to initialise a static.
bool install(const char* rules) {
    GtkCssProvider* const provider = gtk_css_provider_new();
    gtk_css_provider_load_from_data(provider, rules, -1, nullptr);
    gtk_style_context_add_provider_for_screen(gdk_screen_get_default(), GTK_STYLE_PROVIDER(provider),
                                              GTK_STYLE_PROVIDER_PRIORITY_APPLICATION);
    g_object_unref(provider);
    return true;
}

void addClass(const wxWindow& panel, const char* name) {
    gtk_style_context_add_class(gtk_widget_get_style_context(panel.GetHandle()), name);
}

}  // namespace

void makeControlsCompact(wxWindow& panel) {
    // The static installs the rules once per program; the class is added for each panel.
    [[maybe_unused]] static const bool installed = install(compactRules);
    addClass(panel, "compact");
}

void showDisabledChoices(wxWindow& panel) {
    [[maybe_unused]] static const bool installed = install(choiceRules);
    addClass(panel, "choices");
}

void openListsBelowTheirBoxes() {
    [[maybe_unused]] static const bool installed = install(listRules);
    findListPlacesUnderWayland();
}

void keepFieldsLight(wxWindow& panel) {
    // Tested before the static, so that a call under a light desktop installs nothing and a later
    // one under a dark desktop still can.
    if (!wxSystemSettings::GetAppearance().IsDark()) return;
    [[maybe_unused]] static const bool installed = install(lightRules);
    addClass(panel, "light");
}

}  // namespace Ov
