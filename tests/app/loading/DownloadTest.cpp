#include "engine/assets/ResourceLocation.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Services.h"
#include "engine/platform/Window.h"
#include "engine/render/Device.h"
#include "engine/render/Texture.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/VersionInfo.h"
#include "foundation/app/loading/AssetPackManager.h"
#include "foundation/app/loading/KeyloadAssetsManager.h"
#include "foundation/app/startup/AppServices.h"
#include "support/Journey.h"
#include "support/Steps.h"
#include <fstream>

using namespace App;

namespace {

/// Keeps the first menu from signing in to the game services.
struct SignedOut {
    SignedOut() { engine::Services::Local().signsIn = false; }
};

/// From the menu to the screen that downloads the game's packs. SCREENSHOTS=folder keeps what is seen on the way.
class Download : SignedOut, public Journey {
protected:
    Download() {
        // The saved version and the packs on disk would let the screen pass without a question, so
        // both go before it is loaded.
        engine::Preferences::Shared().Delete("AssetPacksVersion");
        std::filesystem::remove_all(engine::Platform::DataFolder() / "packs");
        local = {};
        // The process number keeps tests that run at the same time out of each other's folders.
        local.packs = std::filesystem::temp_directory_path() / ("shop" + std::to_string(getpid()));
        // The screen asks for GameScenes and Vehicles, 30 + 12 = 42 MB. Extras is in the shop but
        // not in that sum.
        for (const auto& [name, megabytes] : {std::pair("GameScenes", 30), {"Vehicles", 12}, {"Extras", 1}}) {
            std::filesystem::create_directories(local.packs / name / "vehicles.bundle");
            std::ofstream(local.packs / name / "data");
            // Resizing gives the file its length without writing the data. A megabyte is a million
            // bytes here, which the sizes on the screen rely on.
            std::filesystem::resize_file(local.packs / name / "data", megabytes * 1'000'000);
            std::ofstream(local.packs / name / "vehicles.bundle/boat.blueprint.json") << "{}";
        }
        Loader()->LoadAssetsDownloaderScene();
    }
    ~Download() override {
        // The folder has to go first, because the next line forgets its path.
        std::filesystem::remove_all(local.packs);
        local = {};
    }

    static bool Until(const std::function<bool()>& condition) { return support::StepUntil(condition, 60); }
    // Looks for a part of any text, and collects the elements anew each time because scenes and
    // their texts come and go between frames.
    static bool Shows(std::string_view part) {
        engine::List<engine::Ref<engine::Text>> texts;
        engine::Scenes::FindAll(texts);
        return texts.Find([&](const auto& text) { return text->GetText().find(part) != std::string::npos; });
    }
    /// Presses the button that says so; false when there is none.
    static bool Press(std::string_view caption) {
        engine::List<engine::Ref<engine::Button>> buttons;
        engine::Scenes::FindAll(buttons);
        // The caption must be equal as a whole, while Shows() is content with a part. Only the
        // first button that fits is clicked.
        for (const auto& button : buttons)
            if (const auto text = button->FindInChildren<engine::Text>(); text && text->GetText() == caption)
                return button->Click(), true;
        return false;
    }
    static bool IsInMenu() { return engine::Scenes::Active()->Name() == "Menu_Universal"; }

    const support::FrameRate rate{30};
    engine::Services::StandIns& local = engine::Services::Local();
};

}

