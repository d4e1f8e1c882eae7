#pragma once

#include <type_traits>
#include <typeinfo>

namespace Ov {

/// The object when it is of just this class, null when of another or one derived from it: a logo is no photo.
template <class T, class Object>
auto asExactly(Object& object) {
    using Result = std::conditional_t<std::is_const_v<Object>, const T, T>;
    return typeid(object) == typeid(T) ? static_cast<Result*>(&object) : nullptr;
}

template <class T, class Object>
bool isExactly(const Object& object) {
    return typeid(object) == typeid(T);
}

}  // namespace Ov
