// Reading the lines of a ".layouts" file.
#include "design.h"

#include <wx/regex.h>

#include "engine/core/textexception.h"
#include "engine/core/textlists.h"
#include "engine/core/texts.h"

namespace {

/// Takes what it reads off the text.
Node takeNode(wxString& text) {
    // A blank after a comma goes here. The name then ends at the first bracket, comma or space, so
    // what follows the outermost node stays in the text for parseOptions.
    text.Trim(false);
    Node node{text.substr(0, text.find_first_of("(), "))};
    if (node.name.empty()) throw Ov::TextException("a name is missing before \"" + text + "\"");
    text.erase(0, node.name.length());
    if (!text.StartsWith("(")) return node;
    do {
        // Drops "(" the first time and a comma after that, and the recursion goes on in the same
        // string: "(L, P)" shrinks to "L, P)", ", P)", " P)" and ")". "row()" ends in the
        // exception for a missing name.
        node.children.push_back(takeNode(text.erase(0, 1)));
    } while (text.StartsWith(","));
    if (!text.StartsWith(")")) throw Ov::TextException("a bracket is not closed");
    text.erase(0, 1);
    return node;
}

}  // namespace

Options parseOptions(const wxString& text) {
    static const wxRegEx option(
        R"(^ *(background|bleed|colour|frame|ink|keyline|mat|panel|put|says|size)=("[^"]*"|[^ ]+) *)");
    Options options;
    // A match takes the blanks around an option with it, so the next one begins at the front
    // again.
    for (wxString rest = text.Strip(); !rest.empty(); rest.erase(0, option.GetMatch(rest).length())) {
        if (!option.Matches(rest)) throw Ov::TextException("\"" + rest + "\" is no option");
        wxString value = option.GetMatch(rest, 2);
        value.Replace("\"", "");
        if (option.GetMatch(rest, 1) == "bleed" && value.find_first_not_of("ltrbg") != wxString::npos)
            throw Ov::TextException("\"bleed=" + value + "\" has other letters than l, t, r, b and g");
        // A multimap keeps repeated names in the order of their insertion: several "put" survive.
        options.emplace(option.GetMatch(rest, 1), value);
    }
    return options;
}

Design parseDesign(const wxString& line, const Options& common) {
    Design design{{}, common};
    for (wxString text : Ov::splitText(line, "|")) {
        // Has to come before parseOptions, which would reject the tree.
        Node tree = takeNode(text);
        const Options options = parseOptions(text);
        // Equal names go behind those of common, so optionOf prefers what the line itself says.
        design.options.insert(options.begin(), options.end());
        design.blocks.push_back({std::move(tree), options});
    }
    return design;
}

wxString optionOf(const Options& options, const wxString& name, const wxString& otherwise) {
    const auto [first, end] = options.equal_range(name);
    return first == end ? otherwise : std::prev(end)->second;
}

double numberOf(const wxString& text) {
    double number = 0;
    if (!Ov::stringToDouble(text, number)) throw Ov::TextException("\"" + text + "\" is no number");
    return number;
}
