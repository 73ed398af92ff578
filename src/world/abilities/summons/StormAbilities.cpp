/*
 * Strikes whatever stays inside a trigger sphere with lightning. The base class sorts each
 * touching collider into driver, person or vehicle and scales the effect by the physics step, so
 * the rates hold for a second. Activation leaves the sphere off; AbilityStorm switches it on at
 * the end of the cast, LightningStormAbility in AnimationReady. The latter also lives on
 * hasTarget, which strikes set and a timed check clears.
 */
#include "world/abilities/summons/StormAbilities.h"

#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/records/AttributeData.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/hits/Hits.h"

ENGINE_DESCRIBE(App::AbilityStormBase) {}

ENGINE_DESCRIBE(App::AbilityStorm) { ENGINE_FIELD(effect); }

ENGINE_DESCRIBE(App::LightningStormAbility) {
    ENGINE_FIELD(combatMoveIDs);
    ENGINE_FIELD(DamagePercent);
    ENGINE_FIELD(effect);
}

namespace App {

using engine::Collider, engine::Physics, engine::Random, engine::Ref, engine::SphereCollider, engine::Time,
    engine::Vector3;

namespace {
constexpr float StormVehicleDamage = 100; // a second
constexpr float StormDriverHeat = 0.5f;   // a second
constexpr float LifeCheckSeconds = 0.5f;
}

void AbilityStormBase::OnInitialized() {
    Ability::OnInitialized();
    targetDetector = FindComponent<SphereCollider>();
    targetDetector->SetEnabled(false);
    targetDetector->SetRadius(GetFinalRadius());
}

void AbilityStormBase::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    targetDetector->SetEnabled(false);
    HumanOwner()->RagdollHelper()->OnRaggdolled().AddUnique(this, &AbilityStormBase::OnPlayerRagdollEvent);
}

void AbilityStormBase::OnDeactivated() {
    Ability::OnDeactivated();
    if (HumanOwner()) HumanOwner()->RagdollHelper()->OnRaggdolled().RemoveAll(this);
    if (targetDetector) targetDetector->SetEnabled(false);
}

void AbilityStormBase::OnPlayerRagdollEvent(bool isRagdoll) {
    if (isRagdoll) Deactivate();
}

// The order matters: a driver is heated and the call ends there, so that collider does no damage
// to the vehicle. Only when no driver with a fire component is found is the collider resolved as a
// person or a vehicle.
void AbilityStormBase::OnTriggerStay(const Ref<Collider>& collider) {
    const auto object = collider->Sceneling();
    if (!IsRunning() || object->Tag() == Tags::Player || object->IsChildOf(SparedBy(Owner()))) return;
    if (const auto driver = DriverBehind(collider))
        if (const auto fire = driver->FindComponent<HumanFireManager>())
            return fire->Heat(StormDriverHeat * Time::PhysicsDelta(), Owner(), 0);
    // The set is emptied in OnPhysicsStep, so a body made of several colliders is struck once a
    // step and not once for each of them.
    const WhoIsResult who = WhoIs::Resolve(collider, WhoIs::Masks().Flamethrower(), &checkedTransforms);
    if (who.IsEmpty()) return;
    if (who.Compare(WhoIs::Masks().AllRagdollableHumans()))
        StrikePerson(who.sceneling);
    else if (who.Compare(WhoIs::Masks().AllVehicles()))
        if (const auto health = HealthOf(who.sceneling))
            health->ApplyDamage(StormVehicleDamage * Time::PhysicsDelta(), DamageTypes::None, Owner(), {}, 0);
}

void AbilityStormBase::StrikePerson(const Ref<engine::Sceneling>& person) {
    const auto health = HealthOf(person);
    if (const auto ragdoll = person->FindComponent<RagdollHelper>()) ragdoll->SetRagdolled(true);
    // GetDamageTo may read the health, as LightningStormAbility does, so a person without one is
    // knocked down but not electrified.
    if (const auto fire = person->FindComponent<HumanFireManager>(); fire && health)
        fire->StartElectricity(Owner(), GetDamageTo(health) * Time::PhysicsDelta());
    ReportTarget(health);
}

void AbilityStormBase::ReportTarget(const Ref<Health>& health) {
    if (health && !health->Dead()) hasTarget = true;
}

float AbilityStorm::GetEnergyConsumationModifier() { return Percentual(AttributeType::StormEnergyCost); }

float AbilityStorm::GetFinalDamage() { return Raised(Ability::GetFinalDamage(), AttributeType::StormDamage); }

void AbilityStorm::OnActivated(Vector3 position) {
    AbilityStormBase::OnActivated(position);
    Sceneling()->SetPosition(position);
    if (!instantiateEffect) instantiateEffect = effect->Instantiate(Sceneling());
    instantiateEffect->SetActive(false);
}

void AbilityStorm::OnCastingFinished() {
    Ability::OnCastingFinished();
    // A fall during the cast deactivates the storm; without this check the sphere could still be
    // switched on afterwards.
    if (!IsRunning()) return;
    targetDetector->SetEnabled(true);
    SetActiveSafe(instantiateEffect, true);
}

bool LightningStormAbility::OnHasValidConditions() {
    const auto fight = HumanOwner()->AdvancedFightController();
    // A running storm stays valid whatever the fight does, because OnActivated stops the fight
    // that the other half of the condition asks for.
    return IsRunning() || (fight && fight->Running() && !fight->RunningCustomMovement());
}

bool LightningStormAbility::CanActivate() {
    if (IsRunning() || !ServiceLocator::GetInput()->Attack.GetButton() || durationTimer.InProgress() || IsCooldown())
        return false;
    // The random draw refuses about half of the calls that get this far, which also spares them
    // the sphere query below.
    if (!IsAbilityAvaiableInRunningMode() || Random::Value() > 0.5f) return false;
    return !Physics::IsSphereFree(Owner()->Position(), GetFinalRadius(),
                                  {.layers = LayerMasks::Of({Layers::Enemy}), .hitsTriggers = false});
}

void LightningStormAbility::OnActivated(Vector3 position) {
    AbilityStormBase::OnActivated(position);
    SetActiveSafe(effect, false);
    hasTarget = false;
    HumanOwner()->AdvancedFightController()->Stop();
}

void LightningStormAbility::AnimationReady() {
    if (!IsRunning()) return; // other powers use the same pose
    SetActiveSafe(effect, true);
    lifeCheckTimer.Run(LifeCheckSeconds);
    targetDetector->SetEnabled(true);
}

// Each half second must bring a living target. If the only strike comes 0.3 s after
// AnimationReady, the check at 0.5 s clears the flag and restarts the timer, and the one at about
// 1 s ends the storm. Before the detector is on, no strike could have set the flag, so nothing is
// checked.
void LightningStormAbility::OnLateFrame(float) {
    if (!IsRunning() || !targetDetector->IsEnabled() || !lifeCheckTimer.Done()) return;
    if (std::exchange(hasTarget, false))
        lifeCheckTimer.Run(LifeCheckSeconds);
    else
        Deactivate();
}

void LightningStormAbility::OnDeactivated() {
    AbilityStormBase::OnDeactivated();
    SetActiveSafe(effect, false);
}

// With a maximum health of 200 and a share of 0.25 this gives 50 a second, which StrikePerson cuts
// to 1 for a step of 0.02 s.
float LightningStormAbility::GetDamageTo(const Ref<Health>& health) { return health->MaxHealth() * DamagePercent; }

}
