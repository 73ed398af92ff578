/*
 * Loads the loading screen's blueprint and drives it as a game would: it is shown, given progress,
 * hidden behind a scene change and paged through its guide. The fixture keeps the screen in
 * `screen`, and its helpers reach the parts by node name, so a renamed node fails when a test runs
 * rather than when it compiles. Frames are stepped by hand between an action and its check; a
 * check without a step before it demands an immediate effect. The last test leaves the fixture
 * aside and asks GuideViewCamera for pictures directly.
 */
#include "ControlsTest.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/GuideViewCamera.h"
#include "foundation/gui/controls/LoadingScreen.h"
#include "foundation/gui/controls/PlayersGuideControl.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/util/time/TimeScaleManager.h"
#include "support/Journey.h"
#include "support/Steps.h"

using namespace App;
using engine::Ref;

class Loading : public ControlsTest {
protected:
    Loading() {
        screen = engine::Assets::Load<engine::Blueprint>("Assets/frame/LoadingScreen.blueprint.json")
                     ->Instantiate()
                     ->FindComponent<LoadingScreen>();
        screen->Initialize({});
    }
    // Searches at any depth below the screen. `TextOf` and `Click` use the result at once, so the
    // name must exist.
    Ref<engine::Sceneling> Part(const char* name) const { return screen->Sceneling()->FindDeep(name); }
    std::string TextOf(const char* name) const { return Part(name)->FindComponent<engine::Text>()->GetText(); }
    void Click(const char* name) const { Part(name)->FindComponent<engine::Button>()->Click(); }

    Ref<LoadingScreen> screen;
};

TEST_F(Loading, ShowsHonestProgressOverAPausedGame) {
    screen->Show(true);
    EXPECT_LT(TimeScaleManager::TimeScale(), 0.001f);
    // 45.6 has to be rounded, as cutting it off would give 45%. 1.5 and -1 are held at the ends of
    // the range, and 0.62 afterwards shows that a clamped value does not stick.
    for (const auto& [value, text] : {std::pair(0.456f, "46%"), {1.5f, "100%"}, {-1.0f, "0%"}, {0.62f, "62%"}}) {
        screen->SetProgress(value);
        EXPECT_EQ(TextOf("percent"), text);
        // Compared exactly, because the bar has to carry the very value that Progress() returns.
        EXPECT_EQ(Part("fill")->FindComponent<engine::Image>()->FillAmount(), screen->Progress());
    }
    Step(2);
    support::SaveScreenshot("loading");
}

TEST_F(Loading, WaitsForTheOldSceneInRealTimeAndIsNotHiddenByAnEarlierHiding) {
    const auto old = engine::Scenes::Create("old");
    screen->Show(true);
    screen->HideWhenUnloaded("old");
    // The old scene is still loaded, so the screen has to stay however many frames pass.
    Step(150);
    EXPECT_TRUE(screen->Sceneling()->IsActive());
    engine::Scenes::Unload(old);
    // Showing has all but stopped the game's time, so a countdown in scaled time would not finish
    // within these frames.
    Step(60);
    EXPECT_FALSE(screen->Sceneling()->IsActive());
    EXPECT_EQ(TimeScaleManager::TimeScale(), 1);

    screen->Show(false);
    screen->Hide();
    // Showing again has to cancel the hiding begun one line earlier, or the screen would be gone
    // after the 100 steps.
    screen->Show(false);
    Step(100);
    EXPECT_TRUE(screen->Sceneling()->IsActive());
    // A scene that is not loaded counts as unloaded already, so nothing holds the screen back.
    screen->HideWhenUnloaded("no such scene");
    Step(100);
    EXPECT_FALSE(screen->Sceneling()->IsActive());
}

TEST_F(Loading, GuideWrapsAndSkipsMissingFeatures) {
    engine::List<PlayersGuide::Page> pages;
    for (int i = 0; i < 5; ++i) {
        pages.Add({});
        pages.Last().m_ImageRef.address = "Assets/gui/guide/cars.png";
        pages.Last().m_TitleID = 50060 + 2 * i;
    }
    // Pages 1 and 2 are filtered out, which leaves 0, 3 and 4 of the five and so "1 / 3".
    pages[1].m_UnsuportedGames.Add({});
    pages[2].m_NotSupportedPlatforms.Add(PlatformType::Mobile);
    screen->Show(false);
    const auto guide = screen->FindInChildren<PlayersGuideControl>(true);
    // The guide gets a pointer to this list, so Show is called again after the list has been
    // edited.
    guide->Show(&pages, false);
    EXPECT_EQ(TextOf("pages"), "1 / 3");
    Click("prev");
    EXPECT_EQ(TextOf("pages"), "3 / 3");
    // The number counts the pages shown, while the title belongs to index 4: 50060 + 2 * 4 =
    // 50068.
    EXPECT_EQ(TextOf("title"), "Tip 3: " + LocalizationManager::GetLocalizedText(50068));
    Click("next");
    EXPECT_EQ(TextOf("pages"), "1 / 3");

    // The higher index goes first so that the other one stays valid. Only page 0 can then be
    // shown, and one page needs neither a counter nor arrows.
    pages.RemoveAt(4);
    pages.RemoveAt(3);
    guide->Show(&pages, false);
    EXPECT_FALSE(Part("next")->IsActive() || Part("pages")->IsActive());
    pages.RemoveAt(0);
    guide->Show(&pages, false);
    EXPECT_FALSE(guide->Sceneling()->IsActive()) << "without a page there is no guide";
}

