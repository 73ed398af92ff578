/*
 * Decides what a hit does to each kind of target: people, vehicles, helicopters, dogs, plants and
 * dummies. The base manager calls `ProcessHit` with the zone and the data, and the answer here is
 * true throughout, so the impact is shown unless the weapon forbids it. Damage goes through the
 * small helpers at the top to a `Health`, while pushes, fire, lost limbs and thrown drivers are
 * added on the side. `HitZoneOwner()` is set before the zones are bound, so the initialization
 * hooks may use it.
 */
#include "world/characters/damage/HitZoneManagers.h"
#include "engine/animation/Skeleton.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/math/Random.h"
#include "engine/math/Shapes.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/melee/HitHandler.h"
#include "world/combat/melee/LimbController.h"
#include "world/dogs/Dog.h"
#include "world/props/BreakableItem.h"
#include "world/props/DestroyableVegetation.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/aircraft/HelicopterAI.h"
#include "world/vehicles/damage/DamageableParts.h"

ENGINE_DESCRIBE(App::AgentHitZoneManager) {}
ENGINE_DESCRIBE(App::VehicleHitZoneManager) {}
ENGINE_DESCRIBE(App::StreetVehicleHitZoneManager) {}
ENGINE_DESCRIBE(App::AIHelicopterHitZoneManager) {}
ENGINE_DESCRIBE(App::DogHitZoneManager) {}
ENGINE_DESCRIBE(App::BreakableItemHitZoneManager) {}
ENGINE_DESCRIBE(App::VegetationHitZoneManager) {}
ENGINE_DESCRIBE(App::DummyHitZoneObject) { ENGINE_FIELD(m_SurfaceType); }

