#pragma once

#include <wx/string.h>

#include <any>
#include <cstdint>
#include <iterator>
#include <memory>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/persist/enc_ostream.h"
#include "engine/persist/exception.h"
#include "engine/persist/ifactory.h"
#include "engine/persist/node.h"

namespace persist {

/// An open archive as the objects in it see it. A class stores and loads itself in one operation,
///
///     void serialize(persist::ArchiveCursor& archive);
///
/// which asks loading() and then reads or writes its members by key. Writing keeps their order; reading finds
/// them by name. While storing, serialize must not change the object.
class ArchiveCursor {
public:
    ArchiveCursor(const ArchiveCursor&) = delete;
    ArchiveCursor& operator=(const ArchiveCursor&) = delete;

    bool loading() const { return m_loading; }

    /// One value. The text goes out as it is: texts of users are members, see writeObject.
    void write(const Key& key, const wxString& value);
    void write(const Key& key, const char* value) { write(key, wxString(value)); }
    void write(const Key& key, const wchar_t* value) { write(key, wxString(value)); }
    void write(const Key& key, int32_t value);
    void write(const Key& key, uint32_t value);
    void write(const Key& key, double value);
    void write(const Key& key, bool value);
    template <class T>
    void write(const Key& key, T* value) = delete;  // would be stored as a flag

    /// False, and the value stays, when the key is missing; an exception when it is required.
    /// The index counts the elements of that name.
    bool read(const Key& key, wxString& value, size_t index = 0, bool required = true) const;
    bool read(const Key& key, int32_t& value, size_t index = 0, bool required = true) const;
    bool read(const Key& key, uint32_t& value, size_t index = 0, bool required = true) const;
    bool read(const Key& key, double& value, size_t index = 0, bool required = true) const;
    bool read(const Key& key, bool& value, size_t index = 0, bool required = true) const;

    /// While loading: whether the current element has such a child, be it a value, an object or a branch.
    bool hasChild(const Key& name, size_t index = 0) const;

    void make_branch(const Key& name, const Attributes& attributes = {});
    Attributes enter_branch(const Key& name, size_t index = 0);
    void leave_current_branch();

    /// A member with members of its own, or a text of any content.
    template <class T>
    void writeObject(const Key& key, const T& object);
    template <class T>
    bool readObject(const Key& key, T& object, size_t index = 0, bool required = true);

    /// An object whose class the file names (see ifactory.h), by any kind of pointer, never null. Stored
    /// again, it becomes a reference to the first time, so it must live until the archive is closed.
    template <class Pointer>
    void writePointer(const Key& key, const Pointer& pointer);
    /// References are resolved for shared pointers only: an object has no second sole owner. When not
    /// required, a class that this program doesn't know reads as a missing key.
    template <class T>
    bool readPointer(const Key& key, std::unique_ptr<T>& out, size_t index = 0, bool required = true);
    template <class T>
    bool readPointer(const Key& key, std::shared_ptr<T>& out, size_t index = 0, bool required = true);

protected:
    ArchiveCursor() = default;
    ~ArchiveCursor() = default;

    /// Numbers the stored objects below the element the way they were numbered when they were written.
    void startLoading(const node& archive);
    void startStoring();
    void reset();

    enc_ostream m_writer;

private:
    struct Loaded {
        std::any object;  // a shared pointer of the type it was first read as; empty for a sole owner's
        bool unknown = false;
    };
    struct StoredPointer {
        const node* element = nullptr;
        const Ifactory* factory = nullptr;  // null for a reference
        Loaded* entry = nullptr;
    };
    struct Identity {
        const void* address;
        std::type_index type;  // an object and its first member share an address
        bool operator==(const Identity&) const = default;
    };
    struct IdentityHash {
        size_t operator()(const Identity& identity) const {
            return std::hash<const void*>()(identity.address) ^ identity.type.hash_code();
        }
    };

    /// Makes an element current for as long as it lives.
    class Visit {
    public:
        Visit(ArchiveCursor& archive, const node& element)
            : m_archive(archive), m_previous(std::exchange(archive.m_current, &element)) {}
        ~Visit() { m_archive.m_current = m_previous; }
        Visit(const Visit&) = delete;

    private:
        ArchiveCursor& m_archive;
        const node* m_previous;
    };

    template <class T>
    static const void* addressOf(const T& object) {
        if constexpr (std::is_polymorphic_v<T>) {
            return dynamic_cast<const void*>(&object);
        } else {
            return &object;
        }
    }

    template <class Value>
    void writeValue(const Key& key, const Value& value);
    const node* findValue(const Key& key, size_t index, bool required) const;
    const node* findMember(const Key& key, size_t index, bool required) const;
    void numberPointers(const node& element);

    void writeIndent();
    void openElement(const Key& key);
    void closeElement(const Key& key);
    /// False when the object was stored before and a reference says it all.
    bool openPointer(const Key& key, const Identity& identity, const std::type_info& type);
    StoredPointer findPointer(const Key& key, size_t index, bool required);

