#include "world/crime/Restraint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"
#include "world/population/HumanSpawner.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponsComponent.h"

namespace App {

bool ArrestsByHand(const EnemyAgent& officer) {
    const auto director = officer.GameplayDirector();
    const auto crimes = director ? director->GetManager<CrimeManager>() : nullptr;
    const auto hero = director ? director->Player() : nullptr;
    if (!crimes || !hero || crimes->StarCount() > 1 || officer.Health()->WasShot) return false;
    const auto weapon = hero->WeaponsComponent ? hero->WeaponsComponent->CurrentWeapon() : nullptr;
    return !weapon || weapon->Settings()->GunType() == GunType::Unknown;
}

bool IsInGangFight(const GameplayDirector& director) {
    constexpr float Reach = 30; // metres
    const auto spawner = director.GetManager<HumanSpawner>();
    const auto hero = director.Player();
    return spawner && hero && std::ranges::any_of(spawner->SpawnedEnemies(), [&](const auto& one) {
               return one.template Is<GangsterEnemyAgent>() && one->IsAlive() &&
                      one->TargetsManager()->HasTarget(hero) && Distance(one->Position(), hero->Position()) < Reach;
           });
}

}
