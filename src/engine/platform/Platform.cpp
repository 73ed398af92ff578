/*
 * Answers questions about the device and the process from sysconf, /proc, SDL and
 * Services::Local(), and turns SDL events into Paused, Resumed and LowMemory. A handler given to
 * Window during static initialization feeds SetPaused, which raises an event only when the state
 * changes. The data folder is a temporary one made on first use until OpenDataFolder puts the
 * player's in its place, so LockDataFolder has to come after that to lock the right one. Links are
 * checked first and then go to an opener that tests can replace.
 */
#include "engine/platform/Platform.h"
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/platform/Services.h"
#include "engine/platform/Window.h"
#include <SDL.h>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace engine {
namespace {

// With `after`, returns what follows ": " in the first line that begins so: "model name : X1"
// gives "X1". Without it the first line comes back whole. A file that cannot be opened reads as
// having no lines and gives "Unknown".
std::string FirstLine(const char* path, std::string_view after = {}) {
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);)
        if (line.starts_with(after)) return line.substr(after.empty() ? 0 : std::min(line.find(": ") + 2, line.size()));
    return "Unknown";
}

/// Gone with the program.
struct FreshFolder {
    // The process id keeps the folders of two running instances apart.
    std::filesystem::path path = std::filesystem::temp_directory_path() / ("vandrel-" + std::to_string(getpid()));
    FreshFolder() { std::filesystem::create_directories(path); }
    ~FreshFolder() {
        // The overload with an error code does not throw, which in a destructor would end the
        // program.
        std::error_code error;
        std::filesystem::remove_all(path, error);
    }
};

std::filesystem::path s_DataFolder;
bool s_IsPaused = false, s_LosesData = false;
int s_Lock = -1; ///< held until the process ends, however it ends

bool OpenWithSystem(const std::string& link) {
    if (!Window::Handle()) return Log::Info("Link: {0}", link), true; // no browser in headless runs
    return SDL_OpenURL(link.c_str()) == 0;                            // starts the browser itself, without a shell
}
std::function<bool(const std::string&)> s_LinkOpener = OpenWithSystem;

// The new state is stored before the event goes out, so listeners already see it in IsPaused().
// Minimizing may send both a minimize and a focus loss; only the first raises Paused.
void SetPaused(bool isPaused) {
    if (std::exchange(s_IsPaused, isPaused) != isPaused) (isPaused ? Platform::Paused() : Platform::Resumed()).Raise();
}

const bool s_Listens = [] {
    Window::AddHandler("platform", [](const SDL_Event& event) {
        if (event.type == SDL_APP_LOWMEMORY)
            Platform::LowMemory().Raise();
        else if (event.type == SDL_QUIT) {               // the window was closed
            if (!s_IsPaused) Platform::Paused().Raise(); // for listeners that save on pause
            Loop::Quit();
        } else if (event.type == SDL_APP_WILLENTERBACKGROUND)
            SetPaused(true);
        else if (event.type == SDL_APP_DIDENTERFOREGROUND)
            SetPaused(false);
        else if (event.type == SDL_WINDOWEVENT)
            switch (event.window.event) {
            case SDL_WINDOWEVENT_MINIMIZED:
            case SDL_WINDOWEVENT_FOCUS_LOST: SetPaused(true); break;
            case SDL_WINDOWEVENT_RESTORED:
            case SDL_WINDOWEVENT_FOCUS_GAINED: SetPaused(false); break;
            default: break;
            }
    });
    return true;
}();

}

// Widened to 64 bits before multiplying, since the product is in bytes: 2097152 pages of 4096
// bytes are 8589934592 bytes, and the shift by 20 makes that 8192 MB.
int Platform::SystemMemory() { return int(int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGE_SIZE) >> 20); }
int Platform::GraphicsMemory() { return SystemMemory() / 2; }
// The standard library returns 0 when it cannot tell.
int Platform::Cores() { return int(std::max(1u, std::thread::hardware_concurrency())); }
const std::string& Platform::Processor() {
    static const std::string name = FirstLine("/proc/cpuinfo", "model name");
    return name;
}

