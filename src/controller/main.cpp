#include <wx/app.h>
#include <wx/frame.h>

namespace {

class Application : public wxApp {
public:
    bool OnInit() override {
        auto* window = new wxFrame(nullptr, wxID_ANY, "Orvela", wxDefaultPosition, wxSize(1200, 800));
        return window->Show();
    }
};

}  // namespace

wxIMPLEMENT_APP(Application);
