// Whether there is anybody at the other end of an address.
#include "engine/online/servers.h"

#include <gio/gio.h>

#include "engine/online/address.h"
#include "engine/online/transferlog.h"
#include "engine/platform/guithread.h"
#include "engine/platform/utf8.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/browser.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

bool isOnThisMachine(const wxString& host) {
    if (host == "localhost") return true;
    GInetAddress* number = g_inet_address_new_from_string(toUtf8(host).c_str());
    if (!number) return false;
    const bool isLoopback = g_inet_address_get_is_loopback(number);
    g_object_unref(number);
    return isLoopback;
}

}  // namespace

// An address without a readable host has no server either.
bool hasServer(const wxString& address) {
    const wxString host = getHostOf(address);
    return !host.empty() && !host.EndsWith(".example");
}

// The own machine is tested first, since loopback works even when the monitor reports no network.
bool isReachable(const wxString& address) {
    return isOnThisMachine(getHostOf(address)) ||
           g_network_monitor_get_network_available(g_network_monitor_get_default());
}

bool hasUploader() {
    return !AppSettings::getInstance().getDisableUploader();
}

void tellNoServer() {
    postNotice(translate("This copy of $partnerSoftware is not connected to a server."),
               translate("$partnerSoftware"));
}

bool openLink(const wxString& address) {
    const bool isMail = address.Lower().StartsWith("mailto:");
    // The kind is tested before the server, so that an unwanted kind of address ends in the log
    // and brings up no notice. Mail skips both tests, as it has no web host to check.
    if (!isMail && !isWebAddress(address)) {
        wxLogMessage("A link to %s is not followed", blankSecrets(address));
        return false;
    }
    if (!isMail && !hasServer(address)) {
        tellNoServer();
        return false;
    }
    return openInBrowser(normaliseAddress(address));
}

}  // namespace Ov
