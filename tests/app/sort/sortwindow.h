/*
 * Builds books from short strings and drives the sort tab with mouse events made by hand. A test
 * writes a book such as "ab|_|c", one entry for each page, where a letter is a photo and an
 * underscore leaves the page empty. openSorted() puts that book in the window and then switches to
 * the sort tab, so view(), click() and list() come after it. list() gives the present state in a
 * like notation, which lets a test compare plain strings.
 */
#pragma once

#include <wx/cmdproc.h>
#include <wx/radiobut.h>
#include <wx/textctrl.h>

#include "app/controller/testwindow.h"
#include "app/layout/canvaspanel.h"
#include "app/sort/sortpanel.h"
#include "app/sort/view.h"
#include "app/widgets/commandid.h"
#include "engine/autolayout/lists.h"
#include "support/modaldialogs.h"
#include "support/photos.h"

/// The main window with a book that is written like a sort list. Its photos are real files.
class SortWindow : public WindowTest {
protected:
    static wxString folder() {
        return wxGetHomeDir() + "/" + testing::UnitTest::GetInstance()->current_test_info()->name();
    }

    // The file is written when a letter is first asked for and used again later, so an 'a' on two
    // pages is the same photo. The folder has the test's name, which keeps tests of different
    // names apart.
    static OvPicture photoNamed(char name) {
        const wxString path = folder() + "/" + name + ".jpg";
        if (!wxDirExists(folder())) wxMkdir(folder());
        if (!wxFileExists(path)) Ov::photos::save(path, Ov::photos::makeJpeg({.width = 90, .height = 60}));
        OvPicture photo("file://" + path, 90, false);
        photo.setRect({30, 40, 0, 0});
        return photo;
    }

    void openBook(const wxString& pages, const TestBook& product = {}) {
        const wxArrayString each = wxSplit(pages, '|');
        open(int(each.size()), product);
        // Entry 0 goes to page 1, so "ab|cd" fills pages 1 and 2 and puts nothing on page 0. Signs
        // that are not letters, such as # or 1, go to objectFor().
        for (size_t i = 0; i < each.size(); ++i) {
            for (char sign : each[i].ToStdString()) {
                if (sign == '_') continue;
                book()
                    .getPage(int(i) + 1)
                    .insertObjectAtBottom(std::isalpha(sign) ? *photoNamed(sign).clone() : *objectFor(sign));
            }
        }
    }

    void openSorted(const wxString& pages, const TestBook& product = {}) {
        openBook(pages, product);
        choose(*m_frame, Ov::CommandId::sortTab);
        ASSERT_TRUE(m_frame->getSortView());
        ASSERT_TRUE(repaint(view()));
    }

    static OvDoc& book() { return *Ov::windowDocument(); }
    // Undone commands count too, as wxCommandProcessor keeps them for redo until a new command
    // replaces them.
    static int countSteps() { return int(book().getCommandProcessor().GetCommands().size()); }
    Ov::SortPanel& panel() const { return *m_frame->getSortPanel(); }
    Ov::Sort::View& view() const { return panel().getView(); }
    std::string list() const { return describe(view().getList()); }

    static void send(wxWindow& window, wxEventType type, const wxPoint& point) {
        wxMouseEvent event(type);
        event.SetPosition(point);
        // The button counts as held in everything but a release, so a motion sent here is part of
        // a drag.
        event.SetLeftDown(type != wxEVT_LEFT_UP);
        window.ProcessWindowEvent(event);
    }

    /// A negative x counts from the row's right edge.
    wxPoint pointIn(int row, int x, int y) const {
        const wxRect rect = view().getRowRect(row);
        // In a row 600 wide, x = -10 becomes 590.
        return {x < 0 ? rect.width + x : x, rect.y + y};
    }

    void click(int row, int x, int y) const {
        send(view(), wxEVT_LEFT_DOWN, pointIn(row, x, y));
        send(view(), wxEVT_LEFT_UP, pointIn(row, x, y));
    }

    /// The first one shown that the test accepts.
    template <class Control>
    static Control* find(wxWindow& parent, const std::function<bool(Control&)>& accept = {}) {
        for (wxWindow* child : parent.GetChildren()) {
            // A hidden window takes everything inside it out of the search.
            if (!child->IsShown()) continue;
            auto* control = dynamic_cast<Control*>(child);
            // A child of another type, or one that is turned down, is searched itself before its
            // next sibling gets its turn.
            if (!control || (accept && !accept(*control))) control = find(*child, accept);
            if (control) return control;
        }
        return nullptr;
    }

    /// False when the dialog doesn't show that choice now.
    static bool pick(wxDialog& dialog, const wxString& label) {
        auto* button =
            find<wxRadioButton>(dialog, [&](auto& each) { return each.GetLabel().StartsWith(label); });
        if (!button) return false;
        // SetValue() sends no event, so the dialog's handler learns of the choice from the event
        // below.
        button->SetValue(true);
        wxCommandEvent event(wxEVT_RADIOBUTTON, button->GetId());
        button->ProcessWindowEvent(event);
        return true;
    }

    ModalDialogs dialogs;
};
