/*
 * Plays the dancing minigame through its own screens: the fixture takes the hero through the
 * club's door, and the tests press what the nearest symbol asks for, then compare counters, money,
 * popups and saves. The play loops all step a frame, read the symbol in reach and answer it. Order
 * matters throughout, since a song must be running before symbols come and popups have to be
 * answered in the order they appear. Further tests cover the symbol cache, downloaded songs,
 * merged saves, file names and the on-foot HUD.
 */
#include "activities/dancing/CacheManager.h"
#include "activities/dancing/DancingManager.h"
#include "activities/dancing/DropboxMusicManager.h"
#include "activities/dancing/FileExplorerExampleScript.h"
#include "activities/dancing/saves/DancingSaveEntity.h"
#include "activities/dancing/screens/DancingMenuView.h"
#include "activities/dancing/screens/DancingPopupManager.h"
#include "activities/dancing/screens/DancingSongSelectionView.h"
#include "engine/assets/Assets.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "engine/ui/PanelAnimator.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SkillSettings.h"
#include "loot/Screens.h"
#include "support/Devices.h"
#include "support/Templates.h"
#include "world/abilities/AbilityManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/teleports/Teleports.h"

#include <fstream>

namespace {

using namespace App;
using namespace engine;
using namespace support;

/// The hero has walked through the proving ground's door to the club and sees the song list.
class Dancing : public Screens {
protected:
    // Ends with the song list on screen. The enter view gives way to it without any input, so this
    // only waits. If one of the fatal checks fails, gtest does not run the test body.
    void SetUp() override {
        hero->Sceneling()->SetPosition({250, 20.1f, 334.5f});
        StepSeconds(1);
        Interact();
        ASSERT_TRUE(StepUntil([] { return bool(Scenes::Find<DancingManager>()); }, 20));
        StepSeconds(3);
        EXPECT_EQ(Shown(), PanelType::DancingMiniGameEnterView);
        Look("dance_enter");
        ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::DancingMiniGameMenu; }, 10));
        game = Scenes::Find<DancingManager>();
        songs = game->dropboxMusicManager;
        StepSeconds(0.6f);
    }
    static void Look(const std::string& name) {
        if (ScreenshotFolder()) Screenshot(name + DeviceSuffix(), 960, 540);
    }
    // The fatal check leaves only this helper, so a test goes on after a song that did not begin,
    // and its loop over IsDancing ends at once.
    void Start() {
        Confirm("playSongButton");
        ASSERT_TRUE(StepUntil([&] { return game->IsDancing(); }, 2));
    }
    // Looks at the first active symbol alone. It can exist and still yield None, as long as it has
    // not come within reach.
    DancingSymbol InReach() const {
        return game->activeSymbolObjects.IsEmpty() ? DancingSymbol::None
                                                   : game->activeSymbolObjects.First()->currentSymbolState;
    }
    // The keys stand in the order of the enum's values 0 to 3. None has no key, so callers rule it
    // out first.
    static KeyCode KeyOf(DancingSymbol suit) {
        return std::array{KeyCode::D, KeyCode::A, KeyCode::S, KeyCode::W}[size_t(suit)];
    }
    std::string Popup() const {
        const auto dialog = game->dancingPopupManager->CurrentDialog();
        return dialog ? dialog->Sceneling()->Name() : "";
    }

    FrameRate m_Rate{30};
    Ref<DancingManager> game;
    Ref<DropboxMusicManager> songs;
};