TEST_F(Loading, KeysLeafOnceTheNewSceneHasItsInput) {
    engine::Loop::RunStartUp(); // names the axes
    screen->Show(true);
    Step();
    // The input arrives after the screen is shown, so the guide must pick it up late.
    engine::Sceneling::Create("Director")->AddComponent<InputHelperManager>();
    engine::Assets::Load<engine::Blueprint>("Assets/input/Input.blueprint.json")->Instantiate();
    Step(2);
    support::Hold(engine::KeyCode::D);
    Step(10);
    support::Hold(engine::KeyCode::D, false);
    // The key was down for ten steps but may turn only one page.
    EXPECT_TRUE(TextOf("pages").starts_with("2 / ")) << TextOf("pages");
}

TEST_F(Loading, GuideShowsScreensAsPicturesInThePlayersLanguage) {
    engine::List<PlayersGuide::Page> pages;
    pages.Add({});
    pages.Last().m_ViewRef.address = "Assets/ui/PrimaryButton.blueprint.json";
    pages.Last().m_ViewType = GuideViewType::SkillsView;
    pages.Add({});
    screen->Show(false);
    const auto guide = screen->FindInChildren<PlayersGuideControl>(true);
    const auto picture = Part("picture")->FindComponent<engine::Image>();
    guide->Show(&pages, false);
    // Leaves the first page before its picture is drawn; this second page has no picture of its
    // own.
    guide->SetPage(1);
    Step(5);
    EXPECT_FALSE(picture->GetSprite()) << "a late picture belongs to the page that asked for it";
    // No step follows, so the picture drawn meanwhile has to be kept and shown at once.
    guide->SetPage(0);
    const auto first = picture->GetSprite();
    ASSERT_TRUE(first);
    // Row 360, column 640: the middle of a picture 1280 pixels wide and 720 high.
    EXPECT_GT(first->Texture()->Read()[1280 * 360 + 640].r, 0.5f) << "the button's colour in the middle";
    Step(2);
    support::SaveScreenshot("guide_view");

    GuideViewCamera::Instance()->ResetCache();
    Step(5);
    guide->SetPage(0);
    EXPECT_TRUE(picture->GetSprite());
    EXPECT_FALSE(picture->GetSprite() == first);
}

TEST_F(Loading, APictureOfAScreenHasNoEmptyKeysBeforeThereIsInput) {
    engine::List<PlayersGuide::Page> pages;
    pages.Add({});
    pages.Last().m_ViewRef.address = "Assets/controls/KeyHint.blueprint.json";
    pages.Last().m_ViewType = GuideViewType::SkillsView;
    screen->Show(false);
    screen->FindInChildren<PlayersGuideControl>(true)->Show(&pages, false);
    Step(5);
    const auto sprite = Part("picture")->FindComponent<engine::Image>()->GetSprite();
    ASSERT_TRUE(sprite);
    const auto pixels = sprite->Texture()->Read();
    // A single colour throughout means that nothing was drawn over the background.
    EXPECT_TRUE(std::ranges::all_of(pixels, [&](const auto& pixel) { return pixel == pixels.front(); }));
}

TEST(GuideViews, FollowTheLanguageInEveryScene) {
    if (!engine::Window::IsOpen()) engine::Window::Open({.width = 640, .height = 360, .isHeadless = true});
    engine::Loop::RunStartUp();
    struct : Journey {
        // The test framework leaves TestBody abstract, so it needs a body before the fixture can
        // be created as a plain local object.
        void TestBody() override {}
        using Journey::Arrives, Journey::Loader;
    } journey;
    PlayersGuide::Page page;
    page.m_ViewRef.address = "Assets/ui/PrimaryButton.blueprint.json";
    page.m_ViewType = GuideViewType::SkillsView;
    const auto draw = [&] {
        engine::Held<engine::Sprite> drawn;
        // The sprite comes through a callback, possibly some frames later, so the loop runs five
        // steps before the result is returned.
        GuideViewCamera::Instance()->GetRenderedView(page, [&](const auto& sprite) { drawn = sprite; });
        for (int i = 0; i < 5; ++i) engine::Loop::Step(0.02);
        return drawn;
    };
    const auto first = draw();
    // Asking twice for the same page must give the same sprite, so the second request may not draw
    // a new one.
    EXPECT_TRUE(first && draw() == first);
    ServiceLocator::SendMessage(MessageID::GUI::LanguageChanged, {});
    EXPECT_FALSE(draw() == first);
}
