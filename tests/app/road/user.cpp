/*
 * Plays a person at the screen by running command line tools: xdotool moves the mouse and presses
 * keys, import takes pictures of the screen, and tesseract turns them into words with boxes, whose
 * middle can be clicked. The waiting methods all go through waitUntil, which asks a condition
 * again and again and throws when time runs out or the program ends. What the hands do isn't
 * checked, so a caller waits for its effect on the screen. m_program is the child process, and 0
 * means that there is none to kill or to wait for.
 */
#include "app/road/user.h"

#include <sys/wait.h>
#include <wx/mstream.h>
#include <wx/stopwatch.h>
#include <wx/utils.h>

#include <csignal>
#include <sstream>
#include <stdexcept>

#include "support/patience.h"

namespace {

/// What the command prints.
std::string run(const std::string& command) {
    // Blocks until the command has closed its output. Its exit code and error messages are
    // dropped, so a tool that fails shows up here as output that is empty or too short.
    std::string output;
    // The limits that the engine sets for the image library aren't meant for its tools.
    FILE* pipe = popen(("unset MAGICK_CONFIGURE_PATH; exec 2> /dev/null; " + command).c_str(), "r");
    char buffer[1 << 16];
    while (const size_t count = std::fread(buffer, 1, sizeof buffer, pipe)) output.append(buffer, count);
    pclose(pipe);
    return output;
}

struct Word {
    wxString text;
    wxRect box;
};

/// Tesseract is made for print. What it misreads at one size and threshold it reads at another.
std::vector<Word> readWords(const wxRect& area, int attempt) {
    // Six attempts go through all pairs before one repeats: 2 with threshold method 0, 3 with 1, 2
    // with 2, 3 with 0, 2 with 1, 3 with 2.
    const int enlargement = 2 + attempt % 2;
    const wxString command = wxString::Format(
        "import -silent -window root -crop %dx%d+%d+%d ppm:- | convert - -colorspace gray -resize %d%% "
        "-depth 8 pgm:- | "
        "OMP_THREAD_LIMIT=1 tesseract - - --dpi %d --psm 11 -c thresholding_method=%d tsv",
        area.width, area.height, area.x, area.y, 100 * enlargement, 100 * enlargement, attempt % 3);
    std::vector<Word> words;
    // The 0 switches off wxSplit's escape character; otherwise a backslash read from the screen
    // would glue a field to the next.
    for (const wxString& line : wxSplit(wxString::FromUTF8(run(command.utf8_string())), '\n', 0)) {
        const wxArrayString fields = wxSplit(line, '\t', 0);
        if (fields.size() != 12 || fields[0] != "5") continue;
        // Leads back from the enlarged picture to the screen: a left edge of 90 at enlargement 3,
        // in an area that begins at x = 300, is 300 + 30 = 330.
        const auto number = [&](int field) { return wxAtoi(fields[field]) / enlargement; };
        words.push_back({fields[11], {area.x + number(6), area.y + number(7), number(8), number(9)}});
    }
    return words;
}

std::optional<wxPoint> findWords(const std::string& words, const std::vector<Word>& seen) {
    const wxArrayString wanted = wxSplit(wxString::FromUTF8(words), ' ');
    // The wanted words have to follow each other as they were read, but each may be part of a
    // longer one, so "limit" is found in "limit,".
    const auto found = std::ranges::search(
        seen, wanted, [](const Word& word, const wxString& text) { return word.text.Contains(text); });
    if (found.empty()) return {};
    return middleOf(found.front().box.Union(found.back().box));
}

bool isSame(const wxImage& a, const wxImage& b) {
    return std::equal(a.GetData(), a.GetData() + 3 * a.GetWidth() * a.GetHeight(), b.GetData());
}

}  // namespace

bool isUnderWayland() {
    const char* const backend = std::getenv("GDK_BACKEND");
    return backend && std::string(backend) == "wayland";
}

// ---- The program

