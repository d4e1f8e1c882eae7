/*
 * Writes and reads the XML elements of an archive for objects that serialize themselves. Storing
 * goes straight to m_writer, with m_depth for the indent and m_made for the open branches; loading
 * moves m_current through the node tree, with m_entered as the way back. Objects behind pointers
 * are numbered: openPointer writes the class at the first meeting and a position after that, and
 * numberPointers counts them again before loading so that findPointer can resolve positions.
 * startLoading or startStoring must come first, as they clear old state and set the direction.
 */
#include "engine/persist/archivecursor.h"

#include <cxxabi.h>

#include <cstdlib>
#include <cwchar>
#include <limits>

#include "engine/core/texts.h"
#include "engine/persist/textescapes.h"

namespace persist {

namespace {

/// The name of a class without a factory, as people write it.
wxString readableName(const std::type_info& type) {
    int status = 0;
    // __cxa_demangle allocates with malloc, hence the free. It answers null on failure, and then
    // the raw name is used.
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), &std::free);
    return name ? name.get() : type.name();
}

/// Brackets would end the tag that holds the class name.
wxString swapBrackets(wxString name, const char* from, const char* to) {
    // Storing swaps angle brackets for round ones and loading swaps them back. A registered class
    // name must therefore have no round brackets of its own, as they would come back as angle
    // ones.
    name.Replace(wxString(from[0]), wxString(to[0]));
    name.Replace(wxString(from[1]), wxString(to[1]));
    return name;
}

wxString attribute(const node& element, const wxString& name) {
    const auto found = element.attributes().find(name);
    return found == element.attributes().end() ? wxString() : found->second;
}

/// The number that the text begins with, or 0.
long long leadingNumber(const wxString& text) {
    // Leading blanks are skipped and reading stops at the first sign that doesn't fit: "12 px"
    // gives 12, "-3" gives -3.
    return std::wcstoll(text.wc_str(), nullptr, 10);
}

}  // namespace

void ArchiveCursor::startLoading(const node& archive) {
    reset();
    // The tree isn't copied: m_current and m_positions point into it, so it must stay alive and
    // unchanged while loading.
    m_current = &archive;
    numberPointers(archive);
}

void ArchiveCursor::startStoring() {
    reset();
    // Has to follow reset, which sets the direction to loading.
    m_loading = false;
}

void ArchiveCursor::reset() {
    m_loading = true;
    m_depth = 0;
    m_current = nullptr;
    m_entered.clear();
    m_made.clear();
    m_stored.clear();
    m_positions.clear();
    m_loaded.clear();
}

void ArchiveCursor::numberPointers(const node& element) {
    for (const node* child = element.firstChild; child; child = child->nextSibling) {
        // A reference has a position but no class, so it gets no number. Any element with a class
        // counts, so make_branch must not be given an attribute of that name: it would shift the
        // later positions.
        if (!child->attributes().empty() && !attribute(*child, "class").empty()) {
            m_positions.emplace(child, m_loaded.size());
            // The list reaches its full size before loading starts. findPointer hands out pointers
            // into it, which later growth would make invalid.
            m_loaded.emplace_back();
        }
        // The parent is numbered before its children, as openPointer does while storing: A with a
        // member B, followed by C, gives 0, 1 and 2.
        numberPointers(*child);
    }
}

template <class Value>
void ArchiveCursor::writeValue(const Key& key, const Value& value) {
    if (m_loading) throw exception("write attempt on an archive open for loading.");
    writeIndent();
    m_writer.write("<");
    m_writer.write(key.units());
    m_writer.write(">");
    m_writer.write(value);
    m_writer.write("</");
    m_writer.write(key.units());
    m_writer.write(">\n");
}

