// contact-sheets FOLDER [WORD...]: draws what people get from the program. It makes twelve kinds of photo
// folders in FOLDER/photos, where you may add your own, and of each a whole book in every style and shape, as
// the start tab fills it: "Photobook-Linen-LS-uprights.png", "DesktopCalendar-Sandy-a4-squares.png". There is
// a sheet of all templates for each shape, one of all designs for each size of a calendar, and one of the
// covers that a design makes of the folders, by their names: "Covers-Photobook-Linen-LS.png". With words only
// the sheets are drawn whose names have one of each "a,b": "Photobook Linen LS,SQ". With "--text" it writes
// what lies where in these books instead, for `diff` before and after a change of the layout.
// ORVELA_LOG=1 tells of each page why it looks as it does.
#include <wx/filename.h>
#include <wx/init.h>
#include <wx/log.h>

#include <cstdlib>
#include <iostream>

#include "engine/autolayout/layoutrun.h"
#include "engine/core/textexception.h"
#include "engine/core/xmldocument.h"
#include "engine/media/store.h"
#include "engine/model/calendar/calendarcelltext.h"
#include "engine/model/calendar/daycells.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photofolderlist.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagearea.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/page/photoplace.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/newproject/product.h"
#include "engine/newproject/styles.h"
#include "engine/settings/programenvironment.h"
#include "engine/templates/store.h"
#include "pagepositions.h"
#include "photofolders.h"
#include "sampletexts.h"
#include "spreadpicture.h"

using namespace Ov;

namespace {

constexpr int sheetWidth = 1900;
// Pixels between the pictures of a sheet and around its edge.
constexpr int space = 10;

/// Where the sheets go, and which of them are wanted.
struct Sheets {
    // Absolute and without a slash at the end, so names are joined with "/".
    wxString folder;
    // One entry for each argument, split at its commas. A name must contain one word of every
    // entry; without entries every name is wanted.
    std::vector<wxArrayString> words;
    bool asText = false;
    // Static, so that the copy of the sheets in main counts too. It stays false when no name that
    // was asked about had the words.
    static inline bool anyWanted = false;

    // Compares parts of names, with case: the arguments "Photobook" and "LS,SQ" want
    // "Photobook-Linen-LS", but not "Photobook-Linen-LS" written in small letters. Asking also
    // sets anyWanted, so ask only about names that can really be drawn.
    bool wants(const wxString& name) const {
        const bool wanted = std::ranges::all_of(words, [&](const wxArrayString& choice) {
            return std::ranges::any_of(choice, [&](const wxString& word) { return name.Contains(word); });
        });
        anyWanted |= wanted;
        return wanted;
    }

    // Lays the pictures out in rows, in cells as wide as the widest one. Needs at least one
    // picture, and none wider than 1880 pixels, or there would be no column. Pictures 150 wide
    // give cells of 160 and 1890 / 160 = 11 columns; the sheet is then 11 * 160 + 10 = 1770 wide.
    void write(const std::vector<MagickImage>& pictures, const wxString& name) const {
        const auto columnsOf = [](const MagickImage& picture) { return picture.columns(); };
        const size_t width = std::ranges::max(pictures | std::views::transform(columnsOf)) + space;
        // The last picture stands for all, since callers ask for the same height for all pictures
        // of a sheet.
        const size_t height = pictures.back().rows() + space;
        const size_t columns = (sheetWidth - space) / width;
        // Rounds up, so that a row begun is counted: 25 pictures in 11 columns take 35 / 11 = 3
        // rows.
        const size_t rows = (pictures.size() + columns - 1) / columns;
        MagickImage sheet(Magick::Image(Magick::Geometry(columns * width + space, rows * height + space),
                                        Magick::Color("#777")));
        for (size_t i = 0; i < pictures.size(); ++i)
            sheet.composite(pictures[i], space + i % columns * width, space + i / columns * height);
        const wxString path = folder + "/" + name + ".png";
        sheet.write(path);
        std::cout << path << std::endl;
    }
};

std::shared_ptr<OvDoc> emptyBook(int orientation) {
    const std::shared_ptr<OvDoc> book =
        DocType::Base::docType("Photobook", PageFormat(orientation, 2), PhotoSortOrder::byName)
            ->createDocument();
    // Ends with this function, so a caller that goes on working with the book declares its own.
    const WorkingDocument working(*book);
    book->removeInitialPages();
    return book;
}

/// Hands out the photos in turn.
class Photos {
public:
    // Sorted by name, so the same folder hands out its photos in the same order on every run.
    explicit Photos(const wxString& folder) {
        for (const wxString& file : PhotoFolderList({folder}, PhotoSortOrder::byName).files)
            m_all.emplace_back("file://" + file, PageFormat());
    }

