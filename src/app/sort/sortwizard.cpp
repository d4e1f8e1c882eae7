/*
 * Asks the layout questions on up to four pages of radio buttons and hands back the answers. Each
 * button writes its answer straight into the shared m_options, and getRoute derives from those
 * answers which pages follow one another, so Back, Next and the wording of the forward button
 * agree with the latest choice. run has to make the pages first, because making one also stores
 * its preselected answer and the route is read from both.
 */
#include "app/sort/sortwizard.h"

#include <wx/image.h>
#include <wx/radiobut.h>
#include <wx/sizer.h>
#include <wx/statbmp.h>
#include <wx/stattext.h>

#include "app/widgets/hastypresses.h"
#include "engine/core/messagetext.h"
#include "engine/image/brandingimage.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

using Kind = LayoutOptions::Kind;

constexpr int textWidth = 260;
constexpr int border = 5;
constexpr int indent = 18;  // of a description under its radio button

}  // namespace

class SortWizard::Page : public wxWizardPage {
public:
    // The sizer stacks its items downwards, so the order of the add calls is the order on the
    // page.
    Page(SortWizard& wizard, const char* picture)
        : wxWizardPage(&wizard, forEveryScreen(getBrandingBitmap(picture))), m_wizard(wizard) {
        SetSizer(new wxBoxSizer(wxVERTICAL));
    }

    // The neighbours are worked out at each call and not stored, as an answer can change them
    // while the page is open.
    wxWizardPage* GetPrev() const override { return getNeighbour(-1); }
    wxWizardPage* GetNext() const override { return getNeighbour(1); }

    /// The desktop's letters may make the pages higher than the pictures, whose sky then goes on upwards.
    void raisePictureTo(int height) {
        const wxSize size = m_bitmap.GetDefaultSize();
        // A picture only grows here: one that is high enough already, or that couldn't be loaded,
        // stays as it is.
        if (!m_bitmap.IsOk() || size.y >= height) return;
        const wxImage picture = m_bitmap.GetBitmap(size * getIconScale()).ConvertToImage();
        // The picture is worked on in real pixels. For a height of 400 at scale 2 there are 800
        // rows; a picture with 600 is set 200 rows down, keeping its lower edge in place, and the
        // rows above it take the colour of its top left pixel.
        const int rows = height * getIconScale();
        m_bitmap = forEveryScreen(
            wxBitmap(picture.Size({picture.GetWidth(), rows}, {0, rows - picture.GetHeight()},
                                  picture.GetRed(0, 0), picture.GetGreen(0, 0), picture.GetBlue(0, 0)),
                     wxBITMAP_SCREEN_DEPTH, getIconScale()));
    }

    const wxBitmapBundle& getPicture() const { return m_bitmap; }

    void addText(const char* text) { addWrapped(text, textWidth, wxSizerFlags().Border(wxALL, border)); }
    void addDescription(const char* text) {
        // The right edge stays that of the other texts: 5 + 260 makes 265, and so does 5 + 18 +
        // 242.
        addWrapped(text, textWidth - indent, wxSizerFlags().Border(wxLEFT, border + indent));
        GetSizer()->AddSpacer(border);
    }

    /// The first one of a page is chosen at the start.
    void addChoice(const char* label, std::function<void()> choose, int sides = wxALL) {
        // The exchange answers whether there was a button before this one. Only the first opens a
        // radio group; the later ones join it, and the toolkit selects the first by itself.
        const bool isFirst = !std::exchange(m_hasChoice, true);
        auto* button = new wxRadioButton(this, wxID_ANY, translate(label), wxDefaultPosition, wxDefaultSize,
                                         isFirst ? wxRB_GROUP : 0);
        GetSizer()->Add(button, wxSizerFlags().Border(sides, border));
        // No event comes for the button that is selected from the start, so its answer has to be
        // stored here. Otherwise m_options would differ from what the page shows until the first
        // click.
        if (isFirst) choose();
        // The lambda keeps its own copy of choose, as the parameter is gone by the time of a
        // click. The answer has to be stored before the button is updated, because the route is
        // read from it.
        button->Bind(wxEVT_RADIOBUTTON, [this, choose](wxCommandEvent&) {
            choose();
            m_wizard.updateNextButton();
        });
    }

private:
    void addWrapped(const char* text, int width, const wxSizerFlags& flags) {
        // Trim takes blanks and line breaks off the end only. A line break at the start of a text
        // survives and makes the gap above it.
        GetSizer()->Add(new wxStaticText(this, wxID_ANY, wrapMessageText(translate(text), width).Trim()),
                        flags);
    }

    wxWizardPage* getNeighbour(int direction) const {
        const std::vector<wxWizardPage*> route = m_wizard.getRoute();
        // Before the first page the index becomes -1, which as a size_t is larger than any route,
        // so the one comparison below catches both ends and gives null. This counts on the page
        // being part of the route, as the current one is.
        const size_t index = std::ranges::find(route, this) - route.begin() + direction;
        return index < route.size() ? route[index] : nullptr;
    }

    SortWizard& m_wizard;
    bool m_hasChoice = false;
};

SortWizard::SortWizard(wxWindow* parent, wxWindowID id)
    : wxWizard(parent, id, translate("Layout Wizard"), forEveryScreen(getBrandingBitmap("wiz_page_1.png"))) {
    Bind(wxEVT_WIZARD_PAGE_CHANGED, [this](wxWizardEvent& event) {
        event.Skip();
        // The toolkit itself takes one for the first screen, wherever the window opens.
        if (m_statbmp) m_statbmp->SetBitmap(static_cast<Page*>(event.GetPage())->getPicture());
        // A double click would pass over the next question, too.
        HastyPresses::forgetButton();
    });
}

