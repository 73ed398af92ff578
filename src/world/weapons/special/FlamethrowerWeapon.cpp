/*
 * Burns fuel while the trigger is held and heats or damages whatever touches the flame's trigger
 * volume. OnUpdate drains the ammunition and stretches the nozzle to the length found by
 * FlameLength. Damage runs separately: the sensor on flameCollider reports each collider to
 * OnFlameTriggerStay, so switching that object off in ShowFlame also ends the harm.
 */
#include "world/weapons/special/FlamethrowerWeapon.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/hits/Hits.h"
#include "world/interaction/Triggers.h"
#include "world/projectiles/effects/ParticlesGroup.h"

ENGINE_DESCRIBE(App::FlamethrowerWeapon) {
    ENGINE_FIELD(testRaycast);
    ENGINE_FIELD(flameParticles);
    ENGINE_FIELD(flameOuter);
    ENGINE_FIELD(flameCollider);
    ENGINE_FIELD(layerMask);
    ENGINE_FIELD(fireClip);
}

namespace App {

using engine::Ref;

void FlamethrowerWeapon::OnObjectCreated() {
    flameCollider->_OnTriggerStay.Add(this, &FlamethrowerWeapon::OnFlameTriggerStay);
}

void FlamethrowerWeapon::OnUpdate(float deltaTime) {
    if (UpdateReload({.charge = 100, .infiniteCharge = 100, .reloadDuration = ReloadDuration})) {
        if (reloadClip) StopSafe(m_AudioSource);
        PlaySound(reloadClip);
        m_ReloadListeners.Raise();
    }
    if (!Shooting()) return ShowFlame(false);
    // A full tank of 100 lasts 6.25 s at 16 units per second; the clamp keeps the last frame from
    // going below zero.
    ammo = std::max(0.0f, ammo - deltaTime * AmmoDecreaseSpeed);
    if (ammo == 0) return;
    ShowFlame(true);
    const engine::Vector3 scale = flameOuter->LocalScale();
    flameOuter->SetLocalScale({scale.x, scale.y, FlameLength()});
}

void FlamethrowerWeapon::ShowFlame(bool isBurning) {
    flameCollider->Sceneling()->SetActive(isBurning);
    isBurning ? flameParticles->Play() : flameParticles->Stop();
    // The source is left alone during a reload, because OnUpdate comes here in every frame without
    // shooting and would cut off what it plays.
    if (isBurning)
        PlayLoop(m_AudioSource, fireClip);
    else if (!IsReloading())
        StopSafe(m_AudioSource);
}

float FlamethrowerWeapon::FlameLength() const {
    constexpr float Overlap = 0.2f; // metres by which it licks into an obstacle
    if (!testRaycast) return maxDistance;
    const engine::Filter obstacles{.layers = layerMask, .hitsTriggers = false, .without = SparedBy(Owner())};
    // The ray is shorter by the overlap that is added back afterwards, so the result never exceeds
    // maxDistance. An obstacle at 4 m gives a flame of 4.2 m.
    const engine::RayHit hit =
        engine::Physics::CastRay(flameOuter->Position(), flameOuter->Forward(), maxDistance - Overlap, obstacles);
    return hit ? hit.distance + Overlap : maxDistance;
}

void FlamethrowerWeapon::OnFlameTriggerStay(const Ref<engine::Collider>& other) {
    if (Owner() && other->Sceneling()->IsChildOf(SparedBy(Owner()))) return;
    Burst(other, Position());
    // Burst may have destroyed the collider, so it is tested again before further use.
    if (!other) return;
    if (const auto driver = DriverBehind(other)) return Heat(driver);
    const WhoIsMasks& masks = WhoIs::Masks();
    // The set is cleared at each fixed update, so a body with several colliders in the flame is
    // treated once per physics step and not once per collider.
    const WhoIsResult found = WhoIs::Resolve(other, masks.Flamethrower(), &checkedFlameTransforms);
    if (found.IsEmpty()) return;

    if (found.Compare(masks.AllRagdollableHumans())) {
        Heat(found.sceneling);
    } else if (found.Compare(masks.AllVehicles())) {
        ApplyDamage(found.sceneling->FindComponent<Health>());
    } else if (found.Compare(WhoIs::Entities().DestroyableVegetation)) {
        Burn(other);
    }
}

void FlamethrowerWeapon::Heat(const Ref<engine::Sceneling>& human) const {
    if (const auto fire = human ? human->FindComponent<HumanFireManager>() : nullptr)
        fire->Heat(GetDamage(human->FindComponent<Health>()), Owner(), CrimeMultiplier());
}

}
