/*
 * Flies a pooled ball of water to a point and splashes there. Enabling it resets the state, loops
 * the preparation sound and starts a 4 second timer; Throw then connects the trigger to the power
 * and starts Runlet_Throw, which ends in PushToPool. The flag `flying` settles whether the timer
 * or the runlet gives the ball back.
 */
#include "world/abilities/effects/WaterBall.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "world/abilities/waves/WaterAbilities.h"
#include "world/interaction/Triggers.h"
#include "world/projectiles/effects/SpawnTimed.h"

ENGINE_DESCRIBE(App::WaterBall) {
    ENGINE_FIELD(preparationClip);
    ENGINE_FIELD(throwClip);
    ENGINE_FIELD(_WaterBallParticleSystem);
    ENGINE_FIELD(_SpeedCurve);
    ENGINE_FIELD(_Speed);
    ENGINE_FIELD(SplashBlueprint);
    ENGINE_FIELD(SpillBlueprint);
}

namespace App {

using engine::AudioSource, engine::Collider, engine::Lerp, engine::NextFrame, engine::Quaternion, engine::Ref,
    engine::Runlet, engine::Time, engine::Vector3;

void WaterBall::OnObjectEnabled() {
    flying = false;
    lifeTime.Run(4);
    const auto audioSource = FindComponent<AudioSource>();
    audioSource->SetClip(preparationClip);
    audioSource->SetLooping(true);
    audioSource->Play();
}

void WaterBall::OnFrame(float) {
    // The timer runs on after a throw; without `flying` a ball thrown late would vanish in
    // mid-air.
    if (lifeTime.Done() && !flying) PushToPool();
}

void WaterBall::Throw(Vector3 target, const Ref<AbilityWaterBending>& ability) {
    FindComponent<Trigger>()->Enter = [ability](const Ref<Collider>& collider) {
        if (ability) ability->OnColliderEnter(collider);
    };
    FindComponent<AudioSource>()->PlayOneShot(throwClip);
    Sceneling()->SetParent({});
    // Ends an earlier flight, so two runlets never move the ball at once.
    StopAllRunlets();
    StartRunlet(Runlet_Throw(target, ability));
}

Runlet WaterBall::Runlet_Throw(Vector3 target, Ref<AbilityWaterBending> ability) {
    flying = true;
    const Vector3 start = Sceneling()->Position();
    for (float t = 0; t < 1;) {
        // Measured from the start each time: a curve value of 0.25 is a quarter of the way,
        // whatever `t` is.
        Sceneling()->SetPosition(Lerp(start, target, _SpeedCurve.At(t)));
        if (Distance(Sceneling()->Position(), target) < 0.4f) break;
        t += Time::Delta() * _Speed;
        co_await NextFrame();
    }
    if (_WaterBallParticleSystem) _WaterBallParticleSystem->Stop(true, true);
    const Quaternion heading = Quaternion::Look((target - start).Flat());
    SpawnTimed(SplashBlueprint, target, heading, 3);
    // Falling straight down gives 0 degrees and a level flight 90, so only a steep drop goes
    // without the spill.
    if (Angle(start - target, Vector3::Up) > 30) SpawnTimed(SpillBlueprint, target, heading, 2);
    if (ability) ability->Collision(target);
    PushToPool();
}

void WaterBall::PushToPool() {
    // A ball at rest in the pool must not report to its last power.
    FindComponent<Trigger>()->Enter = {};
    ReturnOrDestroy(Sceneling());
}

}