    // Goes round the folder until a photo is wide or upright like the place. The folder must hold
    // a photo of each kind that is asked for, or the search never ends. The count goes up before
    // it is used, so the first photo comes last in the first round. The reference stays good as
    // long as this object, because the list doesn't change after the constructor.
    const OvPicture& nextLike(const OvPageObject& place) {
        while (isWide(m_all[++m_last % m_all.size()]) != isWide(place)) continue;
        return m_all[m_last % m_all.size()];
    }

private:
    // A square counts as wide.
    static bool isWide(const OvPageObject& object) { return roomOf(object).w >= roomOf(object).h; }

    std::vector<OvPicture> m_all;
    size_t m_last = 0;
};

// One page serves for all templates: each result replaces page 1 and is drawn before the next one
// comes.
void drawTemplates(const Sheets& sheets, const wxString& name, const Template::Docs& docs, int orientation,
                   int height, Photos& photos) {
    const auto book = emptyBook(orientation);
    const WorkingDocument working(*book);
    book->appendEmptyPage();
    std::vector<MagickImage> pictures;
    for (const auto& doc : docs) {
        // The template gets as many photos as it has photos or places, each wide or upright like
        // the one it stands for, so that they fit without much cropping.
        OvPage page;
        for (const OvPageObject& object : doc->page.objects()) {
            if (isPhotoOrPlace(object)) page.insertObjectAtBottom(photos.nextLike(object));
        }
        book->getPage(1) = doc->applyToPage(page, PageArea::of(*book, 1));
        pictures.push_back(drawPage(*book, 1, height));
    }
    sheets.write(pictures, name);
}

// Sorts the templates of this shape into those used for automatic layout and the others, and draws
// a sheet of each. Saved ones are left out.
void drawTemplates(const Sheets& sheets, int orientation, Photos& photos) {
    Template::Docs automatic, others;
    for (const auto& item : Media::Store::instance().getTemplateItems()) {
        if (!item->hasOrientation(orientation) || item->isSaved()) continue;
        for (const auto& doc : Template::getTemplates(*item))
            (doc->useForAuto ? automatic : others).push_back(doc);
    }
    const bool upright = orientation == PageFormat::portrait;
    const wxString shape = PageFormat::codeOf(orientation);
    if (const wxString name = "automatic-" + shape; sheets.wants(name))
        drawTemplates(sheets, name, automatic, orientation, upright ? 150 : 116, photos);
    if (const wxString name = "others-" + shape; sheets.wants(name))
        drawTemplates(sheets, name, others, orientation, upright ? 290 : 210, photos);
}

struct YesToAll : StartTab::Product::Questions {
    bool proceed(const wxString&) override { return true; }
    // Throws instead of returning, so a refused filling can't pass for an answered question.
    void refuse(const wxString& text, const wxString&) override { throw TextException(text); }
};

struct Design {
    // Becomes part of the sheet's name. drawYears leaves it empty, as it builds the name itself
    // and fillBook doesn't read it.
    wxString name;
    wxString layoutType;
    StartTab::Style style;  // none for the plain filling
};

/// What "Create" does on the start tab.
void fillBook(OvDoc& book, Script::Engine& script, const Design& design, const wxString& folder,
              bool fillPages = false) {
    // The choices of the user reach autoFill through the variables of the script, so all of them
    // are set before it is called.
    VariableList& variables = script.getVariables();
    variables.setString("layoutType", design.layoutType);
    variables.setString("resizeLowRes", "true");
    if (!design.style.empty()) StartTab::declareStyle(variables, design.style, false);
    variables.add(std::make_shared<Script::VariableVectorString>("photoFolderList", std::vector{folder}));
    YesToAll answers;
    StartTab::Product::autoFill(script, fillPages, answers);

    // Pages that autoFill left without a layout are laid out here at once. The run gets a copy of
    // the book beside the book's own pages, and finishLayoutRun brings the result into the book.
    // The options come from the same script, which must still hold the variables set above.
    if (innerPagesOf(book).countPagesNeedingLayout() == 0) return;
    OvDoc copy(book);
    LayoutProgress progress;
    finishLayoutRun(book,
                    layOutPages(innerPagesOf(book), copy, *LayoutOptions::fromScript(script), progress));
}

/// The cover and the spreads; page 1 faces none.
void drawBook(const Sheets& sheets, const wxString& name, OvDoc& book) {
    const int height = book.getDocType().getPageFormat().orientation == PageFormat::landscape ? 160 : 210;
    std::vector<MagickImage> pictures;
    if (book.getDocType().hasCover()) pictures.push_back(drawPage(book, 0, height));
    for (int page = 1; page <= book.getNrPages(); ++page) {
        // A left page is drawn together with the next one, and "page++" steps over that one. Where
        // even pages are left, a book of 6 pages gives 1, 2-3, 4-5 and 6; the last stands alone
        // because nothing follows it.
        const bool isSpread = book.isLeftPage(page) && page < book.getNrPages();
        pictures.push_back(isSpread ? drawSpread(book, page++, height) : drawPage(book, page, height));
    }
    sheets.write(pictures, name);
}

MagickImage drawCover(OvDoc& book) {
    constexpr int coverHeight = 330;
    // Page 0 is the cover; products without one show the page that serve as their front.
    return drawPage(book, book.getDocType().hasCover() ? 0 : DocType::frontCoverPage, coverHeight);
}

/// What a design makes of each folder; `fill` does so with the window's document.
void drawWithAll(const Sheets& sheets, const wxString& design, const std::vector<PhotoFolder>& folders,
                 const std::function<void(const PhotoFolder&)>& fill) {
    const bool wantsCovers = sheets.wants("Covers-" + design);
    std::vector<MagickImage> covers;
    int number = -1;
    for (const PhotoFolder& photos : folders) {
        // Counted before anything is skipped, so a folder keeps its number, and with it its sample
        // texts, whatever words were given.
        ++number;
        const wxString name = design + "-" + photos.name;
        const bool wantsBook = sheets.wants(name);
        if (!wantsBook && !wantsCovers) continue;
        // Set anew for each folder, so that a book doesn't depend on how many were filled before
        // it.
        std::srand(1);  // the same book each time
        fill(photos);
        // The positions are written before any sample text is put in, and no covers are collected,
        // so no sheet follows. Wanting only the covers writes the text of every folder too.
        if (sheets.asText) {
            writePagePositions(sheets.folder + "/" + name + ".txt", *windowDocument());
            continue;
        }
        writeSampleTexts(*windowDocument(), number);
        if (wantsCovers) covers.push_back(drawCover(*windowDocument()));
        if (wantsBook) drawBook(sheets, name, *windowDocument());
    }
    if (!covers.empty()) sheets.write(covers, "Covers-" + design);
}

/// A book of each folder, in every style that the product has in this shape.
void drawBooks(const Sheets& sheets, const wxString& type, const wxString& shape,
               const std::vector<PhotoFolder>& folders) {
    XmlDocument element;
    // The same kind of element that the start tab creates a document from, so these books take the
    // same way through StartTab as a user's.
    element.parse(wxString::Format(
        "<create-doc productName='%s' pageFormat='%s' pageSize='a4' exportSize='Standard'/>", type, shape));
    Script::Engine engine;
    // Serves only to find the styles and the orientation; the books themselves are created anew
    // below.
    const auto product = StartTab::docTypeFromElement(engine, *element.root());
    std::vector<Design> designs{{"Plain", "Template", {}}};
    // "ACE" is tried only for products without templates of their own.
    if (!Template::hasOwnTemplates(*product)) designs.push_back({"ACE", "ACE", {}});
    for (const StartTab::Style& style : StartTab::listStyles(*product))
        designs.push_back({style[0]->label, "Template", style});
    for (const Design& design : designs) {
        const wxString name =
            type + "-" + design.name + "-" + PageFormat::codeOf(product->getPageFormat().orientation);
        drawWithAll(sheets, name, folders, [&](const PhotoFolder& photos) {
            // A new script for each book, so that no variable of one style or folder reaches the
            // next.
            Script::Engine script;
            setWindowDocument(StartTab::Product::create(script, *element.root()));
            fillBook(*windowDocument(), script, design, photos.path);
        });
    }
}

/// The frames of empty places are seen on the screen only.
void removeEmptyDays(OvPage& month) {
    // Backwards, because deleting an object moves those after it down by one. Empty places of the
    // free type stay.
    for (int i = month.getObjectCount() - 1; i >= 0; --i) {
        if (month.getObject(i)->isPlaceholder() && month.getObject(i)->getObjectType() != ObjectType::free)
            month.deleteObject(i);
    }
}

/// Photos in the places of a month, names on every other day and small photos on every third.
void fillMonth(OvPage& month, Photos& photos) {
    // The names differ in length, to show how a cell copes with short and long ones.
    const char* const names[] = {"Anna", "Grandmother's birthday", "Jörg & Peggy's wedding anniversary"};
    int days = 0;
    int smallPhotos = 0;
    for (int i = month.getObjectCount() - 1; i >= 0; --i) {
        OvPageObject& object = *month.getObject(i);
        const bool isSmall = object.getObjectType() == ObjectType::smallPhoto;
        if (isExactly<PageObjects::CalendarCellText>(object)) {
            // Cells are counted from the end of the page's objects. For the cells 0, 2, 4 and 6
            // the index is 0, 1, 2 and 0, and cell 8 begins again with 4 % 4 = 0.
            if (const int day = days++; day % 2 == 0)
                object.setText(wxString::FromUTF8(names[day / 2 % 4 % 3]));
        } else if (object.isPlaceholder() &&
                   (isSmall ? smallPhotos++ % 3 == 0 : !isCalendarCell(object.getObjectType()))) {
            // A copy, so that clearing its text leaves the photo in Photos as it was.
            OvPicture photo = photos.nextLike(object);
            photo.clearText();
            putPhotoInPlace(month, i, photo);
        }
    }
    // Comes last, when both names and photos are in place. It takes the style sheet of the current
    // document, so the month must belong to that one.
    PageObjects::keepNamesOffPhotos(month, currentDocument()->getStyleSheet());
}

/// The calendars and diaries that the start tab makes, by their product and size.
void collectCalendars(const XmlNode& node, std::map<wxString, std::vector<XmlNode>>& calendars) {
    for (auto child = node.firstChild(); child; child = child->nextSibling()) {
        if (child->type() != XmlNode::element) continue;
        const wxString product = child->getName() == "create-doc" ? child->getAttribute("productName") : "";
        if (product.StartsWith("Calendar::") || product == "Diary")
            calendars[product.AfterLast(':') + "-" + child->getAttribute("pageSize")].push_back(*child);
        collectCalendars(*child, calendars);
    }
}

void setMonths(Script::Engine& engine, int first, int count) {
    engine.getVariables().setInt("startYear", 2027);
    engine.getVariables().setInt("startMonth", first);
    engine.getVariables().setInt("months", count);
    engine.getVariables().setInt("photoPageInterval", 2);
}

/// A year of each folder, in every design.
void drawYears(const Sheets& sheets, const XmlNode& design, const std::vector<PhotoFolder>& folders) {
    const bool isDiary = design.getAttribute("productName") == "Diary";
    // The first word of the style is enough for the name; a diary goes without.
    const wxString style = isDiary ? "" : "-" + design.getAttribute("style").BeforeFirst(' ');
    const wxString name =
        design.getAttribute("productName").AfterLast(':') + style + "-" + design.getAttribute("pageSize");
    drawWithAll(sheets, name, folders, [&](const PhotoFolder& photos) {
        Script::Engine script;
        setMonths(script, 1, 12);
        // Each photo page takes one, and there are 54, 28 or 15.
        const int count = int(PhotoFolderList({photos.path}, PhotoSortOrder::byName).files.size());
        // Replaces the 2 from setMonths, and must come before the calendar is created from this
        // script: 54 photos give 1, 28 give 2 and 15 give 4.
        script.getVariables().setInt("photoPageInterval", count > 40 ? 1 : count > 20 ? 2 : 4);
        setWindowDocument(StartTab::Product::create(script, design));
        // Only the diary asks autoFill to fill its pages, too.
        fillBook(*windowDocument(), script, {"", "Template", {}}, photos.path, isDiary);
        // After the filling, which needs the places. The cover, page 0, is left as it is.
        for (int page = 1; page <= windowDocument()->getNrPages(); ++page)
            removeEmptyDays(windowDocument()->getPage(page));
    });
}

void drawCalendars(const Sheets& sheets, const std::vector<PhotoFolder>& folders, Photos& photos) {
    // Found only after the packages were scanned, which main does first.
    const auto script = Media::Store::instance().getXmlItem("pkg://StartTab/start-script.xml")->getDocument();
    std::map<wxString, std::vector<XmlNode>> calendars;
    collectCalendars(*script->root(), calendars);
    Script::Engine engine;
    setMonths(engine, 10, 1);  // its last day stands before the first
    for (const auto& [name, designs] : calendars) {
        // Stands before the test below, because the years have names of their own to be asked for.
        for (const XmlNode& design : designs) drawYears(sheets, design, folders);
        // Diaries have no sheet of all designs, and as text there are only the filled books.
        if (!sheets.wants(name) || name.StartsWith("Diary") || sheets.asText) continue;
        std::vector<MagickImage> pictures;
        for (const XmlNode& design : designs) {
            const auto calendar = StartTab::Product::create(engine, design);
            const WorkingDocument working(*calendar);
            fillMonth(calendar->getPage(1), photos);
            // After fillMonth, which would find no places otherwise.
            removeEmptyDays(calendar->getPage(1));
            pictures.push_back(drawPage(*calendar, 1, 900));
        }
        sheets.write(pictures, name);
    }
}

}  // namespace

