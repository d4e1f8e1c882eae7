// Photos are made of the scenes that the program's own pictures show: each cut out, mirrored and tinted in
// its way, so that neighbours differ.
#include "photofolders.h"

#include <wx/filename.h>

#include <filesystem>

#include "engine/image/magickimage.h"
#include "engine/work/parallel.h"

using namespace Ov;

namespace {

enum class Subject { scene, people, phone };

struct Size {
    int width;
    int height;
};

struct Kind {
    const char* name;
    int count;
    std::vector<Size> sizes;  // taken in turn
    // Stands last with a default, so that rows of plain scenes can leave it out.
    Subject subject = Subject::scene;
};

constexpr Size wide{2400, 1600}, upright{1600, 2400}, phoneWide{2400, 1800}, phoneUpright{1800, 2400},
    screenshot{1170, 2532}, film{2560, 1440}, filmUpright{1440, 2560};
const std::vector<Size> mixed{wide, phoneWide, upright, wide, phoneUpright, phoneWide, wide};

// Has to stand below mixed, which it copies at start-up: such objects are built in the order they
// are written. The three mixed kinds share sizes and numbering, so the 25 photos of the first are
// also the first 25 of the other two.
const Kind kinds[] = {
    {"mixed-25", 25, mixed},
    {"mixed-60", 60, mixed},
    {"mixed-200", 200, mixed},
    {"uprights", 30, {phoneUpright, upright, phoneUpright}},
    {"panoramas", 20, {{4800, 2400}, {5000, 1900}, {5400, 1800}}},
    {"phone",
     40,
     {phoneWide, phoneUpright, screenshot, phoneWide, screenshot, screenshot, phoneUpright},
     Subject::phone},
    {"squares", 30, {{2000, 2000}}},
    {"old", 30, {{640, 480}, {640, 480}, {480, 640}}},
    {"people", 30, {wide, phoneUpright, phoneWide, upright, wide}, Subject::people},
    {"films", 30, {film}},
    {"films-both-ways", 30, {film, filmUpright, filmUpright, film, film, filmUpright}, Subject::people},
    {"messengers", 30, {wide, {480, 640}, upright, {1600, 900}, wide, {900, 1600}, phoneWide, {640, 480}}},
};

/// What nobody who takes a photo would cut: where it begins and ends, as shares of the scene.
struct Scene {
    const char* name;
    double left, right, top, bottom;
};

constexpr Scene scenes[] = {
    {"lake", .20, .50, .27, .62},  {"city", .49, .64, .06, .68},   {"meadow", .48, .68, .29, .50},
    {"beach", .36, .52, .36, .62}, {"forest", .44, .56, .62, .86}, {"dunes", .42, .65, .10, .54},
};

/// Where a cut of that length begins: anywhere, but with the whole subject or with its middle.
ssize_t placeCut(size_t side, size_t length, double first, double last, double choice) {
    const double room = double(side - length);
    // The cut holds the whole subject if it starts between these two. With a side of 1000, a
    // length of 600 and a subject from .20 to .50 they are -100 and 200, so a choice of 0.5 starts
    // at 100. A length of 200 is too short for the subject: 300 and 200 give 250, and the cut from
    // 250 to 450 has the subject's middle, 350, in its own.
    const double earliest = last * side - length, latest = first * side;
    const double start = earliest < latest
                             ? std::max(0.0, earliest) * (1 - choice) + std::min(room, latest) * choice
                             : (earliest + latest) / 2;
    return ssize_t(std::clamp(start, 0.0, room));
}

Magick::Image drawScene(int number, Size size) {
    // Each round of six shows every scene once, and the next starts one scene further on: number 5
    // is the dunes, number 6 the city, mirrored.
    const int round = number / 6;
    const Scene& shown = scenes[(number + round) % 6];
    Magick::Image scene(std::string(ORVELA_SCENES "/") + shown.name + ".png");
    const bool isMirrored = round % 2 == 1;
    if (isMirrored) scene.flop();
    // The largest cut of this shape, later ones closer and from elsewhere.
    const double closer = 1 - 0.12 * (round % 4);
    // The smaller ratio keeps the cut inside the scene both ways; closer then takes 1, .88, .76 or
    // .64 of it, by round.
    const double factor =
        closer * std::min(scene.columns() / double(size.width), scene.rows() / double(size.height));
    const size_t width = size_t(size.width * factor), height = size_t(size.height * factor);
    // 37 and 100 share no divisor, so a hundred numbers in a row give a hundred different places:
    // 0, .37, .74, .11 and so on.
    const double across = (number * 37 % 100) / 100.0;
    // A mirrored subject swaps its edges: the lake's .20 to .50 becomes .50 to .80.
    const double left = isMirrored ? 1 - shown.right : shown.left;
    const double right = isMirrored ? 1 - shown.left : shown.right;
    scene.crop(Magick::Geometry(width, height, placeCut(scene.columns(), width, left, right, across),
                                placeCut(scene.rows(), height, shown.top, shown.bottom, 0.5)));
    // A crop keeps its offset in the old canvas; this drops it, so that the cut counts as a
    // picture of its own.
    scene.repage();
    // Brightness, saturation and hue in percent, where 100 changes nothing. Their cycles of 5, 7
    // and 4 meet again only after 140 photos.
    scene.modulate(94 + number % 5 * 3, 80 + number % 7 * 7, 97 + number % 4 * 2);
    scene.filterType(Magick::TriangleFilter);
    Magick::Geometry target(size.width, size.height);
    // Take the size exactly: width and height were cut to whole pixels, so the shape may be
    // slightly off.
    target.aspect(true);
    scene.resize(target);
    return scene;
}

/// One to three people, whose heads are where photographers have them: above the middle.
void drawPeople(Magick::Image& photo, int number) {
    constexpr const char* skins[] = {"#f0c8a4", "#8a5a3c", "#dca67e", "#5f3d29"};
    constexpr const char* hairs[] = {"#3a2618", "#1b1614", "#b98a4a", "#8d8d8d", "#7a3b1e"};
    constexpr const char* shirts[] = {"#b5483a", "#2f5d7c", "#e0b23e", "#4d7a56", "#efe9dc"};
    const double width = double(photo.columns()), height = double(photo.rows());
    const int count = 1 + number % (width > height ? 3 : 2);
    // Shoulders are 3.8 heads wide and each person has at least 4.2, so neighbours don't overlap.
    const double head = std::min(width / (count * 4.2), height / 6.5);
    Magick::DrawableList drawing{Magick::DrawableStrokeColor("none")};
    const auto colour = [&](const char* name) { drawing.push_back(Magick::DrawableFillColor(name)); };
    const auto oval = [&](double x, double y, double across, double down) {
        drawing.push_back(Magick::DrawableEllipse(x, y, across, down, 0, 360));
    };
    for (int i = 0; i < count; ++i) {
        const double x = width * (i + 0.5 + (count == 1 ? number % 3 * 0.15 - 0.15 : 0)) / count;
        // At least 1.55 heads down, because the hair reaches 1.4 above this point. What follows is
        // painted from back to front: shirt, hair, neck, face, eyes, mouth.
        const double y = head * (1.55 + (number + i) % 3 * 0.25);
        colour(shirts[(number + i) % 5]);
        oval(x, y + head * 3.6, head * 1.9, head * 2.3);
        drawing.push_back(Magick::DrawableRectangle(x - head * 1.9, y + head * 3.6, x + head * 1.9, height));
        colour(hairs[(number + 2 * i) % 5]);
        oval(x, y - head * 0.2, head * 1.05, head * 1.2);
        colour(skins[(number + i) % 4]);
        drawing.push_back(Magick::DrawableRectangle(x - head * 0.35, y, x + head * 0.35, y + head * 1.5));
        oval(x, y + head * 0.1, head * 0.85, head * 1.05);
        colour("#2a1c16");
        oval(x - head * 0.32, y, head * 0.09, head * 0.09);
        oval(x + head * 0.32, y, head * 0.09, head * 0.09);
        colour("#a8443c");
        // Downwards is positive here, so 0 to 180 degrees is the lower half, a smile.
        drawing.push_back(Magick::DrawableEllipse(x, y + head * 0.5, head * 0.34, head * 0.2, 0, 180));
    }
    photo.draw(drawing);
}

/// A conversation, as people keep of their phones.
Magick::Image drawScreenshot(int number, Size size) {
    Magick::Image screen(Magick::Geometry(size.width, size.height), Magick::Color("#f4f1ec"));
    Magick::DrawableList drawing{Magick::DrawableFillColor("#2f6f73"),
                                 Magick::DrawableRectangle(0, 0, size.width, 260)};
    int y = 340;
    // Starting at the photo's number gives each screen other bubbles. Number 2 begins with one of
    // 130 + 106 = 236 pixels, and the next follows at 340 + 236 + 40 = 616.
    for (int line = number; y < size.height - 500; ++line) {
        const int height = 130 + line * 53 % 190;
        const int left = line % 3 == 0 ? 50 : 350;
        drawing.push_back(Magick::DrawableFillColor(line % 3 == 0 ? "#ffffff" : "#cfe8d4"));
        drawing.push_back(Magick::DrawableRoundRectangle(left, y, left + 760, y + height, 50, 50));
        drawing.push_back(Magick::DrawableFillColor("#6b6b6b"));
        for (int text = y + 45; text < y + height - 35; text += 55)
            drawing.push_back(Magick::DrawableRectangle(left + 50, text, left + 640 - text % 200, text + 18));
        y += height + 40;
    }
    screen.draw(drawing);
    return screen;
}

// The kind and the number decide everything and nothing is random, so the photos come out the same
// in whatever order they are drawn.
void drawPhoto(const Kind& kind, int number, const wxString& path) {
    const Size size = kind.sizes[size_t(number) % kind.sizes.size()];
    // The width alone tells a screenshot from the camera sizes in the same list, so no other size
    // there may be 1170 wide.
    const bool isScreen = kind.subject == Subject::phone && size.width == screenshot.width;
    Magick::Image photo = isScreen ? drawScreenshot(number, size) : drawScene(number, size);
    if (kind.subject == Subject::people) drawPeople(photo, number);
    photo.quality(88);
    photo.write(path.utf8_string());
}

}  // namespace

