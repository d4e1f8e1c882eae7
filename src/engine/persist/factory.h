#pragma once

#include "engine/persist/ifactory.h"

namespace persist {

template <class T, class As>
class CreatorAs : public Creator<As> {
public:
    std::unique_ptr<As> create() const override { return std::make_unique<T>(); }
};

/// The factory of T. Base is the type by which callers hold such objects, when it isn't T itself.
template <class T, class Base = T>
class factory : public Ifactory, public CreatorAs<T, T>, public CreatorAs<T, Base> {
    static_assert(std::has_virtual_destructor_v<Base>, "objects are deleted through their base");

public:
    explicit factory(const wxString& name) : Ifactory(name, typeid(T)) {}
};

template <class T>
class factory<T, T> : public Ifactory, public CreatorAs<T, T> {
public:
    explicit factory(const wxString& name) : Ifactory(name, typeid(T)) {}
};

/// registerFactory<OvPicture, OvPageObject>("class OvPicture");
template <class T, class Base = T>
void registerFactory(const wxString& name) {
    registerFactory(std::make_unique<factory<T, Base>>(name));
}

}  // namespace persist