TEST_F(Dancing, APerfectSongPaysSavesThreeStarsAndLeadsBackOut) {
    Look("dance_menu");
    const int before = Money();
    Start();
    while (game->IsDancing()) {
        StepFrames();
        if (InReach() == DancingSymbol::None) continue;
        Press(KeyOf(InReach()), 0);
        // Whole division by ten: 9 hits give 0, 10 give 1, 29 give 2, and from 30 on it stays 3.
        EXPECT_EQ(game->ComboMultiplier, std::min(game->SuccessSymbolCount / 10, 3));
        if (game->SuccessSymbolCount % 11 == 0) Look("dance_song" + std::to_string(game->SuccessSymbolCount));
    }
    EXPECT_GT(game->SuccessSymbolCount, 40);
    EXPECT_EQ(game->FailedSymbolCount, 0);
    // A hit pays one plus the multiplier reached before it: ten hits at 1, ten at 2 and ten at 3
    // make 60, where 4 each would make 120. Each later hit pays 4, so 41 hits score 104.
    EXPECT_EQ(game->Score, 4 * game->SuccessSymbolCount - 60);
    EXPECT_EQ(Money() - before, 325);
    const auto record = Saves().dancingMinigameSave->GetSongSave(songs->SelectedSong()->MusicName);
    // Cleared in memory first, so that the values compared below can only come from what was
    // saved.
    record->stars = record->highScore = 0;
    record->Load();
    EXPECT_EQ(record->stars, 3);
    EXPECT_EQ(record->highScore, game->Score);

    StepSeconds(2);
    Look("dance_won");
    EXPECT_EQ(Popup(), "songSuccessDialog");
    Answer(KeyCode::Enter);
    StepSeconds(0.5f);
    // The record's dialog comes only after the first one is answered.
    EXPECT_EQ(Popup(), "newHighScoreDialog");
    Look("dance_record");
    Answer(KeyCode::Enter);
    StepSeconds(1);
    EXPECT_EQ(Shown(), PanelType::DancingMiniGameMenu);
    Look("dance_menu_after");
    Answer(KeyCode::Escape);
    EXPECT_TRUE(StepUntil([] { return bool(Scenes::Find<CityGameplayDirector>()); }, 20));
}

// Joins the device parameter to the club fixture, so the test below runs once by touch and once by
// gamepad.
class DancingWith : public WithEachDevice, public Dancing {};
PLAY_WITH(DancingWith, Touch, Gamepad);

TEST_P(DancingWith, ASongIsBoughtDancedAndPaid) {
    // Brings the balance to exactly 500 whatever it was: with 120 in hand it adds 380.
    CurrencyManager::Add(Saves().playerSave, 500 - Money(), CurrencyType::GameMoney);
    const Song song = songs->Songs()[1];
    // Touch picks the second row directly, while the gamepad moves down to it from the first.
    GetParam() == PlayerDevice::Touch ? Activate(song->Button->Sceneling()) : Press(Pad::Down);
    Confirm("buySongButton");
    ASSERT_FALSE(song->Locked);
    Start();
    while (game->IsDancing()) {
        StepFrames();
        if (InReach() == DancingSymbol::None) continue;
        const auto suit = size_t(InReach());
        // Lanes and pad buttons share the enum's order, so index 2 means laneDiamonds by touch and
        // Y on the pad. Changing one list means changing the other.
        const char* lane = std::array{"laneSpades", "laneHearts", "laneDiamonds", "laneClubs"}[suit];
        Act(
            {},
            std::array {
                Pad::X
                , Pad::B, Pad::Y
                , Pad::A
            }[suit],
            lane);
        if (game->SuccessSymbolCount == 15) Look("dance_song");
    }
    EXPECT_EQ(game->FailedSymbolCount, 0);
    EXPECT_GE(Money(), 200);
    StepSeconds(2);
    // The comma makes both calls the loop's body, so each dialog gets half a second to appear
    // before its button is confirmed.
    for (const char* button : {"wonButton", "recordButton"}) StepSeconds(0.5f), Confirm(button);
    StepSeconds(1);
    GoBack("exitButton");
    EXPECT_TRUE(StepUntil([] { return bool(Scenes::Find<CityGameplayDirector>()); }, 20));
}

