// A click on the start tab shows the next page, whole, in at most 8 times as long as reading its pictures
// takes. A folder of 5,000 photos is added, result line and all, in at most 4 times as long as listing it
// takes.

#include "app/starttab/panel.h"
#include "app/starttab/startpage.h"
#include "engine/media/packagelist.h"
#include "engine/media/photofolder.h"
#include "engine/model/doctypes/photobook.h"
#include "engine/script/tileinfo.h"
#include "setup.h"
#include "sidebyside.h"
#include "support/photosinfolder.h"

namespace {

using namespace Ov;

/// Until the window with this label is painted.
sidebyside::Time clickAndWait(wxWindow& page, const wxString& label, const wxString& last) {
    // Looked up before the clock starts. The last label belongs to the next page, so it can be
    // looked up only after the click; repainting it ends the measurement.
    wxWindow* const tile = findLabel(page, label);
    const sidebyside::Stopwatch watch;
    send(*tile, wxEVT_BUTTON);
    repaint(*findLabel(page, last));
    return watch.read();
}

/// One for each tile, on its card.
sidebyside::Time readPictures(const wxString& package, const wxString& start, const wxString& card) {
    const sidebyside::Stopwatch watch;
    for (const auto& item : Media::Store::instance().getPackageList()->getPackage(package)->items) {
        const wxString& path = item->reference().path;
        // Pictures of double resolution are left out, so each tile counts once.
        if (!path.Matches(start) || path.Contains("@2x")) continue;
        Script::loadGraphic(item->reference().location);
        // Loaded again for every tile, although it is the same card each time.
        Script::loadGraphic("pkg://StartTabGraphics/" + card);
    }
    return watch.read();
}

void measurePages(Frame& frame) {
    wxWindow& page = *frame.getStartPanel();
    // The labels in way are clicked outside the clock to reach the page where the measured click
    // happens. An empty way clicks the tile on the start page itself.
    const auto from = [&](const std::vector<wxString>& way, const wxString& tile, const wxString& last) {
        // Every round must begin at the start page, as the round before has left another page open
        // where these labels are not to be found.
        frame.reloadStartTabScript();
        for (const wxString& label : way) click(page, label);
        settle();
        return clickAndWait(page, tile, last);
    };
    sidebyside::compare(
        "its pictures", [] { return readPictures("StartTabGraphics", "photobook-*", "card-240x240-48.png"); },
        "page of formats", [&] { return from({}, "Photobook", "Large square"); }, 9);
    sidebyside::compare(
        "its pictures", [] { return readPictures("StartTabGraphics", "wall-*", "card-144x222-0.png"); },
        "page of designs", [&] { return from({}, "Wall calendar", "Salamanca"); }, 9);
    sidebyside::compare(
        "its pictures",
        [] {
            // One watch around all five calls: their own times are dropped, and the sum is what
            // the page with the styles is compared with.
            const sidebyside::Stopwatch watch;
            for (const char* style : {"Gallery", "Linen", "Night", "Mosaic"})
                readPictures(style, "*_LS.png", "card-144x176-46.png");
            readPictures("StartTabGraphics", "plain.png", "card-144x176-46.png");
            return watch.read();
        },
        "new project and styles", [&] { return from({"Photobook"}, "Regular landscape", "Mosaic"); }, 9);
}

void measureFolder(Frame& frame, const wxString& style) {
    wxWindow& page = *frame.getStartPanel();
    // Lives until both sides have been compared, since they read the same files.
    const PhotosInFolder folder(5000);
    const auto list = [&] {
        const sidebyside::Stopwatch watch;
        Media::listPhotos(folder.path);
        return watch.read();
    };
    const auto add = [&] {
        frame.reloadStartTabScript();
        // Three clicks lead to the new project in the given style; they are not timed.
        for (const wxString& label : {wxString("Photobook"), wxString("Regular landscape"), style})
            click(page, label);
        // Empty until addFolder calls back, so what it does before that is left out. Reading it
        // below requires that the callback has run.
        std::optional<sidebyside::Stopwatch> watch;
        addFolder(page, folder.path, [&] { watch.emplace(); });
        return watch->read();
    };
    sidebyside::compare("listing 5,000 photos", list, ("adding them, " + style).utf8_str(), add, 5);
}

}  // namespace

int main() {
    const bench::Desktop desktop;
    const auto frame = bench::openWindow(DocType::Photobook().createDocument());
    measurePages(*frame);
    // Both styles run in the same window; the reload in each round brings it back to the start.
    for (const char* style : {"Gallery", "Plain"}) measureFolder(*frame, style);
    return 0;
}
