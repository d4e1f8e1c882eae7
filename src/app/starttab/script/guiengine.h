#pragma once

#include "app/starttab/script/controlhost.h"
#include "engine/script/pagelist.h"

namespace Ov {
class XmlDocument;
}

namespace Ov::Script {

/// The interpreter of scripts that are pages of controls. Window thread only.
class GUIEngine : public Engine {
public:
    /// Its layout panel becomes a child of the parent, which must outlive the engine.
    GUIEngine(wxWindow* parent, wxWindowID id);

    ControlHost& getControlHost() { return m_host; }

    /// For an element that becomes a control, made from the host, the element and these arguments.
    template <class Kind, class... Arguments>
    void registerControl(const wxString& name, Arguments... arguments) {
        registerStatement(name, [=, this](const NodePtr& element) {
            m_host.addControl(std::make_unique<Kind>(m_host, element, arguments...));
        });
    }

    /// Keeps the document. Throws as setRoot does.
    void setScript(std::shared_ptr<const XmlDocument> script);
    bool hasScript() const { return m_pageList.has_value(); }
    /// Throws when its pages can't be listed, and then all stays as it was.
    void setRoot(NodePtr root) override;
    /// The first page, which becomes the current one.
    NodePtr getRoot() override;
    /// Builds it anew, once no click or dialog of it is under way.
    void rerunCurrentPage();

    /// Every run and every handler goes through here. An error is shown, and the page answers again.
    void runGuarded(const std::function<void()>& action);
    /// Of the exception that is being handled.
    static void showError(const std::exception& error);

    /// Called on the way to a page whose id ends in "-size", where no product is chosen yet.
    std::function<void()> onSizePage;

protected:
    void reset() override { m_host.clear(); }
    void childrenDone() override { m_host.onStatementsDone(); }

private:
    void registerElements();
    NodePtr goToPage(const NodePtr& element);
    void tidyUp();

    // Controls and runs hold elements of earlier scripts too. Another comes only with a partner or package.
    std::set<std::shared_ptr<const XmlDocument>> m_scripts;
    std::optional<PageList> m_pageList;
    NodePtr m_currentPage;
    ControlHost m_host;
    int m_actionsUnderWay = 0;
    bool m_needsRerun = false;
};

}  // namespace Ov::Script
