/*
 * Lets fires flare up and die down. The fire bomb's patch, the burning body and the red skeleton
 * share DieDown, each with its own Decay, and the last two also start alike through IgniteBody;
 * the electrified skeleton instead shows a mesh effect for a set time. Starting sets size, gravity
 * and volume, and OnFrame then takes a little off in each frame. For a burning body Initialize has
 * to come first, because it supplies the owner, the pool and the audio that Activate uses.
 */
#include "world/projectiles/effects/DyingFires.h"
#include "engine/audio/AudioSource.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Physics.h"
#include "world/characters/Agent.h"
#include "world/population/SmartPooler.h"
#include "world/projectiles/effects/MeshEffect.h"
#include "world/projectiles/effects/SpawnTimed.h"

ENGINE_DESCRIBE(App::DecalInstanced) {
    ENGINE_FIELD(DecalBlueprint);
    ENGINE_FIELD(Fire);
    ENGINE_FIELD(Exlosion);
}

ENGINE_DESCRIBE(App::FireEffectAnimator) {
    ENGINE_FIELD(fire);
    ENGINE_FIELD(smoke);
    ENGINE_FIELD(transitionEffect);
    ENGINE_FIELD(modifier);
}

ENGINE_DESCRIBE(App::RedSkeletonEffect) {
    ENGINE_FIELD(meshUpdater);
    ENGINE_FIELD(EffectMesh);
    ENGINE_FIELD(Fire);
    ENGINE_FIELD(multip);
    ENGINE_FIELD(IsAcid);
}

ENGINE_DESCRIBE(App::ElectrifiedSkeletonEffect) {
    ENGINE_FIELD(effectMesh);
    ENGINE_FIELD(meshUpdater);
    ENGINE_FIELD(effectDuration);
}

