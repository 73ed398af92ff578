/*
 * Adds sound and camera movement to what the hero's body goes through. Events start an effect:
 * OnLanded sets the dip, and OnDamage sets the jolt through Jolt. OnUpdate then plays each one out
 * from the seconds since its start, adding an offset to the camera shake per frame until it resets
 * itself to zero. The wind has no start event; it follows the current speed in each frame.
 */
#include "world/player/MotionEffects.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/effects/CameraShake.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/player/CharacterControl.h"
#include "world/player/FlyController.h"
#include "world/player/PlayerController.h"
#include "world/player/SwimController.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/water/Water.h"

ENGINE_DESCRIBE(App::MotionEffects) {
    ENGINE_FIELD(m_LandingEffect);
    ENGINE_FIELD(m_LandingClip);
    ENGINE_FIELD(m_ClimbClips);
    ENGINE_FIELD(m_Wind);
    ENGINE_FIELD(m_LoudestWind);
    ENGINE_FIELD(m_DeepestDip);
    type.Operation("OnClimbStep", &MotionEffects::OnClimbStep);
}

namespace App {

using engine::Ref;
using engine::Vector3;

constexpr float LightLanding = 7, Plunge = 32;     ///< metres a second
constexpr float SilentBelow = 9, LoudestFrom = 34; ///< metres a second, of the wind
constexpr float WindRise = 3;                      ///< of its volume, a second
constexpr float DipDown = 0.07f, DipBack = 0.32f;  ///< seconds
constexpr float OverGround = 0.3f;                 ///< metres that the camera keeps
constexpr float HandVolume = 0.55f;

void MotionEffects::OnInitialize(const Ref<Agent>& agent) {
    UpdatablePlayerAgentComponent::OnInitialize(agent);
    if (const auto& control = Owner()->CharacterControl()) control->Landed.Add(this, &MotionEffects::OnLanded);
    if (const auto& health = Owner()->Health()) health->OnDamage().Add(this, &MotionEffects::OnDamage);
}

void MotionEffects::OnDeinitialize() {
    if (const auto& control = Owner()->CharacterControl()) control->Landed.Remove(this, &MotionEffects::OnLanded);
    if (const auto& health = Owner()->Health()) health->OnDamage().Remove(this, &MotionEffects::OnDamage);
}

void MotionEffects::OnDespawned() {
    // Dip and jolt are dropped here, or the rest of them would play when he spawns again.
    m_Dip = 0;
    m_Jolt = {};
    if (m_Wind) m_Wind->Stop();
}

// 7 m/s gives 0 and 32 m/s gives 1; a fall of 19.5 m/s lies halfway, at 0.5.
float MotionEffects::Weight(float fallSpeed) { return engine::InverseLerp(LightLanding, Plunge, fallSpeed); }

/// There he sinks to the ground softly, and raises no dust.
bool MotionEffects::IsInWater() const {
    const auto& swim = Owner()->SwimController();
    return swim && swim->usedWater && swim->usedWater->IsInsideWater(Owner()->Position());
}

void MotionEffects::OnLanded(float fallSpeed) {
    const float weight = Weight(fallSpeed);
    // Landings at 7 m/s or less have no weight and leave a dip under way alone.
    if (weight <= 0 || !Owner()->IsAlive() || IsInWater()) return;
    if (const auto& audio = Owner()->Audio(); audio && m_LandingClip)
        audio->PlayOneShot(m_LandingClip, engine::Lerp(0.3f, 1, weight));
    SpawnTimed(m_LandingEffect, Owner()->Position(), {}, 0, {.scale = engine::Lerp(0.5f, 1.7f, weight)});
    // A new landing replaces the dip under way instead of adding to it. Weight 0.5 with a deepest
    // dip of 0.4 m lowers the camera by up to 0.2 m.
    m_Dip = m_DeepestDip * weight;
    m_SinceLanding = 0;
}

void MotionEffects::OnClimbStep() {
    const auto clip = GetRandomElement(m_ClimbClips);
    if (const auto& audio = Owner()->Audio(); audio && clip) audio->PlayOneShot(clip, HandVolume);
}

void MotionEffects::OnUpdate(float deltaTime) {
    if (m_Wind) UpdateWind(deltaTime);
    if (m_Dip > 0) UpdateDip(deltaTime);
    if (m_Jolt != Vector3::Zero) UpdateJolt(deltaTime);
}

void MotionEffects::OnDamage(float amount, DamageTypes, const Ref<engine::Sceneling>& aggressor, float) {
    constexpr float Scratch = 10, Heavy = 80; // hit points
    // Small hits, damage without an aggressor and damage he does to himself do not shake the view.
    if (amount < Scratch || !aggressor || aggressor == Sceneling()) return;
    // The push points from the aggressor to the hero. A hit of 40 points is half of Heavy and
    // gives a strength of 0.65; from 80 points on it stays at 1.
    Jolt(Position() - aggressor->Position(), engine::Lerp(0.3f, 1, engine::Clamp01(amount / Heavy)));
}

void MotionEffects::Jolt(Vector3 way, float strength) {
    constexpr float Pitch = 1.4f, Roll = 2.2f; // degrees
    const auto& camera = gameplayDirector->Camera();
    if (!camera) return;
    // Only the horizontal direction counts, seen from the camera: a push along its view becomes
    // pitch, one across it becomes roll.
    const Vector3 push = camera->Sceneling()->DirectionToLocal(way.Flat().Unit());
    m_Jolt = Vector3{push.z * Pitch, 0, -push.x * Roll} * strength;
    m_SinceJolt = 0;
}

void MotionEffects::UpdateJolt(float deltaTime) {
    constexpr float Duration = 0.28f; // seconds
    // Taken before the time advances, so the first frame shows the full jolt. The square makes it
    // fade quickly at first: after half the duration a quarter is left.
    const float left = 1 - m_SinceJolt / Duration;
    m_SinceJolt += deltaTime;
    if (left <= 0)
        m_Jolt = {};
    else
        engine::CameraShake::Add({}, m_Jolt * (left * left));
}

/// Flight has a sound of its own, and so have vehicles.
float MotionEffects::WindSpeed() const {
    const auto& hero = *Owner();
    if (hero.CharacterControl()->Grounded() || !hero.IsAlive() || hero.PlayerController()->UseVehicle() ||
        (hero.FlyController() && hero.FlyController()->Running()) ||
        (hero.SwimController() && hero.SwimController()->Running()))
        return 0;
    return hero.Rigidbody()->Velocity().Length();
}

void MotionEffects::UpdateWind(float deltaTime) {
    const float strength = engine::InverseLerp(SilentBelow, LoudestFrom, WindSpeed());
    // The volume moves by at most 3 a second, so it swells and fades even when WindSpeed drops to
    // 0 at once on landing. From silence to 0.5 takes about 0.17 s.
    m_Wind->SetVolume(engine::MoveTowards(m_Wind->Volume(), m_LoudestWind * strength, WindRise * deltaTime));
    m_Wind->SetPitch(engine::Lerp(0.75f, 1.15f, strength));
    // Follows the faded volume, not the speed, so the loop is not cut off before it has died away.
    SetPlaying(m_Wind, m_Wind->Volume() > 0);
}

/// Down at once, and softly back.
void MotionEffects::UpdateDip(float deltaTime) {
    m_SinceLanding += deltaTime;
    // Negative during the first 0.07 s, while the camera goes down; then it runs from 0 to 1 in
    // 0.32 s, and at 1 the dip ends.
    const float back = (m_SinceLanding - DipDown) / DipBack;
    const auto& camera = gameplayDirector->Camera();
    if (back >= 1 || !camera) {
        m_Dip = 0;
        return;
    }
    // Down in a straight line, back along a smooth curve that is flat at both ends: `back` 0 gives
    // the full dip, 0.5 half of it, 1 nothing.
    float depth = m_Dip * (back < 0 ? m_SinceLanding / DipDown : (1 - back) * (1 - back) * (1 + 2 * back));
    // Keeps the lowered camera 0.3 m above obstacles. With a depth of 0.4 the ray reaches 0.7 m; a
    // hit at 0.5 m leaves a depth of 0.2.
    if (const engine::RayHit below = engine::Physics::CastRay(camera->Sceneling()->Position(), Vector3::Down,
                                                              depth + OverGround, {.layers = LayerMasks::Obstacles}))
        depth = std::max(0.0f, below.distance - OverGround);
    engine::CameraShake::Add(Vector3::Down * depth, {});
}

}
