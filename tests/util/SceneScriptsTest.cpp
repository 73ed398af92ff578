/*
 * Puts single scene scripts into a small scene and checks what a player would notice: objects that
 * hide, leave their parent or glow, texts, particles and a board of links. Objects come mostly
 * from JSON through AddFrom, and Run and Step let them act. Frames stand for game time: a timer of
 * 1 is still running after 19 frames and done after 22, so a frame is about a twentieth of a
 * second. The link opener and the time scale are process-wide and are put back by the fixture.
 */
#include "SmallScene.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/effects/Particles.h"
#include "engine/loop/Time.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Window.h"
#include "engine/render/MeshRenderer.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Text.h"
#include "foundation/app/loading/BlueprintsManager.h"
#include "foundation/gui/MvcApp.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/PlayerSpawnerBase.h"

using namespace App;
using engine::Preferences, engine::Ref, engine::Sceneling, engine::Time;

namespace {

// Brings m_Player into the public part, so that a test can put in a player by hand instead of
// having one spawned.
class OnePlayer final : public PlayerSpawnerBase {
    ENGINE_TYPE(OnePlayer)
public:
    using PlayerSpawnerBase::m_Player;
};

/// Counts what particle systems tell.
class Counter final : public engine::Component {
    ENGINE_TYPE(Counter)
public:
    void Born() { ++born; }
    void Dead(engine::Vector3 place) { ++dead, last = place; }
    int born = 0, dead = 0;
    engine::Vector3 last;
};

class SceneScripts : public SmallScene {
protected:
    SceneScripts() {
        Preferences::Shared().DeletePrefix("");
        // Records the link instead of opening it, and returns true to report success.
        engine::Platform::SetLinkOpener([this](const std::string& link) {
            opened = link;
            return true;
        });
    }
    ~SceneScripts() override {
        // The opener holds a pointer to this fixture, so it must be taken out before the fixture
        // is gone.
        engine::Platform::SetLinkOpener({});
        Time::SetScale(1);
    }
    /// Which of the object's children are switched on.
    static std::string Shown(const Ref<Sceneling>& object) {
        // Joins the names in child order, so "ac" means that a and c are on and b is off. It looks
        // at the child's own switch, whatever the state of its parents.
        std::string shown;
        for (const auto& child : object->Children()) shown += child->IsActiveSelf() ? child->Name() : "";
        return shown;
    }
    std::string opened;
};

}

ENGINE_DESCRIBE(OnePlayer) {}
// These names are what the JSON refers to as "#/Counter.Born" and "#/Counter.Dead"; without them
// the particle events could not reach the counter.
ENGINE_DESCRIBE(Counter) {
    type.Operation("Born", &Counter::Born);
    type.Operation("Dead", &Counter::Dead);
}

TEST_F(SceneScripts, LeaveTheirParents) {
    const auto now = AddFrom(R"({"position": [1, 2, 3], "components": {"Deparent": {}}})");
    const auto later = AddFrom(R"({"components": {"Deparent": {"delay": 1}}})");
    Step();
    EXPECT_TRUE(!now->Parent() && later->Parent());
    // Leaving the parent must not move the object in the world.
    EXPECT_EQ(now->Position(), engine::Vector3(1, 2, 3));
    Step(21);
    EXPECT_FALSE(later->Parent());
}

TEST_F(SceneScripts, NotesGoByThemselvesAndLetThePauseBe) {
    // The second scale is that of a paused game. A note timed by scaled time would need 10000
    // seconds there, so it has to count real time, and it must not touch the scale itself.
    for (const float scale : {1.0f, 0.0001f}) {
        Time::SetScale(scale);
        const auto note = AddFrom(R"({"components": {"TimeHide": {"Timed": 1}}})");
        Step(19);
        EXPECT_TRUE(note->IsActive()) << scale;
        Step(3);
        EXPECT_FALSE(note->IsActive()) << scale;
        EXPECT_EQ(Time::Scale(), scale);
    }
}

TEST_F(SceneScripts, ScaleByTheShapeOfTheScreen) {
    // The width divided by the height decides: 1024 / 768 = 1.33 and 1100 / 768 = 1.43 give 0.8,
    // while 1280 / 720 = 1.78 gives 1.
    const struct {
        int width, height;
        float scale;
    } cases[] = {{1024, 768, 0.8f}, {1280, 720, 1}, {1100, 768, 0.8f}};
    if (!engine::Window::IsOpen()) engine::Window::Open({.isHeadless = true});
    const auto object = AddFrom(R"({"components": {"AspectRatioScaler": {}}})");
    for (const auto& c : cases) { // it follows the window when it appears again
        object->SetActive(false);
        engine::Window::SetSize(c.width, c.height);
        object->SetActive(true);
        EXPECT_FLOAT_EQ(object->LocalScale().x, c.scale) << c.width;
    }
}

TEST_F(SceneScripts, MoneyFollowsWhatIsSaved) {
    const auto label = AddFrom(R"({"components": {"RectTransform": {}, "Text": {}, "ShopMoneyText": {}}})");
    auto& score = data.Saves()->playerSave.Score;
    const auto app = Sceneling::Create("Screens")->AddComponent<MvcApp>();
    Run();
    app->SetGameplayDirector(director);
    score.SetValue(1234567);
    // The label takes the present value as it is initialized, so the score and the director must
    // be set before.
    label->FindComponent<GUIBehaviour>()->Initialize(app);
    const auto text = label->FindComponent<engine::Text>();
    EXPECT_EQ(text->GetText(), "1,234,567");
    score.SetValue(5);
    score.Save();
    EXPECT_EQ(text->GetText(), "5");
    // A label that is switched off no longer follows the score: 6 is saved, but the text stays at
    // 5.
    label->SetActive(false);
    score.SetValue(6);
    score.Save();
    EXPECT_EQ(text->GetText(), "5");
}

