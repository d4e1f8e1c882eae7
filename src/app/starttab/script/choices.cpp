// Combo boxes, radio buttons and check boxes, whose choices become variables of the script.
#include "app/starttab/script/choices.h"

#include <wx/checkbox.h>
#include <wx/combobox.h>
#include <wx/datetime.h>
#include <wx/radiobox.h>
#include <wx/radiobut.h>

#include "app/starttab/script/guiengine.h"
#include "app/widgets/dropdown.h"
#include "engine/script/startdates.h"
#include "engine/settings/appsettings.h"

namespace Ov::Script {

namespace {

int readLength(const XmlNode& element, const char* name) {
    // The result lies between -1 and 10000: a width read as 20000 becomes 10000, one read as -50
    // becomes -1. To the toolkit -1 in a minimum size means no demand in that direction.
    return std::clamp(leadingInt(element.getAttribute(name), wxDefaultCoord), int(wxDefaultCoord), 10000);
}

// Type and name come from the holder, the value from the item. When the holder is the whole
// element, its items are rival values of one name; when each item is its own holder, they are
// separate variables.
std::shared_ptr<Variable> readVariable(const XmlNode& holder, const XmlNode& item) {
    const wxString type = holder.getAttribute("type");
    const wxString name = holder.getAttribute("id");
    // Stricter than "set", which takes any other word for false.
    if (type == "bool") return std::make_shared<VariableBool>(name, item.getBool());
    return Variable::fromText(type, name, item);
}

wxComboBox* createComboBox(ControlHost& host, const wxArrayString& titles, int selection) {
    auto* box = new wxComboBox(host.getLayoutPanel(), host.newId(), "", wxDefaultPosition, wxDefaultSize,
                               titles, wxCB_READONLY);
    openOnEveryPress(*box);
    LayoutPanel::letWheelPass(*box);
    // Nothing can be selected in an empty box, whose selection then stays -1. Selecting from the
    // program sends no wxEVT_COMBOBOX, so the constructors that use this call onSelectionChanged
    // themselves.
    if (!titles.empty()) box->SetSelection(selection);
    return box;
}

int selectionOf(const wxWindow* window) {
    // The window must be one with a list of items, as wxComboBox and wxRadioBox are. For another
    // class the cast to a reference throws std::bad_cast.
    return dynamic_cast<const wxItemContainerImmutable&>(*window).GetSelection();
}

}  // namespace

MultiChoiceElement::MultiChoiceElement(ControlHost& host, const NodePtr& node, bool itemsShareElementVariable)
    : Control(host, node), m_size{readLength(*node, "width"), readLength(*node, "height")} {
    // An element without "items" ends up with an empty list, which the subclasses have to cope
    // with.
    const NodePtr items = node->firstChildElement("items");
    for (NodePtr item = items ? items->firstChild() : nullptr; item; item = item->nextSibling())
        m_items.push_back(
            {item->getAttribute("title"), readVariable(itemsShareElementVariable ? *node : *item, *item)});
}

void MultiChoiceElement::bindChange(wxWindow* window, wxEventType type) {
    // The handler holds a bare pointer to this control. ControlHost::clear drops the page's
    // commands when it retires the controls, and these are destroyed only later, so no command
    // outlives its control.
    m_host.getLayoutPanel()->bindCommand(window->GetId(), type, [this] { onSelectionChanged(); });
}

void MultiChoiceElement::selectItem(int index) {
    // Callers may pass what a search or the toolkit gave them: -1 for no selection, or the size of
    // the list when nothing was found. Both fall through here.
    if (index >= 0 && index < std::ssize(m_items)) m_host.getEngine().addVariable(m_items[index].variable);
}

void MultiChoiceElement::unselectItem(int index) {
    // Goes by the name alone, whatever value is declared under it. Here the index isn't checked,
    // so it must be that of an item.
    m_host.getEngine().undeclare(m_items[index].variable->getName());
}

bool MultiChoiceElement::isDeclared(const Variable& variable) const {
    const VariableList& variables = m_host.getEngine().getVariables();
    // The result of find is dereferenced below, so the name has to be known as declared first.
    if (!variables.isDeclared(variable.getName())) return false;
    const Variable& declared = *variables.find(variable.getName());
    // Values are compared as text, and the type must agree too: an int 12 isn't taken for a string
    // "12".
    return declared.getType() == variable.getType() && declared.toString() == variable.toString();
}

wxArrayString MultiChoiceElement::itemTitles() const {
    wxArrayString titles;
    // The order of m_items is kept, so an index that the window reports is also an index into
    // m_items.
    for (const Item& item : m_items) titles.push_back(item.title);
    return titles;
}

wxWindow* MultiChoiceElement::createPanel() {
    auto* panel = ownSized(m_host.createPanel());
    // The buttons or boxes go into this sizer. LayoutPanel::relayout calls Layout on windows that
    // have one, which is how they get their places.
    panel->SetSizer(new wxBoxSizer(wxVERTICAL));
    return panel;
}

bool MultiChoiceElement::isHorizontal() const {
    return m_node->getAttributeOrDefault("orientation", "vertical") == "horizontal";
}

ComboBox::ComboBox(ControlHost& host, const NodePtr& node) : MultiChoiceElement(host, node, true) {
    // This must be looked up before onSelectionChanged, which declares the new choice under the
    // same name. Where two items are alike, the first is taken.
    const auto chosen =
        std::ranges::find_if(m_items, [this](const Item& item) { return isDeclared(*item.variable); });
    // If the third item matches, the selection is 2; if none does, it is the first item, 0. For an
    // empty list the 0 is never used, since createComboBox selects nothing then.
    const int selection = chosen == m_items.end() ? 0 : int(chosen - m_items.begin());
    bindChange(ownSized(createComboBox(host, itemTitles(), selection)), wxEVT_COMBOBOX);
    // Declares the first choice without waiting for the user, so that the statements after this
    // element find the variable.
    onSelectionChanged();
}

void ComboBox::onSelectionChanged() {
    const int selection = selectionOf(getWindow());
    // An empty box reports -1, which would be no index for m_items below.
    if (selection < 0) return;
    selectItem(selection);
    const auto& [title, variable] = m_items[selection];
    m_host.getEngine().getVariables().setString(variable->getName() + "Title", title);
}

DateComboBox::DateComboBox(ControlHost& host, const NodePtr& node) : MultiChoiceElement(host, node, true) {
    // The toolkit counts months from 0, so June comes as 5 and is passed on as 6.
    const auto dates = listStartDates(wxDateTime::GetCurrentMonth() + 1, wxDateTime::GetCurrentYear());
    // First all months, then their years.
    m_items.clear();
    for (const StartDate& date : dates)
        m_items.push_back({date.title, std::make_shared<VariableInt>("startMonth", date.month)});
    // Month and year must both fit, since a month alone could belong to dates of two years.
    const auto chosen = std::ranges::find_if(dates, [this](const StartDate& date) {
        return isDeclared(VariableInt("startMonth", date.month)) &&
               isDeclared(VariableInt("startYear", date.year));
    });
    const int selection = chosen == dates.end() ? proposedStartDate : int(chosen - dates.begin());
    // The titles are taken while m_items holds the months alone. Were the years added before, each
    // date would stand in the box twice. As own is used and not ownSized, the element's width and
    // height have no effect here.
    bindChange(own(createComboBox(host, itemTitles(), selection)), wxEVT_COMBOBOX);
    for (const StartDate& date : dates)
        m_items.push_back({date.title, std::make_shared<VariableInt>("startYear", date.year)});
    onSelectionChanged();
}

void DateComboBox::onSelectionChanged() {
    const int selection = selectionOf(getWindow());
    selectItem(selection);
    // The second half of m_items repeats the dates in the same order with their years. With 14
    // dates there are 28 items: selection 3 declares the month of item 3 and the year of item 3 +
    // 14 = 17.
    selectItem(selection + int(m_items.size()) / 2);
    m_host.getEngine().getVariables().setString("startTitle", m_items[selection].title);
}

RadioBox::RadioBox(ControlHost& host, const NodePtr& node) : MultiChoiceElement(host, node, true) {
    // Without items there is no window and no bound event, so onSelectionChanged never meets a
    // null window.
    if (m_items.empty()) return;
    LayoutPanel* const panel = host.getLayoutPanel();
    // The 1 is the number of rows or of columns: one row sets the buttons side by side, one column
    // sets them below each other.
    auto* box =
        ownSized(new wxRadioBox(panel, host.newId(), "", wxDefaultPosition, wxDefaultSize, itemTitles(), 1,
                                isHorizontal() ? wxRA_SPECIFY_ROWS : wxRA_SPECIFY_COLS));
    panel->tint(box)->SetBackgroundColour(panel->GetBackgroundColour());
    bindChange(box, wxEVT_RADIOBOX);
    onSelectionChanged();
}

void RadioBox::onSelectionChanged() {
    selectItem(selectionOf(getWindow()));
}

RadioButtonGroup::RadioButtonGroup(ControlHost& host, const NodePtr& node)
    : MultiChoiceElement(host, node, true) {
    wxWindow* const panel = createPanel();
    auto* buttons = new wxBoxSizer(isHorizontal() ? wxHORIZONTAL : wxVERTICAL);
    // The panel's own sizer is vertical, so this space stands above the buttons whichever way they
    // run. A negative padding counts as 0.
    panel->GetSizer()->AddSpacer(std::max(0, leadingInt(node->getAttributeOrDefault("padding", "0"))));
    panel->GetSizer()->Add(buttons);
    for (const Item& item : m_items) {
        // Only the first button opens a group, and those after it join in. If each had wxRB_GROUP,
        // turning one on wouldn't turn the others off. The title is escaped so that an ampersand
        // in it is shown and not taken for a shortcut mark.
        auto* button =
            new wxRadioButton(panel, host.newId(), wxControl::EscapeMnemonics(item.title), wxDefaultPosition,
                              wxDefaultSize, m_buttons.empty() ? wxRB_GROUP : 0);
        bindChange(button, wxEVT_RADIOBUTTON);
        buttons->Add(host.getLayoutPanel()->tint(button));
        buttons->AddSpacer(5);
        m_buttons.push_back(button);
    }
    onSelectionChanged();
}

void RadioButtonGroup::onSelectionChanged() {
    // Buttons and items are made in step, so the place of the button that is on is the index of
    // its item. If none is on, the search ends at the size of the list and selectItem does
    // nothing.
    selectItem(int(std::ranges::find_if(m_buttons, &wxRadioButton::GetValue) - m_buttons.begin()));
}

CheckBox::CheckBox(ControlHost& host, const NodePtr& node) : MultiChoiceElement(host, node, false) {
    wxWindow* const panel = createPanel();
    for (const Item& item : m_items) {
        auto* box = new wxCheckBox(panel, host.newId(), wxControl::EscapeMnemonics(item.title));
        // It is the switch of the flip-down of that name.
        if (item.title == "Advanced Options")
            box->SetValue(AppSettings::getInstance().getStartTabOption("autofillAdvancedOptions", true));
        // The box gets its value before this and before the first onSelectionChanged below, which
        // therefore already declares or removes its variable by the stored option.
        bindChange(box, wxEVT_CHECKBOX);
        panel->GetSizer()->Add(host.getLayoutPanel()->tint(box));
        panel->GetSizer()->AddSpacer(7);
        m_checkBoxes.push_back(box);
    }
    onSelectionChanged();
    // Set only after the first onSelectionChanged, which thus passes a null node to runChildren.
    // Otherwise a "flip" in "onSelect" could turn its group, and the stored preference, while the
    // page is being built.
    m_onSelect = node->firstChildElement("onSelect");
}

void CheckBox::onSelectionChanged() {
    // Each change goes through all boxes, not just the clicked one. They are taken in order, so if
    // two items name the same variable, the later box decides.
    for (int i = 0; i < std::ssize(m_checkBoxes); ++i) {
        if (m_checkBoxes[i]->GetValue()) {
            selectItem(i);
        } else {
            unselectItem(i);
        }
    }
    // Comes last, so that the statements of "onSelect" see the variables as the boxes now stand.
    m_host.getEngine().runChildren(m_onSelect);
}

}  // namespace Ov::Script
