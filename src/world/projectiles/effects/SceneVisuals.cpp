/*
 * Animates scene objects through small components that do not depend on one another, each driven
 * by its own engine callbacks. Some write a transform or a shader value as time passes, others
 * switch objects or particles when a trigger, a camera or the hero's speed says so. The fireworks
 * run as two runlets side by side, one lighting emitters and one ending the show. The speed lines
 * take a direction from the hero's movement, and having none is what stops them.
 */
#include "world/projectiles/effects/SceneVisuals.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/Tags.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/CharacterControl.h"
#include "world/player/FlyController.h"
#include "world/player/RopeController.h"

ENGINE_DESCRIBE(App::BlowScaleEffect) {
    ENGINE_FIELD(lerpDuration);
    ENGINE_FIELD(startValue);
    ENGINE_FIELD(endValue);
}

ENGINE_DESCRIBE(App::FakeShadowController) {
    ENGINE_FIELD(shadow);
    ENGINE_FIELD(shadowRenderer);
    ENGINE_FIELD(groundOffset);
    ENGINE_FIELD(mask);
}

ENGINE_DESCRIBE(App::EnableDepth) {}
ENGINE_DESCRIBE(App::OnRenderVisibility) { ENGINE_FIELD(associatedObject); }
ENGINE_DESCRIBE(App::particleTriggerOn) {}
ENGINE_DESCRIBE(App::FireworkEmitter) {}
ENGINE_DESCRIBE(App::FireworksChristmas) { ENGINE_FIELD(fadeTiming); }
ENGINE_DESCRIBE(App::ParctileDirectionUp) {}
ENGINE_DESCRIBE(App::SpeedParticlesManager) { ENGINE_FIELD(partiklyAir); }
ENGINE_DESCRIBE(App::CircuitTextureScroll) { ENGINE_FIELD(partTextureScrollSpeed); }

