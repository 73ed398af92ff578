#include "ai/bosses/BossArena.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/characters/EnergyScript.h"

namespace {

using namespace App;
using namespace support;

TEST_F(BossArena, PowersHurtABossButNoneKillsIt) {
    ASSERT_NO_FATAL_FAILURE(Summon("karcinomorph", 14));
    hero->Health()->SetMaxHealth(100'000);
    const auto& powers = hero->AbilityManager();
    const auto heart = [&] { return boss->TargetPosition()->Position(); };
    for (const std::string_view id : {"Dragon", "Tornado", "Shark", "Golem", "Storm", "HellGate", "Voodoo", "LifeDrain",
                                      "FrostBeam", "SkullDash", "BlackHole", "AcidSphere", "ToxicFart"}) {
        const bool isHeld = id == "LifeDrain" || id == "FrostBeam";
        SCOPED_TRACE(id);
        powers->SetAbility("Ability." + std::string(id), 0, false);
        EXPECT_TRUE(StepUntil([&] { return !Ragdoll(hero)->Ragdolled(); }, 6));
        hero->SetPosition(Origin + engine::Vector3{0, 0.05f, -10});
        boss->NavMeshAgent()->Warp(Origin + engine::Vector3{0, 0, id == "ToxicFart" ? -3.0f : 4.0f});
        boss->Health()->ResetHealth(1);
        hero->EnergyManager()->Spawned();
        StepSeconds(0.4f, [&] { TurnTowards(heart()); });
        Hold(engine::KeyCode::Digit1);
        EXPECT_TRUE(StepUntil([&] { return powers->Primary()->IsRunning(); }, 1));
        StepSeconds(0.5f, [&] { TurnTowards(heart()); });
        if (!isHeld) Hold(engine::KeyCode::Digit1, false);
        float least = 1;
        StepSeconds(5, [&] {
            TurnTowards(heart());
            hero->Health()->ResetHealth(1);
            least = std::min(least, boss->Health()->GetCurrentHealth());
        });
        Screenshot("power-" + std::string(id));
        Hold(engine::KeyCode::Digit1, false);
        EXPECT_LT(least, 0.995f);
        EXPECT_GT(least, 0.7f);
        powers->Primary()->Deactivate(true);
    }
}

}