void ArchiveCursor::write(const Key& key, const wxString& value) {
    writeValue(key, value);
}
void ArchiveCursor::write(const Key& key, int32_t value) {
    writeValue(key, value);
}
void ArchiveCursor::write(const Key& key, uint32_t value) {
    writeValue(key, value);
}
void ArchiveCursor::write(const Key& key, double value) {
    writeValue(key, value);
}
void ArchiveCursor::write(const Key& key, bool value) {
    // Goes out as 1 or 0; reading takes any number but 0 as true.
    writeValue(key, int32_t(value));
}

const node* ArchiveCursor::findValue(const Key& key, size_t index, bool required) const {
    if (!m_loading) throw exception("read attempt on an archive open for storing.");
    if (!m_current) return nullptr;
    const node* found = m_current->findChild(key, index);
    if (!found && required) throw exception("archive not compatible with class to load.");
    return found;
}

bool ArchiveCursor::read(const Key& key, wxString& value, size_t index, bool required) const {
    const node* found = findValue(key, index, required);
    if (found) value = found->value();
    return found;
}

bool ArchiveCursor::read(const Key& key, int32_t& value, size_t index, bool required) const {
    const node* found = findValue(key, index, required);
    if (found) {
        using Limits = std::numeric_limits<int32_t>;
        // Clamped before the cast, which would otherwise change the value: 3000000000 is read as
        // 2147483647.
        value = int32_t(std::clamp<long long>(leadingNumber(found->value()), Limits::min(), Limits::max()));
    }
    return found;
}

bool ArchiveCursor::read(const Key& key, uint32_t& value, size_t index, bool required) const {
    const node* found = findValue(key, index, required);
    if (found) {
        // A negative number is what an unsigned one looks like when it was stored as the other kind.
        const long long number = leadingNumber(found->value());
        // Only the upper end is clamped, so that a negative number can wrap around: -1 becomes
        // 4294967295, while 5000000000 is cut to that same value.
        value = uint32_t(std::min<long long>(number, std::numeric_limits<uint32_t>::max()));
    }
    return found;
}

bool ArchiveCursor::read(const Key& key, double& value, size_t index, bool required) const {
    const node* found = findValue(key, index, required);
    if (found) Ov::stringToDouble(found->value(), value);
    return found;
}

bool ArchiveCursor::read(const Key& key, bool& value, size_t index, bool required) const {
    const node* found = findValue(key, index, required);
    if (found) value = leadingNumber(found->value()) != 0;
    return found;
}

bool ArchiveCursor::hasChild(const Key& name, size_t index) const {
    return m_current && m_current->findChild(name, index);
}

void ArchiveCursor::make_branch(const Key& name, const Attributes& attributes) {
    if (m_loading) throw exception("called make_branch on a loading archive");
    writeIndent();
    m_writer.write("<");
    m_writer.write(name.units());
    for (const auto& [attributeName, text] : attributes) {
        m_writer.write(" ");
        m_writer.write(attributeName);
        m_writer.write("=\"");
        m_writer.write(text);
        m_writer.write("\"");
    }
    m_writer.write(">\n");
    ++m_depth;
    // Kept because leave_current_branch gets no name and needs this one for the closing tag.
    m_made.push_back(name);
}

Attributes ArchiveCursor::enter_branch(const Key& name, size_t index) {
    if (!m_loading) throw exception("called enter_branch on a storing archive");
    // Being required, the element can't be null here, and a missing one throws before m_entered or
    // m_current has changed.
    const node* element = findMember(name, index, true);
    m_entered.push_back(std::exchange(m_current, element));
    return element->attributes();
}

void ArchiveCursor::leave_current_branch() {
    if (m_loading) {
        if (m_entered.empty()) throw exception("enter_branch()/leave_current_branch() mismatch");
        m_current = m_entered.back();
        m_entered.pop_back();
    } else {
        if (m_made.empty()) throw exception("make_branch()/leave_current_branch() mismatch");
        closeElement(m_made.back());
        m_made.pop_back();
    }
}

const node* ArchiveCursor::findMember(const Key& key, size_t index, bool required) const {
    const node* found = m_current ? m_current->findChild(key, index) : nullptr;
    if (!found && required) throw exception("Can't load key");
    return found;
}

