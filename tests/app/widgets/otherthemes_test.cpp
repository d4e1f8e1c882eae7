/*
 * Draws a slider and measures a label under the usual theme, then again under one with other
 * sizes, and requires equal results. The other theme is a CSS provider for the whole screen, so it
 * reaches all windows of the program until TearDown removes it. Within a test nothing takes it
 * back, so the usual result has to come first.
 */
#include <gtk/gtk.h>
#include <wx/stattext.h>

#include "app/widgets/compactcontrols.h"
#include "app/widgets/controlswindow.h"
#include "app/widgets/switchslider.h"
#include "support/look.h"

using namespace Ov;

namespace {

/// Its own sliders are low, labels have room around them, and all of them take their time to change.
constexpr char otherTheme[] = R"(
    scale { padding: 0 }
    scale trough { margin: 3px; min-height: 1px }
    scale slider { margin: 0; min-height: 1px; min-width: 1px }
    label { padding: 3px }
    label, scale, scale * { transition: all 1s }
)";

class OtherThemes : public ControlsWindow {
protected:
    void TearDown() override {
        gtk_style_context_remove_provider_for_screen(gdk_screen_get_default(), GTK_STYLE_PROVIDER(m_theme));
        g_object_unref(m_theme);
        ControlsWindow::TearDown();
    }
    void takeOtherTheme() {
        gtk_css_provider_load_from_data(m_theme, otherTheme, -1, nullptr);
        // This priority is above that of a theme but below that of an application, so the app's
        // own rules can still win.
        gtk_style_context_add_provider_for_screen(gdk_screen_get_default(), GTK_STYLE_PROVIDER(m_theme),
                                                  GTK_STYLE_PROVIDER_PRIORITY_SETTINGS);
    }

private:
    GtkCssProvider* const m_theme = gtk_css_provider_new();
};

TEST_F(OtherThemes, HaveTheSameSliders) {
    const auto show = [this] {
        auto* slider = new SwitchSlider(m_panel, wxID_ANY, 50, 0, 100, SwitchColourId::rightPanel);
        slider->SetSize({150, slider->GetBestSize().y});
        const wxImage shown = look(*m_panel).GetSubImage(slider->GetRect());
        // Gone before the next one is made, so both are drawn at the same place.
        slider->Destroy();
        return shown;
    };
    const wxImage usual = show();
    takeOtherTheme();
    const wxImage other = show();
    // The comparison below reads as many bytes from the second image as the first one has, three
    // for each pixel.
    ASSERT_EQ(other.GetSize(), usual.GetSize());
    EXPECT_TRUE(std::equal(usual.GetData(), usual.GetData() + usual.GetWidth() * usual.GetHeight() * 3,
                           other.GetData()));
}

TEST_F(OtherThemes, GiveLabelsTheSameRoom) {
    openListsBelowTheirBoxes();  // the rules for labels come with it
    const auto measure = [this] {
        auto* label = new wxStaticText(m_panel, wxID_ANY, "Check for warnings");
        label->SetFont(label->GetFont().Bold().Scaled(2));
        repaint(*m_panel);
        return label->GetBestSize();
    };
    const wxSize usual = measure();
    takeOtherTheme();
    // The theme's padding of 3px would otherwise add 6 to the width and to the height.
    EXPECT_EQ(measure(), usual);
}

}  // namespace
