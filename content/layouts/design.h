#pragma once

#include <wx/string.h>

#include <map>
#include <vector>

// One line of a ".layouts" file, as content/README.md describes it. Errors are thrown as a wxString.

/// "L", "title", "row(L, P)".
struct Node {
    wxString name;
    std::vector<Node> children = {};
};

using Options = std::multimap<wxString, wxString>;

struct Block {
    Node tree;
    Options options;
};

/// A page: one block, or two that share it.
struct Design {
    std::vector<Block> blocks;
    /// Those of all its blocks, and before them those that were set for all lines.
    Options options;
};

Options parseOptions(const wxString& text);
Design parseDesign(const wxString& line, const Options& common);

/// The last one of that name.
wxString optionOf(const Options& options, const wxString& name, const wxString& otherwise = {});
double numberOf(const wxString& text);
