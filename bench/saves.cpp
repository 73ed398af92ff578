/*
 * Measures the save system on a large store: how long it takes to load, and how many write calls a
 * frame full of changes causes. Both measurements use the store that RichProfile builds on first
 * use and then reopen it through the same process-wide Preferences. The loading comparison sets a
 * plain read of each key against building SaveEntities over the same data.
 */
#include "Side.h"
#include "engine/storage/Preferences.h"
#include "foundation/save/SaveEntities.h"
#include <fstream>

using engine::Preferences;

namespace {

volatile size_t found; ///< a result that the compiler must not leave out

/// The store of a player who owns every weapon and much else, as it lies on the disk.
const std::filesystem::path& RichProfile() {
    static const std::filesystem::path file = [] {
        const auto folder = std::filesystem::temp_directory_path() / "bench-saves";
        std::filesystem::create_directories(folder);
        Preferences::Shared().Open(folder / "store");
        App::SaveEntities saves(nullptr);
        App::PlayerSaveEntity& player = saves.playerSave;
        engine::List<App::SavePropertyBase*> properties;
        player.GetDataManagers(properties);
        for (App::SavePropertyBase* property : properties) property->CreateMockData();
        for (int i = 0; i < 200; ++i) {
            player.BuyedClothes.Add("Clothes.Number" + std::to_string(i));
            player.FinishedQuests.Add("Quest.Number" + std::to_string(i));
        }
        player.Save();
        Preferences::Shared().Flush();
        return folder / "store";
    }();
    return file;
}

const SideBySide loading(
    "loading a rich profile at the game's start", 3,
    [] {
        // The comma operator makes sure the store exists before its keys are listed. The list is
        // static, so only the first run pays for it.
        static const std::vector<std::string> keys = (RichProfile(), Preferences::Shared().Keys(""));
        Preferences::Shared().Open(RichProfile());
        size_t kinds = 0;
        for (const std::string& key : keys) kinds += Preferences::Shared().Get(key).index();
        found = kinds;
    },
    [] {
        Preferences::Shared().Open(RichProfile());
        const App::SaveEntities saves(nullptr);
        found = size_t(saves.playerSave.Score.Value());
    });

/// How often this process has asked the system to write.
double Writes() {
    std::ifstream file("/proc/self/io");
    for (std::string name; file >> name;) {
        double count = 0;
        file >> count;
        if (name == "syscw:") return count;
    }
    // If the counter cannot be read, both calls give 1e9, so `Writes() > before` is false and the
    // figure becomes 1e9 instead of a flattering 0.
    return 1e9;
}

const Figure writing("file writes in a frame that saves 1,000 values", 0, [] {
    Preferences::Shared().Open(RichProfile());
    App::SaveEntities saves(nullptr);
    App::IntSaveProperty& money = saves.playerSave.Score;
    // Writes out what is still pending, so that it is not counted with the 1,000 saves.
    Preferences::Shared().Flush();
    const double before = Writes();
    for (int i = 0; i < 1000; ++i) {
        money.SetValue(money.Value() + 1);
        money.Save();
    }
    Preferences::Shared().Tick();
    // Taken before the Flush below, whose own writes must not count; they only prove that the
    // values reach the disk.
    const double count = Writes() - before;
    const bool isKept = Preferences::Shared().Flush() && Writes() > before; // they do get there
    return isKept ? count : 1e9;
});

}