    template <class T>
    std::unique_ptr<T> load(const StoredPointer& stored);
    [[noreturn]] static void refuseClass(const node& element);
    [[noreturn]] static void refuseReference(const node& element);

    bool m_loading = true;
    int m_depth = 0;
    const node* m_current = nullptr;
    std::vector<const node*> m_entered;
    std::vector<Key> m_made;
    std::unordered_map<Identity, size_t, IdentityHash> m_stored;
    std::unordered_map<const node*, size_t> m_positions;
    std::vector<Loaded> m_loaded;
};

/// A text as the only member of the current element. Its "<" and ">" would be read as elements, so they are
/// escaped: see textescapes.h.
void xml_serialize(wxString& text, ArchiveCursor& archive);

template <class T>
void serializeMembers(T& object, ArchiveCursor& archive) {
    if constexpr (requires { object.serialize(archive); }) {
        object.serialize(archive);
    } else {
        xml_serialize(object, archive);
    }
}

template <class T>
void ArchiveCursor::writeObject(const Key& key, const T& object) {
    openElement(key);
    // One operation serves both directions, so it takes an object that it could change.
    serializeMembers(const_cast<T&>(object), *this);
    closeElement(key);
}

template <class T>
bool ArchiveCursor::readObject(const Key& key, T& object, size_t index, bool required) {
    const node* element = findMember(key, index, required);
    if (!element) return false;
    const Visit visit(*this, *element);
    serializeMembers(object, *this);
    return true;
}

template <class Pointer>
void ArchiveCursor::writePointer(const Key& key, const Pointer& pointer) {
    const auto* object = std::to_address(pointer);
    if (!object) throw exception("can't store a null pointer as " + key.text());
    const std::type_info& type = typeid(*object);
    if (!openPointer(key, {addressOf(*object), type}, type)) return;
    using T = std::remove_cvref_t<decltype(*object)>;
    serializeMembers(const_cast<T&>(*object), *this);
    closeElement(key);
}

template <class T>
std::unique_ptr<T> ArchiveCursor::load(const StoredPointer& stored) {
    const auto* creator = dynamic_cast<const Creator<T>*>(stored.factory);
    if (!creator) refuseClass(*stored.element);
    std::unique_ptr<T> object = creator->create();
    const Visit visit(*this, *stored.element);
    serializeMembers(*object, *this);
    return object;
}

template <class T>
bool ArchiveCursor::readPointer(const Key& key, std::unique_ptr<T>& out, size_t index, bool required) {
    out.reset();
    const StoredPointer stored = findPointer(key, index, required);
    if (!stored.element) return false;
    if (!stored.factory) refuseReference(*stored.element);
    out = load<T>(stored);
    return true;
}

template <class T>
bool ArchiveCursor::readPointer(const Key& key, std::shared_ptr<T>& out, size_t index, bool required) {
    out.reset();
    const StoredPointer stored = findPointer(key, index, required);
    if (!stored.element) return false;
    if (stored.factory) {
        out = load<T>(stored);
        stored.entry->object = out;
    } else if (const auto* object = std::any_cast<std::shared_ptr<T>>(&stored.entry->object)) {
        out = *object;
    } else {
        refuseReference(*stored.element);
    }
    return true;
}

template <class T>
concept PointerLike = std::is_pointer_v<T> || requires(const T& pointer) {
    pointer.get();
};

/// Stores a sequence of objects, or of pointers to them, as one element with an "item" for each.
template <class Iterator>
void xml_serialize(ArchiveCursor& archive, const Key& key, Iterator first, Iterator last) {
    if (archive.loading()) throw exception("called xml_serialize 4 params overload with a loading archive");
    archive.make_branch(key, {{"size", wxString::Format("%zu", size_t(std::distance(first, last)))}});
    for (; first != last; ++first) {
        if constexpr (PointerLike<std::iter_value_t<Iterator>>) {
            archive.writePointer("item", *first);
        } else {
            archive.writeObject("item", *first);
        }
    }
    archive.leave_current_branch();
}

/// The number of items that the element entered last says it has.
size_t readListSize(const Key& key, const Attributes& attributes);

/// Loads such a sequence: xml_serialize(archive, "HGuide", std::back_inserter(guides)).
template <class Inserter>
void xml_serialize(ArchiveCursor& archive, const Key& key, Inserter position) {
    if (!archive.loading()) throw exception("called xml_serialize 3 params overload with a storing archive");
    const size_t count = readListSize(key, archive.enter_branch(key));
    for (size_t i = 0; i < count; ++i) {
        typename Inserter::container_type::value_type item{};
        if constexpr (PointerLike<decltype(item)>) {
            archive.readPointer("item", item, i);
        } else {
            archive.readObject("item", item, i);
        }
        *position++ = std::move(item);
    }
    archive.leave_current_branch();
}

}  // namespace persist