TEST_F(Download, AsksDownloadsAndLetsThePlayerIn) {
    ASSERT_TRUE(Until([] { return Shows("42 MB"); }));
    support::Screenshot("1 request");
    local.brokenPacks = {"Vehicles"};
    ASSERT_TRUE(Press("Download"));
    ASSERT_TRUE(Until([] { return Shows("GameScenes: Downloading") && Shows("0 / 2"); }));
    // 20 frames at 30 a second let the progress move on before the picture is taken.
    support::StepFrames(20);
    support::Screenshot("2 download");
    // GameScenes is complete and Vehicles fails, hence one of two.
    ASSERT_TRUE(Until([] { return Shows("NetworkError"); }));
    EXPECT_TRUE(Shows("1 / 2"));
    support::Screenshot("3 failure");

    local.brokenPacks.clear();
    local.isOnline = false;
    ASSERT_TRUE(Press("Try again"));
    ASSERT_TRUE(Until([] { return Shows("No internet connection"); }));
    support::Screenshot("4 no line");
    // The line is back, and the screen has to notice that by itself: no button is pressed before
    // the next question.
    local.isOnline = local.isOnMobileData = true;
    ASSERT_TRUE(Until([] { return Shows("mobile data"); }));
    // GameScenes with its 30 MB has arrived, so 42 - 30 = 12 are left.
    EXPECT_TRUE(Shows("12 MB")); // only what is missing
    support::Screenshot("5 mobile data");
    // Refusing leads back to the button, not out of the screen, and the question comes again at
    // the next try.
    ASSERT_TRUE(Press("No"));
    ASSERT_TRUE(Until([] { return Shows("Try again"); }));
    ASSERT_TRUE(Press("Try again"));
    ASSERT_TRUE(Until([] { return Shows("mobile data"); }));
    ASSERT_TRUE(Press("Yes"));
    ASSERT_TRUE(Until([] { return Shows("Vehicles: WaitingForWifi"); })); // the shop wants to be asked too
    // Raises the event by hand in place of the shop. No frame is stepped before the check, so the
    // screen must change its text within the call.
    AssetPackManager::GetOrCreateInstance()->DownloadingAssetPackStateChanged().Raise(
        {"Vehicles", engine::PackStatus::Transferring, 10, 10, 0.5f});
    EXPECT_TRUE(Shows("Vehicles: Transferring"));
    ASSERT_TRUE(Until(IsInMenu));

    // A service that is made while a scene runs serves it at once.
    int delivered = 0;
    const engine::AssetLink<engine::Blueprint> boat{"Assets/vehicles.bundle/boat.blueprint.json"};
    ASSERT_TRUE(Arrives("Menu_Universal"));
    const auto templates = KeyloadAssetsManager::Instance();
    templates->GetBlueprint(boat, true,
                            {templates.Get(), [&](const auto&, const auto& found) { delivered += bool(found); }});
    EXPECT_TRUE(Until([&] { return delivered == 1; })); // what came with a pack is content like any other
    EXPECT_FALSE(engine::Assets::Exists("Assets/unknown.bundle/boat.blueprint.json"));
    EXPECT_TRUE(AssetPackManager::IsOfflineModeAvailable());

    // The next time nobody is asked.
    Loader()->LoadAssetsDownloaderScene();
    // The menu is still active right after the call. Without waiting for it to go, the next
    // condition would hold at once and prove nothing.
    ASSERT_TRUE(Until([] { return !IsInMenu(); }));
    // The condition runs again at every step, so the question must not show up even for a moment
    // on the way.
    EXPECT_TRUE(Until([] {
        EXPECT_FALSE(Shows("Download"));
        return IsInMenu();
    }));
}

TEST_F(Download, StartsOfflineOnlyAfterADownloadOfThisVersion) {
    local.isOnline = false;
    ASSERT_TRUE(Until([] { return Shows("could not be read"); }));
    EXPECT_FALSE(Shows("Play offline"));
    // Stands for an earlier complete download: the saved version equals that of the app, and only
    // then is playing offline offered.
    engine::Preferences::Shared().SetText("AssetPacksVersion", VersionInfo::GetAppVersionWithBuildNumber());
    ASSERT_TRUE(Press("Try again"));
    ASSERT_TRUE(Until([] { return Shows("Play offline"); }));
    support::Screenshot("6 offline");
    ASSERT_TRUE(Press("Play offline"));
    ASSERT_TRUE(Until([] { return Shows("Start without"); }));
    support::Screenshot("7 offline question");
    ASSERT_TRUE(Press("No"));
    ASSERT_TRUE(Until([] { return Shows("Play offline"); }));
    ASSERT_TRUE(Press("Play offline"));
    // Pressing is the condition itself: it is tried until the button exists, and the first click
    // ends the wait.
    ASSERT_TRUE(Until([] { return Press("Yes"); }));
    EXPECT_TRUE(Until(IsInMenu));
    EXPECT_FALSE(VelmoGamingService::Instance()->IsReady());
}

TEST_F(Download, FetchesCorePacksFirstAndSaysWhichFail) {
    const auto manager = AssetPackManager::GetOrCreateInstance();
    ASSERT_TRUE(Until([&] { return manager->IsReady(); }));
    // Units go in steps of 1000 with at most two decimals: 1024 / 1000 = 1.024 becomes "1.02 KB",
    // and the largest number, about 18.447 * 10^18, becomes "18.45 EB". The typed first pair lets
    // the others be written as bare braces.
    for (const auto& [bytes, text] : {std::pair(uint64_t(0), "0 B"),
                                      {1, "1 B"},
                                      {999, "999 B"},
                                      {1024, "1.02 KB"},
                                      {1'000'000, "1 MB"},
                                      {UINT64_MAX, "18.45 EB"}})
        EXPECT_EQ(AssetPackManager::FormatSize(bytes), text);

    // Both are core packs but only one is broken, so the error must name GameScenes and not
    // Extras.
    local.corePacks = {"GameScenes", "Extras"};
    local.brokenPacks = {"GameScenes"};
    // Lives outside the lambda because the runlet writes to it in later frames.
    std::string error;
    const auto start = [&] {
        engine::Runlets::StartPersistent(
            manager->ProcessInitialization_Runlet([&](const std::string& said) { error = said; }));
    };
    while (manager->Status() != AssetPackManager::EStatus::Initialized) manager->RollbackStatus();
    // The manager was ready and has been taken back step by step to Initialized, from where the
    // core packs are fetched again.
    start();
    ASSERT_TRUE(Until([&] { return !error.empty(); }));
    EXPECT_EQ(error, "Failed to download Core assets: GameScenes, ");
    local.brokenPacks.clear();
    // After a failure it can be started again as it is, without another rollback.
    start();
    EXPECT_TRUE(Until([&] { return manager->IsReady(); }));
}
