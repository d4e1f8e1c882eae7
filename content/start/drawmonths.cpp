// orvela-months LIST PHOTO...: draws a real page of each calendar design for its tile. The list names the
// files, each with the element by which the start script creates that calendar.
#include <wx/ffile.h>
#include <wx/init.h>
#include <wx/log.h>

#include <clocale>
#include <iostream>

#include "engine/core/xmldocument.h"
#include "engine/image/resample.h"
#include "engine/media/store.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/page/photoplace.h"
#include "engine/newproject/product.h"
#include "spreadpicture.h"

using namespace Ov;

namespace {

constexpr int enlargement = 4;  // drawn large and reduced, thin lines stay thin
constexpr int margin = 9;       // free above and below the page

void drawMonth(const XmlNode& month, Script::Engine& engine, const std::function<wxString()>& nextPhoto) {
    const auto calendar = StartTab::Product::create(engine, *month.firstChildElement("create-doc"));
    const WorkingDocument working(*calendar);
    OvPage& page = calendar->getPage(1);
    for (int i = page.getObjectCount() - 1; i >= 0; --i) {
        if (!page.getObject(i)->isPlaceholder()) continue;
        if (page.getObject(i)->getObjectType() != Ov::ObjectType::free) {
            page.deleteObject(i);  // in a day
            continue;
        }
        OvPicture photo("file://" + nextPhoto(), 100, false);
        photo.clearText();
        putPhotoInPlace(page, i, photo);
    }
    const int width = month.getIntAttribute("width");
    const int height = month.getIntAttribute("height");
    const Image large(drawPage(*calendar, 1, height * enlargement));
    for (const auto& [scale, ending] : {std::pair{1, ".png"}, {2, "@2x.png"}}) {
        const Image sheet = resample(large, width * scale, height * scale);
        Image picture(sheet.width(), sheet.height() + 2 * margin * scale);
        std::copy_n(sheet.pixels(), sheet.width() * sheet.height(), picture.row(margin * scale));
        MagickImage(picture).write(month.getAttribute("name") + ending);
    }
}

}  // namespace

int main(int argc, char** argv) {
    setlocale(LC_CTYPE, "C.UTF-8");  // or a home folder with accents in its path isn't found
    const wxInitializer toolkit;
    wxLog::SetLogLevel(wxLOG_Warning);
    wxString text;
    if (argc < 3 || !wxFFile(wxString::FromUTF8(argv[1])).ReadAll(&text, wxConvUTF8)) {
        std::cerr << "usage: orvela-months LIST PHOTO...\n";
        return 2;
    }
    try {
        Media::Store::instance().rescanPackages();
        XmlDocument list;
        list.parse(text);
        Script::Engine engine;
        engine.getVariables().setInt("startYear", list.root()->getIntAttribute("year"));
        engine.getVariables().setInt("months", 1);
        int months = 0;
        int photos = 0;
        for (auto month = list.root()->firstChild(); month; month = month->nextSibling()) {
            engine.getVariables().setInt("startMonth", months++ % 10 + 1);
            drawMonth(*month, engine, [&] { return wxString::FromUTF8(argv[2 + photos++ % (argc - 2)]); });
        }
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
