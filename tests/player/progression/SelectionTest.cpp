/*
 * Checks which of several heroes is visible and in which colour, and how a plain model takes the
 * regular hero's place. The first test builds an object tree from JSON, walks through the heroes
 * with PlayerSwitch and reads the visible child and colour back, so each expectation rests on the
 * moves before it. In the second, a HeroSceneProvider supplies the model and Decorator renames it,
 * which shows that the spawned player has been decorated.
 */
#include "engine/core/Describe.h"
#include "engine/core/Json.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/save/SaveEntities.h"
#include "support/Journey.h"
#include "world/characters/PlayerAgent.h"
#include "world/clothes/PlayerColorManager.h"
#include "world/player/PlayerController.h"
#include "world/player/heroes/HeroSceneProvider.h"
#include "world/player/heroes/PlayerSwitch.h"
#include "world/population/PlayerSpawnerBase.h"

using namespace App;
using engine::Ref, engine::Sceneling;

namespace {

struct Hero final : PlayerSpawnerBase {
    ENGINE_TYPE(Hero)
    void OnInitialize() override { m_Player = Sceneling()->FindInChildren<PlayerAgent>(); }
};

struct Decorator final : PlayerDecoratorBase {
    ENGINE_TYPE(Decorator)
    Ref<engine::Sceneling> GetPlayer() override { return ServiceLocator::Get<HeroSceneProvider>()->Player; }
    void OnExecute() override { Player->SetName("decorated"); }
    void OnStart() override {
        PlayerDecoratorBase::OnStart();
        // Decorates as soon as the stage starts, so one step of the loop is enough for the test.
        Execute();
    }
};

Ref<Sceneling> Make(const std::string& json) {
    return engine::Blueprint::Read(engine::JsonDocument(json).Root(), "Test")->Instantiate();
}

struct Selection : Journey {}; // with the demo title's configuration

}

ENGINE_DESCRIBE(Hero) {}
ENGINE_DESCRIBE(Decorator) {}

TEST_F(Selection, ShowsOneHeroInTheColourThatThePlayerChose) {
    const auto scene = engine::Scenes::Find<SceneBase>();
    PlayerSaveEntity& save = scene->Saves()->playerSave;
    // Three heroes exist here, with indices 0 to 2. The 7 ends on the last one, cid; wrapping
    // round would give 7 % 3 = 1, which is ben.
    save.CharacterIndex.SetValue(7); // of a title with more heroes
    save.ColorIndex.SetValue(1);
    const auto object = Make(R"({
        "components": {"GameplayDirector": {}, "Hero": {}, "PlayerSwitch": {"players": ["#anna", "#ben", "#cid"]}},
        "children": {
            "anna": {"components": {"PlayerController": {}}}, "ben": {"components": {"PlayerController": {}}}, "cid": {},
            "hero": {"components": {"PlayerAgent": {}, "SkinnedRenderer": {}, "PlayerColorManager": {"_renderer": "#hero/SkinnedRenderer", "materials": [null, null, null]}}}
        }})");
    const auto director = object->FindComponent<GameplayDirector>();
    const auto choice = object->FindComponent<PlayerSwitch>();
    director->Initialize(scene);
    director->Player()->Initialize(director, nullptr, {});
    director->Run(scene);
    // Joins the names of all active children, so two heroes visible at once would read "annaben"
    // and fail.
    const auto shown = [&] {
        std::string names;
        for (const char* name : {"anna", "ben", "cid"})
            if (object->FindChild(name)->IsActive()) names += name;
        return names + " " + std::to_string(director->Player()->PlayerColorManager()->ColorIndex());
    };
    EXPECT_EQ(shown(), "cid 1");
    // Moving right from the last hero wraps to the first. Colour 1 was saved for cid, so anna
    // appears in colour 0.
    choice->MoveRight();
    EXPECT_EQ(shown(), "anna 0");
    EXPECT_FALSE(object->FindChild("anna")->FindComponent<PlayerController>()->controlled);
    choice->MoveRight();
    director->Player()->PlayerColorManager()->SetColorIndex(2);
    // Makes ben in colour 2 the saved choice, which the later moves and Revert come back to.
    choice->SaveCurrent();
    choice->MoveLeft();
    choice->MoveLeft();
    EXPECT_EQ(shown(), "cid 0");
    choice->MoveLeft();
    EXPECT_EQ(shown(), "ben 2");
    choice->MoveLeft();
    choice->Revert();
    EXPECT_EQ(shown(), "ben 2");
    // Writing to the save changes nothing on screen; the message has to carry true before the
    // switch reads it again. The saved colour is still 2, so anna now wears it.
    save.CharacterIndex.SetValue(0);
    ServiceLocator::SendMessage(MessageID::Cloud::DataLoaded, nullptr, false);
    EXPECT_EQ(shown(), "ben 2");
    ServiceLocator::SendMessage(MessageID::Cloud::DataLoaded, nullptr, true);
    EXPECT_EQ(shown(), "anna 2");
}

TEST_F(Selection, AModelStandsInForTheRegularHero) {
    const auto regular = engine::Scenes::FindByTag("Player"); // of the menu
    const auto stage = Make(
        R"({"components": {"HeroSceneProvider": {"Player": "#model"}, "Decorator": {}}, "children": {"model": {}}})");
    engine::Loop::Step(0.1);
    const auto provider = stage->FindComponent<HeroSceneProvider>();
    EXPECT_FALSE(regular->IsActive());
    EXPECT_EQ(provider->CurrentHeroType, GameTitle::Vandrel);
    EXPECT_EQ(provider->SpawnPlayer()->Name(), "decorated");
    provider->DespawnPlayer();
    EXPECT_EQ(stage->ChildCount(), 0);
}