namespace App {

using engine::Ref;

namespace {

constexpr float StandUpTime = 3; ///< seconds that a pushed person stays down

// The first test matters when the random value is exactly 0: a chance of 0 must still fail.
bool Happens(float chance) { return chance > 0 && engine::Random::Value() <= chance; }
const HumanDamageSettigns& ToHumans(const HitData& data) { return data.WeaponSettings->m_WeaponDamage.m_HumanDamage; }
// A target without health takes the hit and loses nothing.
void Damage(const Ref<Health>& health, float amount, DamageTypes kind, const HitData& data) {
    if (health) health->ApplyDamage(amount, kind, data.Attacker, {}, data.CrimeMultiplier);
}
void DamageVehicle(const Ref<Health>& health, const HitData& data) {
    Damage(health, data.VehicleDamage, data.VehicleDamageType, data);
}

}

SurfaceType AgentHitZoneManager::GetSurfaceType() const { return SurfaceType::Body; }
SurfaceType VehicleHitZoneManager::GetSurfaceType() const { return SurfaceType::Metal; }
SurfaceType AIHelicopterHitZoneManager::GetSurfaceType() const { return SurfaceType::Metal; }
SurfaceType DogHitZoneManager::GetSurfaceType() const { return SurfaceType::Body; }
SurfaceType BreakableItemHitZoneManager::GetSurfaceType() const { return SurfaceType::Metal; }
SurfaceType VegetationHitZoneManager::GetSurfaceType() const { return SurfaceType::Foliage; }

// People

void AgentHitZoneManager::Initialize(const Ref<Agent>& owner) { HitZoneManager::Initialize(owner); }

// Looks the components up once; a missing one switches off its own effect and leaves the others
// working.
void AgentHitZoneManager::OnInitialize() {
    HitZoneManager::OnInitialize();
    m_FireManager = HitZoneOwner()->GetAgentComponent<HumanFireManager>();
    m_LimbController = HitZoneOwner()->GetAgentComponent<LimbController>();
    m_RagdollHelper = HitZoneOwner()->GetAgentComponent<RagdollHelper>();
    m_HitHandler = HitZoneOwner()->GetAgentComponent<HitHandler>();
    m_CanCutLimbs = m_LimbController && m_RagdollHelper;
}

void AgentHitZoneManager::OnInitialized() {
    HitZoneManager::OnInitialized();
    if (!m_RagdollHelper) return;
    // Zones that are no body parts are skipped, and `CutLimb` later has to search the bone for
    // them.
    for (const auto& zone : m_HitZones)
        if (const auto part = zone.As<BodyPartHitZone>())
            part->Bone = m_RagdollHelper->GetHumanBoneType(part->Sceneling());
}

// The order is damage, push, fire, limbs. The push comes after the damage because its strength
// depends on whether the hit has killed.
bool AgentHitZoneManager::ProcessHit(const Ref<HitZone>& zone, const HitData& data) {
    const HumanDamageSettigns& damage = ToHumans(data);
    const Ref<Agent>& agent = HitZoneOwner();
    // Heat replaces the rest: no direct damage, flinch, push or cut follows, and the agent's own
    // heat decides about fire.
    if (damage.m_IsHeat) {
        agent->Heat(data.AgentDamage, data.Attacker, data.CrimeMultiplier);
        return true;
    }
    // Read before the damage, to tell the killing hit from one on a body already dead.
    const bool wasAlive = agent->IsAlive();
    if (data.AgentDamage > 0) {
        Damage(agent->Health(), data.AgentDamage, data.AgentDamageType, data);
        if (m_HitHandler) m_HitHandler->Flinch(data.Direction);
    }
    float force = damage.m_HitForce;
    // For weapons without a force of their own. The hit that kills pushes with 20, a later one on
    // the body with 5, and a survivor is not pushed at all.
    if (force <= 0 && !agent->IsAlive()) force = wasAlive ? 20 : 5;
    if (force > 0 && m_RagdollHelper) m_RagdollHelper->ApplyForce(force * data.Direction, StandUpTime);
    if (m_FireManager && Happens(damage.m_IgniteChance)) m_FireManager->StartFire(data.Attacker, false, {});
    if (m_CanCutLimbs && Happens(damage.m_CutLimbsChance)) CutLimb(zone, data);
    return true;
}

// Cuts at most one limb. A zone that knows its bone gives it directly; otherwise the shot is
// extended as a ray through the ragdoll's parts. Uses the limb controller and the ragdoll
// unchecked, so `m_CanCutLimbs` must hold.
void AgentHitZoneManager::CutLimb(const Ref<HitZone>& zone, const HitData& data) {
    if (const auto part = zone.As<BodyPartHitZone>()) {
        m_LimbController->CutBonePart(part->Bone, data.Attacker, DamageTypes::Punch, false, true);
        return;
    }
    const engine::Ray ray{data.Position, data.Direction.Unit()};
    // The first part in the list whose bounds meet the ray is cut, which need not be the nearest
    // one.
    for (const auto& part : m_RagdollHelper->BodyParts()) {
        if (!part.collider || !m_LimbController->IsValidBoneType(part.boneType)) continue;
        const bool isEnabled = part.collider->IsEnabled();
        part.collider->SetEnabled(true); // without it there are no bounds
        const bool isHit = part.collider->WorldBounds().Hit(ray).has_value();
        // Put back before any return, so that the search leaves the ragdoll's colliders as they
        // were.
        part.collider->SetEnabled(isEnabled);
        if (!isHit) continue;
        m_LimbController->CutBonePart(part.transform, data.Attacker, DamageTypes::Punch, false);
        return;
    }
}

// Vehicles

void VehicleHitZoneManager::Initialize(const Ref<VehicleComponents>& vehicle) {
    // Set before the base call, because that call runs `OnInitialize`, where the street vehicles
    // already read it.
    Vehicle = vehicle;
    HitZoneManager::Initialize(vehicle);
}

// Uses the force meant for vehicles; a zone without a body is not moved.
void VehicleHitZoneManager::Push(const HitZone& zone, const HitData& data) {
    const float force = data.WeaponSettings->m_WeaponDamage.m_VehicleDamage.m_HitForce;
    if (force > 0 && zone.Rigidbody()) zone.Rigidbody()->AddForce(force * data.Direction, engine::Push::Impulse);
}

// The push reaches any human driver with a ragdoll, but the damage just enemies who are no friends
// of the attacker. A driver who is not human is returned untouched.
Ref<AbstractVehicleDriver> VehicleHitZoneManager::ProcessStreetVehicleHit(const HitData& data) {
    const auto driver = Vehicle->KickOffCurrentDriver(true, false);
    const auto human = driver ? driver->Owner().As<HumanAgent>() : nullptr;
    if (!human) return driver;
    const HumanDamageSettigns& damage = ToHumans(data);
    if (damage.m_HitForce > 0 && human->RagdollHelper())
        human->RagdollHelper()->ApplyForce(damage.m_HitForce * data.Direction, StandUpTime);
    const auto attacker = data.Attacker ? data.Attacker->FindComponent<IAttackableObject>() : nullptr;
    if (human.Is<EnemyAgent>() && !AgentExtensions::IsFriend(human, attacker))
        Damage(human->Health(), damage.m_Damage, damage.m_DamageType, data);
    return driver;
}

bool VehicleHitZoneManager::ProcessHit(const Ref<HitZone>& zone, const HitData& data) {
    const auto part = zone.As<DropOffVehicleHitZone>();
    // A part that has dropped off is still pushed, and the driver still thrown out, but the
    // vehicle keeps its health.
    const bool hasFallenOff = part && part->IsDroppedOff();
    Push(*zone, data);
    const auto thrownOut = Vehicle->IsStreetVehicleOrMotorbike() ? ProcessStreetVehicleHit(data) : nullptr;
    if (hasFallenOff) return true;
    // A wheel takes the damage in place of the vehicle. The first one hit ends the search, and the
    // driver is then not set on fire either.
    for (const auto& wheel : Vehicle->wheelDeformations)
        if (wheel && wheel->IsWheelHit(data.Position)) {
            DamageVehicle(wheel->m_Health, data);
            return true;
        }
    DamageVehicle(Vehicle->health, data);
    // He is already out, so he burns instead.
    const auto human = thrownOut ? thrownOut->Owner().As<HumanAgent>() : nullptr;
    if (human && human->HumanFireManager() && Happens(ToHumans(data).m_IgniteChance))
        human->HumanFireManager()->StartFire(data.Attacker, false, {});
    return true;
}

void StreetVehicleHitZoneManager::OnInitialize() {
    VehicleHitZoneManager::OnInitialize();
    // Prefers the health the vehicle names itself and searches its components otherwise.
    m_Health = Vehicle->health ? Vehicle->health : Vehicle->FindComponent<Health>();
}

// Simpler than the base: no wheels, no fallen parts and no fire. The damage lands before the
// driver is thrown out.
bool StreetVehicleHitZoneManager::ProcessHit(const Ref<HitZone>& zone, const HitData& data) {
    DamageVehicle(m_Health, data);
    Push(*zone, data);
    ProcessStreetVehicleHit(data);
    return true;
}

// Others

bool AIHelicopterHitZoneManager::ProcessHit(const Ref<HitZone>&, const HitData& data) {
    Damage(HitZoneOwner()->Health(), data.VehicleDamage, data.AgentDamageType, data);
    return true;
}

bool DogHitZoneManager::ProcessHit(const Ref<HitZone>&, const HitData& data) {
    // A hit without damage to the living does not reach the dog's health, yet still shows its
    // impact.
    if (data.AgentDamage > 0) Damage(HitZoneOwner()->Health(), data.AgentDamage, data.AgentDamageType, data);
    return true;
}

bool VegetationHitZoneManager::ProcessHit(const Ref<HitZone>&, const HitData& data) {
    const DamageTypes kind = data.AgentDamageType;
    // The kind of damage alone decides, not its amount. Other kinds leave the plant standing.
    if (kind == DamageTypes::Laser || kind == DamageTypes::Burn || kind == DamageTypes::Electricity)
        HitZoneOwner()->Burn();
    return true;
}

void DummyHitZoneObject::Initialize(const Ref<App::ImpactEffectsManager>& impactEffects) {
    // Must precede the base call, which asks this object, as its own owner, for the effects
    // manager.
    m_ImpactEffects = impactEffects;
    HitZoneManager::Initialize(this);
}

bool DummyHitZoneObject::ProcessHit(const Ref<HitZone>&, const HitData&) {
    // The callback is optional; without one the hit just shows its impact.
    if (Hit) Hit(this);
    return true;
}

}