std::optional<LayoutOptions> SortWizard::run(bool allMedium) {
    m_pages[pages] = makePagesPage();
    m_pages[kind] = makeKindPage();
    // Without this page the entry stays null, which the loops below and getRoute check for.
    if (allMedium) m_pages[sizes] = makeSizesPage();
    m_pages[quality] = makeQualityPage();
    for (Page* page : m_pages) {
        // The pages aren't chained in a fixed order that the wizard could follow to measure them,
        // so each is added to the sizer, which then makes room for the largest.
        if (page) GetPageAreaSizer()->Add(page);
    }
    // This has to wait until all pages are in the sizer, since the highest one sets the height for
    // every picture.
    const int height = GetPageAreaSizer()->CalcMin().y;
    for (Page* page : m_pages) {
        if (page) page->raisePictureTo(height);
    }
    // The answers count only if the wizard was finished. After Cancel m_options is filled as well,
    // but is not handed out.
    return RunWizard(m_pages[pages]) ? std::optional(m_options) : std::nullopt;
}

// With "none" chosen the first page is the whole route. Templates give pages and kind; Grid gives
// pages, kind and quality; ACE puts sizes before quality if that page was made.
std::vector<wxWizardPage*> SortWizard::getRoute() const {
    std::vector<wxWizardPage*> route{m_pages[pages]};
    if (m_options.none) return route;
    route.push_back(m_pages[kind]);
    if (m_options.kind == Kind::ace && m_pages[sizes]) route.push_back(m_pages[sizes]);
    if (m_options.kind != Kind::templates) route.push_back(m_pages[quality]);
    return route;
}

/// The toolkit words it only when a page comes up, but the answer on that page decides.
void SortWizard::updateNextButton() {
    // If "don't create layouts" is chosen on the first page, the route shrinks to that page,
    // GetNext gives null and the button says Finish at once. The words are the toolkit's own,
    // hence its _() and not translate.
    FindWindow(wxID_FORWARD)->SetLabel(GetCurrentPage()->GetNext() ? _("&Next >") : _("&Finish"));
}

SortWizard::Page* SortWizard::makePagesPage() {
    auto* page = new Page(*this, "wiz_page_1.png");
    const auto choose = [this](bool allPages, bool none) {
        // Both flags are set each time, so a new choice also takes back what the former one had
        // set. They are captured by value because the function made here outlives this call.
        return [=, this] { m_options.allPages = allPages, m_options.none = none; };
    };
    page->addText(
        "Some layouts have been changed or have not yet been created.\n\n"
        "What would you like to do with these layouts?");
    page->addChoice("Create layouts for changed pages only", choose(false, false));
    page->addChoice("Create layouts for all pages", choose(true, false));
    page->addChoice("Proceed to Layout view but don't create layouts", choose(false, true));
    return page;
}

SortWizard::Page* SortWizard::makeKindPage() {
    auto* page = new Page(*this, "wiz_page_2.png");
    const auto addKind = [&](const char* label, Kind chosen, const char* description) {
        // No border below the button, so that its description stands close under it.
        page->addChoice(
            label, [this, chosen] { m_options.kind = chosen; }, wxLEFT | wxRIGHT | wxTOP);
        page->addDescription(description);
    };
    page->addText("Layout Options\n\nHow would you like your pages laid out?");
    addKind("Templates", Kind::templates,
            "Layered magazine-style layouts designed for you with a selection of frames and backgrounds.");
    addKind("ACE", Kind::ace,
            "Spatial page layouts automatically created according to the number of photos per page and the "
            "sizes you selected.");
    addKind("Grid", Kind::grid, "Photos are arranged in rows and columns to best-fit the page.");
    page->addDescription("Note: Grid layout will be used for layouts with more than 9 photos.");
    return page;
}

// The text says that all sizes are medium, which is true only because run makes this page under
// that condition.
SortWizard::Page* SortWizard::makeSizesPage() {
    auto* page = new Page(*this, "wiz_page_3.png");
    page->addText(
        "Size Options\n\nAll the photo size settings are currently set to medium. Varying the size of photos "
        "can enhance your layouts.");
    page->addText("\nHow would you like the photo sizes treated?");
    page->addChoice("Don't change photo sizes", [this] { m_options.randomize = false; });
    page->addChoice("Set photo sizes randomly", [this] { m_options.randomize = true; });
    page->addText(
        "\nNote: On pages with more than 9 photos, all the photos will be of a similar size. To set the "
        "photo sizes individually, press Cancel and use the size icons on the right side of the Sort list.");
    return page;
}

SortWizard::Page* SortWizard::makeQualityPage() {
    auto* page = new Page(*this, "wiz_page_4.png");
    page->addText(
        "Quality Options\n\nLow-resolution photos can appear grainy or pixelated if they are over-enlarged. "
        "To avoid this, the Layout Wizard can automatically reduce their size.");
    page->addText("\nHow would you like low-resolution photos treated?");
    // As the first choice this sets resizeLowRes when the page is made, so it is also the answer
    // for Templates, whose route leaves the page out.
    page->addChoice("Reduce the size of low-resolution photos", [this] { m_options.resizeLowRes = true; });
    page->addChoice("Don't reduce the size of low-resolution photos",
                    [this] { m_options.resizeLowRes = false; });
    page->addText("\nNote: A quality-warning icon will appear over potentially pixelated photos.");
    return page;
}

}  // namespace Ov
