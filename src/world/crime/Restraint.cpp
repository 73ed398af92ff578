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

static bool IsUnarmed(const PlayerAgent& hero) {
    const auto weapon = hero.WeaponsComponent ? hero.WeaponsComponent->CurrentWeapon() : nullptr;
    return !weapon || weapon->Settings()->GunType() == GunType::Unknown;
}

bool HasGivenUp(const GameplayDirector& director) {
    constexpr int Most = 3;     // stars: the army takes no prisoners
    constexpr double Still = 3; // seconds
    const auto crimes = director.GetManager<CrimeManager>();
    const auto pursuit = director.GetManager<CrimePolicePursuitManager>();
    return crimes && pursuit && crimes->StarCount() <= Most && pursuit->StoodBeforeThemFor() > Still;
}

bool ArrestsByHand(const EnemyAgent& officer) {
    const auto director = officer.GameplayDirector();
    const auto crimes = director ? director->GetManager<CrimeManager>() : nullptr;
    const auto hero = director ? director->Player() : nullptr;
    if (!crimes || !hero) return false;
    return HasGivenUp(*director) || (crimes->StarCount() <= 1 && !officer.Health()->WasShot && IsUnarmed(*hero));
}

bool IsOfLaw(const engine::Ref<engine::Sceneling>& one) {
    const auto car = one ? one->FindComponent<VehicleComponents>() : nullptr;
    const auto driver = car && car->policeCarAI ? car->GetCurrentDriver() : nullptr;
    return (driver && !driver->IsPlayer()) ||
           (one && (one->FindComponent<CopEnemyAgent>() || one->FindInParents<HelicopterAI>() ||
                    one->FindInParents<ArmyAIController>()));
}

float DamageFrom(const engine::Ref<engine::Sceneling>& shooter, Agent& victim, float damage) {
    constexpr std::array Shares{0.35f, 0.35f, 1.8f, 2.4f, 2.8f};  // by stars
    constexpr float Ruthless = 1.5f, PerLevel = 0.06f, Grown = 2; // gangsters; more from level to level
    constexpr float Most = 1 / 6.0f;
    const auto hero = dynamic_cast<PlayerAgent*>(&victim);
    const auto person = shooter && hero ? shooter->FindComponent<EnemyAgent>() : nullptr;
    if (!person) return damage;
    const float growth = std::min(1 + PerLevel * float(hero->ExperienceManager()->Level() - 1), Grown);
    const bool isOfficer = person.Is<CopEnemyAgent>() && !person.Is<CopQuestGuardAgent>();
    const auto crimes = isOfficer ? person->GameplayDirector()->GetManager<CrimeManager>() : nullptr;
    const float force = crimes ? Shares[std::clamp(crimes->StarCount(), 0, int(Shares.size()) - 1)] : Ruthless;
    return std::min(damage * growth * force, Most * hero->Health()->MaxHealth());
}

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
    return spawner && hero && std::ranges::any_of(spawner->SpawnedEnemies(), [&](const auto& one) {
               return one.template Is<GangsterEnemyAgent>() && one->IsAlive() &&
                      one->TargetsManager()->HasTarget(hero) && Distance(one->Position(), hero->Position()) < Reach;
           });
}

}
