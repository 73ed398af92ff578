/*
 * Turns footfalls and landings into splashes, if the ground is wet enough. Each frame reads the
 * splash force from the animator and looks for a landing; a footstep or landing then notes the
 * foot's position and requests a weather sample below it. The answer comes through a callback,
 * which compares the sample with the barriers in the data and emits particles at the noted
 * position.
 */
#include "world/weather/AnimatorFootParticleEffector.h"
#include "engine/animation/Animator.h"
#include "world/weather/WeatherController.h"

ENGINE_DESCRIBE(Zt::WeatherSystem::AnimatorFootParticleEffectorData) {
    ENGINE_FIELD(barrier);
    ENGINE_FIELD(soundMuffleBarrier);
    ENGINE_FIELD(soundMuffle);
    ENGINE_FIELD(layerMask);
    ENGINE_FIELD(offset);
    ENGINE_FIELD(distance);
    ENGINE_FIELD(effect);
}
ENGINE_DESCRIBE(Zt::WeatherSystem::AnimatorFootParticleEffector) {
    ENGINE_FIELD(data);
    ENGINE_FIELD(m_splashThreshold);
    ENGINE_FIELD(m_CrouchingStateHash);
    type.Operation("RightFootSplash", &AnimatorFootParticleEffector::RightFootSplash);
    type.Operation("LeftFootSplash", &AnimatorFootParticleEffector::LeftFootSplash);
}

namespace Zt::WeatherSystem {

using engine::Vector3;

void AnimatorFootParticleEffector::OnObjectEnabled() { m_Animator = FindComponent<engine::Animator>(); }

void AnimatorFootParticleEffector::OnObjectDisabled() {
    m_Animator = {};
    m_rightFoot = m_leftFoot = {};
}

void AnimatorFootParticleEffector::OnFrame(float) {
    if (!m_Animator) return;
    // Not when it is enabled: the animator may not be ready by then, and a change of body replaces the bones.
    if (!m_rightFoot || !m_leftFoot) {
        m_rightFoot = m_Animator->Bone(engine::HumanBone::RightFoot);
        m_leftFoot = m_Animator->Bone(engine::HumanBone::LeftFoot);
    }
    // The sign is dropped, so backward movement counts too. As this is read anew each frame, the
    // force that a landing sets lasts only until the next one.
    m_splashForce = std::abs(m_Animator->Float(m_ForwardPropertyHash));
    if (std::exchange(m_fallSplash, false)) return;
    const bool isLanding = m_Animator->IsInTransition() && m_Animator->CurrentState().path == m_AirborneStateHash &&
                           m_Animator->NextState().path == m_CrouchingStateHash;
    if (!isLanding || m_Animator->TransitionTime() <= 0.5f) return;
    // Set before the two calls, which give up below the threshold: someone who drops straight down
    // may have no forward value at all.
    m_splashForce = 1;
    RightFootSplash();
    LeftFootSplash();
    m_fallSplash = true;
}

void AnimatorFootParticleEffector::Splash(const engine::Ref<engine::Sceneling>& foot, Vector3& place,
                                          const SamplingCallback& callback) {
    if (!data || !foot || m_splashForce < m_splashThreshold) return;
    // Writes to the caller's field for this foot, since the callback receives nothing but the
    // sample and needs the place later.
    place = foot->Position();
    WeatherController::RegisterSamplingCallback(
        {{place + Vector3::Up * data->offset, Vector3::Down, data->distance}, {.layers = data->layerMask}}, callback);
}

void AnimatorFootParticleEffector::EmitRight(WeatherSample sample) {
    // Disabling clears the feet, so a sample that arrives afterwards emits nothing.
    if (m_rightFoot) Emit(m_rightSplash, sample);
}

void AnimatorFootParticleEffector::EmitLeft(WeatherSample sample) {
    if (m_leftFoot) Emit(m_leftSplash, sample);
}

void AnimatorFootParticleEffector::Emit(Vector3 position, WeatherSample sample) const {
    // Lower samples are wetter. With the default data, 20 splashes at full volume, 40 at half
    // volume and 60 not at all.
    if (data && sample <= data->barrier)
        data->Emit(position, sample <= data->soundMuffleBarrier ? 1 : data->soundMuffle);
}

}
