#include "engine/persist/ifactory.h"

#include <mutex>
#include <shared_mutex>
#include <unordered_map>

namespace persist {

namespace {

struct Factories {
    std::shared_mutex mutex;
    std::unordered_map<wxString, std::unique_ptr<const Ifactory>> byName;
    std::unordered_map<std::type_index, const Ifactory*> byType;
};

Factories& factories() {
    static Factories instance;
    return instance;
}

}  // namespace

void registerFactory(std::unique_ptr<Ifactory> factory) {
    Factories& all = factories();
    const std::unique_lock lock(all.mutex);
    const Ifactory* added = factory.get();
    if (all.byName.try_emplace(added->name, std::move(factory)).second)
        all.byType.emplace(added->type, added);
}

const Ifactory* findFactory(const wxString& name) {
    Factories& all = factories();
    const std::shared_lock lock(all.mutex);
    const auto found = all.byName.find(name);
    return found == all.byName.end() ? nullptr : found->second.get();
}

wxString getClassName(const std::type_info& type) {
    Factories& all = factories();
    const std::shared_lock lock(all.mutex);
    const auto found = all.byType.find(type);
    return found == all.byType.end() ? wxString() : found->second->name;
}

}  // namespace persist
