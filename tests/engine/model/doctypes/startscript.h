// What a start script tells of a calendar or diary.
#pragma once

#include <map>

#include "engine/core/xmldocument.h"
#include "engine/core/xmlnode.h"
#include "engine/model/doctypes/scriptnumbers.h"

class StartScript : public Ov::DocType::ScriptNumbers {
public:
    StartScript(int startMonth, int startYear, int months = 12, int photoPageInterval = 1)
        : m_numbers{{"startMonth", startMonth},
                    {"startYear", startYear},
                    {"months", months},
                    {"photoPageInterval", photoPageInterval}} {}

    int32_t getInt(const wxString& name) const override { return m_numbers.at(name); }

private:
    std::map<wxString, int32_t> m_numbers;
};

/// The element of a calendar with two places for photos above its grid.
class CalendarElement {
public:
    explicit CalendarElement(const wxString& style = "Classic", const wxString& gridRect = "10,200.5,257,180",
                             const wxString& places = "10,10,120,180  140,10,120,180") {
        m_document.parse("<create-doc style='" + style + "' gridRect='" + gridRect + "' placeHolderList='" +
                         places + "'/>");
    }
    operator const Ov::XmlNode&() const { return *m_document.root(); }

private:
    Ov::XmlDocument m_document;
};
