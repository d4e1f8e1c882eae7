// A project as the start script makes and fills it.
#pragma once

#include <gmock/gmock.h>

#include "engine/autolayout/layoutrun.h"
#include "engine/core/xmldocument.h"
#include "engine/media/store.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/newproject/product.h"
#include "engine/settings/appsettings.h"
#include "support/photosinfolder.h"

namespace Ov::StartTab {

// Plays the user of the start tab: create() makes the window's document, fill() puts photos in it
// and layOut() finishes the pages. Questions and refusals are collected in asked, and agrees is
// the answer to a question.
class NewProject : public testing::Test, Product::Questions {
protected:
    NewProject() {
        registerPersistFactories();
        Media::Store::instance().reloadPackageLists(settings.getSoftwareCode());
        for (const auto& [name, value] :
             {std::pair{"startMonth", 1}, {"startYear", 2027}, {"months", 12}, {"photoPageInterval", 1}})
            variables.setInt(name, value);
        // The settings belong to the whole process, so these two are set anew for each test.
        settings.setStartTabPicsPerPage(true);
        settings.setStartTabNrPages(20);
    }
    ~NewProject() override { setWindowDocument(nullptr); }

    // The result refers to the window's document, which the next create() replaces. The variables
    // stay as they are.
    OvDoc& create(const wxString& product, const wxString& shape = "Landscape", const wxString& size = "a4",
                  const wxString& exportSize = "Standard", const wxString& design = "Classic") {
        XmlDocument element;
        element.parse("<create-doc productName='" + product + "' pageFormat='" + shape + "' pageSize='" +
                      size + "' exportSize='" + exportSize + "' style='" + design +
                      "' gridRect='0,135,190,142' placeHolderList='0,5,190,125'/>");
        setWindowDocument(Product::create(engine, *element.root()));
        return *windowDocument();
    }
    /// Whether the script goes on to the Layout tab.
    bool fill(const PhotosInFolder& folder, bool fillPages = false) {
        folder.giveOneDate();
        variables.add(
            std::make_shared<Script::VariableVectorString>("photoFolderList", std::vector{folder.path}));
        return fillWithChosenFolders(fillPages);
    }
    bool fillWithChosenFolders(bool fillPages = false) {
        // After a call, asked holds what was said during that call alone.
        asked.clear();
        // There are two results: goesOn is what autoFill() returns, while the caller gets the
        // switch that the script reads. After a cancel the first can be true and the second false.
        goesOn = Product::autoFill(engine, fillPages, *this);
        return variables.getBool("switchTabIsTurnedOn");
    }

    /// The pages that the start tab leaves to the Sort tab's layout.
    void layOut() {
        OvDoc& book = *windowDocument();
        // Calendars and books that are already laid out have nothing to do here.
        if (innerPagesOf(book).countPagesNeedingLayout() == 0) return;
        // The run gets a copy to work with, and finishLayoutRun() stores its pages in the book.
        OvDoc copy(book);
        LayoutProgress progress;
        finishLayoutRun(book,
                        layOutPages(innerPagesOf(book), copy, *LayoutOptions::fromScript(engine), progress));
    }

    AppSettings& settings = AppSettings::getInstance();
    Script::Engine engine;
    VariableList& variables = engine.getVariables();
    std::vector<std::string> asked;
    bool agrees = false;
    bool goesOn = false;

private:
    bool proceed(const wxString& text) override {
        // Questions are recorded in the same list as refusals, so a test sees both in the order in
        // which they came.
        refuse(text, "");
        return agrees;
    }
    void refuse(const wxString& text, const wxString&) override { asked.push_back(text.utf8_string()); }
};

}  // namespace Ov::StartTab