TEST_F(Dancing, TheTenthFailureEndsTheSongWithoutReward) {
    const int before = Money();
    Start();
    ASSERT_TRUE(StepUntil([&] { return !game->activeSymbolObjects.IsEmpty(); }, 8));
    // The symbol is known before it is within reach. A press this early must count neither as a
    // hit nor as a failure.
    Press(KeyOf(game->activeSymbolObjects.First()->symbol), 0);
    EXPECT_EQ(game->TotalSymbolCount, 0) << "below the hit line";
    ASSERT_TRUE(StepUntil([&] { return InReach() != DancingSymbol::None; }, 4));
    // The next suit is wrong for any symbol, and the remainder wraps 3 round to 0.
    Press(KeyOf(DancingSymbol((int(InReach()) + 1) % 4)), 0);
    EXPECT_EQ(game->FailedSymbolCount, 1);
    // Nothing is pressed from here on, so the other nine failures are symbols that went by.
    ASSERT_TRUE(StepUntil([&] { return !game->IsDancing(); }, 30));
    EXPECT_EQ(game->FailedSymbolCount, 10);
    EXPECT_EQ(Popup(), "songFailedDialog");
    Look("dance_lost");
    Answer(KeyCode::Escape);
    StepSeconds(1);
    EXPECT_EQ(Shown(), PanelType::DancingMiniGameMenu);
    EXPECT_EQ(Money(), before);
}

TEST_F(Dancing, HittingFourOfFiveEarnsAStar) {
    const int before = Money();
    Start();
    bool wasInReach = false;
    for (int symbol = 0; game->IsDancing(); StepFrames()) {
        const bool isInReach = InReach() != DancingSymbol::None;
        // The order of the conditions matters. The exchange is true only in the first frame a
        // symbol is in reach, so each symbol is counted once, and the remainder is 0 for the 5th,
        // 10th and so on, which are let go.
        if (isInReach && !std::exchange(wasInReach, true) && ++symbol % 5) Press(KeyOf(InReach()), 0);
        // Read again after the press: if the hit has taken the symbol out of reach, the flag drops
        // and the next one counts as new.
        wasInReach = isInReach && InReach() != DancingSymbol::None;
    }
    EXPECT_GT(game->FailedSymbolCount, 8);
    EXPECT_EQ(Popup(), "songSuccessDialog");
    EXPECT_EQ(Money() - before, 130);
}

/// The club has no effects of its own, yet he comes with whatever is on his buttons.
TEST_F(Dancing, AHeroWithAnyPowerComesIn) {
    const auto powers = Scenes::Find<PlayerAgent>()->AbilityManager();
    // Goes through the settings rather than a fixed list, so a new skill is covered too. The trace
    // names the one that failed.
    for (const SkillSettingsItem& skill : SettingsManager::SkillSettings()->Items()) {
        SCOPED_TRACE(skill.ID());
        EXPECT_NO_THROW(powers->SetAbility(skill.AbilityID(), 0, false));
    }
}

TEST_F(Dancing, LeavingDuringTheLeadInStartsNothingLater) {
    Start();
    Press(KeyCode::Escape);
    StepFrames(2);
    ASSERT_EQ(Shown(), PanelType::YesNoView);
    // Escape declines the question, and the song goes on.
    Answer(KeyCode::Escape);
    StepFrames(3);
    ASSERT_EQ(Shown(), PanelType::DancingMiniGame);
    // This time the platform's pause signal, not Escape, comes before the Enter that leaves the
    // song.
    Platform::Paused().Raise();
    Answer(KeyCode::Enter);
    // Long enough for anything the lead-in had scheduled to show itself as a running song, sound
    // or popup.
    StepSeconds(6);
    EXPECT_EQ(Shown(), PanelType::DancingMiniGameMenu);
    EXPECT_FALSE(game->IsDancing());
    EXPECT_FALSE(game->hiddenAudioSource->IsPlaying());
    EXPECT_EQ(Popup(), "");
}

