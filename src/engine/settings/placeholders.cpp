/*
 * Compares two printf formats by the arguments they would read. Each format is parsed once from
 * left to right into a map from argument position to type, and the formats agree when both are
 * well formed and the maps are equal. Thus "%s %d" and "%2$d %1$s" both give 1 = s, 2 = d. A
 * malformed format matches nothing, not even itself.
 */
#include "engine/settings/placeholders.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace Ov {

namespace {

/// What a format reads, by the arguments' positions; nothing when it is malformed.
class ArgumentTypes {
public:
    explicit ArgumentTypes(const std::string& format) : m_rest(format) {
        while (m_valid && skipTo('%')) {
            // The second sign of "%%" is consumed here, or it would be taken for the start of
            // another placeholder.
            if (!skip("%")) readPlaceholder();
        }
    }

    bool matches(const ArgumentTypes& other) const {
        return m_valid && other.m_valid && m_types == other.m_types;
    }

private:
    void readPlaceholder() {
        const int position = readPosition();
        skipAny("-+ #0'");
        // A "*" reads an int before the value itself, so it must be added first: "%*d" yields two
        // arguments.
        readWidth();
        if (skip(".")) readWidth();
        std::string type = skipAny("hljztL");
        if (m_rest.empty()) {
            m_valid = false;
            return;
        }
        const char conversion = m_rest.front();
        m_rest.remove_prefix(1);
        // Letters that differ only in how a number looks read the same argument.
        const std::string_view groups[] = {"di", "uoxX", "fFeEgGaA", "c", "s", "p"};
        for (const std::string_view group : groups) {
            if (group.find(conversion) != std::string_view::npos) {
                // The length is part of the type: "%li" becomes "ld" and doesn't match "%d",
                // whereas "%i" does.
                add(position, type + group.front());
                return;
            }
        }
        m_valid = false;
    }

    void readWidth() {
        if (skip("*")) {
            add(readPosition(), "d");
        } else {
            skipAny("0123456789");
        }
    }

    /// The number before a "$"; 0 when there is none.
    int readPosition() {
        const size_t end = m_rest.find_first_not_of("0123456789");
        // Without a "$" the digits are left in place, because they are a width: in "%5d" readWidth
        // takes the 5.
        if (end == 0 || end > 2 || m_rest.substr(end, 1) != "$") return 0;
        const int position = std::stoi(std::string(m_rest.substr(0, end)));
        m_rest.remove_prefix(end + 1);
        return position;
    }

    void add(int position, const std::string& type) {
        // Arguments are either all numbered or all in order.
        const bool numbered = position > 0;
        if (m_numbered.value_or(numbered) != numbered) m_valid = false;
        m_numbered = numbered;
        const auto [known, isNew] = m_types.emplace(numbered ? position : int(m_types.size()) + 1, type);
        // A numbered argument may be used twice, but only as the same type.
        if (!isNew && known->second != type) m_valid = false;
    }

    bool skipTo(char character) {
        const size_t found = m_rest.find(character);
        m_rest.remove_prefix(found == std::string_view::npos ? m_rest.size() : found + 1);
        return found != std::string_view::npos;
    }
    bool skip(std::string_view text) {
        if (!m_rest.starts_with(text)) return false;
        m_rest.remove_prefix(text.size());
        return true;
    }
    std::string skipAny(const char* characters) {
        const std::string skipped(m_rest.substr(0, m_rest.find_first_not_of(characters)));
        m_rest.remove_prefix(skipped.size());
        return skipped;
    }

    std::string_view m_rest;
    std::map<int, std::string> m_types;
    std::optional<bool> m_numbered;
    bool m_valid = true;
};

}  // namespace

bool haveSamePlaceholders(const wxString& original, const wxString& translation) {
    const std::string first = original.utf8_string();
    const std::string second = translation.utf8_string();
    return ArgumentTypes(first).matches(ArgumentTypes(second));
}

}  // namespace Ov