void ArchiveCursor::writeIndent() {
    for (int i = 0; i < m_depth; ++i) m_writer.write("\t");
}

void ArchiveCursor::openElement(const Key& key) {
    writeIndent();
    m_writer.write("<");
    m_writer.write(key.units());
    m_writer.write(">\n");
    ++m_depth;
}

void ArchiveCursor::closeElement(const Key& key) {
    --m_depth;
    writeIndent();
    m_writer.write("</");
    m_writer.write(key.units());
    m_writer.write(">\n");
}

bool ArchiveCursor::openPointer(const Key& key, const Identity& identity, const std::type_info& type) {
    // The size is taken before the insertion, so the first object gets 0 and the next 1. For a
    // known identity nothing is inserted and `found` holds its earlier number.
    const auto [found, isNew] = m_stored.try_emplace(identity, m_stored.size());
    writeIndent();
    m_writer.write("<");
    m_writer.write(key.units());
    if (!isNew) {
        m_writer.write(" position=\"");
        m_writer.write(int32_t(found->second));
        // A reference closes itself. m_depth isn't raised, so the caller must not call
        // closeElement after a false.
        m_writer.write("\" />\n");
        return false;
    }
    const wxString name = getClassName(type);
    m_writer.write(" class=\"");
    // A class without a registered name doesn't stop the storing: its readable name goes out
    // instead.
    m_writer.write(swapBrackets(name.empty() ? readableName(type) : name, "<>", "()"));
    m_writer.write("\">\n");
    ++m_depth;
    return true;
}

// Three outcomes: an object's own element comes with its factory, a reference comes without one,
// and an empty result means a missing key or, when not required, an unknown class.
ArchiveCursor::StoredPointer ArchiveCursor::findPointer(const Key& key, size_t index, bool required) {
    const node* element = findMember(key, index, required);
    if (!element) return {};
    if (const auto own = m_positions.find(element); own != m_positions.end()) {
        Loaded& entry = m_loaded[own->second];
        const Ifactory* factory = findFactory(swapBrackets(attribute(*element, "class"), "()", "<>"));
        // Remembered for later references to this object, which then read as missing too unless
        // they are required.
        entry.unknown = !factory;
        if (factory) return {element, factory, &entry};
        if (required) refuseClass(*element);
        return {};
    }
    int32_t position = -1;
    // The sign is checked before the cast to size_t, which would turn -1 into a huge number. With
    // three numbered objects, positions 0 to 2 are valid.
    if (!Ov::stringToInt(attribute(*element, "position"), position) || position < 0 ||
        size_t(position) >= m_loaded.size()) {
        refuseReference(*element);
    }
    Loaded& entry = m_loaded[size_t(position)];
    // A required reference goes on with its empty entry, and readPointer then throws.
    if (entry.unknown && !required) return {};
    return {element, nullptr, &entry};
}

void ArchiveCursor::refuseClass(const node& element) {
    throw exception("unexpected class " + attribute(element, "class") + " of " + Ov::fromUtf16(element.name));
}

void ArchiveCursor::refuseReference(const node& element) {
    throw exception("no object for " + Ov::fromUtf16(element.name) + " at position " +
                    attribute(element, "position"));
}

void xml_serialize(wxString& text, ArchiveCursor& archive) {
    // Storing ends here; the lines below run only while loading.
    if (!archive.loading()) return archive.write("value", escapeSigns(text));
    archive.read("value", text);
    text = unescapeSigns(text);
}

size_t readListSize(const Key& key, const Attributes& attributes) {
    const auto size = attributes.find("size");
    if (size == attributes.end() || size->second.empty()) {
        throw exception("missing size attribute for node " + key.text());
    }
    // A negative size counts as 0, because the cast would turn -1 into an enormous number of
    // items. Text that doesn't begin with a number gives 0 as well.
    return size_t(std::max<long long>(leadingNumber(size->second), 0));
}

}  // namespace persist