TEST_F(Dancing, ALockedSongNeedsMoneyAndStaysBought) {
    // From the first song this goes round to the last one, which is the locked song wanted here.
    Press(KeyCode::Q);
    const Song song = songs->SelectedSong();
    ASSERT_EQ(song, songs->Songs().Last());
    ASSERT_LT(Money(), song->Price);
    Look("dance_locked");
    Answer(KeyCode::Enter);
    EXPECT_TRUE(song->Locked);
    // Without enough money, the attempt to buy leads to the shop and leaves the song locked.
    EXPECT_EQ(Shown(), PanelType::ShopView);
    StepSeconds(0.5f);
    Look("dance_shop");
    Answer(KeyCode::Escape);
    StepSeconds(0.5f);
    ASSERT_EQ(Shown(), PanelType::DancingMiniGameMenu);

    // Leaves exactly one more than the price: at 300 with 40 in hand it adds 261, and buying takes
    // the 301 down to 1.
    CurrencyManager::Add(Saves().playerSave, int(song->Price) + 1 - Money(), CurrencyType::GameMoney);
    Click("buySongButton");
    EXPECT_EQ(Money(), 1);
    // Loads the songs' state again, so the purchase must have outlived the list's own copy of it.
    game->LoadSongInformations();
    EXPECT_FALSE(song->Locked);
    Start();
    // Three symbols are let go without a press; the next one is for the mouse.
    EXPECT_TRUE(StepUntil([&] { return game->FailedSymbolCount == 3; }, 12));
    Look("dance_fast");
    ASSERT_TRUE(StepUntil([&] { return InReach() != DancingSymbol::None; }, 3));
    const Vector3 lane = game->GetEndingPoint(InReach())->Position();
    // Half the height of the lane's end point, well away from where the symbol is hit.
    Input::SimulateMouse({lane.x, lane.y / 2});
    Press(KeyCode::MouseLeft, 0);
    EXPECT_EQ(game->SuccessSymbolCount, 1) << "the whole lane is its suit's button";
}

TEST_F(Dancing, TheCacheHandsOutItsFirstFreeCopyAndNoMoreThanItHas) {
    const auto cache = CacheManager::GetInstance();
    const CachedType& set = cache->types.First();
    // Zero seconds keeps a copy out until further notice; any other time gives it back after that
    // long.
    const auto take = [&](float seconds) { return cache->ActivateItem(set.blueprint, {}, {}, seconds); };
    // Only the third copy is lent for a limited time, so after the wait below it is the only free
    // one. The set must hold at least three.
    for (int i = 0; i < set.cacheSize; ++i) ASSERT_TRUE(take(i == 2 ? 0.5f : 0));
    EXPECT_FALSE(take(0));
    StepSeconds(1);
    EXPECT_EQ(take(0), set.allCached[2]->Sceneling());
    EXPECT_FALSE(take(0));
}

