/*
 * Runs the small behaviours that effects are built from: fading, growing, turning, restoring a
 * pose, and swapping a material or model. The scripts based on Jx_FX_ScriptBase initialise in
 * their first frame and, except for Jx_FX_FadeToGround, reset right after it; later resets go
 * through ResetObject to OnResetObject. An override of Initialize must call the base one, since
 * only that sets the flag without which ResetObject does nothing. Jx_FX_LifeTime drives its faders
 * through ResetObject and OnDead.
 */
#include "world/projectiles/effects/FxScripts.h"
#include "engine/effects/EffectControl.h"
#include "engine/effects/Particles.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"

ENGINE_DESCRIBE(App::Jx_FX_ScriptBase) {}

ENGINE_DESCRIBE(App::Jx_FX_FadeToGround) {
    ENGINE_FIELD(speed);
    ENGINE_FIELD(isDown);
    ENGINE_FIELD(scaleSpeed);
    ENGINE_FIELD(scale);
    type.Operation("OnDead", &Jx_FX_FadeToGround::OnDead);
}

ENGINE_DESCRIBE(App::Jx_FX_LifeTime) {
    ENGINE_FIELD(IsCacheMode);
    ENGINE_FIELD(LifeTime);
    ENGINE_FIELD(FadeTime);
    ENGINE_FIELD(SpawnAfterDead);
    ENGINE_FIELD(Particles);
    ENGINE_FIELD(Faders);
    ENGINE_FIELD(Renderers);
    ENGINE_FIELD(Lights);
}

ENGINE_DESCRIBE(App::Jx_FX_ScaleUp) { ENGINE_FIELD(ScaleSpeed); }
ENGINE_DESCRIBE(App::Jx_Zfx4_OnEnableResetLocalTransform) {}
ENGINE_DESCRIBE(App::Jx_Zfx4_OnEnableResetTransform) {}

ENGINE_DESCRIBE(App::Jx_Zfx4_ReplaceMaterialByTime) {
    ENGINE_FIELD(OriginalMaterial);
    ENGINE_FIELD(ReplacementMaterial);
    ENGINE_FIELD(TimeDelay);
}

ENGINE_DESCRIBE(App::Jx_Zfx4_ReplaceModelOnCollision) { ENGINE_FIELD(PhysicsObjects); }

ENGINE_DESCRIBE(App::Jx_FX_Rotation) {
    ENGINE_FIELD(Speed);
    ENGINE_FIELD(RotationTime);
}

