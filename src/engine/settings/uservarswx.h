#pragma once

#include "engine/core/keyvaluefile.h"
#include "engine/platform/configstore.h"
#include "engine/settings/uservars.h"

namespace Ov {

/// The user's preferences and, beneath them, the partner's "defaults.dat". Only AppSettings asks here.
class UserVarsWx : public UserVars {
public:
    static UserVarsWx& getInstance();
    UserVarsWx(const wxString& path, const KeyValueFile& defaults) : m_store(path), m_defaults(defaults) {}

    std::optional<bool> getBool(const wxString& key) const override;
    std::optional<double> getDouble(const wxString& key) const override;
    std::optional<int64_t> getInt(const wxString& key) const override;
    std::optional<wxString> getString(const wxString& key) const override;

    bool setBool(const wxString& key, bool value) override { return m_store.setBool(key, value); }
    bool setDouble(const wxString& key, double value) override { return m_store.setDouble(key, value); }
    bool setInt(const wxString& key, int64_t value) override { return m_store.setInt(key, value); }
    bool setString(const wxString& key, const wxString& value) override {
        return m_store.setString(key, value);
    }

    bool deleteEntry(const wxString& key) override { return m_store.deleteEntry(key); }
    bool deleteGroup(const wxString& key) override { return m_store.deleteGroup(key); }
    bool hasEntry(const wxString& key) const override { return m_store.hasEntry(key); }
    bool flush() override { return m_store.flush(); }

private:
    std::optional<wxString> findDefault(const wxString& key) const;

    ConfigStore m_store;
    const KeyValueFile m_defaults;
};

}  // namespace Ov
