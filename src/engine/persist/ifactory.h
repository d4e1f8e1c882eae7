#pragma once

#include <wx/string.h>

#include <memory>
#include <type_traits>
#include <typeindex>

namespace persist {

/// Makes objects of one class that archives store by its name. The name ("class OvPicture") is part of the
/// file format and never changes, whatever becomes of the class.
class Ifactory {
public:
    Ifactory(const wxString& name, std::type_index type) : name(name), type(type) {}
    virtual ~Ifactory() = default;

    const wxString name;
    const std::type_index type;
};

/// The side of a factory that callers of one static type see.
template <class T>
class Creator {
public:
    virtual ~Creator() = default;
    virtual std::unique_ptr<T> create() const = 0;
};

/// Any thread. A name that is known already stays as it is.
void registerFactory(std::unique_ptr<Ifactory> factory);

/// Null when no factory has exactly that name.
const Ifactory* findFactory(const wxString& name);

/// A new object of the class of that name; null when the name is unknown or the class is no T.
template <class T>
std::unique_ptr<T> create(const wxString& name) {
    const auto* creator = dynamic_cast<const Creator<T>*>(findFactory(name));
    return creator ? creator->create() : nullptr;
}

/// The name for objects of exactly that type; empty when it has no factory.
wxString getClassName(const std::type_info& type);

}  // namespace persist