int main(int argc, char** argv) {
    // An option in place of the folder, such as "--text", shows the usage instead of making a
    // folder of that name.
    if (argc < 2 || argv[1][0] == '-') {
        std::cerr << "contact-sheets FOLDER [WORD...]\n";
        return 2;
    }
    wxFileName target = wxFileName::DirName(wxString::FromUTF8(argv[1]));
    target.MakeAbsolute();
    Sheets sheets{target.GetPath(), {}};
    for (int i = 2; i < argc; ++i) {
        const wxString word = wxString::FromUTF8(argv[i]);
        // "--text" may stand anywhere after the folder. The cast to void gives both branches the
        // same type, as push_back returns nothing.
        word == "--text" ? void(sheets.asText = true) : sheets.words.push_back(wxSplit(word, ','));
    }
    // Set before the toolkit starts and the program's folders are created, so that they already
    // see this home.
    setenv("HOME", (sheets.folder + "/home").utf8_str(), 1);  // the preferences are nobody's
    const wxInitializer toolkit;
    if (!std::getenv("ORVELA_LOG")) wxLog::SetLogLevel(wxLOG_Warning);
    try {
        registerPersistFactories();
        ProgramEnvironment::getInstance().createFolders();
        Media::Store::instance().rescanPackages();
        const std::vector<PhotoFolder> folders = drawPhotoFolders(sheets.folder + "/photos");
        // Read only now that drawPhotoFolders is done, since the list of files is taken once, in
        // the constructor.
        Photos photos(sheets.folder + "/photos/mixed-60");
        drawCalendars(sheets, folders, photos);
        for (const int orientation : {PageFormat::landscape, PageFormat::portrait, PageFormat::square})
            if (!sheets.asText) drawTemplates(sheets, orientation, photos);
        Sheets covers = sheets;  // inside, these are photobooks, too
        // The added word lets only names with "Covers" through, so the books themselves aren't
        // drawn again. As text there are no covers, and the word would shut out everything.
        if (!sheets.asText) covers.words.push_back(wxSplit("Covers", ','));
        for (const char* shape : {"Landscape", "Portrait", "Square"}) {
            for (const char* type : {"Photobook", "Recipebook", "Scrapbook", "Booklet"})
                drawBooks(sheets, type, shape, folders);
            for (const char* type : {"LayflatPhotobook", "FlushMount", "KVW::WindowedPhotobook"})
                drawBooks(covers, type, shape, folders);
        }
        setWindowDocument(nullptr);
        // Mistyped words end with 1 and a message instead of a silent success.
        if (!Sheets::anyWanted) throw TextException("there is no sheet with these words in its name");
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
