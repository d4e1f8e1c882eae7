/*
 * Puts a book under edit without a real window, and checks photos that span two pages. The class
 * registers itself as the main window and as the spread's view, answers their questions from
 * fields that a test can set, and records notices, reminders and the parts last edited. Window,
 * presenter and document are global: construction installs them, and destruction sets them to
 * nothing instead of restoring earlier ones. The free function compares the halves of spanned
 * photos and can be called after any step.
 */
#pragma once

#include <gtest/gtest.h>
#include <wx/cmdproc.h>

#include "engine/editing/editedspread.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/gutter.h"
#include "engine/model/mainwindowview.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/testbook.h"
#include "engine/platform/guithread.h"
#include "support/near.h"

/// A book that is being edited, in a window that only takes notes.
class EditedBook : Ov::MainWindowView, Ov::EditingView {
public:
    explicit EditedBook(std::shared_ptr<OvDoc> book = makeBook(6), int page = 2, bool facing = true)
        : document(*book), history(book->getCommandProcessor()) {
        // `document` and `history` were taken before the pointer is moved away here. They are
        // plain references and don't keep the book alive.
        Ov::setWindowDocument(std::move(book));
        MainWindowView::set(this);
        Ov::setNoticePresenter(
            [this](const wxString& text, const wxString&, Ov::NoticeKind) { notices.push_back(text); });
        spread.setView(this);
        spread.setFacingView(facing);
        // Comes last, once document, view and facing view are set, as these decide what is shown.
        spread.showPage(page, true);
    }
    ~EditedBook() override {
        // The presenter holds `this`, so it has to go while `notices` still exists.
        Ov::setNoticePresenter({});
        MainWindowView::set(nullptr);
        Ov::setWindowDocument(nullptr);
    }

    /// Puts a photo there and selects it.
    OvPageObject& add(int page, const wxString& name, const OvRect& rect) {
        return add(page, makePhoto(name, rect));
    }
    // The result refers to the object in the page, so changing it changes the book. Selecting adds
    // to what is selected already: after two calls both objects are.
    OvPageObject& add(int page, const OvPageObject& object) {
        const int index = document.getPage(page).addObject(object);
        spread.selectIndex(page, index);
        return *spread.getObject(page, index);
    }
    /// 200 by 100 mm around the gutter behind this page; what is shown of it is selected.
    void addSpanned(int page, const wxString& name) {
        addSpannedPhoto(document, page, name);
        // Relies on the new halves being the last objects of their pages.
        for (const int side : {page, page + 1})
            spread.selectIndex(side, document.getPage(side).getObjectCount() - 1);
    }
    /// Throws when the page has no such photo.
    OvPageObject& find(int page, const wxString& name) {
        for (OvPageObject& object : document.getPage(page).objects()) {
            if (nameOf(object) == name) return object;
        }
        throw std::out_of_range(name.ToStdString());
    }
    wxString names(int page) const { return namesOn(document.getPage(page)); }
    // Undone commands stay in the list until a new one replaces them, so they count too.
    int countSteps() const { return int(history.GetCommands().size()); }

    OvDoc& document;
    wxCommandProcessor& history;
    Ov::EditedSpread spread;
    std::vector<wxString> notices;
    std::vector<wxString> reminders;  // by their keys
    Ov::EditedParts edited;           // by the last step
    Home home = Home::canvas;
    FillChoice fillChoice = FillChoice::fill;

private:
    // The selection holds indices, which shift when an object comes or goes, so the spread has to
    // hear of both.
    void objectRemoved(int page, int index) override { spread.objectRemoved(page, index); }
    void objectInserted(int page, int index) override { spread.objectInserted(page, index); }
    Home getShownHome() const override { return home; }
    void remind(const wxString&, const wxString& key, const wxString&) override { reminders.push_back(key); }
    FillChoice askFillPage() override { return fillChoice; }
    void finish(const Ov::EditedParts& parts) override { edited = parts; }
};

/// All halves point at each other, and have the same size, crop, turn and place.
inline testing::AssertionResult spansAreWhole(OvDoc& document) {
    // A pair is met from both sides, so a link that is broken one way is found too. A book without
    // spanned photos passes.
    for (int page = 0; page <= document.getNrPages(); ++page) {
        for (int index = 0; index < document.getPage(page).getObjectCount(); ++index) {
            const OvPageObject& half = *document.getPage(page).getObject(index);
            if (half.getSpan().direction == SpanRecord::none) continue;
            const int facing = Ov::facingPage(document, page);
            const OvPageObject* other = document.getSpanPartnerOf(page, half);
            if (!other || facing != half.getSpan().getNeighbourPage(page) ||
                other->getSpan().pointsToIndex != index || nameOf(*other) != nameOf(half))
                return testing::AssertionFailure()
                       << "object " << index << " of page " << page << " has no other half";
            // Each page measures x from its own origin, so the place is shifted to the facing page
            // before the two are compared.
            OvRect place = half.getRect();
            place.x += Ov::shiftAcrossGutter(document, page, facing);
            if (auto result = isNear(other->getRect(), place); !result)
                return result << " beside page " << page;
            if (auto result = isNear(other->getLocalRect(), half.getLocalRect()); !result)
                return result << " (crop)";
            if (other->getRotation() != half.getRotation() || other->getFrameType() != half.getFrameType())
                return testing::AssertionFailure() << "turn or frame differ beside page " << page;
        }
    }
    return testing::AssertionSuccess();
}
