/*
 * Tries the hero's powers on a boss: which one hurts it, which merely run, which refuse to start,
 * and whether its body stops a thrown car. Both tests summon karcinomorph, give the hero a power
 * in slot 0, trigger it with Digit1 and warp the boss to where it is wanted.
 */
#include "ai/bosses/BossArena.h"
#include "engine/physics/Body.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/characters/EnergyScript.h"

namespace {

using namespace App;
using namespace support;

TEST_F(BossArena, MostPowersPassOverABoss) {
    struct Case {
        const char* id;
        bool isUsable; ///< others need a person or a vehicle
        float loss;    ///< share of the boss's health
    };
    ASSERT_NO_FATAL_FAILURE(Summon("karcinomorph", 14));
    AI().SetEnabled(false); // a passive power strikes back when the hero is nearly dead
    const auto& powers = hero->AbilityManager();
    const auto heart = [&] { return boss->TargetPosition()->Position(); };
    for (const auto& [id, isUsable, loss] :
         {Case{"ToxicFart", true, 0.04f}, Case{"Tornado", true, 0}, Case{"FrostBeam", true, 0},
          Case{"LifeDrain", true, 0}, Case{"Shark", false, 0}, Case{"Voodoo", false, 0}}) {
        SCOPED_TRACE(id);
        powers->SetAbility("Ability." + std::string(id), 0, false);
        // An earlier power may have knocked him over; he has to be up again before he is placed
        // for the next one.
        EXPECT_TRUE(StepUntil([&] { return !Ragdoll(hero)->Ragdolled(); }, 6));
        hero->SetPosition(Origin + engine::Vector3{0, 0.05f, -10});
        boss->NavMeshAgent()->Warp(Origin + engine::Vector3{0, 0, -4});
        // Health is reset for each power, so loss is that power's own share: 0.04 leaves 0.96.
        boss->Health()->ResetHealth(1);
        hero->EnergyManager()->Spawned();
        StepSeconds(0.4f, [&] { TurnTowards(heart()); });
        Hold(engine::KeyCode::Digit1);
        // For an unusable power the wait runs out after 0.5 seconds and gives false, which is then
        // the expected result.
        EXPECT_EQ(StepUntil([&] { return powers->Primary()->IsRunning(); }, 0.5f), isUsable);
        StepSeconds(2, [&] { TurnTowards(heart()); });
        EXPECT_NEAR(boss->Health()->GetCurrentHealth(), 1 - loss, 0.005f);
        Hold(engine::KeyCode::Digit1, false);
        powers->Primary()->Deactivate(true);
    }
}

TEST_F(BossArena, AThrownCarStopsAtTheCrab) {
    ASSERT_NO_FATAL_FAILURE(Summon("karcinomorph", 40));
    hero->Health()->SetMaxHealth(100'000);
    // ahead is counted from z -10, so 13 puts the boss at z 3 and 40 at z 30. The warp is repeated
    // while time is stepped, so it cannot walk off.
    const auto holdBoss = [&](float ahead) { boss->NavMeshAgent()->Warp(Origin + engine::Vector3{0, 0, ahead - 10}); };
    const auto car = SpawnVehicle("Vehicle.Hatchback", {0, 0, -8.5f}, 90);
    const auto& powers = hero->AbilityManager();
    powers->SetAbility("Ability.CatchAndThrow", 0, false);
    hero->EnergyManager()->Spawned();
    Hold(engine::KeyCode::W);
    StepSeconds(0.3f);
    Hold(engine::KeyCode::W, false);
    Press(engine::KeyCode::Digit1);
    // The boss is kept far away while the car is caught and brought to 13 only for the throw.
    StepSeconds(1.5f, [&] { holdBoss(40); });
    ASSERT_TRUE(powers->Primary()->IsRunning());
    StepSeconds(0.3f, [&] {
        holdBoss(13);
        TurnTowards(boss->TargetPosition()->Position());
    });
    Press(Trigger);
    StepSeconds(1.5f, [&] { holdBoss(13); });
    // With the boss at z 3, the car has to get well past its start at -8.5 yet come to rest before
    // 15.
    EXPECT_GT(car->Position().z, Origin.z - 5);
    EXPECT_LT(car->Position().z, Origin.z + 15);
}

}
