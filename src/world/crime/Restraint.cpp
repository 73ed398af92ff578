/*
 * Answers questions about the hero's present conduct, such as whether he is making himself noticed
 * and whether gangsters are after him. Nothing is stored here: each answer is read from the live
 * state of his components and of the people around him, so it can differ from one frame to the
 * next.
 */
#include "world/crime/Restraint.h"
#include "engine/loop/Time.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/ai/TargetsManager.h"
#include "world/ai/machines/army/ArmyAIController.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/combat/guns/ShotController.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/player/progression/ExperienceManager.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/aircraft/HelicopterAI.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponsComponent.h"

namespace App {

bool HasGivenUp(const GameplayDirector&) { return false; }

bool ArrestsByHand(const EnemyAgent&) { return false; }

bool IsOfLaw(const engine::Ref<engine::Sceneling>&) { return false; }

float DamageFrom(const engine::Ref<engine::Sceneling>&, Agent&, float damage) { return damage; }

// Either reason is enough, and a hero who lacks one of the two components is judged by the other.
// After a shot at time 100 he is loud until just before 104.
bool IsLoud(const PlayerAgent& hero) {
    constexpr double Recently = 4; // seconds
    const auto isRunning = [](const engine::Ref<Ability>& power) { return power && power->IsRunning(); };
    const auto& powers = hero.AbilityManager();
    const auto& guns = hero.ShotController();
    return (powers && powers->ActiveAbilities().Find(isRunning)) ||
           (guns && engine::Time::Now() < guns->LastShootingTime + Recently);
}

bool IsInGangFight(const GameplayDirector& director) {
    constexpr float Reach = 30; // metres
    const auto spawner = director.GetManager<HumanSpawner>();
    const auto hero = director.Player();
    // One living gangster within reach is enough. Having the hero among his targets suffices, even
    // if he is busy with somebody else at the moment. Without a spawner or a hero the answer is
    // false.
    return spawner && hero && std::ranges::any_of(spawner->SpawnedEnemies(), [&](const auto& one) {
               return one.template Is<GangsterEnemyAgent>() && one->IsAlive() &&
                      one->TargetsManager()->HasTarget(hero) && Distance(one->Position(), hero->Position()) < Reach;
           });
}

}
