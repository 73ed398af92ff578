/*
 * Turns the command line into options and then does one job: prints the help, checks the content,
 * generates a road file or plays. Playing opens the window, runs the start-up, brings up a scene
 * and steps the loop until the game quits, the frames run out or the guard finds it stuck. The
 * exit code is 0 if all went well, 1 if a check or the game failed, and 2 if an exception ended
 * the program.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/Authored.h"
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Profiler.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavSurface.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Window.h"
#include "engine/render/Device.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Preferences.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/startup/DamageGuard.h"
#include "foundation/input/InputModeProvider.h"
#include "frontend/devtools/DirectStart.h"
#include "world/population/VehicleSpawner.h"
#include "world/population/roads/RoadGenerator.h"
#include "world/rendering/lod/SimpleLOD.h"
#include <charconv>
#include <iostream>

using namespace engine;

namespace {

constexpr const char* FirstScene = "Assets/scenes/First.scene.json";

constexpr int LargestSize = 8192; ///< pixels; every graphics driver has textures as large as that

constexpr const char* Help = R"(Vandrel

  ./play [options]

  --scene ADDRESS     starts another scene, such as Assets/scenes/physics.scene.json
  --scene ID          starts a game scene without waiting in the menu, such as SceneSettings.ProvingGround
  --size WxH          of the window or picture, 1280x720 unless given
  --full-screen
  --touch             plays as on a phone: the mouse is a finger
  --headless          runs without a window and without a speaker
  --frames N          ends after N frames; without a window each lasts 1/60 s
  --draw              without a window: draws every frame, not only the last one
  --screenshot FILE   writes the last frame as a PNG file
  --seed N            makes chance repeat
  --profile           prints at the end what the slowest frames spent their time on
  --save-navigation   writes the scene's navigation meshes to content/navigation and ends
  --check-navigation  fails if what is solid has changed since these meshes were saved
  --generate-roads DESCRIPTION OUTPUT
                      writes the road graph of a description as a template; starts nothing
  --check             reads all content and names each fault; starts nothing
  --help
)";

// The defaults are those of a start without options. Frames of -1 set no limit, and an empty seed
// leaves the random numbers unseeded.
struct Options {
    std::string scene = FirstScene, screenshot;
    std::string roadDescription, roadOutput;
    Window::Options window;
    int64_t frames = -1;
    bool drawsAll = false, isProfiling = false, savesNavigation = false, checksNavigation = false, isCheck = false,
         isHelp = false;
    std::optional<uint64_t> seed;
};

template <class T>
T Number(std::string_view text) {
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be used up: "12x" stops at the x and is refused, as are an empty text, a
    // leading space or plus sign, a number too large for T, and a minus sign if T is unsigned.
    if (error != std::errc() || end != text.data() + text.size()) Raise("'" + std::string(text) + "' is no number");
    return number;
}

// Expects the words without the program's name. If an option is repeated, the last one counts.
Options Read(std::span<char*> words) {
    Options options;
    options.window.title = "Vandrel";
    for (size_t i = 0; i < words.size(); ++i) {
        const std::string_view word = words[i];
        // Moves i on, so the loop does not take the value for an option. The next word is taken
        // whatever it looks like, even if it starts with two dashes.
        const auto next = [&]() -> std::string_view {
            if (i + 1 == words.size()) Raise(std::string(word) + " needs a value");
            return words[++i];
        };
        if (word == "--scene")
            options.scene = next();
        else if (word == "--size") {
            const std::string_view size = next();
            // In "1280x720" the x is at 4, which gives 1280 and 720. A missing side or a second x
            // is left for Number to refuse.
            const size_t x = size.find('x');
            if (x == size.npos) Raise("--size takes a width and a height, such as 1280x720");
            options.window.width = Number<int>(size.substr(0, x));
            options.window.height = Number<int>(size.substr(x + 1));
            // The smaller side is tested against the lower bound and the larger against the upper,
            // which covers both sides.
            if (std::min(options.window.width, options.window.height) < 1 ||
                std::max(options.window.width, options.window.height) > LargestSize)
                Raise("--size takes 1x1 to " + std::to_string(LargestSize) + "x" + std::to_string(LargestSize));
        } else if (word == "--full-screen")
            options.window.isFullScreen = true;
        else if (word == "--touch")
            App::InputModeProvider::DeviceMode = App::InputModeProvider::MOBILE;
        else if (word == "--headless")
            options.window.isHeadless = true;
        else if (word == "--frames")
            options.frames = Number<int64_t>(next());
        else if (word == "--draw")
            options.drawsAll = true;
        else if (word == "--screenshot")
            options.screenshot = next();
        else if (word == "--seed")
            options.seed = Number<uint64_t>(next());
        else if (word == "--profile")
            options.isProfiling = true;
        else if (word == "--save-navigation")
            options.savesNavigation = options.window.isHeadless = true, options.frames = 0;
        else if (word == "--check-navigation")
            options.checksNavigation = options.window.isHeadless = true, options.frames = 0;
        else if (word == "--generate-roads") {
            // Two statements, so the description is sure to be read before the output.
            options.roadDescription = next();
            options.roadOutput = next();
        } else if (word == "--check")
            options.isCheck = true;
        else if (word == "--help" || word == "-h")
            options.isHelp = true;
        else
            Raise("Unknown option " + std::string(word) + "; --help lists them");
    }
    // Tested after all words are read, so the order of options does not matter. Without a window
    // nobody could close the game, and a screenshot needs to know which frame is the last. The
    // navigation options set frames to 0 themselves and pass.
    if (options.frames < 0 && (options.window.isHeadless || !options.screenshot.empty()))
        Raise("--headless and --screenshot need --frames");
    return options;
}

/// Whether all languages have the same texts, each once, and those that content names; prints each fault.
bool CheckTexts(std::ostream& out) {
    int faults = 0;
    // The checks report through the log, so the faults are counted there. Lines below the level of
    // an error are neither counted nor printed.
    Log::SetSink([&](LogLevel level, const std::string& line) {
        if (level == LogLevel::Error) ++faults, out << line << '\n';
    });
    App::LocalizationManager::Instance().ConsistencyCheck();
    App::LocalizationManager::Instance().CheckContent();
    // The sink refers to the local count, so it must be gone before this function returns.
    Log::SetSink(nullptr);
    return faults == 0;
}

/// Whether the graphics driver takes all shaders; each fault is logged.
bool CompileShaders() {
    // Shaders need a graphics device, which comes with the window even if that is not visible.
    Window::Open({.isHeadless = true});
    bool isWell = true;
    for (const std::string& address : Assets::Files("Assets/shaders/")) {
        // Other files in the folder give null, which ends the loop below before its first pass.
        const Held<Shader> shader = address.ends_with(".shader") ? Assets::Load<Shader>(address) : nullptr;
        // Variant stands to the left of the &&, so the remaining passes are still compiled after
        // one has failed and each fault gets logged.
        for (int pass = 0; shader && pass < shader->PassCount(); ++pass) isWell = shader->Variant(pass, 0) && isWell;
    }
    Loop::ShutDown();
    Window::Close();
    return isWell;
}

/// Frames count from the moment the scene stands, however fast files are read.
bool Start(const Options& options) {
    Loop::SetDrawing(!options.window.isHeadless);
    // Addresses start with "Assets/"; everything else is taken for the ID of a game scene.
    if (!options.scene.starts_with("Assets/")) {
        Assets::SetWaiting(true);
        const bool hasStarted = App::StartInScene(options.scene);
        // Back to what Play had set, now that the scene has been started.
        Assets::SetWaiting(options.window.isHeadless);
        return hasStarted;
    }
    const SceneLoad first = Scenes::Load(options.scene);
    while (!first.IsDone() && !Loop::IsQuitting()) {
        // Loading goes on in steps of no time, so the game's clock does not run ahead; the short
        // sleep keeps this loop from using up a processor core.
        Loop::Step(0);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // Quitting while the scene loads is no failure: Play then finds the loop quitting and runs no
    // frame.
    return !first.HasFailed();
}

/// Whether everything went well.
bool Play(const Options& options) {
    // Comes before the start-up and the scene, so that chance repeats in these too.
    if (options.seed) Random::Seed(*options.seed);
    if (!options.window.isHeadless) { // runs without a window start fresh and leave nothing behind
        Platform::OpenDataFolder();
        // A second game on the same data folder ends here, before a window is open or anything
        // needs shutting down.
        if (!Platform::LockDataFolder()) {
            Window::ShowMessage("Vandrel is running already.");
            return false;
        }
        SetDeviceCulture(Platform::Language());
        Preferences::Shared().Open(Platform::DataFolder() / "preferences");
    }
    Window::Open(options.window);
    Assets::SetWaiting(options.window.isHeadless);
    std::optional<App::DamageGuard> guard;
    // Only the usual start is guarded; with another scene the optional stays empty and the tests
    // of it below do nothing.
    if (options.scene == FirstScene) guard.emplace();
    Loop::RunStartUp();
    const bool hasStarted = Start(options);
    if (!hasStarted && guard) App::DamageGuard::Tell();

    bool isWell = hasStarted;
    if (isWell && (options.savesNavigation || options.checksNavigation)) {
        if (const auto vehicles = Scenes::Find<App::VehicleSpawner>()) vehicles->ReleaseAllVehicles();
        // One step without time between the release of the vehicles and the work on the meshes.
        Loop::Step(0);
        List<Ref<Zt::SimpleLODSystem::SimpleLOD>> models;
        Scenes::FindAll(models, true); // also those within far ones
        for (const auto& model : models)
            for (const auto& object : model->objects.HighQualityArray)
                object->SetActive(true); // far ones are solid too
        // If both options are given, the check runs against the meshes just saved.
        if (options.savesNavigation) NavSurface::SaveAll();
        if (options.checksNavigation) isWell = NavSurface::CheckAll();
    }

    Profiler::SetOn(options.isProfiling);
    double last = Time::SinceStart();
    // With frames at -1 the comparison never ends the loop, so only quitting or the guard does.
    // With 0 no frame runs, which is how the navigation options end.
    for (int64_t frame = 0; hasStarted && !Loop::IsQuitting() && frame != options.frames; ++frame) {
        const bool isLast = frame + 1 == options.frames;
        // Without a window, 60 frames and a screenshot draw only frame 59, the last one; --draw
        // makes it all 60.
        Loop::SetDrawing(!options.window.isHeadless || options.drawsAll || (isLast && !options.screenshot.empty()));
        // Without a window 60 frames are one second of game time however long they take, which
        // lets runs be compared. With a window it is the real time since the previous frame.
        const double now = Time::SinceStart(), seconds = options.window.isHeadless ? 1.0 / 60 : now - last;
        last = now;
        Loop::Step(seconds);
        if (guard && guard->IsStuck(seconds)) {
            App::DamageGuard::Tell();
            isWell = false;
            // Leaves only the loop, so the profile, the saving and the shutdown below still
            // happen.
            break;
        }
        // Taken after the step, when the last frame has been drawn.
        if (isLast && !options.screenshot.empty()) Device::CaptureScreen()->SavePng(options.screenshot);
    }
    if (options.isProfiling) Profiler::Print(std::cout);
    // A logged failure makes the run fail even if the game went on. This is read before the
    // shutdown, so failures logged while closing do not count.
    isWell = isWell && Log::Failures() == 0;
    // The order matters: closing the scenes still writes preferences, so they are flushed
    // afterwards, and the window goes last.
    Loop::ShutDown();
    Preferences::Shared().Flush(); // scenes save on their way out
    Window::Close();
    return isWell;
}

}

int main(int count, char** words) {
    try {
        const Options options = Read(std::span(words, count).subspan(1));
        // The comma drops the result of fputs and returns 0. Help comes first, so it wins over the
        // other jobs.
        if (options.isHelp) return std::fputs(Help, stdout), 0;
        if (options.isCheck) {
            // Both checks finish before their results are combined, and the shaders come first in
            // the condition below, so one run reports the faults of all three.
            const bool isWell = CheckContent(std::cout), areTextsWell = CheckTexts(std::cout);
            return CompileShaders() && isWell && areTextsWell ? 0 : 1;
        }
        if (!options.roadDescription.empty()) {
            App::GenerateRoadFile(options.roadDescription, options.roadOutput);
            Loop::ShutDown();
            return 0;
        }
        return Play(options) ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        // _Exit runs no destructors and need not write out buffered streams, so that is done here
        // first.
        std::fflush(nullptr);
        std::_Exit(2); // threads may still use what would be destroyed now
    }
}
