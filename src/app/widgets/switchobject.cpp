/*
 * Keeps a register of the living skinned objects and turns the ids they hold into current colours,
 * styles and texts. Construction enters an object and destruction takes it out. switchAllObjects
 * calls onSwitch on each registered object, which can then read its values anew through the
 * getters here. The getters use an id's number as an index into a table, so enumerators and table
 * entries must keep the same order.
 */
#include "app/widgets/switchobject.h"

#include <set>

#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/values/textstyledef.h"

namespace Ov {

namespace {

std::set<SwitchObject*>& liveObjects() {
    static auto* objects = new std::set<SwitchObject*>;  // windows may go after everything static
    return *objects;
}

template <class Value>
using Reader = Value (AppSettings::*)() const;

// A new id needs its reader at the same place: border, for instance, has the number 11 and finds
// getBorderColour at index 11.
const Reader<OvColour> colours[] = {
    &AppSettings::getLogoBarBackgroundColour,         &AppSettings::getLeftPanelBackgroundColour,
    &AppSettings::getStartPanelBackgroundColour,      &AppSettings::getDisabledTextColour,
    &AppSettings::getRightPanelBackgroundColour,      &AppSettings::getRightPanelSectionTitleBackgroundColour,
    &AppSettings::getPageThumbPanelBackgroundColour,  &AppSettings::getSortPanelBackgroundColour,
    &AppSettings::getMiddlePanelBarBackgroundColour,  &AppSettings::getSaveButtonColour,
    &AppSettings::getLayoutPanelBackgroundColour,     &AppSettings::getBorderColour,
    &AppSettings::getFinishPanelBackgroundColour,     &AppSettings::getLibraryBackgroundColour,
    &AppSettings::getLibraryBackgroundSelectedColour, &AppSettings::getLibraryThumbBackgroundColour,
};

// In the order of SwitchTextStyleId. The first entry also serves for ids outside the table.
const Reader<TextStyleDef> textStyles[] = {
    &AppSettings::getPanelTitleTextStyle,
    &AppSettings::getRightPanelTextStyle,
    &AppSettings::getLeftPanelTextStyle,
    &AppSettings::getMiddlePanelBarTextStyle,
    &AppSettings::getLogoBarTextStyle,
    &AppSettings::getLogoBarTextStyleOn,
    &AppSettings::getLogoBarTextStyleOff,
    &AppSettings::getFinishPanelTitleTextStyle,
    &AppSettings::getFinishPanelTitleTextBoldStyle,
    &AppSettings::getFinishPanelInfoTextStyle,
    &AppSettings::getFinishPanelButtonsTextStyle,
    &AppSettings::getStartPanelButtonTextStyle,
    &AppSettings::getUpdaterPanelTextStyle,
    &AppSettings::getUpdaterPanelButtonTextStyle,
    &AppSettings::getUploaderPanelTextStyle,
    &AppSettings::getUploaderPanelButtonTextStyle,
    &AppSettings::getInspirationPanelTextStyle,
    &AppSettings::getInspirationPanelButtonTextStyle,
    &AppSettings::getNormalHyperLinkTextStyle,
    &AppSettings::getLibraryPanelTextStyle,
};

const char* const texts[] = {"$partnerCompanyShort - $partnerBaseURL", "Export Master File and Proof PDF"};

}  // namespace

SwitchObject::SwitchObject() {
    // Only the address is stored, as the derived part isn't built yet. For the same reason the
    // first onSwitch is left to the derived constructors.
    liveObjects().insert(this);
}

SwitchObject::~SwitchObject() {
    liveObjects().erase(this);
}

void SwitchObject::switchAllObjects() {
    // The loop walks the register itself, so an onSwitch that destroyed its own object would leave
    // the iterator pointing at an erased entry. The set is sorted by address, so no object can
    // count on another having switched before it.
    for (SwitchObject* object : liveObjects()) object->onSwitch();
}

wxColour SwitchObject::getColour(SwitchColourId id) {
    // As a size_t a negative id becomes huge, so the one comparison below catches both ends.
    const auto index = size_t(id);
    if (index >= std::size(colours)) return *wxRED;  // a wrong id is to be seen
    return (AppSettings::getInstance().*colours[index])();
}

TextStyleDef SwitchObject::getTextStyle(SwitchTextStyleId id) {
    const auto index = size_t(id);
    // With 20 entries, id 19 is the last that is looked up; 20 would get entry 0.
    return (AppSettings::getInstance().*textStyles[index < std::size(textStyles) ? index : 0])();
}

wxString SwitchObject::getText(SwitchTextId id) {
    const auto index = size_t(id);
    // The table holds the untranslated texts; they go through translate at each call. An id
    // outside it gives an empty string.
    return index < std::size(texts) ? translate(texts[index]) : wxString();
}

}  // namespace Ov
