/*
 * Keeps one set of figures about the screen behind a mutex, so that any thread can have a copy.
 * refresh() gathers them from the toolkit into a new object, which set() puts in place as a whole.
 * The profile path comes later: findProfilePath() asks the colour service over the system bus and
 * adds the answer to the same object.
 */
#include "engine/platform/screenfigures.h"

#include <gio/gio.h>
#include <wx/app.h>
#include <wx/display.h>
#include <wx/gdicmn.h>

#include <memory>
#include <mutex>
#include <string>
#include <vector>

namespace Ov {
namespace {

std::mutex mutex;
ScreenFigures figures;

struct Release {
    void operator()(GVariant* value) const { g_variant_unref(value); }
    void operator()(GDBusConnection* bus) const { g_object_unref(bus); }
};
using Variant = std::unique_ptr<GVariant, Release>;

/// The desktop's colour service; every answer is none when it doesn't run.
class ColourService {
public:
    // Takes the first screen with a profile whose file name is told. A call that fails ends as a
    // null or an empty list, so such a screen is passed over.
    wxString findProfile() const {
        const Variant screens = call("/org/freedesktop/ColorManager", "org.freedesktop.ColorManager",
                                     "GetDevicesByKind", g_variant_new("(s)", "display"));
        if (!screens) return wxString();
        const Variant list(g_variant_get_child_value(screens.get(), 0));
        for (const std::string& screen : toPaths(list.get())) {
            const std::vector<std::string> profiles = toPaths(get(screen, "Device", "Profiles").get());
            if (profiles.empty()) continue;
            const Variant file = get(profiles.front(), "Profile", "Filename");  // the first one is in use
            if (file && g_variant_is_of_type(file.get(), G_VARIANT_TYPE_STRING)) {
                return wxString::FromUTF8(g_variant_get_string(file.get(), nullptr));
            }
        }
        return wxString();
    }

private:
    Variant call(const char* object, const char* interface, const char* method, GVariant* arguments) const {
        // New arguments come with a floating reference. Sinking it makes them ours, so they are
        // freed even if there is no bus and nothing is sent.
        const Variant held(g_variant_ref_sink(arguments));
        // This limits one call, and findProfile() makes one for the list and up to two for each
        // screen: 1.5 seconds at worst with a single screen.
        constexpr int milliseconds = 500;  // the user waits for the photos
        if (!m_bus) return nullptr;
        return Variant(g_dbus_connection_call_sync(m_bus.get(), "org.freedesktop.ColorManager", object,
                                                   interface, method, arguments, nullptr,
                                                   G_DBUS_CALL_FLAGS_NONE, milliseconds, nullptr, nullptr));
    }

    Variant get(const std::string& object, const char* kind, const char* property) const {
        const std::string interface = std::string("org.freedesktop.ColorManager.") + kind;
        const Variant answer = call(object.c_str(), "org.freedesktop.DBus.Properties", "Get",
                                    g_variant_new("(ss)", interface.c_str(), property));
        if (!answer) return nullptr;
        // The answer is a tuple that holds a variant, so two layers come off.
        const Variant boxed(g_variant_get_child_value(answer.get(), 0));
        return Variant(g_variant_get_variant(boxed.get()));
    }

    static std::vector<std::string> toPaths(GVariant* list) {
        std::vector<std::string> paths;
        if (!list || !g_variant_is_of_type(list, G_VARIANT_TYPE_OBJECT_PATH_ARRAY)) return paths;
        for (size_t i = 0; i < g_variant_n_children(list); ++i) {
            const Variant path(g_variant_get_child_value(list, i));
            paths.emplace_back(g_variant_get_string(path.get(), nullptr));
        }
        return paths;
    }

    std::unique_ptr<GDBusConnection, Release> m_bus{g_bus_get_sync(G_BUS_TYPE_SYSTEM, nullptr, nullptr)};
};

}  // namespace

ScreenFigures ScreenFigures::current() {
    const std::lock_guard lock(mutex);
    return figures;
}

void ScreenFigures::set(const ScreenFigures& taken) {
    const std::lock_guard lock(mutex);
    figures = taken;
}

// The new object has no profile path, so set() drops the known one too, and the next
// findProfilePath() asks again.
void ScreenFigures::refresh() {
    ScreenFigures taken;
    const wxSize size = wxGetDisplaySize();
    const double scale = wxDisplay().GetScaleFactor();
    // 1280 x 720 at scale 2 is kept as 2560 x 1440; without a size the defaults stay.
    if (size.x > 0 && size.y > 0) taken.width = int(size.x * scale), taken.height = int(size.y * scale);
    // The windows may move to any of the screens.
    for (unsigned i = 0; i < wxDisplay::GetCount(); ++i) {
        if (wxDisplay(i).GetScaleFactor() > 1) taken.iconScale = 2;
    }
    const wxSize dpi = wxGetDisplayPPI();
    if (dpi.y > 0) taken.dpi = dpi.y;
    set(taken);
}

wxString ScreenFigures::findProfilePath() {
    // The lock is free during the question, so current() needn't wait for the bus. An empty path
    // is stored as well and counts as known.
    if (const auto known = current().profilePath) return *known;
    const wxString path = ColourService().findProfile();
    const std::lock_guard lock(mutex);
    figures.profilePath = path;
    return path;
}

}  // namespace Ov