std::vector<PhotoFolder> drawPhotoFolders(const wxString& parent) {
    for (const Kind& kind : kinds) {
        const wxString folder = parent + "/" + kind.name;
        // A folder that exists is taken as complete. After a change to the drawing it has to be
        // deleted to be drawn anew.
        if (wxDirExists(folder)) continue;
        // The final name appears only once all photos are written. A run that breaks off leaves
        // this folder behind, and the next one writes over its files.
        const wxString unfinished = folder + ".unfinished";
        wxFileName::Mkdir(unfinished, wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
        forEachParallel(size_t(kind.count), [&](size_t i) {
            drawPhoto(kind, int(i), wxString::Format("%s/%03d.jpg", unfinished, int(i) + 1));
        });
        wxRenameFile(unfinished, folder);
    }
    std::vector<PhotoFolder> folders;
    for (const auto& entry : std::filesystem::directory_iterator(parent.utf8_string())) {
        // Leftovers of a broken run are not offered as photos.
        if (!entry.is_directory() || entry.path().extension() == ".unfinished") continue;
        folders.push_back({wxString::FromUTF8(entry.path().filename().string()),
                           wxString::FromUTF8(entry.path().string())});
    }
    // The directory iterator promises no order.
    std::ranges::sort(folders, {}, &PhotoFolder::name);
    return folders;
}