namespace App {

using engine::Ref, engine::Vector3;

void BlowScaleEffect::OnObjectEnabled() {
    m_isUpDirection = true;
    m_TimeElapsed = 0;
}

// Must run before the progress is computed, so that a finished stroke starts the opposite one in
// the same frame. Time beyond the stroke's end is dropped, not carried over.
void BlowScaleEffect::CheckResetDirection() {
    if (m_TimeElapsed < lerpDuration) return;
    m_TimeElapsed = 0;
    m_isUpDirection = !m_isUpDirection;
}

void BlowScaleEffect::OnFrame(float deltaTime) {
    CheckResetDirection();
    // With the default values, 0.25 s into a stroke the scale is 0.00625 on the way up and 0.00875
    // on the way down.
    const float progress = engine::InverseLerp(0, lerpDuration, m_TimeElapsed);
    Sceneling()->SetLocalScale(Vector3::One *
                               engine::Lerp(startValue, endValue, m_isUpDirection ? progress : 1 - progress));
    m_TimeElapsed += deltaTime;
}

void EnableDepth::OnObjectCreated() {
    if (const auto camera = engine::Camera::Main()) camera->SetDepthTexture(true);
}

void FakeShadowController::OnPhysicsStep(float) {
    static const engine::Name nearness = "_distance";
    // The ray follows the object's own down direction, so a tilted object looks for ground along
    // its tilt.
    const engine::RayHit ground =
        engine::Physics::CastRay(Sceneling()->Position(), -Sceneling()->Up(), 1, {.layers = mask});
    // Ground 0.25 m away gives 0.75. Without a hit the shader gets 0 and the blob stays where it
    // last was.
    shadowRenderer->Values().SetFloat(nearness, ground ? 1 - ground.distance : 0);
    if (ground) shadow->SetPosition(ground.point + ground.normal * groundOffset);
}

void OnRenderVisibility::Show(bool isShown) {
    if (associatedObject) associatedObject->SetActive(isShown);
}

void particleTriggerOn::Switch(const Ref<engine::Collider>& other, bool isOn) {
    // Anything that is neither tagged as the player nor named "stolen" is ignored, on entering and
    // on leaving alike.
    if (other->Sceneling()->Tag() != Tags::Player && other->Sceneling()->Name() != "stolen") return;
    engine::List<Ref<engine::Particles>> systems;
    Sceneling()->FindAllInChildren(systems);
    for (const auto& system : systems) isOn ? system->Play(false) : system->Stop(false);
}

// Fireworks

void FireworksChristmas::OnFirstFrame() {
    Sceneling()->FindAllInChildren(allChildren, true);
    for (const auto& emitter : allChildren) emitter->Sceneling()->SetActive(false);
    // The handle is kept because `EndShow` has to stop this runlet from outside.
    m_Show = StartRunlet(RunShow());
}

engine::Runlet FireworksChristmas::RunShow() {
    co_await engine::Seconds(fadeTiming);
    StartRunlet(EndShow());
    // Fifty rounds of 4 s would last 200 s, but `EndShow` starts at the same moment and stops this
    // loop after 120 s.
    for (int round = 0; round < 50; ++round) {
        if (const auto emitter = GetRandomElement(allChildren)) Toggle(emitter->Sceneling());
        co_await engine::Seconds(4);
    }
}

void FireworksChristmas::Toggle(const Ref<engine::Sceneling>& emitter) {
    const bool wasOn = emitter->IsActiveSelf();
    // At a count of 6 a dark pick stays dark. A lit pick goes out only from a count of 4 upwards.
    if (!wasOn && counter == 6) return;
    const bool isOn = !wasOn || counter < 4;
    emitter->SetActive(isOn);
    counter += isOn ? 1 : -1;
}

engine::Runlet FireworksChristmas::EndShow() {
    co_await engine::Seconds(120);
    // The show has to stop before the lights go out one by one, or a later round could light an
    // emitter that was already switched off.
    m_Show.Stop();
    for (int i = 0; i < allChildren.Count(); ++i) {
        // The wait comes before each emitter but the first, so ten emitters take nine seconds to
        // go out.
        if (i > 0) co_await engine::Seconds(1);
        if (allChildren[i]) allChildren[i]->Sceneling()->SetActive(false);
    }
    co_await engine::Seconds(3);
    if (OnEndFireWork) OnEndFireWork(this);
}

void ParctileDirectionUp::OnFrame(float) {
    // This sets the world rotation, so an emitter below a turning parent is straightened again on
    // the next frame.
    if (Sceneling()->EulerAngles() != Vector3::Zero) Sceneling()->SetRotation({});
}

// Speed lines

void SpeedParticlesManager::OnInitialize(const Ref<Agent>& agent) {
    UpdatablePlayerAgentComponent::OnInitialize(agent);
    particles = partiklyAir->FindInChildren<engine::Particles>(true);
    // The object stays active from here on; the lines are shown and hidden by playing and stopping
    // alone.
    particles->Sceneling()->SetActive(true);
    particles->Stop();
}

std::optional<Vector3> SpeedParticlesManager::FindRushDirection() {
    const auto& hero = Owner();
    const bool isRunningFast = hero->CharacterControl()->RunningFast();
    // On the ground only fast running counts. In the air the checks below decide.
    if (hero->CharacterControl()->Grounded() && !isRunningFast) return {};
    if (const auto& rope = hero->RopeController(); rope && rope->Running()) {
        // On a running rope the pull speed decides, not the velocity. `particleDir` is used as a
        // point in the world, seen from the particles' parent.
        if (rope->pullToRopeSpeed <= 35) return {};
        return rope->particleDir - particles->Sceneling()->Parent()->Position();
    }
    // Fast running is tested first and so wins over flying. At 13 m/s a falling hero gets the
    // lines, since 13 exceeds 12, but one who is flying does not, since he needs more than 15.
    targetMag = isRunningFast ? 7 : hero->FlyController() && hero->FlyController()->Running() ? 15 : 12;
    const Vector3 velocity = hero->Rigidbody()->Velocity();
    if (velocity.Length() <= targetMag) return {};
    return velocity;
}

void SpeedParticlesManager::OnUpdate(float) {
    const auto direction = FindRushDirection();
    // The parent is turned, which leaves the particles' own local rotation as it was set up.
    // Without a direction the last one stays, so lines that are fading out do not swing round.
    if (direction) particles->Sceneling()->Parent()->SetForward(*direction);
    // Acts only when the wanted state differs from the present one, so lines already playing are
    // not started again each frame.
    if (direction.has_value() != particles->IsPlaying()) direction ? particles->Play() : particles->Stop();
}

void CircuitTextureScroll::OnFirstFrame() {
    particleMaterial = FindComponent<engine::Particles>()->OwnMaterial();
    // Scrolling goes on from the material's own tiling and offset; without that property the
    // default of scale 1 and offset 0 is used.
    if (particleMaterial->Values().Has("_MainTex_ST"))
        m_ScaleAndOffset = particleMaterial->Values().GetVector("_MainTex_ST");
}

void CircuitTextureScroll::OnLateFrame(float deltaTime) {
    static const engine::Name scaleAndOffset = "_MainTex_ST";
    m_ScaleAndOffset.w += partTextureScrollSpeed * deltaTime;
    // The last component is the vertical offset. At -1 a second it runs from 0 to -1 in one
    // second, and a repeating texture looks the same at both ends, so the jump back does not show.
    if (m_ScaleAndOffset.w <= -1) m_ScaleAndOffset.w = 0;
    particleMaterial->Values().SetVector(scaleAndOffset, m_ScaleAndOffset);
}

}
