/*
 * Lays a puddle on a surface and later takes it back below its original parent. Hit remembers that
 * parent, holds the host against despawning and starts Dry, which ends in GoHome; the hold can
 * also call GoHome itself. PuddleEffect looks for a floor under it and lays its puddle there
 * without a host.
 */
#include "world/weapons/thrown/ToxicPuddle.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "world/population/DestroySceneling.h"

ENGINE_DESCRIBE(App::ToxicPuddle) { ENGINE_FIELD(puddleAnimator); }
ENGINE_DESCRIBE(App::PuddleEffect) { ENGINE_FIELD(m_Puddle); }

namespace App {

void ToxicPuddle::Hit(engine::Vector3 position, engine::Quaternion rotation,
                      const engine::Ref<engine::Sceneling>& parent) {
    // Sent home first, or the next lines would record the surface it lies on as its home.
    if (m_IsLaid) GoHome();
    m_IsLaid = true;
    iniParentTransform = Sceneling()->Parent();
    if (const auto despawner = parent ? parent->FindInParents<DestroySceneling>() : nullptr) {
        m_Host = BodyHold(despawner->Sceneling(), [this] { GoHome(); });
        m_Host.BlockDespawn();
    }
    Sceneling()->SetParent(parent);
    Sceneling()->SetPose(position, rotation);
    Sceneling()->SetActive(true);
    puddleAnimator->SetBool("PuddleOn", true);
    StartRunlet(Dry());
}

engine::Runlet ToxicPuddle::Dry() {
    co_await engine::Seconds(7);
    puddleAnimator->SetBool("PuddleOn", false);
    // Leaves the animator one frame with the bool off before the object goes inactive.
    co_await engine::NextFrame();
    GoHome();
}

void ToxicPuddle::GoHome() {
    m_IsLaid = false;
    m_Host.Release();
    Sceneling()->SetActive(false);
    // Parent first: the local position and rotation below are relative to it.
    Sceneling()->SetParent(iniParentTransform);
    Sceneling()->SetLocalPosition({});
    Sceneling()->SetLocalRotation({});
}

void PuddleEffect::OnActivate() {
    using engine::Vector3;
    // The ray runs from 0.2 m above to 0.2 m below. A normal with an upward part of 0.8 belongs to
    // a slope of about 37 degrees, so steeper floors get no puddle, nor does anything with a body.
    constexpr float Height = 0.2f, Level = 0.8f; // metres above the floor, upward part of its normal
    const engine::RayHit floor = engine::Physics::CastRay(Position() + Vector3::Up * Height, Vector3::Down, 2 * Height,
                                                          {.layers = LayerMasks::Obstacles, .hitsTriggers = false});
    if (floor && floor.normal.y > Level && !floor.body)
        m_Puddle->Hit(floor.point, engine::Quaternion::FromTo(Vector3::Up, floor.normal), {});
}

}
