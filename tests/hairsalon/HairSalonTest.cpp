/*
 * Plays the hair salon from its door to its reward, and checks money, experience and saved levels
 * on the way. A usual visit enters the scene at a chosen level, waits for a seated customer, puts
 * the hero beside the chair, browses to the wanted haircut and accepts the result. The helpers
 * look up the scene's objects anew at each call, because changing the scene replaces them. The
 * profile must be prepared, and the level stored, before the scene starts.
 */
#include "activities/hairsalon/HairItems.h"
#include "activities/hairsalon/SaloonManager.h"
#include "activities/hairsalon/saves/HairDresserSaveEntity.h"
#include "engine/core/Log.h"
#include "engine/platform/Services.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/sound/MusicPlayer.h"
#include "support/Devices.h"
#include "support/NewProfile.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/PlayerController.h"
#include "world/player/heroes/HeroSceneProvider.h"
#include "world/population/teleports/Teleports.h"

namespace {

using namespace App;
using namespace App::HairDresser;
using namespace support;
using engine::KeyCode, engine::Ref, engine::Scenes, engine::Vector3;

// Each test also fails if the log has counted a failure during it. The count is taken before the
// profile is prepared and compared after the loop has shut down, so errors of both are included.
class HairSalon : public testing::Test {
protected:
    HairSalon() { PrepareNewProfile(); }
    ~HairSalon() override {
        engine::Input::ReleaseAll();
        engine::Loop::ShutDown();
        EXPECT_EQ(engine::Log::Failures(), failuresBefore);
    }

    /// The level is stored in the older format, which the first load takes over.
    static void Enter(int level = 0) {
        // Has to be written before the scene starts, since the first load reads it. Enter(7)
        // stores a levelID of 7, while 0 writes nothing and leaves the new profile as it is.
        if (level)
            engine::Preferences::Shared().SetText(
                "SaveRoot>playerSave>playerSkillSaveEntity|Param:playerSkillSaveEntity",
                R"({"hairDresserLevelSkillData":{"levelID":)" + std::to_string(level) + "}}");
        ASSERT_TRUE(StartScene("SceneSettings.HairSalon"));
        ASSERT_TRUE(StepUntil([] { return Salon()->GameState() == GameState::Play; }, 2));
    }
    static Ref<SaloonManager> Salon() { return Scenes::Find<SaloonManager>(); }
    static Ref<LevelManager> Levels() { return Scenes::Find<LevelManager>(); }
    static Ref<PlayerAgent> Hero() { return Scenes::Find<GameplayDirector>()->Player(); }
    static PlayerSaveEntity& Save() { return Scenes::Find<GameplayDirector>()->Saves()->playerSave; }
    static PanelType Shown() { return ServiceLocator::Get<ViewsManager>()->GetActiveView()->GetViewType(); }
    // The wait comes before the key, so a screen that has just opened accepts it, and the effect
    // can be checked right afterwards.
    static void Answer(KeyCode key) {
        StepSeconds(0.6f);
        Press(key);
    }
    static void Look(const std::string& name) {
        // The comma puts both calls under the condition. Time passes only when screenshots are
        // wanted, so a test must hold with and without these 1.5 seconds.
        if (ScreenshotFolder()) StepSeconds(1.5f), Screenshot(name + DeviceSuffix(), 960, 540);
    }

    // Customers also wait on ordinary chairs, where they cannot be served, so the kind of chair is
    // checked too. If several are ready, the last in the list is taken. After 30 seconds without
    // one the test is marked as failed and the returned Ref is empty.
    static Ref<Customer> NextCustomer() {
        Ref<Customer> next;
        const auto isSeated = [&] {
            for (const auto& customer : Salon()->Customers())
                if (customer->State() == HairDresser::ActionState::Waiting && customer->Chair().Is<BarberChair>())
                    next = customer;
            return bool(next);
        };
        EXPECT_TRUE(StepUntil(isSeated, 30));
        return next;
    }
    static void Approach(const Ref<Customer>& customer) {
        Hero()->Sceneling()->SetPose(customer->Chair()->StayPosition(),
                                     engine::Quaternion::Look(customer->Chair()->CameraDirection()));
        StepSeconds(0.6f);
        Interact();
    }
    // Reads the hair that he wears at this moment, so it gives the price of the chosen cut only
    // after the browsing is done.
    static int PriceOfHaircut(const Ref<Customer>& customer) {
        return customer->ClothesManager()->GetActiveItem(ClothesKind::Hair).As<HairDressingClothesItem>()->Price();
    }
    /// Browses to the haircut that he asks for, and cuts it.
    static void CutAsWished(const Ref<Customer>& customer) {
        ASSERT_EQ(Shown(), PanelType::HairDressingShop);
        const auto haircuts = customer->ClothesManager();
        const auto isWished = [&] {
            const auto shown = haircuts->GetActiveItem(ClothesKind::Hair).As<HairDressingClothesItem>();
            return shown->HairDefinition() == customer->Requirement().HairDefinition();
        };
        // No step is made if the wish is already on show, and ten steps without finding it fail
        // the test below.
        for (int i = 0; i < 10 && !isWished(); ++i) {
            StepSeconds(0.6f);
            if (s_Device == PlayerDevice::Gamepad)
                PushLeftStick({1, 0}), StepFrames(3), PushLeftStick({});
            else
                Act(KeyCode::D, {}, "right");
            // Every step must hide the haircut before it, or two would sit on the same head.
            HairItems visible;
            customer->Sceneling()->FindAllInChildren(visible);
            ASSERT_EQ(visible.Count(), 1);
        }
        ASSERT_TRUE(isWished());
        Look("chooser");
        Confirm("buy");
        ASSERT_EQ(Shown(), PanelType::HairDressingResult);
    }

