/*
 * Hooks into GTK's "show" signal for all widgets at once. When the widget being shown is a tooltip
 * window, it gets an empty input region, so that clicks go to the window underneath.
 */
#include "app/widgets/tooltips.h"

#include <gtk/gtk.h>

#include <string_view>

namespace Ov {

namespace {

gboolean onShow(GSignalInvocationHint*, guint, const GValue* values, gpointer) {
    auto* widget = static_cast<GtkWidget*>(g_value_get_object(values));
    if (std::string_view(G_OBJECT_TYPE_NAME(widget)) == "GtkTooltipWindow") {
        cairo_region_t* const nothing = cairo_region_create();
        gtk_widget_input_shape_combine_region(widget, nothing);
        cairo_region_destroy(nothing);
    }
    return true;  // the next one, too
}

}  // namespace

void letClicksThroughToolTips() {
    g_signal_add_emission_hook(g_signal_lookup("show", GTK_TYPE_WIDGET), 0, onShow, nullptr, nullptr);
}

}  // namespace Ov
