/*
 * Builds the query strings that carry the program's state to the web service. Both read the
 * settings anew at each call, the updater's one also the package store, and both end up naming the
 * customer through the same helper. Free text such as package names, the software code and the
 * collection is escaped, so that an "&" in it doesn't begin another parameter.
 */
#include "engine/online/serverqueries.h"

#include "engine/core/digest.h"
#include "engine/media/package.h"
#include "engine/media/packagelist.h"
#include "engine/media/store.h"
#include "engine/online/address.h"
#include "engine/platform/systeminfo.h"
#include "engine/platform/utf8.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/fixedkeys.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/programversioninfo.h"

namespace Ov {

namespace {

const char* flagText(bool flag) {
    return flag ? "True" : "False";
}

// Sends either the address or a keyed digest of it, never both. Without user information the
// answer is empty; since the piece brings its own "&", the query around it stays well formed.
wxString describeCustomer() {
    const AppSettings& settings = AppSettings::getInstance();
    UserInfo customer;
    if (!settings.getUserInfo(customer)) return {};
    if (!settings.getUpdaterHideEmail()) return "&email=" + escapeQueryValue(customer.email);
    const std::string email = toUtf8(customer.email);
    const std::vector<uint8_t> key = getFixedKey(FixedKey::EmailDigest);
    return "&uniqueid=" + HmacSha1(email.data(), email.size(), key.data(), key.size());
}

}  // namespace

wxString buildUpdaterQuery() {
    const Media::Store& store = Media::Store::instance();
    wxString query = "?" + ProgramEnvironment::buildServerQueryString();
    query << "&isSD="
          << flagText(AppSettings::getInstance().getIsSnapDragging() ||
                      !store.getEmbellishmentItems().empty())
          << "&packages=";
    // Every package adds its name and version, each followed by a dash: A at 3 and B at 5 give
    // "A-3-B-5-". Without packages the value is empty.
    const auto packages = store.getPackageList();
    for (const auto& [name, package] : *packages)
        query << escapeQueryValue(name) << "-" << package->version << "-";
    return query << describeCustomer() << "&os=" << escapeQueryValue(getOsVersionText());
}

wxString buildPackageDownloadQuery(const wxString& collection) {
    const AppSettings& settings = AppSettings::getInstance();
    wxString query;
    return query << "?isPro=" << flagText(settings.getIsPro())
                 << "&isSD=" << flagText(settings.getIsSnapDragging())
                 << "&swVersion=" << ProgramVersionInfo::getInstance().versionText
                 << "&swCode=" << escapeQueryValue(settings.getSoftwareCode())
                 << "&collection=" << escapeQueryValue(collection) << describeCustomer();
}

}  // namespace Ov