    const int failuresBefore = engine::Log::Failures();
};

TEST_F(HairSalon, APerfectHaircutPaysOnceAndTheCustomerLeaves) {
    Enter(2); // one haircut may complete the first level
    const int money = Save().Score.Value();
    const auto customer = NextCustomer();
    Look("room");
    Approach(customer);
    Answer(KeyCode::Escape); // the haircut goes on after a pause
    ASSERT_EQ(Shown(), PanelType::Pause);
    Answer(KeyCode::Escape);
    ASSERT_NO_FATAL_FAILURE(CutAsWished(customer));
    const int price = PriceOfHaircut(customer);
    Look("result");
    // He is no longer offered for interaction even before the result is accepted, so he cannot be
    // served twice.
    EXPECT_FALSE(Scenes::Find<GameplayDirector>()->InteractiveObjects().Contains(customer));
    Answer(KeyCode::Enter);
    EXPECT_EQ(Shown(), PanelType::HairDresseingGame);
    EXPECT_EQ(Save().Score.Value(), money + 165);
    EXPECT_EQ(Levels()->LevelProgress().Experience, 3 * price);
    EXPECT_TRUE(Hero()->PlayerController()->Controlled());
    Look("after");
    // The Ref turns empty once the customer has left and is destroyed.
    EXPECT_TRUE(StepUntil([&] { return !customer; }, 20));
}

class HairSalonWith : public WithEachDevice, public HairSalon {};
PLAY_WITH(HairSalonWith, Touch, Gamepad);

TEST_P(HairSalonWith, ACustomerIsServed) {
    Enter(2);
    EXPECT_EQ(Scenes::Find<PlayerDecoratorBase>()->Player, Hero()->Sceneling());
    const auto customer = NextCustomer();
    Look("room");
    Approach(customer);
    ASSERT_NO_FATAL_FAILURE(CutAsWished(customer));
    Confirm("okButton");
    EXPECT_EQ(Shown(), PanelType::HairDresseingGame);
    EXPECT_EQ(Levels()->LevelProgress().Experience, 3 * PriceOfHaircut(customer));
}

TEST_F(HairSalon, AnAdvertDoublesAResultOnlyOnce) {
    Enter();
    const int money = Save().Score.Value();
    // In the room this key opens the guide; on the result screen below it starts the advert.
    Answer(KeyCode::T);
    ASSERT_EQ(Shown(), PanelType::PlayersGuide);
    Look("guide");
    Answer(KeyCode::Escape);
    const auto customer = NextCustomer();
    Approach(customer);
    ASSERT_NO_FATAL_FAILURE(CutAsWished(customer));
    // The second advert must add nothing: 220 is 110 doubled once, and doubling again would give
    // 440.
    for (int i = 0; i < 2; ++i) {
        Answer(KeyCode::T);
        StepSeconds(8);
    }
    Answer(KeyCode::Enter);
    EXPECT_EQ(Save().Score.Value(), money + 220);
}

TEST_F(HairSalon, AFullSalonUsesTheWaitingChairsAndUnservedCustomersLeave) {
    // Level 7 is beyond the last settings, so those of level 5 are used while the save keeps its
    // 7.
    Enter(7);
    ASSERT_EQ(Levels()->LevelSettings().LevelID(), 5) << "the last there is";
    EXPECT_EQ(Save().HairDresserSaveEntityManager->Entity().GetInt("LevelID"), 7);
    StepSeconds(55);
    const auto customers = Salon()->Customers();
    ASSERT_EQ(customers.Count(), 5);
    Look("full");
    for (int i = 0; i < 5; ++i) {
        EXPECT_EQ(customers[i]->State(), HairDresser::ActionState::Waiting);
        // The first three sit in barber chairs and can be served. The other two are on waiting
        // chairs, so the hero is not offered them.
        EXPECT_EQ(Scenes::Find<GameplayDirector>()->InteractiveObjects().Contains(customers[i]), i < 3);
    }
    EXPECT_TRUE(StepUntil([&] { return !customers.First(); }, 30));
}

TEST_F(HairSalon, LevelsAreSavedAndTheLastOneEndsInTheCity) {
    Enter(4);
    // Replaces a whole haircut by its two messages, first the finished cut and then the
    // acceptance, both with the same result.
    const auto accept = [](int stars) {
        const auto result = std::make_shared<ResultViewDataContext>(stars, 1000, 1000, 0);
        ServiceLocator::SendMessage(MessageID::HairDressing::CustomerCutted, {}, result);
        ServiceLocator::SendMessage(MessageID::HairDressing::ResultAccept, {}, result);
    };
    accept(2);
    EXPECT_EQ(Save().HairDresserSaveEntityManager->Entity().GetInt("LevelID"), 5);
    EXPECT_EQ(Levels()->LevelProgress().CostsEarned, 0);
    StepSeconds(1);
    // Read after the first result has been settled, so the difference below holds only the final
    // reward.
    const int money = Save().Score.Value();
    accept(5);
    StepFrames(2);
    ASSERT_EQ(Shown(), PanelType::HairDressingCompletedGameResult);
    Look("completed");
    for (const bool isWatched : {false, true, true}) { // a skipped advert can be tried again, a watched one cannot
        engine::Services::Local().watchesAdverts = isWatched;
        Answer(KeyCode::T);
        StepSeconds(5);
    }
    Answer(KeyCode::Enter);
    // The stars 2 and 5 average 3.5. The reward of 525 is doubled once to 1050: the skipped advert
    // adds nothing, and neither does the one after the watched one.
    EXPECT_EQ(Save().Score.Value(), money + 2 * 525) << "3.5 stars on average count as 4";
    ASSERT_TRUE(StepUntil([] { return Scenes::Active()->Name() == "SmallCity (Simple)"; }, 30));
}

TEST_F(HairSalon, EndlessLevelsGrowByAFifthAndDoNotOverflow) {
    Enter();
    LevelSettings level;
    level.SetEndlessLevel(5, 1000, 500, 1);
    // Level 7 is two above the base level 5, so the costs are 1000 * 1.2 * 1.2 = 1440 and the
    // experience is 500 * 1.44 = 720.
    LevelProvider::GetEndLessLevel(7, level);
    EXPECT_EQ(level.RequiredCosts(), 1440);
    EXPECT_EQ(level.RequiredExperience(), 720);
    EXPECT_EQ(level.NumberOfCustomersSuddenlyInSaloon(), 5);
    // A fifth more for over 190 levels is a factor above 10^15, too much for a 32-bit integer. The
    // costs must still come out higher, not wrapped to something negative.
    EXPECT_GT(LevelProvider::GetEndLessLevel(200, level).RequiredCosts(), 1440);
}

TEST_F(HairSalon, TheHeroKeepsTheSalonsHudWhateverHePresses) {
    Enter();
    for (const KeyCode key : {
             KeyCode::MouseLeft, KeyCode::Digit1, KeyCode::Digit2, KeyCode::Digit3, KeyCode::G, KeyCode::C,
                 KeyCode::Space, KeyCode::X
         }) {
        Answer(key);
        // Leaves time for a view that opens with a delay to show itself.
        StepSeconds(1.5f);
        EXPECT_EQ(Shown(), PanelType::HairDresseingGame);
    }
    StepSeconds(3);
    EXPECT_EQ(Shown(), PanelType::HairDresseingGame);
    EXPECT_LT(engine::Distance(Hero()->Position(), Salon()->Sceneling()->Position()), 10);
}

TEST_F(HairSalon, SongsAreSwitchedOffHereToo) {
    Enter();
    const auto music = ServiceLocator::Get<MusicPlayer>();
    Answer(KeyCode::Escape);
    engine::Scenes::FindByName("buttonMusicSettings")->FindComponent<engine::Button>()->Click();
    // One step down reaches the second song, hence the index 1 below.
    for (const KeyCode key : {KeyCode::S, KeyCode::Enter}) Answer(key);
    EXPECT_TRUE(music->IsIgnoredClip(music->Clips[1]));
}

TEST_F(HairSalon, TheDoorInTheCityLeadsInAndTheWayOutLeadsBack) {
    ASSERT_TRUE(StartScene("SceneSettings.City"));
    const auto useAt = [](Vector3 position, const char* scene) {
        StepSeconds(1);
        Hero()->Sceneling()->SetPosition(position);
        StepSeconds(1);
        Press(KeyCode::E);
        return StepUntil(
            [&] {
                // There may be no director while the scenes change, so it is checked before it is
                // asked.
                const auto director = Scenes::Find<GameplayDirector>();
                return Scenes::Active()->Name() == scene && director && director->IsGameRunning();
            },
            30);
    };
    // Copied by value, because the door is gone once the salon is loaded and the position is
    // needed again after the return.
    const Vector3 door = Scenes::Find<GameplayDirector>()->Sceneling()->FindChild("hairSalon")->Position();
    ASSERT_TRUE(useAt(door, "HairdressingSaloon"));
    EXPECT_TRUE(NextCustomer());
    ASSERT_TRUE(useAt(Scenes::Find<ReturnToCityInteractiveObject>()->Position(), "SmallCity (Simple)"));
    EXPECT_LT(engine::Distance(Hero()->Position(), door), 4);
}

}