TEST_F(Dancing, TheListFileAddsSongsThatDownloadAndPlay) {
    namespace fs = std::filesystem;
    // A folder on this machine plays the server.
    const fs::path remote = Platform::DataFolder() / "song_server";
    fs::create_directories(remote);
    fs::copy_file(Assets::PathOf("Assets/sounds/music_loop.ogg"), remote / "extra.ogg",
                  fs::copy_options::overwrite_existing);
    // The second entry's path does lead to an existing file, so its download can fail only because
    // of the name.
    std::ofstream(remote / "Music_List.TXT") << R"({"music": [{"FileName": "extra.ogg", "MusicName": "Extra"},
        {"FileName": "../song_server/extra.ogg"}]})";
    // Must be set before the browser is created, as it fetches its listing from there.
    Services::Local().remoteFiles = remote;

    const auto object = Sceneling::Create("browser");
    const auto list = songs->view->scrollRect;
    const auto status = game->dancingPopupManager->fileStatusText;
    const auto row = Assets::Load<Blueprint>("Assets/dancing/screens/SongRow.blueprint.json");
    // The browser is put together by hand from the club's own scroll area and status text, so its
    // rows land in the song list.
    const auto browser = object->AddComponent<FileExplorerExampleScript>();
    browser->goUpButton = object->AddComponent<Button>();
    browser->scrollRect = list;
    browser->fileStatusText = status;
    browser->FileRowBlueprint = browser->LoadingRowBlueprint = row;
    // Taken before the first step, while the browser has added nothing. Both entries join the
    // list, even the one with the unusable name, which is refused only when it is to be
    // downloaded.
    const int known = songs->Songs().Count();
    ASSERT_TRUE(StepUntil([&] { return songs->Songs().Count() == known + 2; }, 5));

    // Rows lie in the same order as the songs, so a song's index is also its row's. The wait gives
    // the download time to finish.
    const auto click = [&](int index) {
        list->Content()->Sceneling()->Child(index)->FindComponent<Button>()->Click();
        StepSeconds(2);
    };
    click(known + 1);
    EXPECT_EQ(status->GetText(), "Failed to download file: Invalid file name");
    click(known);
    const Song extra = songs->Songs()[known];
    ASSERT_TRUE(extra->HasLocalFile());
    // The callback is for errors only. The clip must be there as soon as the call returns, since
    // no frame is stepped before the checks.
    songs->PlaySong(extra, [](const std::string& error) { ADD_FAILURE() << error; });
    EXPECT_TRUE(extra->mainAudioClip);
    EXPECT_EQ(game->mainAudioSource->Clip(), extra->mainAudioClip);

    // The club's own list deletes the file on request, and fetches it again when the song is to be played.
    Answer(KeyCode::T);
    StepSeconds(0.5f);
    ASSERT_EQ(Popup(), "deleteCacheDialog");
    Look("dance_delete");
    Answer(KeyCode::Enter);
    EXPECT_FALSE(extra->HasLocalFile());
    StepSeconds(1);
    Click("refreshButton");
    // A clip still in memory would satisfy the check below without any download.
    extra->mainAudioClip = {};
    // A locked song would ask to be bought instead of being played.
    extra->Locked = false;
    extra->Button->Select();
    Answer(KeyCode::Enter);
    StepSeconds(2);
    EXPECT_EQ(Popup(), "songDownloadingDialog");
    Look("dance_download");
    EXPECT_TRUE(extra->mainAudioClip);
    songs->DeleteSongFromCache(extra);

    // Three items make two rows: the folder gets none and the rest are sorted by name, so row 0 is
    // a.ogg. Its download uses the path "/extra.ogg", not the name shown.
    browser->RenderFolderItems({{"b.ogg", "/b.ogg", false}, {"old", "/old", true}, {"a.ogg", "/extra.ogg", false}});
    StepFrames();
    EXPECT_EQ(list->Content()->Sceneling()->ChildCount(), 2);
    click(0);
    EXPECT_TRUE(status->GetText().starts_with("Downloaded /extra.ogg to cache."));
    browser->RenderFolder("/");
    StepSeconds(2);
    browser->GoUp();
    // Three listings with two songs each: the first one, RenderFolder and GoUp. Songs already
    // known are not merged.
    EXPECT_TRUE(StepUntil([&] { return songs->Songs().Count() == known + 6; }, 5)) << "each listing adds its songs";
    fs::remove_all(remote);
}

// Ownership on either side is kept, while the stars come from the cloud once one side owns the
// song. With no owner the local 3 stars stay.
TEST(SongSaves, TheCloudWinsWhenEitherSideOwnsTheSong) {
    for (const auto& [local, cloud, stars] : {std::tuple{false, false, 3}, {true, false, 1}, {false, true, 1}}) {
        MusicSaveEntity here("local", "Song"), there("cloud", "Song");
        here.isOwned = local;
        here.stars = 3;
        there.isOwned = cloud;
        there.stars = 1;
        here.MergeCloudData(&there, nullptr);
        EXPECT_EQ(here.isOwned, local || cloud);
        EXPECT_EQ(here.stars, stars);
    }
}

class DanceClubInTheCity : public Screens {
protected:
    // Starts in the city instead of the proving ground.
    DanceClubInTheCity() : Screens("SceneSettings.City") {}
};