TEST_F(SceneScripts, LowMemoryLowersTheQuality) {
    const auto templates = Add<BlueprintsManager>();
    AddFrom(R"({"components": {"Services": {}}})");
    Options().graphicQuality = 3;
    Run();
    EXPECT_FALSE(templates->IsLowQuality());
    // Quality 3 was chosen and is not low, so only this warning can have changed the answer.
    engine::Platform::LowMemory().Raise();
    EXPECT_TRUE(templates->IsLowQuality());
}

TEST_F(SceneScripts, ParticlesAreBornAndDieOnce) {
    // A rate of 0 leaves only the particles emitted by hand, and without speed or radius they die
    // exactly where they were born. That makes the place checked at the end predictable.
    const auto smoke = AddFrom(R"({"components": {
        "Particles": {"m_Rate": 0, "m_Lifetime": 0.5, "m_Speed": 0, "m_Radius": 0}, "Counter": {},
        "ParticleSystemActions": {"on": {"_particleWasBorn": "#/Counter.Born", "_particleDeadWithPos": "#/Counter.Dead"}}}})");
    const auto counter = smoke->FindComponent<Counter>();
    const auto particles = smoke->FindComponent<engine::Particles>();
    // Each round adds two births and, once the lifetime of 0.5 is over, two deaths. In the second
    // round the counts go from 4 and 2 to 4 and 4; a particle reported twice would break them.
    for (int round = 1; round <= 2; ++round) {
        particles->EmitAt({1, 2, 3}, {});
        particles->EmitAt({1, 2, 3}, {});
        Step(4);
        EXPECT_TRUE(counter->born == 2 * round && counter->dead == 2 * (round - 1))
            << counter->born << ' ' << counter->dead;
        Step(12);
        EXPECT_TRUE(counter->born == 2 * round && counter->dead == 2 * round) << counter->born << ' ' << counter->dead;
    }
    EXPECT_EQ(counter->last, engine::Vector3(1, 2, 3));
}

TEST_F(SceneScripts, GlowWhileSwitchedOn) {
    const auto thing =
        AddFrom(R"({"base": "Assets/meshes/props.glb#Bench", "components": {"HighlightMaterials": {}}})");
    const auto renderer = thing->FindInChildren<engine::Renderer>();
    EXPECT_EQ(renderer->SharedMaterial()->Shader()->Name(), "Zt/Mobile/DN_Lit_HighlightEffect");
    thing->SetActive(false);
    EXPECT_EQ(renderer->SharedMaterial()->Shader()->Name(), "Zt/Mobile/DN_Lit");
}

TEST_F(SceneScripts, ShowOnlyToThePlayerInTheBox) {
    const auto spawner = Add<OnePlayer>();
    spawner->m_Player = Sceneling::Create("Hero")->AddComponent<PlayerAgent>();
    const auto room = AddFrom(
        R"({"components": {"BoxCollider": {"m_Size": [4, 4, 4], "m_IsTrigger": true}, "OBBHideObjects": {"ObjectsToHide": ["#a", "#b"]}},
                                  "children": {"a": {}, "b": {}, "c": {}}})");
    Run();
    // The box of size 4 reaches from -2 to 2, so the player is inside at 1 and 0 and outside at 9.
    // Child c is not on the list and therefore stays visible throughout. Seven frames give the
    // script time to notice the move.
    for (const auto& [x, shown] : {std::pair(1.0f, "abc"), {9, "c"}, {0, "abc"}}) {
        spawner->m_Player->SetPosition({x, 0, 0});
        Step(7);
        EXPECT_EQ(Shown(room), shown);
    }
}

TEST_F(SceneScripts, OtherGamesTakeTurnsUntilClicked) {
    const std::string board =
        R"({"components": {"Poutac": {"poutac": ["#a", "#b", "#c"], "ID_hry": ["one", "two", "three"]}},
                                  "children": {"a": {"active": false}, "b": {"active": false}, "c": {"active": false}}})";
    auto panel = AddFrom(board);
    Run();
    std::string turns;
    // Reads the panel first and then lets 143 frames pass, which brings the next picture. Only the
    // first round waits 5 frames for the start. The loop also steps after its last reading, so the
    // panel has moved on from a to b when it ends.
    for (int i = 0; i < 4; ++i, Step(143)) turns += (Step(i ? 0 : 5), Shown(panel));
    EXPECT_EQ(turns, "abca");

    // The second picture is showing, so the second id is opened, and index 1 appears in the stored
    // key.
    panel->Send("Odkliknuto"); // b
    EXPECT_EQ(opened, "market://details?id=two");
    Step(25);
    EXPECT_FALSE(panel);
    EXPECT_EQ(Preferences::Shared().GetInt("vypnout1"), 1);

    const auto begin = [&] { // as at the next start of the game
        const auto next = AddFrom(board);
        // The scene is already running, so the new panel has to be initialized by hand.
        next->FindComponent<SceneObject>()->Initialize(root);
        Step(6);
        return next;
    };
    // The clicked b is left out from now on, and the turns go c, a, c.
    panel = begin();
    EXPECT_EQ(Shown(panel), "c");
    Step(143);
    EXPECT_EQ(Shown(panel), "a");
    Step(143);
    EXPECT_EQ(Shown(panel), "c");
    // With all three pictures switched off there is nothing left to show, and the panel removes
    // itself.
    for (const char* key : {"vypnout0", "vypnout2"}) Preferences::Shared().SetInt(key, 1);
    EXPECT_FALSE(begin());
}
