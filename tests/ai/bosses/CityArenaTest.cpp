/*
 * Checks bosses, a crab's pit and animal herds at places in the city scene instead of a bare
 * arena. The tests put the hero at a spot, wait for the world to react and then look at him or at
 * what has appeared. Positions written as plain numbers are tied to the city's layout and have to
 * move with it.
 */
#include "engine/assets/Assets.h"
#include "engine/scene/Blueprint.h"
#include "player/City.h"
#include "world/abilities/AbilityManager.h"
#include "world/ai/BossManager.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/ai/machines/bosses/BossSpawning.h"
#include "world/ai/machines/bosses/hazards/FallThroughHoleTrigger.h"
#include "world/characters/EnergyScript.h"
#include "world/characters/damage/Health.h"
#include "world/rendering/water/WaterSystem.h"
#include "world/water/WaterManager.h"

namespace {

TEST_F(City, TheArenaInTheDesertStartsAFight) {
    hero->SetPosition(engine::Scenes::Find<App::SpawnBossTriggerZone>()->Position() + engine::Vector3{1.5f, 0.3f, 0});
    Wait(1.5f);
    support::Screenshot("arena-altar");
    support::Press(engine::KeyCode::E);
    const auto manager = director->GetManager<App::BossManager>();
    ASSERT_TRUE(support::StepUntil([&] { return bool(manager->Boss()); }));
    Wait(1.5f);
    support::Screenshot("arena-preview");
    // He does nothing here, so the first loss of health shows that the boss attacks by itself.
    EXPECT_TRUE(support::StepUntil([&] { return hero->Health()->GetCurrentHealth() < 1; }, 25));
    support::Screenshot("arena-fight");
}

TEST_F(City, ACrabsPitSwallowsHimFarFromTheArenaToo) {
    hero->SetPosition({1058, 20.3f, 1153});
    // The hero uses the burrowing power himself, so the pit opens with no boss summoned.
    hero->AbilityManager()->SetAbility("Ability.BossBurrow", 0, false);
    hero->EnergyManager()->Spawned();
    Wait(1);
    support::Press(engine::KeyCode::Digit1);
    EXPECT_TRUE(support::StepUntil([&] { return !hero->IsAlive(); }, 6)) << "he swims below the desert";
    // His position is read after death, at the depth to which he has fallen.
    EXPECT_FALSE(Zt::Water::WaterSystem::WaterCheck(hero->Position())) << "the picture turns blue";
}

TEST_F(City, ACrabsPitOnTheBeachLeavesTheSeaAlone) {
    const auto pit = engine::Assets::Load<engine::Blueprint>("Assets/bosses/pit.blueprint.json")->Instantiate();
    pit->SetPosition({1302, 19, 1100});
    const auto hole = pit->FindInChildren<App::FallThroughHoleTrigger>();
    // The pit is instantiated by hand, so its trigger is set up by hand as well, Initialize before
    // Spawn.
    hole->Initialize();
    hole->Spawn(hero);
    // He stands 26 along x from the pit and 2 lower; the water there has to outlast the pit's
    // opening.
    hero->SetPosition({1328, 17, 1100});
    Wait(2);
    EXPECT_TRUE(App::WaterManager::IsInsideWater(hero->Position())) << "he stands on the dry ground of the sea";
}

TEST_F(City, HerdsAppearWhenTheHeroComesNear) {
    for (const std::string herd : {"woodsHerd", "meadowHerd", "desertHerd"}) {
        const engine::Vector3 centre = director->Sceneling()->FindChild(herd)->Position();
        hero->SetPosition(centre + engine::Vector3{0, 1, 0});
        Wait(4);
        engine::List<engine::Ref<App::Animal>> animals;
        engine::Scenes::FindAll(animals);
        // FindAll may also return animals from elsewhere, such as a herd met earlier in the loop,
        // so only those within 60 of this centre count.
        animals.RemoveAll([&](const auto& animal) { return Distance(animal->Position(), centre) > 60; });
        // This must be fatal, because animals[0] is read next.
        ASSERT_GE(animals.Count(), 3) << herd;
        // He is put 6 back along the camera's view and 1.5 aside, so that the animal is ahead of
        // him and he does not cover it in the picture.
        hero->SetPosition(animals[0]->Position() + director->Camera()->Sceneling()->Forward().Flat() * -6 +
                          engine::Vector3{1.5f, 1, 0});
        Wait(1);
        support::Screenshot(herd);
    }
}

}
