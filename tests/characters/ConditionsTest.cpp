/*
 * Runs status effects against a single spawned agent in a small stepped scene. Give takes an
 * effect from the manager by name and activates it on the victim, and the tests then step time
 * until it expires, is restarted or loses its victim. A step is 0.05 seconds, so 20 of them make a
 * second.
 */
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "util/SmallScene.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/characters/damage/StatusEffectsManager.h"
#include "world/projectiles/EffectsManager.h"

using namespace App;
using engine::Ref;

namespace {

// Adds up the paralysis it receives instead of acting on it, so a test can tell a single call from
// repeated ones.
struct Legs final : engine::Component, IParalyzable {
    ENGINE_TYPE(Legs)
public:
    void Paralyze(float seconds) override { held += seconds; }
    float held = 0;
};

}

ENGINE_DESCRIBE(Legs) {}

namespace {

struct Conditions : SmallScene {
    Conditions() {
        manager = Add<StatusEffectsManager>();
        Add<EffectsManager>();
        Run();
        victim = AddFrom(R"({"layer": "Enemy", "components": {"CivilianEnemyAgent": {}, "Health": {}, "Legs": {}}})")
                     ->FindComponent<Agent>();
        victim->Initialize(director, {}, {});
        victim->Spawn({5, 1, 5}, {}, false);
    }
    // A duration of zero means the effect has no end of its own. The returned reference may be an
    // instance that was used before, since finished effects go back to the pool.
    Ref<StatusEffect> Give(const char* name, float duration) {
        const auto effect = manager->GetInstance({std::string("Assets/templates/status/") + name + ".blueprint.json"});
        effect->Activate(victim, {}, {}, duration);
        return effect;
    }

    Ref<StatusEffectsManager> manager;
    Ref<Agent> victim;
};

}

TEST_F(Conditions, ExpireAndReturnToThePool) {
    const auto illness = Give("disease", 1);
    EXPECT_TRUE(illness->IsActive() && illness->Sceneling()->IsActive() && illness->Position() == victim->Position());
    EXPECT_EQ(manager->GetActiveEffectOnTarget(victim), illness);
    // 16 steps are 0.8 of the one second. After the restart another 0.8 passes, 1.6 in total, and
    // the effect still runs; 8 more steps make 1.2 since the restart and end it.
    Step(16);
    illness->RestartTimer();
    Step(16);
    EXPECT_TRUE(illness->IsActive());
    Step(8);
    EXPECT_TRUE(!illness->IsActive() && !illness->Sceneling()->IsActive() && !illness->Target() && victim->IsAlive());
    EXPECT_FALSE(manager->GetActiveEffectOnTarget(victim));
    EXPECT_EQ(Give("disease", 0), illness);
    illness->RestartTimer();
    Step(40);
    EXPECT_TRUE(illness->IsActive()); // without an end
    victim->Despawn();
    EXPECT_FALSE(illness->IsActive());
}

TEST_F(Conditions, FrozenVictimsAreHeldAndDieOnThaw) {
    const auto legs = victim->FindComponent<Legs>();
    const auto ice = Give("frozen", 2);
    EXPECT_EQ(legs->held, 2);
    Step(21); // a second
    // The ice paralyses for 2 seconds when it starts and renews this while it lasts, so the sum
    // has reached at least 4.
    EXPECT_GE(legs->held, 4);
    EXPECT_TRUE(victim->IsAlive());
    // Dying may take him out of the world at once.
    victim->Health()->OnDie().Add(victim.Get(), [&](const Ref<Health>&, const Ref<engine::Sceneling>&, DamageTypes,
                                                    float) { victim->Despawn(); });
    // 46 steps, or 2.3 seconds, have now passed. The death listener despawns the victim in the
    // middle of the thaw, and the effect must still end properly.
    Step(25);
    EXPECT_TRUE(!victim->IsSpawned() && !ice->IsActive());

    // Who leaves before it ends does not die in his pool.
    bool isDead = false;
    ServiceLocator::SubscribeMessage(
        MessageID::Agent::Died, victim.Get(),
        [&](const engine::Payload&, const engine::Payload&, const engine::Payload&) { isDead = true; });
    victim->Spawn({5, 1, 5}, {}, false);
    EXPECT_EQ(Give("frozen", 2), ice);
    // Despawning also ends the effect, but without the death that a thaw brings.
    victim->Despawn();
    EXPECT_TRUE(!ice->IsActive() && !isDead && victim->IsAlive());
}
