#include "world/crime/AggressionTracker.h"
#include "engine/core/Describe.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/IRunningQuest.h"
#include "world/ai/BossManager.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/Restraint.h"
#include "world/vehicles/Drivers.h"

ENGINE_DESCRIBE(App::AggressionTracker) {}

namespace App {

using engine::Ref;

template <class F>
void AggressionTracker::ForEachDriver(F call) {
    if (!humanOwner) return;
    for (const Ref<AbstractVehicleDriver>& driver :
         {Ref<AbstractVehicleDriver>(humanOwner->BikeDriver()), Ref<AbstractVehicleDriver>(humanOwner->CarDriver()),
          Ref<AbstractVehicleDriver>(humanOwner->BicycleDriver())})
        if (driver) call(*driver);
}

void AggressionTracker::OnInitialize(const Ref<Agent>& agent) {
    m_CrimeManager = gameplayDirector ? gameplayDirector->GetManager<CrimeManager>() : nullptr;
    m_Health = agent->Health();
    m_IsPoliceman = agent.Is<CopEnemyAgent>();
    if (!m_CrimeManager) return;
    if (m_Health) {
        m_Health->OnDamage().Add(this, &AggressionTracker::OnDamage);
        m_Health->OnDie().Add(this, &AggressionTracker::OnDie);
    }
    ForEachDriver([this](AbstractVehicleDriver& driver) {
        driver.OnKickedOutOffVehicle().Add(this, [this, &driver](const Ref<VehicleComponents>& vehicle) {
            if (driver.WasKickedOutByPlayer()) OnKickedOut(vehicle);
        });
    });
}

void AggressionTracker::OnDeinitialize() {
    if (m_Health) {
        m_Health->OnDamage().Remove(this, &AggressionTracker::OnDamage);
        m_Health->OnDie().Remove(this, &AggressionTracker::OnDie);
    }
    ForEachDriver([this](AbstractVehicleDriver& driver) { driver.OnKickedOutOffVehicle().RemoveAll(this); });
}

void AggressionTracker::OnDamage(float, DamageTypes kind, const Ref<engine::Sceneling>& aggressor, float multiplier) {
    if (!aggressor) return;
    const auto player = gameplayDirector->Player();
    const auto vehicle = aggressor->FindComponent<VehicleComponents>();
    const bool isHisVehicle = vehicle && player && player->GetVehicle() == vehicle;
    const bool isHim = isHisVehicle || aggressor->Tag() == Tags::Player;
    switch (kind) {
        using enum DamageTypes;
    case Punch:
        if (isHim && !IsBrawler(kind))
            Report(m_IsPoliceman ? CrimeType::PunchPoliceman : CrimeType::PunchPerson, multiplier);
        break;
    case Shot:
    case Laser:
    case Burn:
    case Acid:
    case Electricity:
    case Explosion:
    case Ability:
        if (isHim && !IsBrawler(kind) && IsNewShot())
            Report(m_IsPoliceman ? CrimeType::ShotPoliceman : CrimeType::ShotPerson, multiplier);
        break;
    case HitByVehicle:
        if (isHisVehicle)
            Report(m_IsPoliceman ? CrimeType::HitPolicemanByVehicle : CrimeType::HitPersonByVehicle, multiplier);
        break;
    case AnimalAttack:
        if (isHisVehicle) Report(CrimeType::AnimalAttack, multiplier);
        break;
    default: break;
    }
}

/// Beams and flames hurt in every frame, and count no more often than an automatic rifle.
bool AggressionTracker::IsNewShot() {
    constexpr double Interval = 0.09; // seconds
    const double now = engine::Time::Now();
    if (now != m_LastShotTime && now < m_LastShotTime + Interval) return false;
    m_LastShotTime = now;
    return true;
}

/// Who lifts somebody does not say so: bosses have such powers, too.
bool AggressionTracker::IsWorkOfHero() const {
    constexpr float BossRange = 100, Reach = 60; // metres
    const auto hero = gameplayDirector->Player();
    if (!hero || !hero->IsAlive() || Distance(hero->Position(), owner->Position()) > Reach) return false;
    const auto bosses = gameplayDirector->GetManager<BossManager>();
    if (bosses && bosses->Boss() && Distance(bosses->Boss()->Position(), hero->Position()) < BossRange) return false;
    return IsLoud(*hero);
}

void AggressionTracker::OnLifted(const Ref<engine::Sceneling>& personOrVehicle) {
    const auto vehicle = personOrVehicle->FindComponent<VehicleComponents>();
    const auto report = [](const Ref<engine::Sceneling>& one) {
        const auto person = one ? one->FindComponent<HumanAgent>() : nullptr;
        if (const auto tracker = person ? person->GetAgentComponent<AggressionTracker>() : nullptr) tracker->OnLifted();
    };
    report(vehicle ? vehicle->driver : personOrVehicle);
    if (vehicle) report(vehicle->passenger);
}

void AggressionTracker::OnLifted() {
    constexpr double Interval = 3; // seconds: he may be caught several times
    const double now = engine::Time::Now();
    if (!m_CrimeManager || now < m_LastLiftTime + Interval || !owner->IsAlive() || IsBrawler(DamageTypes::Ability) ||
        !IsWorkOfHero())
        return;
    m_LastLiftTime = now;
    Report(m_IsPoliceman ? CrimeType::ShotPoliceman : CrimeType::Offense, 0);
}

/// A gangster who is after the hero gets what he asked for, and nobody calls the police over fists.
bool AggressionTracker::IsBrawler(DamageTypes kind) const {
    const auto gangster = owner.As<GangsterEnemyAgent>();
    return gangster &&
           (kind == DamageTypes::Punch || gangster->TargetsManager()->HasTarget(gameplayDirector->Player()));
}

void AggressionTracker::OnDie(const Ref<Health>&, const Ref<engine::Sceneling>& killer, DamageTypes kind,
                              float multiplier) {
    if (!killer || (killer->Tag() != Tags::Player && killer->Tag() != Tags::Dog) || IsBrawler(kind)) return;
    Report(m_IsPoliceman                                                     ? CrimeType::KillPoliceman
           : owner.Is<CivilianEnemyAgent>() || owner.Is<RescuerEnemyAgent>() ? CrimeType::KillPerson
                                                                             : CrimeType::KillPersonGanster,
           multiplier);
}

void AggressionTracker::OnKickedOut(const Ref<VehicleComponents>& vehicle) {
    if (!vehicle) return;
    vehicle->IsStolen = true;
    Report(vehicle->policeCarAI ? CrimeType::StealPoliceVehicle : CrimeType::StealVehicle, 0);
}

/// In a fight that he was asked for nobody counts gangsters, nor blows and bullets that go astray.
bool AggressionTracker::IsPartOfQuest(CrimeType crime) const {
    const auto quest = gameplayDirector->GetManager<IRunningQuest>();
    if (!quest || !quest->AsksForShots()) return false;
    switch (crime) {
    case CrimeType::KillPersonGanster:
    case CrimeType::PunchPerson:
    case CrimeType::ShotPerson:
    case CrimeType::PunchPoliceman:
    case CrimeType::ShotPoliceman:
    case CrimeType::Offense: return true;
    default: return false;
    }
}

void AggressionTracker::Report(CrimeType crime, float multiplier) {
    if (!IgnoreCrimeReporting && !IsPartOfQuest(crime)) m_CrimeManager->MarkCrime(crime, multiplier);
}

}
