#include "app/widgets/compactcontrols.h"

#include <gtk/gtk.h>
#include <wx/window.h>

namespace Ov {

namespace {

constexpr char rules[] = R"(
    .compact combobox, .compact spinbutton { font-size: 12px; }
    .compact spinbutton, .compact spinbutton entry, .compact combobox entry { min-height: 22px; }
    .compact spinbutton entry, .compact combobox entry { min-width: 0; padding: 0 4px; }
    .compact spinbutton button, .compact combobox button { min-height: 0; min-width: 16px; padding: 0 2px; }
)";

}  // namespace

void makeControlsCompact(wxWindow& panel) {
    [[maybe_unused]] static const bool installed = [] {
        GtkCssProvider* const provider = gtk_css_provider_new();
        gtk_css_provider_load_from_data(provider, rules, -1, nullptr);
        gtk_style_context_add_provider_for_screen(gdk_screen_get_default(), GTK_STYLE_PROVIDER(provider),
                                                  GTK_STYLE_PROVIDER_PRIORITY_APPLICATION);
        g_object_unref(provider);
        return true;
    }();
    gtk_style_context_add_class(gtk_widget_get_style_context(panel.GetHandle()), "compact");
}

}  // namespace Ov
