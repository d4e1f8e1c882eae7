#pragma once

#include <wx/string.h>

#include <vector>

#include "engine/values/ovrect.h"

/// One named rectangle of a margin table, in millimetres.
class MarginRecord {
public:
    explicit MarginRecord(const wxString& text) { parse(text); }
    /// "name,x,y,width,height"; a missing or malformed number is 0.
    void parse(const wxString& text);

    wxString name;
    OvRect rect{0, 0, 0, 0};
};

/// The margins of one page of a product, as a branding key gives them: "lead|record|record…".
class MarginTable {
public:
    MarginTable() = default;
    explicit MarginTable(const wxString& text) { parse(text); }
    void parse(const wxString& text);

    std::vector<OvRect> getRects() const;
    double getLeadValue() const { return leadValue; }

    std::vector<MarginRecord> records;
    double leadValue = 0;
};
