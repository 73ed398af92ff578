/*
 * Checks how a gameplay director starts, ticks and drops what is registered with it, also when a
 * callback changes the registration halfway. Keeper and Visitor write their callbacks into one
 * shared log, so the expected strings spell out the order of calls. What is registered before Run
 * waits there and is initialised once the scene starts.
 */
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "util/SmallScene.h"

ENGINE_DESCRIBE(App::SmallSceneRoot) {}

using namespace App;
using engine::Ref;

namespace {

std::string s_Log;

class Keeper final : public GameplayManager {
    ENGINE_TYPE(Keeper)
public:
    int GetOrder() const override { return order; }
    int order = 0;
    std::function<void()> act;

private:
    void Tell(const char* what) { s_Log += what + std::to_string(order) + " "; }
    void OnInitialize() override {
        Tell("+");
        if (act) act();
    }
    void OnInitialized() override { Tell("!"); }
    void OnRun() override { Tell("run"); }
    void OnDeinitialize() override { Tell("-"); }
};

class Visitor final : public GameplayObject, public IUpdatableComponent {
    ENGINE_TYPE(Visitor)
public:
    bool CanUpdate() const override { return true; }
    void Update(float) override {
        s_Log += Sceneling()->Name();
        if (act) act();
    }
    std::function<void()> act;
    Ref<GameplayDirector> leaves; ///< its own director, which it tells when it goes

private:
    // Leaves "too early" in the log if the director initialises a visitor before it has a scene.
    void OnInitialize() override { s_Log += gameplayDirector->Scene() ? "+" : "too early "; }
    void OnDeinitialize() override { s_Log += "-"; }
    // Makes the director lose an object while that object is being taken down, the case of b
    // below.
    void OnObjectDisabled() override {
        if (leaves) leaves->Unregister(Ref<IGameplayObject>(this));
    }
};

class Directing : public SmallScene {
protected:
    Directing() { s_Log.clear(); }
    Ref<Visitor> Comes(const char* name) {
        const auto visitor = engine::Sceneling::Create(name)->AddComponent<Visitor>();
        director->Register(Ref<IGameplayObject>(visitor));
        return visitor;
    }
    std::string Tick() {
        s_Log.clear();
        Step();
        return s_Log;
    }
};

}

ENGINE_DESCRIBE(Keeper) {}
ENGINE_DESCRIBE(Visitor) {}

TEST_F(Directing, ManagersComeInTheirOrderAndEachOnce) {
    for (const int order : {10, 0, 5}) Add<Keeper>()->order = order;
    const auto early = engine::Sceneling::Create("early")->AddComponent<Keeper>(),
               late = engine::Sceneling::Create("late")->AddComponent<Keeper>();
    early->order = 7;
    late->order = 1;
    early->act = [&] { director->Register(Ref<IGameplayManager>(late)); };
    director->Register(Ref<IGameplayManager>(early));
    Run();
    // The first four get + in ascending order and ! in descending order. Manager 1 joins during
    // +7, when its place has passed, so it gets + and ! at once but runs and leaves last.
    EXPECT_EQ(s_Log, "+0 +5 +7 +1 !1 +10 !10 !7 !5 !0 run0 run5 run7 run10 run1 ");
    s_Log.clear();
    root->Deinitialize();
    EXPECT_EQ(s_Log, "-0 -5 -7 -10 -1 ");
}

TEST_F(Directing, ManagerThatUnregistersItselfCostsTheNextOneNothing) {
    const auto first = Add<Keeper>();
    first->order = 1;
    first->act = [&] { director->Unregister(Ref<IGameplayManager>(first)); };
    Add<Keeper>()->order = 2;
    Run();
    // The manager that leaves during its own + gets - at once, and neither ! nor run.
    EXPECT_EQ(s_Log, "+1 -1 +2 !2 run2 ");
}

TEST_F(Directing, EachComponentTicksOnceDespiteRegistrationChanges) {
    const auto a = Comes("a"); // before the director has a scene
    // In the scene and registered by hand as well, yet the two + below show one start for each
    // visitor.
    const auto inside = Add<Visitor>("i");
    director->Register(Ref<IGameplayObject>(inside));
    EXPECT_EQ(s_Log, "");
    Run();
    EXPECT_EQ(std::ranges::count(s_Log, '+'), 2);
    const auto b = Comes("b"), c = Comes("c");
    EXPECT_EQ(Tick(), "cbai");
    c->act = [&] {
        director->Unregister(Ref<IGameplayObject>(a));
        Comes("d");
        c->act = nullptr; // last: it holds what is used above
    };
    // The newest ticks first. In this frame a is gone before its turn, and d is initialised but
    // ticks only from the next frame on.
    EXPECT_EQ(Tick(), "c-+bi");
    EXPECT_EQ(Tick(), "dcbi");
    b->leaves = director;
    b->Sceneling()->Destroy();
    // b no longer ticks, and its - follows after the others had their turn.
    EXPECT_EQ(Tick(), "dci-");
    engine::List<Ref<Visitor>> left;
    director->GetGameplayObjects(left);
    EXPECT_EQ(left.Count(), 3);
}