void User::start(const wxString& program, const wxString& home, const wxString& project) {
    run("setxkbmap us -variant intl");  // with dead keys
    std::string path = program.utf8_string(), file = project.utf8_string();
    char* arguments[] = {path.data(), project.empty() ? nullptr : file.data(), nullptr};
    char** environment = g_environ_setenv(g_get_environ(), "HOME", home.utf8_str(), TRUE);
    // Only the test programs know what the system's libraries keep until the end.
    environment = g_environ_setenv(environment, "LSAN_OPTIONS", "detect_leaks=0", TRUE);
    // DO_NOT_REAP_CHILD keeps the program a child of this process, which waitpid needs for its end
    // and its exit code. m_program is overwritten, so an earlier program has to be gone by now.
    const bool isStarted = g_spawn_async(home.utf8_str(), arguments, environment, G_SPAWN_DO_NOT_REAP_CHILD,
                                         nullptr, nullptr, &m_program, nullptr);
    g_strfreev(environment);
    if (!isStarted) throw std::runtime_error(path + " doesn't start");
}

void User::kill() {
    // The destructor comes here even when nothing runs, and a signal sent to process 0 would hit
    // the whole process group of the test.
    if (!m_program) return;
    ::kill(m_program, SIGKILL);
    // Waits for the real end, so that nobody reads the program's files while it could still write
    // them.
    waitpid(std::exchange(m_program, 0), nullptr, 0);
}

