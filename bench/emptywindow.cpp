// The least that a program of this toolkit can do: bench-start compares the real one with it.
#include <unistd.h>
#include <wx/app.h>
#include <wx/dcclient.h>
#include <wx/frame.h>

class EmptyWindow : public wxApp {
    bool OnInit() override {
        auto* frame = new wxFrame(nullptr, wxID_ANY, "Empty", wxDefaultPosition, wxSize(1280, 800));
        frame->Maximize();
        frame->Bind(wxEVT_PAINT, [this, frame](wxPaintEvent&) {
            const wxPaintDC dc(frame);
            CallAfter([] { _exit(0); });
        });
        frame->Show();
        return true;
    }
};

wxIMPLEMENT_APP(EmptyWindow);
