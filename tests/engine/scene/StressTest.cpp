/*
 * Lets components do random things to each other from inside their hooks, coroutines and delayed
 * calls, and checks that each one still gets its hooks in a permitted order. Every hook of Imp
 * goes through Pass, which checks the transition and then may call Deed; Deed picks a victim from
 * s_All and changes it, which may set off further hooks. The test repeats this for 200 frames with
 * each of four seeds and expects that no component or coroutine is left after shutdown.
 */
#include "Fixture.h"
#include "engine/core/Describe.h"
#include <random>

using namespace engine;

namespace {

std::mt19937 s_Dice;
// The number of sides must not be zero, so Any needs at least one entry in s_All.
int Roll(int sides) { return int(s_Dice() % unsigned(sides)); }
void Deed();

/// Does anything to anybody in each of its hooks, and knows which hook may follow which.
class Imp final : public Component {
    ENGINE_TYPE(Imp)
public:
    static inline int s_Alive = 0;
    static inline std::vector<Ref<Imp>> s_All; ///< also those that are gone
    Imp() { ++s_Alive, s_All.push_back(this); }
    ~Imp() override { --s_Alive; }
    void Poke(int) { Deed(); }
    Runlet Wander(int steps) {
        while (steps-- > 0) {
            if (Roll(2))
                co_await NextFrame();
            else
                co_await Until([] {
                    Deed();
                    return Roll(2) == 0;
                });
            ++m_Steps;
            Deed();
        }
    }

private:
    enum Life { Fresh, Created, Enabled, Started, Over };
    void Pass(std::initializer_list<Life> from, Life to) {
        EXPECT_TRUE(std::ranges::find(from, m_Life) != from.end()) << m_Life << " to " << to;
        // Set before Deed, which may bring on this imp's next hook before Pass returns.
        m_Life = to;
        // Hooks that lead to Started come in every frame, so only about one in four of them does
        // something.
        if (to != Started || !Roll(4)) Deed();
    }
    void OnObjectCreated() override { Pass({Fresh}, Created); }
    // The first-frame hook comes once in a life. An imp that is enabled again after it goes
    // straight back to Started.
    void OnObjectEnabled() override { Pass({Created}, m_HasStarted ? Started : Enabled); }
    void OnFirstFrame() override {
        // Must come before Pass: its deed may switch this imp off and on again, and the enabled
        // hook then has to know that the first frame is over.
        m_HasStarted = true;
        Pass({Enabled}, Started);
    }
    void OnPhysicsStep(float) override { Pass({Started}, Started); }
    void OnFrame(float) override { Pass({Started}, Started); }
    void OnLateFrame(float) override { Pass({Started}, Started); }
    void OnObjectDisabled() override { Pass({Enabled, Started}, Created); }
    // Created is the only way in, so an enabled imp has to be disabled before it is destroyed.
    void OnObjectDestroyed() override { Pass({Created}, Over); }

    Life m_Life = Fresh;
    bool m_HasStarted = false;
    int m_Steps = 0;
};

Ref<Imp> Any() { return Imp::s_All[size_t(Roll(int(Imp::s_All.size())))]; }
void Spawn(const Ref<Sceneling>& parent) { Sceneling::Create("imp", parent)->AddComponent<Imp>(); }

void Deed() {
    static int depth = 0;
    // Deeds set off hooks and hooks set off deeds; this limits the chain to five levels.
    if (depth > 4) return;
    ++depth;
    // Lowers the depth on every way out, including errors raised by a reference to something gone.
    const struct Up {
        ~Up() { --depth; }
    } up;
    const Ref<Imp> imp = Any();
    const Ref<Sceneling> one = imp->Sceneling(), other = Any()->Sceneling(); // those long gone raise an error
    switch (Roll(19)) {
    case 0:
    case 1:
        // The limit here and at Clone keeps the population from growing without end.
        if (Imp::s_Alive < 200) Spawn(Roll(2) ? one : Ref<Sceneling>());
        break;
    case 2: one->SetActive(false); break;
    case 3: one->SetActive(true); break;
    case 4: one->SetParent(other); break;
    case 5: one->SetParent({}); break;
    case 6: one->Destroy(); break;
    case 7: one->DestroyNow(); break;
    case 8:
        if (Imp::s_Alive < 200) one->Clone(other);
        break;
    case 9: imp->Destroy(); break;
    case 10: imp->SetEnabled(Roll(2)); break;
    case 11: imp->StartRunlet(imp->Wander(3)); break;
    case 12: Runlets::StartPersistent(imp->Wander(3)); break;
    case 13: imp->CallRepeating(0.02f, 0.03f, Deed); break;
    case 14: one->SetSiblingIndex(Roll(3)); break;
    case 15: Scenes::Keep(one); break;
    case 16: one->Send("Poke", 1); break;
    case 17:
        if (!Roll(50)) Scenes::Load("Turmoil", Roll(2));
        break;
    case 18:
        if (!Roll(20)) Scenes::Unload(one->Scene());
        break;
    }
}

}

ENGINE_DESCRIBE(Imp) { type.Operation("Poke", &Imp::Poke); }

class Stress : public SceneTest {};

TEST_F(Stress, RandomChangesKeepTheLifeCycleOrder) {
    const auto spawn = [] {
        for (int i = 0; i < 10; ++i) Spawn({});
    };
    for (unsigned seed = 0; seed < 4; ++seed) {
        SCOPED_TRACE(seed);
        s_Dice.seed(seed);
        Scenes::Define("Turmoil", spawn);
        for (int frame = 0; frame < 200; ++frame) {
            if (Imp::s_Alive < 10) spawn();
            Step();
            // Keeps the newest 50, among them some that are gone, so that deeds also meet dead
            // references.
            if (Imp::s_All.size() > 100) Imp::s_All.erase(Imp::s_All.begin(), Imp::s_All.end() - 50);
        }
        Loop::ShutDown();
        // Checked while s_All still holds its references: they do not keep a component alive.
        EXPECT_EQ(Imp::s_Alive, 0);
        EXPECT_EQ(Runlets::Count(), 0);
        Imp::s_All.clear();
    }
}
