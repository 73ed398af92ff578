/*
 * Records the order in which an agent passes lifecycle calls on to its components, and how often
 * it is handed back after a despawn. Components and agent append words to one shared string, and
 * the tests read and empty it through Heard() after each step. The fixture initializes the agent
 * with a callback that counts the returns and can spawn it again on the spot. The switches on the
 * component types are static, so a test sets them before the call that should meet them.
 */
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "support/Journey.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"

using namespace App;
using engine::Ref;

namespace {

std::string heard;

template <int Order>
struct Feature : UpdatableAgentComponent {
    static inline bool despawns = false;
    static inline Ref<IAgentComponent> brings; // as it appears
    AgentComponentInitOrder GetInitOrder() const override { return AgentComponentInitOrder(Order); }
    void Say(const char* what) { heard += std::to_string(Order) + what + " "; }
    void OnInitialize(const Ref<Agent>&) override { Say("init"); }
    void OnSpawned() override {
        // IsSpawned() must still be false while the components are told of the spawn. "late" would
        // betray a call after that point, and no expected string contains it.
        Say(owner->IsSpawned() ? "late" : "spawned");
        // The exchange empties brings first, so a component is handed over once; every further
        // call registers a null reference.
        owner->RegisterAgentComponent(std::exchange(brings, {}));
    }
    void OnDespawned() override { Say("despawned"); }
    void OnDeinitialize() override { Say("end"); }
    void OnUpdate(float) override {
        Say("update");
        if (despawns) owner->Despawn();
    }
};
struct First final : Feature<0> {
    ENGINE_TYPE(First)
};
struct Later final : Feature<3> {
    ENGINE_TYPE(Later)
};
struct Unwanted final : Feature<2> {
    ENGINE_TYPE(Unwanted)
    bool IsSupported(const Ref<Agent>&) override { return false; }
};
struct Somebody final : Agent {
    ENGINE_TYPE(Somebody)
public:
    bool IsGrounded() const override { return true; }
    void OnUpdate(float) override { heard += "self "; }
};

}

ENGINE_DESCRIBE(First) {}
ENGINE_DESCRIBE(Later) {}
ENGINE_DESCRIBE(Unwanted) {}
ENGINE_DESCRIBE(Somebody) {}

namespace {

struct Agents : Journey {
    Agents() {
        const auto object = engine::Sceneling::Create("somebody");
        agent = object->AddComponent<Somebody>();
        // Added in the order 3, 2, 0, so that 0 before 3 in the expected strings can only come
        // from GetInitOrder().
        object->AddComponent<Later>();
        object->AddComponent<Unwanted>();
        object->AddComponent<First>();
        heard.clear();
        agent->Initialize({}, {}, [this](const Ref<Agent>& back) {
            ++returned;
            EXPECT_FALSE(back->IsSpawned());
            // The flag is cleared before Spawn(), so that the next despawn is not answered with
            // another spawn.
            if (std::exchange(isWantedAgain, false)) back->Spawn({}, {}, false);
        });
    }
    ~Agents() override { Later::despawns = false; }
    std::string Heard() { return std::exchange(heard, {}); }

    Ref<Somebody> agent;
    int returned = 0;
    bool isWantedAgain = false;
};

}

TEST_F(Agents, UpdateComponentsInPriorityOrder) {
    EXPECT_EQ(Heard(), "0init 3init ");
    EXPECT_FALSE(agent->GetAgentComponent<Unwanted>());
    agent->Spawn({1, 2, 3}, {}, false);
    EXPECT_EQ(Heard(), "0spawned 3spawned ");
    agent->Update(0.1f);
    EXPECT_EQ(Heard(), "0update 3update self "); // collected last, ticked first
    const auto late = agent->Sceneling()->AddComponent<First>();
    agent->RegisterAgentComponent(Ref<IAgentComponent>(late.Get()));
    agent->RegisterAgentComponent(Ref<IAgentComponent>(late.Get()));
    EXPECT_EQ(Heard(), "0init ");
    agent->Despawn();
    // The late First comes after Later despite its order 0: newcomers are appended, not sorted in.
    // Registering it twice still gave a single init and gives a single farewell.
    EXPECT_EQ(Heard(), "0despawned 3despawned 0despawned ");
    agent->Deinitialize();
    EXPECT_EQ(Heard(), "0end 3end 0end ");
}

TEST_F(Agents, AcceptComponentsAddedDuringAnUpdate) {
    First::brings = Ref<IAgentComponent>(agent->Sceneling()->AddComponent<First>().Get());
    Heard();
    agent->Spawn({}, {}, false);
    EXPECT_EQ(Heard(), "0spawned 0init 3spawned ");
}

TEST_F(Agents, GoBackToTheirPoolOnce) {
    agent->Spawn({}, {}, false);
    Heard();
    Later::despawns = true;
    agent->Update(0.1f);
    // Later despawns the agent in the middle of the update, so the agent's own "self" must be
    // missing.
    EXPECT_EQ(Heard(), "0update 3update 0despawned 3despawned ");
    agent->Despawn();
    EXPECT_EQ(returned, 1);

    agent->Spawn({}, {}, false);
    isWantedAgain = true;
    agent->Despawn();
    EXPECT_EQ(returned, 2);
    // The callback spawned him inside Despawn(), whose remaining steps must not switch him off
    // again.
    EXPECT_TRUE(agent->IsSpawned() && agent->Sceneling()->IsActive());

    // Somebody else's fault does not keep them in the world for good.
    bool isFaulty = true;
    ServiceLocator::SubscribeMessage(MessageID::Agent::Despawn, agent.Get(),
                                     [&](const engine::Payload&, const engine::Payload&) {
                                         if (isFaulty) engine::Raise("not now");
                                     });
    EXPECT_ANY_THROW(agent->Despawn());
    isFaulty = false;
    agent->Despawn();
    EXPECT_TRUE(returned == 3 && !agent->IsSpawned());
}
