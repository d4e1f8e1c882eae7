#include "engine/settings/margintable.h"

#include "engine/core/textlists.h"
#include "engine/core/texts.h"

void MarginRecord::parse(const wxString& text) {
    std::vector<wxString> parts = Ov::splitText(text, ",");
    parts.resize(5);
    name = parts[0];
    double* const numbers[] = {&rect.x, &rect.y, &rect.w, &rect.h};
    for (size_t i = 0; i < 4; ++i) {
        if (!Ov::stringToDouble(parts[i + 1], *numbers[i])) *numbers[i] = 0;
    }
}

void MarginTable::parse(const wxString& text) {
    records.clear();
    std::vector<wxString> parts = Ov::splitText(text, "|");
    if (parts.empty() || !Ov::stringToDouble(parts[0], leadValue)) leadValue = 0;
    for (size_t i = 1; i < parts.size(); ++i) records.emplace_back(parts[i]);
}

std::vector<OvRect> MarginTable::getRects() const {
    std::vector<OvRect> rects;
    for (const MarginRecord& record : records) rects.push_back(record.rect);
    return rects;
}
