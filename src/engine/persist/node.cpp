#include "engine/persist/node.h"

#include "engine/core/texts.h"

namespace persist {

namespace {

constexpr int fewChildren = 8;  // so many are faster searched than indexed

}  // namespace

void node::append(node& child) {
    (m_lastChild ? m_lastChild->nextSibling : firstChild) = &child;
    m_lastChild = &child;
}

void node::appendText(std::u16string_view text) {
    if (m_joinedText) {
        *m_joinedText += text;
    } else if (m_text.empty()) {
        m_text = text;
    } else if (!text.empty()) {
        m_joinedText = std::make_unique<std::u16string>(m_text);
        *m_joinedText += text;
    }
}

wxString& node::addAttribute(const wxString& name) {
    if (!m_attributes) m_attributes = std::make_unique<Attributes>();
    return (*m_attributes)[name];
}

const node* node::findChild(const Key& name, size_t index) const {
    const std::u16string_view wanted = name.units();
    if (!m_index) {
        size_t matches = 0;
        int passed = 0;
        const node* child = firstChild;
        for (; child && passed < fewChildren; child = child->nextSibling, ++passed) {
            if (child->name == wanted && matches++ == index) return child;
        }
        if (!child) return nullptr;
        m_index = std::make_unique<Index>();
        for (child = firstChild; child; child = child->nextSibling) (*m_index)[child->name].push_back(child);
    }
    const auto found = m_index->find(wanted);
    return found != m_index->end() && index < found->second.size() ? found->second[index] : nullptr;
}

const Attributes& node::attributes() const {
    static const Attributes none;
    return m_attributes ? *m_attributes : none;
}

wxString node::value() const {
    return Ov::fromUtf16(m_joinedText ? *m_joinedText : m_text);
}

}  // namespace persist
