#pragma once

#include <wx/string.h>

#include "engine/values/textalignment.h"

/// A text that a layout can name.
struct TextKind {
    const char* name;
    double height;  // millimetres; 0 shares what the others leave
    const char* face;
    double size;
    bool italic;
    TextAlignment alignment;
    const char* prompt;             // shown until something is written, and never printed
    const char* words;              // printed unless the user writes others
    bool hasLine = false;           // above it
    const char* styleId = nullptr;  // the product's own style, which looks like that
};

// clang-format off
inline constexpr TextKind textKinds[] = {
    {"title",       18, "Vollkorn",    32, false, TextAlignment::centre, "Your title", ""},
    {"name",        23, "Vollkorn",    34, false, TextAlignment::centre, "Your title", ""},
    {"rule",        12, "",             0, false, TextAlignment::centre, "", ""},  // drawn as a line
    {"heading",     13, "Vollkorn",    24, false, TextAlignment::left,   "Your heading", ""},
    {"caption",      6, "Vollkorn",    12, true,  TextAlignment::centre, "A few words on where and when", ""},
    {"paragraph",    0, "Vollkorn",    12, false, TextAlignment::left,   "Tell the story here: who was there, what happened, and what you never want to forget.", ""},
    {"dish",        19, "Vollkorn",    19, false, TextAlignment::left,   "Name of the dish", "", true, "title"},  // two lines
    {"ingredients",  0, "Vollkorn",    11.5, true, TextAlignment::left,  "What you need, one thing on each line", "", true},
    {"method",       0, "Open Sans",   11, false, TextAlignment::left,   "How it is made, step by step", "", true, "para"},
    {"greeting",    27, "Lobster Two", 54, false, TextAlignment::centre, "", "Greetings"},
};
// clang-format on

/// Null for other names.
inline const TextKind* findTextKind(const wxString& name) {
    for (const TextKind& kind : textKinds) {
        if (name == kind.name) return &kind;
    }
    return nullptr;
}
