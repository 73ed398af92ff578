/*
 * Listens to one character's damage, death and removal from vehicles, and turns what the player is
 * to blame for into crimes for the CrimeManager. Initialization subscribes the handlers and
 * deinitialization removes them. Each handler decides whether the player did it and which crime
 * fits, with separate crimes for police victims in most cases, and then goes through Report.
 */
#include "world/crime/AggressionTracker.h"
#include "engine/core/Describe.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"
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
    // Without a manager no handler is subscribed, which is why Report can use m_CrimeManager
    // without a check.
    if (!m_CrimeManager) return;
    if (m_Health) {
        m_Health->OnDamage().Add(this, &AggressionTracker::OnDamage);
        m_Health->OnDie().Add(this, &AggressionTracker::OnDie);
    }
    ForEachDriver([this](AbstractVehicleDriver& driver) {
        // The event also fires when somebody else pulls the driver out, so the driver is asked who
        // did it. The captured reference is held by that driver's own event, and RemoveAll finds
        // the handler by this.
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
    // The aggressor can be the vehicle instead of the player, so damage from the one he is using
    // counts as his.
    const bool isHisVehicle = vehicle && player && player->GetVehicle() == vehicle;
    const bool isHim = isHisVehicle || aggressor->Tag() == Tags::Player;
    switch (kind) {
        using enum DamageTypes;
    case Punch:
        if (isHim) Report(m_IsPoliceman ? CrimeType::PunchPoliceman : CrimeType::PunchPerson, multiplier);
        break;
    case Shot:
    case Laser:
    case Burn:
    case Acid:
    case Electricity:
    case Explosion:
    case Ability:
        // The order matters: IsNewShot records the time, so it is asked only for the player's
        // hits, and shots by others do not use up the interval.
        if (isHim && IsNewShot()) Report(m_IsPoliceman ? CrimeType::ShotPoliceman : CrimeType::ShotPerson, multiplier);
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
    // Hits at the very same time all pass, such as several in one frame. After a hit at 10.00 s,
    // one at 10.05 s is refused and one at 10.10 s passes. A refused hit leaves the recorded time
    // alone, so steady fire is still reported at intervals.
    if (now != m_LastShotTime && now < m_LastShotTime + Interval) return false;
    m_LastShotTime = now;
    return true;
}

void AggressionTracker::OnDie(const Ref<Health>&, const Ref<engine::Sceneling>& killer, DamageTypes, float multiplier) {
    // A kill by an object with the dog tag is reported like one by the player himself.
    if (!killer || (killer->Tag() != Tags::Player && killer->Tag() != Tags::Dog)) return;
    // Police are tested first; whoever is neither police, civilian nor rescuer falls into the last
    // group.
    Report(m_IsPoliceman                                                     ? CrimeType::KillPoliceman
           : owner.Is<CivilianEnemyAgent>() || owner.Is<RescuerEnemyAgent>() ? CrimeType::KillPerson
                                                                             : CrimeType::KillPersonGanster,
           multiplier);
}

void AggressionTracker::OnKickedOut(const Ref<VehicleComponents>& vehicle) {
    if (!vehicle) return;
    // Marked even while IgnoreCrimeReporting is set, as that flag holds back only the report.
    vehicle->IsStolen = true;
    Report(vehicle->policeCarAI ? CrimeType::StealPoliceVehicle : CrimeType::StealVehicle, 0);
}

void AggressionTracker::Report(CrimeType crime, float multiplier) {
    if (!IgnoreCrimeReporting) m_CrimeManager->MarkCrime(crime, multiplier);
}

}