namespace App {

using engine::Ref, engine::Time;

void Jx_FX_ScriptBase::ResetObject() {
    if (CanResetObject()) OnResetObject();
}

void Jx_FX_ScriptBase::OnFirstFrame() {
    Initialize();
    OnStart();
}

void Jx_FX_FadeToGround::OnFrame(float deltaTime) {
    if (!isDown) return;
    Sceneling()->Translate(speed * deltaTime, false);
    // The share applies to what is left of the way, so the shrinking slows down as it nears the
    // target: with a scaleSpeed of 2, a frame of 0.02 s covers 4% of the rest. A scaleSpeed of 0
    // keeps the size.
    Sceneling()->SetLocalScale(Lerp(Sceneling()->LocalScale(), scale, scaleSpeed * deltaTime));
}

// Life time

void Jx_FX_LifeTime::OnObjectCreated() {
    m_Tentacle = FindComponent<engine::TentacleEffect>();
    if (Particles.IsEmpty()) Sceneling()->FindAllInChildren(Particles);
    if (Faders.IsEmpty()) Sceneling()->FindAllInChildren(Faders);
    for (const auto& system : Particles) {
        system->Stop(false, true);
        // With the defaults the particles emit for 3 - 1 = 2 seconds. As they do not loop, they
        // run out by themselves; OnFrame never stops them.
        system->m_Duration = LifeTime - FadeTime;
        system->m_Loops = false;
    }
    // The intensities are stored once, because OnFrame overwrites them; dimming the current value
    // again in each frame would compound the fade.
    for (const auto& light : Lights)
        if (light) m_LightStates.Add({light, light->Intensity()});
}

void Jx_FX_LifeTime::OnResetObject() {
    timeTemp = Time::Now();
    m_HasEnded = false;
    for (const auto& fader : Faders)
        if (fader) fader->ResetObject();
    for (const auto& system : Particles)
        if (system) system->Play(false);
}

void Jx_FX_LifeTime::OnFrame(float) {
    static const engine::Name alphaName = "_Alpha", cutoffName = "_Cutoff";
    constexpr float TentacleEndSpeed = 15;
    // Stays at 1 until the last second, whatever FadeTime is. With a LifeTime of 3, 2.5 seconds
    // after the start, left and alpha are 0.5, the cutoff is 0.5 and the lights have half their
    // stored intensity.
    const float left = float(timeTemp + LifeTime - Time::Now()), alpha = engine::Clamp01(left);
    for (const auto& renderer : Renderers) {
        if (!renderer) continue;
        renderer->Values().SetFloat(alphaName, alpha);
        renderer->Values().SetFloat(cutoffName, 1 - alpha);
    }
    for (const LightState& state : m_LightStates)
        if (state.light) state.light->SetIntensity(state.intensity * alpha);
    // Holds in each frame from the last second on, so what is called here must bear repetition;
    // OnDead merely sets a flag.
    if (left < 1) {
        if (m_Tentacle) m_Tentacle->End(TentacleEndSpeed);
        for (const auto& fader : Faders)
            if (fader) fader->OnDead();
    }
    // The exchange is reached only when the time is over, and lets the end happen once per life.
    // In cache mode the object outlives its end, and without the flag would spawn SpawnAfterDead
    // in every further frame.
    if (left < 0 && !std::exchange(m_HasEnded, true)) EndLifeTime();
}

void Jx_FX_LifeTime::EndLifeTime() {
    // Takes the place of this object but the rotation authored in the blueprint, and comes before
    // Destroy because it still reads the position.
    if (SpawnAfterDead) SpawnAfterDead->Instantiate(Sceneling()->Position(), SpawnAfterDead->Root()->LocalRotation());
    if (!IsCacheMode) Sceneling()->Destroy();
}

// Scale and pose

void Jx_FX_ScaleUp::Initialize() {
    Jx_FX_ScriptBase::Initialize();
    // Must be read before the first reset, which sets the scale to nothing. A size from
    // SetRequiredScale takes effect at the next reset, where it is copied to scaleTemp.
    requiredScale = Sceneling()->LocalScale();
}

void Jx_FX_ScaleUp::OnResetObject() {
    scaleTemp = requiredScale;
    Sceneling()->SetLocalScale({});
    active = true;
}

void Jx_FX_ScaleUp::OnFrame(float deltaTime) {
    if (active) Sceneling()->SetLocalScale(Lerp(Sceneling()->LocalScale(), scaleTemp, deltaTime * ScaleSpeed));
    // The steps only ever approach the target, so a small distance counts as arrival. With a
    // ScaleSpeed of 30 and 60 frames a second each frame halves the rest: a size of (1, 1, 1)
    // starts 1.73 away and is within 0.01 after eight frames.
    if (Distance(Sceneling()->LocalScale(), scaleTemp) < 0.01f) active = false;
}

// Runs at each showing as well as in the first frame, so the pose to return to is the latest one
// in which it was shown, not the authored one.
void Jx_Zfx4_OnEnableResetLocalTransform::Initialize() {
    Jx_FX_ScriptBase::Initialize();
    startPosition = Sceneling()->LocalPosition();
    startRotation = Sceneling()->LocalRotation();
    startScale = Sceneling()->LocalScale();
}

void Jx_Zfx4_OnEnableResetTransform::Initialize() {
    Jx_FX_ScriptBase::Initialize();
    // Position and rotation are kept in world space, so a parent that moves meanwhile does not
    // shift the place of return; the scale is local.
    startPosition = Sceneling()->Position();
    startRotation = Sceneling()->Rotation();
    startScale = Sceneling()->LocalScale();
}

void Jx_Zfx4_OnEnableResetTransform::OnObjectDisabled() {
    Sceneling()->SetPose(startPosition, startRotation);
    Sceneling()->SetLocalScale(startScale);
}

void Jx_FX_Rotation::OnObjectEnabled() { RotationToTime = Time::PhysicsNow() + RotationTime; }

void Jx_FX_Rotation::OnPhysicsStep(float) {
    // The turn is not scaled by time: a Speed of 1 degree for 2 seconds gives about 100 degrees at
    // 50 physics steps a second, and more at a higher rate. A RotationTime of 0 gives no turn.
    if (Time::PhysicsNow() < RotationToTime) Sceneling()->Rotate(Speed);
}

// Swaps

Jx_Zfx4_ReplaceMaterialByTime::~Jx_Zfx4_ReplaceMaterialByTime() = default;

void Jx_Zfx4_ReplaceMaterialByTime::Initialize() {
    Jx_FX_ScriptBase::Initialize();
    mshRend = FindComponent<engine::MeshRenderer>();
}

void Jx_Zfx4_ReplaceMaterialByTime::OnResetObject() {
    mshRend->SetMaterial(OriginalMaterial);
    Sceneling()->SetActive(true);
    // Ends a swap still waiting from an earlier reset, which would otherwise cut the new delay
    // short. It stands after SetActive, which can lead through OnObjectEnabled to a nested reset
    // with a routine of its own.
    m_Routine.Stop();
    if (Sceneling()->IsActive())
        m_Routine = StartRunlet(ReplaceObject(TimeDelay, ReplacementMaterial)); // else when it is shown
}

void Jx_Zfx4_ReplaceMaterialByTime::OnObjectDisabled() {
    // The renderer is looked up in the first frame, so it is still missing when the object is
    // hidden before that.
    if (mshRend) mshRend->SetMaterial(OriginalMaterial);
}

void Jx_Zfx4_ReplaceMaterialByTime::ReplaceObject() {
    if (mshRend) mshRend->SetMaterial(ReplacementMaterial);
}

// Both parameters are taken by value because the runlet outlives the call that starts it; a
// reference could dangle after the wait.
engine::Runlet Jx_Zfx4_ReplaceMaterialByTime::ReplaceObject(float delay, engine::Held<engine::Material> material) {
    co_await engine::Seconds(delay);
    mshRend->SetMaterial(material);
}

void Jx_Zfx4_ReplaceModelOnCollision::OnContactEnter(const engine::Contact& collision) {
    if (isCollided) return;
    // Set before the listener is told, so further contacts are ignored until a reset. The callback
    // is called through a copy, which stays alive even if the listener replaces CollisionEnter.
    SetCollided(true);
    if (const auto tell = CollisionEnter) tell(collision);
}

// Switches between the whole model and its pieces in both directions: true shows the pieces and
// takes the model out of sight and out of the physics, false undoes each of these.
void Jx_Zfx4_ReplaceModelOnCollision::SetCollided(bool hasCollided) {
    isCollided = hasCollided;
    if (PhysicsObjects) PhysicsObjects->SetActive(hasCollided);
    if (const auto renderer = FindComponent<engine::MeshRenderer>()) renderer->SetEnabled(!hasCollided);
    if (const auto body = FindComponent<engine::Body>()) body->SetKinematic(hasCollided);
    engine::List<Ref<engine::Collider>> colliders;
    Sceneling()->FindAll(colliders);
    for (const auto& collider : colliders) collider->SetEnabled(!hasCollided);
}

}
