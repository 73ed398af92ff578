/*
 * Carries a hit from a collider to whoever manages it. `Initialize` stores the manager's callback,
 * and `Hit` asks that callback before it runs the zone's own reaction, `OnSuccessfulHit`. A
 * standalone zone reacts without any callback.
 */
#include "world/characters/damage/HitZone.h"
#include "engine/animation/Skeleton.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "world/vehicles/damage/DamageableParts.h"

ENGINE_DESCRIBE(App::HitZone) {
    ENGINE_FIELD(m_IsStandalone);
    ENGINE_FIELD(m_SurfaceOverride);
    ENGINE_FIELD(m_CustomSurface);
}
ENGINE_DESCRIBE(App::BodyPartHitZone) {}
ENGINE_DESCRIBE(App::VehicleHitZone) {}
ENGINE_DESCRIBE(App::DropOffVehicleHitZone) { ENGINE_FIELD(m_DropOff); }
ENGINE_DESCRIBE(App::FragmentableHitZone) {}

namespace App {

using engine::Ref;

void HitZone::Initialize(const Ref<IHitZoneOwner>& owner, SurfaceType surface, HitDelegate hit) {
    m_Owner = owner;
    m_Hit = std::move(hit);
    m_Surface = m_SurfaceOverride ? m_CustomSurface : surface;
    m_Collider = FindComponent<engine::Collider>();
    m_Rigidbody = FindComponent<engine::Body>();
    // Comes last, so that a subclass finds the collider, body and surface already set.
    OnInitialize(owner);
}

// Still true when the callback refuses: the hit counts as handled and just the zone's own reaction
// is dropped.
bool HitZone::Hit(const HitData& data) {
    if (!m_Hit && !m_IsStandalone) return false;
    if (!m_Hit || m_Hit(this, data)) OnSuccessfulHit(data);
    return true;
}

BodyPartHitZone::BodyPartHitZone() : Bone(engine::HumanBone::LastBone) {}
// A zone without a linked part counts as still attached.
bool DropOffVehicleHitZone::IsDroppedOff() const { return m_DropOff && m_DropOff->isDroppedOff; }

void FragmentableHitZone::OnInitialize(const Ref<IHitZoneOwner>& owner) {
    HitZone::OnInitialize(owner);
    m_FragmentablePart = FindComponent<App::FragmentablePart>();
}

void FragmentableHitZone::OnSuccessfulHit(const HitData& data) {
    HitZone::OnSuccessfulHit(data);
    // Shattering goes by the vehicle damage, not by that to the living.
    if (m_FragmentablePart) m_FragmentablePart->Hit(data.Position, data.Normal, data.VehicleDamage);
}

}
