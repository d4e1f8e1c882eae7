#pragma once

#include "app/starttab/script/control.h"

class wxCheckBox;
class wxRadioButton;

namespace Ov::Script {

/// A choice among listed items, each of which carries the variable that choosing it declares.
class MultiChoiceElement : public Control {
protected:
    struct Item {
        wxString title;
        std::shared_ptr<Variable> variable;
    };

    /// Name and type of the variable stand on the element, or else on each item.
    MultiChoiceElement(ControlHost& host, const NodePtr& node, bool itemsShareElementVariable);

    /// Declares the variables of what is chosen now.
    virtual void onSelectionChanged() = 0;
    void bindChange(wxWindow* window, wxEventType type);
    /// Without a selection nothing is declared.
    void selectItem(int index);
    void unselectItem(int index);
    /// What has been chosen before, when the user comes back to the page.
    bool isDeclared(const Variable& variable) const;
    wxArrayString itemTitles() const;
    /// The window is at least as large as the element says.
    template <class Window>
    Window* ownSized(Window* window) {
        window->SetMinSize(m_size);
        return own(window);
    }
    wxWindow* createPanel();
    bool isHorizontal() const;

    std::vector<Item> m_items;

private:
    const wxSize m_size;
};

/// Also declares the title of its choice as a text, for later pages: for the variable "months" that is
/// "monthsTitle".
class ComboBox : public MultiChoiceElement {
public:
    ComboBox(ControlHost& host, const NodePtr& node);

private:
    void onSelectionChanged() final;
};

/// The first month of a calendar or diary: declares "startMonth", "startYear" and "startTitle".
class DateComboBox : public MultiChoiceElement {
public:
    DateComboBox(ControlHost& host, const NodePtr& node);

private:
    void onSelectionChanged() final;
};

class RadioBox : public MultiChoiceElement {
public:
    RadioBox(ControlHost& host, const NodePtr& node);

private:
    void onSelectionChanged() final;
};

class RadioButtonGroup : public MultiChoiceElement {
public:
    RadioButtonGroup(ControlHost& host, const NodePtr& node);

private:
    void onSelectionChanged() final;

    std::vector<wxRadioButton*> m_buttons;
};

/// A box for each item; clearing one takes its variable away. Every change runs the element's "onSelect".
class CheckBox : public MultiChoiceElement {
public:
    CheckBox(ControlHost& host, const NodePtr& node);

private:
    void onSelectionChanged() final;

    std::vector<wxCheckBox*> m_checkBoxes;
    NodePtr m_onSelect;
};

}  // namespace Ov::Script