const std::string& Platform::Language() {
    static const std::string language = [] {
        std::string tag = "en";
        SDL_Locale* locales = SDL_GetPreferredLocales();
        // The list begins with the language the player prefers most. Language and country are
        // joined with a hyphen, "pt" and "BR" to "pt-BR"; without a list "en" stays.
        if (locales && locales->language) {
            tag = locales->language;
            if (locales->country) tag += std::string("-") + locales->country;
        }
        SDL_free(locales);
        // "C" is the locale of a system without a language setting, not a language.
        return tag == "C" ? "en" : tag;
    }();
    return language;
}

const std::string& Platform::ApplicationId() {
    static const std::string id = "games.vandrel.city";
    return id;
}
const std::string& Platform::ApplicationVersion() {
    static const std::string version = "1.0";
    return version;
}
bool Platform::IsOnline() { return Services::Local().isOnline; }
bool Platform::IsOnMobileData() { return IsOnline() && Services::Local().isOnMobileData; }
void Platform::KeepAwake(bool isOn) {
    if (isOn)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}

const std::filesystem::path& Platform::DataFolder() {
    // The temporary folder is created only if somebody asks before OpenDataFolder has run. A path
    // copied from here earlier does not follow the later change.
    if (s_DataFolder.empty()) {
        static const FreshFolder fresh;
        s_DataFolder = fresh.path;
    }
    return s_DataFolder;
}

void Platform::OpenDataFolder() {
    char* path = SDL_GetPrefPath("", "vandrel");
    if (path)
        s_DataFolder = path;
    else
        Log::Warning("No folder for the player's data: nothing will be kept");
    s_LosesData = !path;
    SDL_free(path);
}
bool Platform::LosesData() { return s_LosesData; }

bool Platform::LockDataFolder() {
    // Opened once and kept, as closing the descriptor would give up the lock. O_CLOEXEC keeps
    // programs started from here from inheriting it and holding the lock after the game has ended.
    if (s_Lock < 0) s_Lock = ::open((DataFolder() / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    // An instance that is exiting still writes its last values; a quick restart waits for it.
    constexpr int Attempts = 30, Interval = 100'000; // microseconds
    // Thirty pauses of 0.1 seconds make about 3 seconds; when the 31st try still finds the lock
    // taken, the answer is false.
    for (int attempt = 0; s_Lock >= 0 && ::flock(s_Lock, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; ++attempt) {
        if (attempt == Attempts) return false;
        ::usleep(Interval);
    }
    return true;
}

bool Platform::OpenLink(const std::string& link) {
    const std::string lower = ToLower(link, Culture::Fixed);
    const auto begins = [&](const char* scheme) {
        return lower.starts_with(scheme) && lower.size() > std::strlen(scheme);
    };
    const bool isAllowed = begins("https://") || begins("http://") || begins("mailto:") || begins("market://") ||
                           begins("tizenstore://") || begins("itms-apps://");
    const bool isClean = std::none_of(link.begin(), link.end(), [](char c) {
        // Without the cast, bytes of UTF-8 above 127 would be negative where char is signed, and
        // would be refused as control characters.
        return uint8_t(c) <= ' ' || c == 127 || std::strchr("\"'`<>\\^{}|", c);
    });
    if (isAllowed && isClean) return s_LinkOpener(link);
    Log::Warning("Link was not opened: {0}", link);
    return false;
}
void Platform::SetLinkOpener(std::function<bool(const std::string&)> opener) {
    // An empty function brings back the system's opener.
    s_LinkOpener = opener ? std::move(opener) : OpenWithSystem;
}

Event<>& Platform::Paused() {
    // Created on first use and never destroyed, so static initializers and destructors of other
    // files can use it whatever their order.
    static Event<>& event = *new Event<>;
    return event;
}
Event<>& Platform::Resumed() {
    static Event<>& event = *new Event<>;
    return event;
}
bool Platform::IsPaused() { return s_IsPaused; }
Event<>& Platform::LowMemory() {
    static Event<>& event = *new Event<>;
    return event;
}

}