namespace App {

using engine::AudioSource, engine::Particles, engine::Ref, engine::Vector3;

namespace {

/// What a fire loses in a second until its flames have shrunk to half a metre.
struct Decay {
    float size, volume;
    float gravity, lastGravity; ///< its rising slows down to the latter
};

constexpr Decay PatchDecay{0.1f, 0.1f, 0.02f, -0.01f}, BodyDecay{0.2f, 0.16f, 0.015f, 0},
    SkeletonDecay{0.25f, 0.16f, 0.015f, 0};

void DieDown(const Decay& decay, float seconds, Particles& fire, const Ref<Particles>& smoke,
             const Ref<AudioSource>& audio) {
    // Below this size the smoke, the sound and the gravity stay as they are too. A patch shrinks
    // from 1.5 to 0.5 at 0.1 a second, in about 10 seconds; a body starts at 2 and loses 0.2 a
    // second, so it takes about 7.5 with a modifier of 1.
    if (fire.m_Size.high <= 0.5f) return;
    fire.m_Size = fire.m_Size.high - decay.size * seconds;
    if (smoke) smoke->m_Size = smoke->m_Size.high - 0.01f * seconds;
    if (audio) audio->SetVolume(audio->Volume() - decay.volume * seconds);
    // Gravity starts negative and climbs: a body goes from -0.2 at 0.015 a second to about -0.09
    // by the time its flames stop shrinking.
    if (fire.m_Gravity < decay.lastGravity) fire.m_Gravity += decay.gravity * seconds;
}

void IgniteBody(Particles& fire, Particles& smoke, const Ref<AudioSource>& audio) {
    fire.m_Gravity = -0.2f;
    fire.m_Size = 2;
    smoke.m_Size = 0.15f;
    if (audio) audio->SetVolume(1);
}

}

// Fire bomb

void DecalInstanced::Ignition() {
    constexpr float MarkTime = 30; // seconds
    Audio = FindComponent<AudioSource>();
    if (Audio) Audio->SetVolume(1);
    Fire->m_Gravity = -0.1f;
    Fire->m_Size = 1.5f;
    // The floor is tried before the walls, and the first surface within a metre ends the search,
    // so one ignition leaves at most one mark. The directions are world axes and ignore how the
    // object is turned.
    for (const Vector3 direction : {Vector3::Down, Vector3::Forward, Vector3::Right, Vector3::Left, Vector3::Back}) {
        const engine::RayHit hit =
            engine::Physics::CastRay(Sceneling()->Position(), direction, 1, {.hitsTriggers = false});
        if (!hit) continue;
        // The mark looks into the surface, while the explosion below points away from it.
        SpawnTimed(DecalBlueprint, hit.point, engine::Quaternion::Look(-hit.normal), MarkTime);
        if (Exlosion) Exlosion->SetForward(hit.normal);
        return;
    }
}

void DecalInstanced::OnFrame(float deltaTime) { DieDown(PatchDecay, deltaTime, *Fire, {}, Audio); }

// Burning body

void FireEffectAnimator::Initialize(const Ref<Agent>& agent, const Ref<SmartPooler>& pooler) {
    audioSource = FindComponent<AudioSource>();
    owner = agent;
    smartPooler = pooler;
    // Fire and smoke stay hidden until Activate shows them.
    fire->Sceneling()->SetActive(false);
    smoke->Sceneling()->SetActive(false);
}

void FireEffectAnimator::Activate() {
    isActive = true;
    IgniteBody(*fire, *smoke, audioSource);
    for (const auto& object : {Sceneling(), fire->Sceneling(), smoke->Sceneling()}) object->SetActive(true);
    // A transition effect still out from an earlier activation goes back before a new one takes
    // its place.
    ReturnOrDestroy(activeEffect.Get());
    if (!transitionEffect || !smartPooler) return;
    activeEffect = smartPooler->Pop(transitionEffect, owner->Position(), owner->Sceneling()->Rotation());
    StickTo(activeEffect.Get(), owner->Sceneling());
}

void FireEffectAnimator::Deactivate() {
    isActive = false;
    // The exchange empties the reference, so a second Deactivate doesn't return the same effect
    // again.
    ReturnOrDestroy(std::exchange(activeEffect, {}).Get());
    fire->Stop();
    smoke->Stop();
    Sceneling()->SetActive(false);
}

void FireEffectAnimator::SetVolume(float volume) {
    if (audioSource) audioSource->SetVolume(volume);
}

void FireEffectAnimator::OnFrame(float deltaTime) {
    // The modifier stretches time: with 2, the flames shrink in half the time.
    if (isActive) DieDown(BodyDecay, deltaTime * modifier, *fire, smoke, audioSource);
}

// Skeletons

void RedSkeletonEffect::OnObjectEnabled() {
    if (meshUpdater && !IsAcid) {
        meshUpdater->SetEnabled(true);
        meshUpdater->Spread(EffectMesh);
    }
    if (EffectMesh) RendererMesh = EffectMesh->FindComponent<engine::Renderer>();
    // For acid the flag is already set, and OnFrame leaves at once, so neither the fire nor the
    // materials are touched.
    End = IsAcid;
    if (IsAcid) return;
    // An earlier run may have stripped the mesh down to one material. The saved set is put back,
    // and the store is left empty so that destroyEffects can save again.
    if (RendererMesh && !m_AuthoredMaterials.IsEmpty())
        RendererMesh->SetMaterials(std::exchange(m_AuthoredMaterials, {}));
    Audio = FindComponent<AudioSource>();
    IgniteBody(*Fire[0], *Fire[1], Audio);
    Cas10 = 10;
}

void RedSkeletonEffect::OnFrame(float deltaTime) {
    if (IsAcid) return;
    DieDown(SkeletonDecay, deltaTime * multip, *Fire[0], Fire[1], Audio);
    // The order of the tests matters: without a renderer the countdown stands still, and End is
    // set only when the ten seconds are up, which lets the lines below run once for each enabling.
    // Unlike the flames, this countdown ignores multip.
    if (!RendererMesh || (Cas10 -= deltaTime) > 0 || std::exchange(End, true)) return;
    destroyEffects();
    if (meshUpdater) meshUpdater->SetEnabled(false);
}

void RedSkeletonEffect::destroyEffects() {
    // A set already held is kept, so the stripped list can't overwrite the authored one.
    if (m_AuthoredMaterials.IsEmpty()) m_AuthoredMaterials = RendererMesh->Materials();
    RendererMesh->SetMaterials({RendererMesh->SharedMaterial()});
}

void ElectrifiedSkeletonEffect::OnObjectEnabled() {
    duration = effectDuration;
    // The object and its updater are switched on before the effect spreads; the end clears the
    // effect first and then switches them off in reverse.
    meshUpdater->Sceneling()->SetActive(true);
    meshUpdater->SetEnabled(true);
    meshUpdater->Spread(effectMesh);
}

void ElectrifiedSkeletonEffect::OnFrame(float deltaTime) {
    // After the end the duration stays at or below zero, so the clean-up runs once until the next
    // enabling. An effectDuration of zero or less therefore sets no end at all.
    if (duration <= 0 || (duration -= deltaTime) > 0) return;
    meshUpdater->Clear();
    meshUpdater->SetEnabled(false);
    meshUpdater->Sceneling()->SetActive(false);
}

}
