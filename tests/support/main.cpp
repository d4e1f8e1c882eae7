// Every test program runs inside an application object, because posted events vanish without one, and in a
// home folder of its own, so that no test touches the files of whoever runs it.
#include <glib-object.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>
#include <wx/app.h>
#include <wx/evtloop.h>
#include <wx/filename.h>
#include <wx/init.h>
#include <wx/log.h>
#include <wx/utils.h>

#include <algorithm>
#include <clocale>
#include <cstdlib>
#include <string_view>

namespace {

class TestApp : public wxApp {
public:
    bool OnInit() override { return true; }
};

}  // namespace

wxIMPLEMENT_APP_NO_MAIN(TestApp);

#ifdef __SANITIZE_THREAD__
// The sanitizer doesn't see the locks inside the system's libraries. The toolkit's is none of them: texts
// that threads share need toUtf8.
extern "C" const char* __tsan_default_suppressions() {
    return "race:tzset_internal\nrace:tdelete\nrace:__sem_remove_mapping\nrace:libcairo.so\nrace:"
           "libfontconfig.so\nrace:libgio-2.0.so\n"
           "race:libglib-2.0.so\nrace:libharfbuzz.so\nrace:libpango\n";
}
#endif

#ifdef __SANITIZE_ADDRESS__
// What these keep until the process ends is theirs, as are the few bytes that the toolkit loses in each drag,
// in a file chooser that is closed early, when the screen gets another scale, and when a key opens the small
// window for emoji; and what the image library loses when a photo shrinks while it is read. What a drop of
// ours loses is hidden with them: tools/abuse sees it.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libfontconfig\nleak:libpango\nleak:_dl_init\n"
           "leak:wxDropSource::DoDragDrop\nleak:g_cancellable_set_error_if_cancelled\n"
           "leak:gdk_screen_get_toplevel_windows\nleak:gtk_popover_set_relative_to\nleak:^CloneImageInfo$\n";
}
#endif

/// The file mask belongs to the whole process. Where two threads change it for a moment, it may stay changed,
/// and nobody can open what is written from then on. The toolkit does so: wholefile.h has what stands in for
/// it.
extern "C" mode_t umask(mode_t mask) noexcept {
    ADD_FAILURE() << "the file mask was changed";
    return mode_t(syscall(SYS_umask, mask));
}

namespace {

/// The toolkit's own answer to a failed check is a message box that nobody closes.
void failTest(const wxString& file, int line, const wxString& function, const wxString& condition,
              const wxString& message) {
    ADD_FAILURE() << file << ":" << line << ": " << function << ": " << condition << ": " << message;
}

/// A file chooser that is closed before it has read its folder goes on without its list, and says so. That is
/// the desktop's own affair, and does no harm.
bool isFromClosedChooser(const GLogField& field) {
    const bool hasThereBeenOne = g_type_from_name("GtkFileChooserWidget");
    if (!hasThereBeenOne || std::string_view(field.key) != "MESSAGE") return false;
    const std::string_view text = static_cast<const char*>(field.value);
    return text.find("assertion 'GTK_IS_TREE_") != text.npos;
}

/// What else the toolkit calls critical is a fault of ours, though it goes on.
GLogWriterOutput failOnCritical(GLogLevelFlags level, const GLogField* fields, gsize count, gpointer data) {
    if (level & G_LOG_LEVEL_CRITICAL && std::none_of(fields, fields + count, isFromClosedChooser))
        ADD_FAILURE() << "a critical message of the toolkit follows";
    return g_log_writer_default(level, fields, count, data);
}

}  // namespace

int main(int argc, char** argv) {
    setlocale(LC_CTYPE, "C.UTF-8");  // or files with accents in their path aren't found
    char home[] = "/tmp/orvela-test-XXXXXX";
    if (!mkdtemp(home)) return 1;
    setenv("HOME", home, 1);
    setenv("TMPDIR", home, 1);
    for (const char* variable : {"XDG_CONFIG_HOME", "XDG_DATA_HOME", "XDG_CACHE_HOME"}) unsetenv(variable);

    g_log_set_writer_func(failOnCritical, nullptr, nullptr);
    setenv("G_DEBUG", "fatal-criticals", 1);  // for the programs that a test starts

    testing::InitGoogleTest(&argc, argv);
    int toolkitArgc = 1;
    if (!wxEntryStart(toolkitArgc, argv) || !wxTheApp->CallOnInit()) return 1;
    wxSetAssertHandler(failTest);
    delete wxLog::SetActiveTarget(new wxLogStderr);  // the toolkit's own would end in a message box
    wxEventLoop loop;
    wxEventLoopActivator active(&loop);
    const int result = RUN_ALL_TESTS();
    wxEntryCleanup();
    wxFileName::Rmdir(home, wxPATH_RMDIR_RECURSIVE);
    return result;
}