TEST_F(DanceClubInTheCity, TheDoorLeadsInAndTheExitBackToIt) {
    const Vector3 door = director->Sceneling()->FindDeep("danceClub")->Position();
    hero->Sceneling()->SetPosition(door + Vector3::Up * 0.2f);
    StepSeconds(1.5f);
    if (ScreenshotFolder()) Screenshot("dance_door");
    Press(KeyCode::E);
    ASSERT_TRUE(StepUntil([] { return bool(Scenes::Find<DancingManager>()); }, 20));
    // Covers the enter view as well, so that Escape reaches the song list.
    StepSeconds(8);
    Answer(KeyCode::Escape);
    ASSERT_TRUE(StepUntil(
        [] {
            // Looked up afresh, as coming back loads the city again. The director can be there
            // before its player, so both are awaited.
            const auto city = Scenes::Find<CityGameplayDirector>();
            return city && city->Player();
        },
        20));
    EXPECT_LT(Distance(Scenes::Find<CityGameplayDirector>()->Player()->Position(), door), 2);
}

TEST(SongFiles, NamesFromAListCannotLeaveTheSongFolderOrNameOtherData) {
    DropboxMusic song;
    // An empty path means the name is refused. The last one is a plain file name, but belongs to
    // other data in the same folder.
    for (const char* name : {"", "../a.ogg", "/tmp/a.ogg", "..\\a.ogg", "sub/a.ogg", "..", "preferences.json"}) {
        song.FileName = name;
        EXPECT_TRUE(song.FileLocalPath().empty()) << name;
    }
    // A space is allowed and kept as it is.
    song.FileName = "a b.ogg";
    EXPECT_EQ(song.FileLocalPath(), Platform::DataFolder() / "a b.ogg");
}

TEST_F(Dancing, TheOnFootHudInPlaceOfTheSongListFollowsWhatTheHeroDoes) {
    const auto app = Scenes::Find<MvcApp>();
    const auto shared = ServiceLocator::Get<SharedGui>();
    // A "#" refers to a child by name, so the HUD's buttons are the children listed below it.
    // Garage, aim, stick and tank stay hidden throughout this test.
    const auto root = InstantiateJson(R"({
        "components": {"DancingMenuViewController": {}, "DancingMenuView": {
            "attackButton": "#attack", "jumpButton": "#jump", "sprintButton": "#sprint", "shopButton": "#shop",
            "garageButton": "#garage", "aimButton": "#aim", "stickRocketButton": "#stick",
            "launchRocketsButton": "#launch", "findTankLabel": "#tank", "rocketCountLabel": "#launch/Text"}},
        "children": {"attack": {}, "jump": {}, "sprint": {}, "shop": {}, "garage": {}, "aim": {}, "stick": {},
                     "tank": {}, "launch": {"components": {"RectTransform": {}, "Text": {}}}}})");
    const auto hud = root->FindComponent<DancingMenuView>();
    // Another view is shown first, so the song list is not open while the views are replaced.
    Views()->ShowView(PanelType::DancingMiniGameEnterView);
    hud->GetController()->Initialize(app, Views(), app->GetVars(), {}, shared);
    Views()->Deinitialize();
    // With the HUD as the only view, asking for the song list's panel brings up the HUD.
    Views()->Initialize(app, {hud}, app->GetVars());
    Views()->ShowView(PanelType::DancingMiniGameMenu);
    // Two frames let the HUD react to changed values. The names come in the children's order, each
    // followed by a space, hence the space at the end of the expected texts.
    const auto shown = [&] {
        StepFrames(2);
        std::string names;
        for (const auto& child : root->Children())
            if (child->IsActive()) names += child->Name() + " ";
        return names;
    };
    EXPECT_EQ(shown(), "attack jump sprint ");
    EXPECT_TRUE(shared->scoreSnippet.Active());

    hud->closeToShop.SetValue(true);
    hud->canLaunchRockets.SetValue(true);
    hud->rocketCount.SetValue(3);
    EXPECT_EQ(shown(), "attack jump sprint shop launch ");
    EXPECT_EQ(root->FindInChildren<Text>()->GetText(), "3");
    hud->playerClimbing.SetValue(true);
    // The earlier values still hold: the shop is near, yet climbing hides its button along with
    // attack and sprint.
    EXPECT_EQ(shown(), "jump launch ");
    hud->playerPullingToRope.SetValue(true);
    // Being pulled to the rope takes away the jump too, which climbing alone had left.
    EXPECT_EQ(shown(), "launch ");
}

}
