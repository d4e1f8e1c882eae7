// orvela-layouts FOLDER FILE.qpk PHOTO...: makes the templates and quick books that the ".layouts" files of a
// folder describe, and packs them with its "meta.xml". The photos fill the previews of quick books.
#include <wx/dir.h>
#include <wx/filename.h>
#include <wx/init.h>
#include <wx/log.h>
#include <wx/textfile.h>

#include <clocale>
#include <iostream>

#include "engine/core/exceptiontext.h"
#include "engine/core/textexception.h"
#include "engine/core/textlists.h"
#include "engine/media/packagewriter.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/templates/doc.h"
#include "makepage.h"
#include "stylepreview.h"
#include "textkinds.h"

using namespace Ov;

namespace {

std::vector<uint8_t> readFile(const wxString& path) {
    wxFFile file(path, "rb");
    std::vector<uint8_t> bytes(file.IsOpened() ? size_t(file.Length()) : 0);
    // Reading fewer bytes than the length promised counts as a failure, too, so no truncated file
    // gets into the package.
    if (!file.IsOpened() || file.Read(bytes.data(), bytes.size()) != bytes.size())
        throw Ov::TextException("can't read " + path);
    return bytes;
}

/// One file of the package: "NAME_LS.qmt" for templates, "NAME_LS.qbk" for a quick book.
struct Project {
    explicit Project(const wxString& name) : name(name) {
        // "NAME_LS.qmt" gives "LS". Only the last underscore counts, so the name itself may
        // contain others.
        const PageFormat format(PageFormat::convert(name.BeforeLast('.').AfterLast('_')), 2);
        document = DocType::Base::docType("Photobook", format, PhotoSortOrder::none)->createDocument();
        // Named, so that it lasts until the end of the body. The other methods that change the
        // document hold one of their own.
        const WorkingDocument working(*document);
        document->removeInitialPages();
        document->getPage(0).flush();
    }

    bool isQuickBook() const { return name.EndsWith(".qbk"); }

    void setCover(const Design& design) {
        const WorkingDocument working(*document);
        document->coverColour = colourOf(optionOf(design.options, "colour", "ffffff"));
        const OvColour& cover = document->coverColour;
        // White letters on a dark spine: 800000 adds up to 128, which is below 384, while the
        // default ffffff has 765 and leaves the style as it is.
        if (cover.r + cover.g + cover.b < 3 * 128)
            document->getStyleSheet().getStyle("spine").colour = OvColour(255, 255, 255);
        document->getPage(0) = makePage(design, *document, 0);
    }

    /// What the user writes beside the photos can be read on the style's paper, and looks like its titles.
    void setInk(const OvColour& ink) {
        for (const char* style : {"title", "para", "caption"})
            document->getStyleSheet().getStyle(style).colour = ink;
        // The kind "title" has to remain in the table of text kinds, as the pointer is used
        // without a check.
        for (const char* style : {"title", "para", "caption", "spine"})
            document->getStyleSheet().getStyle(style).face = findTextKind("title")->face;
        document->getStyleSheet().getStyle("caption").size = 10;  // as high as the gaps allow
    }

    void addPage(const Design& design) {
        const WorkingDocument working(*document);
        // The style sheet belongs to the whole document, so the ink of the last page added holds
        // for what is written on all pages of the book.
        if (isQuickBook()) setInk(colourOf(optionOf(design.options, "ink", usualInk)));
        Template::Doc layout;
        // Laid out as a right page in any case; only a quick book, whose pages have fixed places,
        // mirrors it where a left page comes next. Templates keep the right one.
        layout.page = makePage(design, *document, 1);
        layout.area = PageArea::of(*document, 1);
        if (isQuickBook() && document->isLeftPage(document->getNrPages() + 1)) layout.mirror();
        document->appendPage(layout.page);
    }

    wxString name;
    std::shared_ptr<OvDoc> document;
};

std::vector<Project> readSource(const wxString& path) {
    wxTextFile file;
    if (!file.Open(path, wxConvUTF8)) throw Ov::TextException("can't read " + path);
    std::vector<Project> projects;
    // A section's projects are those from here to the end of the vector. Each line is made anew
    // for every one of them, since their formats may differ.
    size_t first = 0;  // of the projects that the present section names
    Options common;
    for (size_t number = 0; number < file.GetLineCount(); ++number) {
        const wxString line = file[number].BeforeFirst('#').Strip(wxString::both);
        try {
            if (wxString rest; line.StartsWith("[", &rest)) {
                first = projects.size();
                for (const wxString& name : splitText(rest.BeforeFirst(']'), " "))
                    projects.emplace_back(name);
            } else if (line.StartsWith("set ", &rest)) {
                // Replaces the former settings instead of adding to them, and holds across
                // sections until the next "set". Covers don't get these.
                common = parseOptions(rest);
            } else if (!line.empty() && first == projects.size()) {
                // Nothing has been added since first was set: either no section has begun, or its
                // brackets are empty. "set" is handled before this and may stand above the first
                // section.
                throw Ov::TextException("no [NAME_LS.qmt] says what this belongs to");
            } else if (line.StartsWith("cover ", &rest)) {
                for (size_t i = first; i < projects.size(); ++i) projects[i].setCover(parseDesign(rest, {}));
            } else if (!line.empty()) {
                for (size_t i = first; i < projects.size(); ++i)
                    projects[i].addPage(parseDesign(line, common));
            }
        } catch (const std::exception& error) {
            // Lines are counted from 0 here but from 1 in editors.
            throw Ov::TextException(wxString::Format("%s:%zu: error: %s", path, number + 1, textOf(error)));
        }
    }
    return projects;
}

void pack(const wxString& folder, const wxString& target, const std::vector<wxString>& photos) {
    wxArrayString sources;
    // Searches the subfolders as well.
    wxDir::GetAllFiles(folder, &sources, "*.layouts");
    Media::PackageWriter package(target);
    package.add("meta.xml", readFile(folder + "/meta.xml"));
    for (const wxString& source : sources) {
        for (const Project& project : readSource(source)) {
            // The document is saved to a file beside the target and read back as bytes. All
            // projects use the same name in turn, so it is removed before the next one.
            const wxString written = target + ".project";
            if (!project.document->saveCopy(written)) throw Ov::TextException("can't write " + written);
            package.add(project.name, readFile(written));
            wxRemoveFile(written);
            if (!project.isQuickBook()) continue;
            for (const auto& [scale, ending] : {std::pair{1, ".png"}, {2, "@2x.png"}})
                package.add(project.name.BeforeLast('.') + ending,
                            drawStylePreview(*project.document, photos, scale));
        }
    }
    package.finishChecked();
}

}  // namespace

int main(int argc, char** argv) {
    setlocale(LC_CTYPE, "C.UTF-8");  // or a home folder with accents in its path isn't found
    // Has to live until main returns, as everything below uses the toolkit.
    const wxInitializer toolkit;
    wxLog::SetLogLevel(wxLOG_Warning);
    // The program's own name counts, so 4 means a folder, a target and at least one photo. Wrong
    // usage answers 2, a failure later on 1.
    if (argc < 4) {
        std::cerr << "usage: orvela-layouts FOLDER FILE.qpk PHOTO...\n";
        return 2;
    }
    std::vector<wxString> photos;
    for (int i = 3; i < argc; ++i) photos.push_back(wxString::FromUTF8(argv[i]));
    try {
        registerPersistFactories();
        // Before pack, because the pictures and frames of the designs are looked up in the store.
        Media::Store::instance().rescanPackages();
        pack(wxString::FromUTF8(argv[1]), wxString::FromUTF8(argv[2]), photos);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