int User::waitForExit() {
    // While m_program is 0, waitUntil leaves the child alone. Otherwise it could collect the exit
    // code itself and report the awaited end as a failure. After a throw the number is put back,
    // so that kill still finds the program.
    const GPid program = std::exchange(m_program, 0);
    int status = 0;
    try {
        waitUntil("the end of the program", [&] { return waitpid(program, &status, WNOHANG) == program; });
    } catch (...) {
        m_program = program;
        throw;
    }
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

// ---- Eyes

void User::waitUntil(const std::string& what, const std::function<bool()>& condition) {
    const char* const lessPatience = std::getenv("ORVELA_PATIENCE");
    const wxStopWatch watch;
    while (!condition()) {
        // This call also collects the ended child, after which the system may give its number to
        // another process; hence m_program is cleared before anyone can kill it.
        const bool isGone = m_program && waitpid(m_program, nullptr, WNOHANG) == m_program;
        if (isGone) m_program = 0;
        if (isGone || watch.Time() > (lessPatience ? 1000 * std::atol(lessPatience) : patience)) {
            run("import -silent -window root /tmp/orvela-road.png");
            throw std::runtime_error((isGone ? "the program ended before " : "waited in vain for ") + what +
                                     "; see /tmp/orvela-road.png");
        }
        wxMilliSleep(20);
    }
}

std::optional<wxRect> User::findWindow(const std::string& title) {
    // Each call is a single attempt, so the count lives in the object; a caller that polls gets
    // another size and threshold each time.
    if (isUnderWayland()) {
        const wxRect screen(look().GetSize());
        return findWords(title, readWords(screen, ++m_attempt)) ? std::optional(screen) : std::nullopt;
    }
    const std::string info = run("xwininfo -id $(xdotool getwindowfocus)");
    const auto number = [&](const std::string& label) {
        return std::atoi(info.c_str() + info.find(label) + label.size());
    };
    const auto says = [&](const std::string& words) { return info.find(words) != std::string::npos; };
    // The quotation mark ties the match to the beginning of the title. "Open" would therefore also
    // fit a window called "Openbox", which is ruled out by its full name.
    if (!says('"' + title) || !says("IsViewable") || says("\"Openbox\"")) return {};
    return wxRect(number("Absolute upper-left X:"), number("Absolute upper-left Y:"), number("Width:"),
                  number("Height:"));
}

wxRect User::waitForWindow(const std::string& title) {
    std::optional<wxRect> found;
    waitUntil("the window " + title, [&] { return bool(found = findWindow(title)); });
    wxMilliSleep(400);  // nobody is faster, and the program ignores who is
    return *found;
}

wxPoint User::read(const std::string& words, const wxRect& area) {
    std::optional<wxPoint> place;
    waitUntil("the words " + words, [&, attempt = 0]() mutable {
        return bool(place = findWords(words, readWords(area, attempt++)));
    });
    return *place;
}

wxImage User::look() {
    const std::string bytes = run("import -silent -window root -depth 8 ppm:-");
    std::istringstream header(bytes);
    std::string format;
    int width = 0, height = 0;
    header >> format >> width >> height;
    wxImage screen(width, height);
    // The pixels are the last 3 * width * height bytes, 3888000 for 1440 by 900. Counting from the
    // end spares parsing what the header still has after the height.
    const size_t size = size_t(3) * width * height;
    std::copy_n(bytes.end() - long(size), size, screen.GetData());
    return screen;
}

wxRect findColour(const wxImage& picture, const OvColour& colour, const wxRect& area) {
    const auto has = [&](int x, int y) {
        constexpr int tolerance = 8;
        return std::abs(picture.GetRed(x, y) - colour.r) < tolerance &&
               std::abs(picture.GetGreen(x, y) - colour.g) < tolerance &&
               std::abs(picture.GetBlue(x, y) - colour.b) < tolerance;
    };
    wxRect box;
    // GetBottom and GetRight are the last pixels inside, so the square of 4 by 4 stays in the
    // area, which itself has to lie within the picture.
    for (int y = area.y; y + 3 <= area.GetBottom(); ++y) {
        for (int x = area.x; x + 3 <= area.GetRight(); ++x) {
            // The edges of letters have every colour.
            if (has(x, y) && has(x + 3, y) && has(x, y + 3) && has(x + 3, y + 3)) box.Union({x, y, 4, 4});
        }
    }
    return box;
}

wxRect User::waitForColour(const OvColour& colour, const wxRect& area) {
    wxRect box;
    waitUntil("the colour " + colour.toHex().utf8_string(), [&] {
        // Two looks in a row have to give the same box. The first can't succeed, as the box before
        // it is empty.
        const wxRect before = std::exchange(box, findColour(look(), colour, area));
        return !box.IsEmpty() && box == before;
    });
    return box;
}

// ---- Hands

void User::moveTo(const wxPoint& point) {
    run("xdotool mousemove " + std::to_string(point.x) + " " + std::to_string(point.y));
}

void User::click(const wxPoint& point, int times) {
    moveTo(point);
    run("xdotool click --delay 30 --repeat " + std::to_string(times) + " 1");
}

void User::drag(const wxPoint& from, const wxPoint& to) {
    moveTo(from);
    run("xdotool mousedown 1");
    constexpr int steps = 6;
    // Multiplying before dividing makes the last step end exactly at the goal: over 100 pixels the
    // steps are 16, 33, 50, 66, 83 and 100.
    for (int step = 1; step <= steps; ++step) moveTo(from + (to - from) * step / steps);
    // The hand trembles until something near it has moved along, twice: the first may have been the press.
    const wxRect near = wxRect(to, to).Inflate(150).Intersect(wxRect(look().GetSize()));
    const auto lookThere = [&] {
        wxImage screen = look();
        // Here the picture has the mouse, too, and what it carries, which follow it without the program.
        if (isUnderWayland()) screen.SetRGB({to - wxPoint(40, 20), wxSize(100, 100)}, 0, 0, 0);
        return screen.GetSubImage(near);
    };
    // Each answer is measured against a new picture, while the trembling goes on counting through
    // offsets of 8, 16, 24 and 0 pixels. The exact goal is taken again before the button is let
    // go.
    for (int answers = 0, tremble = 0; answers < 2; ++answers) {
        const wxImage before = lookThere();
        waitUntil("an answer to the drag", [&] {
            moveTo(to + wxPoint(-8, 8) * (++tremble % 4));
            return !isSame(before, lookThere());
        });
    }
    moveTo(to);
    run("xdotool mouseup 1");
}

void User::slip(const wxPoint& point) {
    moveTo(point);
    run("xdotool mousedown 1 mousemove_relative 12 0 mouseup 1");
}

void User::press(const std::string& keys) {
    run("xdotool key " + keys);
}

void User::type(const std::string& text) {
    std::string keys;
    for (const wxUniChar letter : wxString::FromUTF8(text)) {
        const int accented = wxString(L"áé").Find(letter);
        // For ASCII the key's number is the character code, so "w" becomes 0x77 and blanks or
        // quotation marks need no care in the shell. "é" is at index 1 and becomes dead_acute e,
        // which the layout set in start provides.
        keys += accented < 0 ? wxString::Format("0x%x ", int(letter)).ToStdString()
                             : std::string("dead_acute ") + "ae"[accented] + " ";
    }
    press(keys);
}
