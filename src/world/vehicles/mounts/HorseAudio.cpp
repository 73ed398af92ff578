/*
 * Plays a horse's sounds through one audio source. Hoof triggers ask for footsteps, while hits and
 * death come from the events of a Health on the same object, if it has one. Footsteps and hits go
 * through a common limiter with a time stamp for each; death and delayed sounds bypass it.
 */
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/heavy/Walker.h"

namespace App {

using engine::Ref;

/// Hoof steps, hits and the death of a horse.
class HorseAudioController final : public engine::Component {
    ENGINE_TYPE(HorseAudioController)
public:
    void PlayFootstep() { PlayPaced(footsteps, lastFootstepTime, footstepsMinimalInterval); }
    void PlayHit() { PlayPaced(hits, lastHitTime, hitsMinimalInterval); }
    void PlayDeath() { Play(deaths); }
    void Play(const AudioClips& clips) const {
        if (!clips.IsEmpty()) audioSource->PlayOneShot(GetRandomElement(clips));
    }
    void PlayDelayed(float seconds, const AudioClips& clips) {
        // The list is captured by copy, so the caller's may change or vanish before the delay is
        // over.
        CallLater(seconds, [this, clips] { Play(clips); });
    }

private:
    void OnObjectCreated() override {
        health = FindComponent<Health>();
        // Without Health the horse still has footsteps, as PlayPaced treats a missing one as
        // alive.
        if (!health) return;
        health->OnDamage().Add(this, &HorseAudioController::OnDamage);
        health->OnDie().Add(this, &HorseAudioController::OnDie);
    }

    void OnDamage(float, DamageTypes, const Ref<engine::Sceneling>&, float) { PlayHit(); }
    // Doesn't use PlayPaced, which is silent for a dead horse.
    void OnDie(const Ref<Health>&, const Ref<engine::Sceneling>&, DamageTypes, float) { PlayDeath(); }

    void PlayPaced(const AudioClips& clips, double& lastTime, float interval) {
        // A refused sound leaves the stamp alone. With 0.2 s between them, requests at 10.0, 10.1
        // and 10.25 play the first and the third.
        if ((health && health->Dead()) || engine::Time::Now() - lastTime < interval) return;
        lastTime = engine::Time::Now();
        Play(clips);
    }

    Ref<engine::AudioSource> audioSource;
    AudioClips footsteps, hits, deaths;
    float footstepsMinimalInterval = 0.2f, hitsMinimalInterval = 0.2f; ///< seconds
    double lastFootstepTime = 0, lastHitTime = 0;                      ///< game time
    Ref<Health> health;                                                ///< may be missing
};

/// On a hoof's trigger.
class HorseStepTrigger final : public engine::Component {
    ENGINE_TYPE(HorseStepTrigger)
private:
    // Hooves that share a controller share its stamp too, so two that land within the interval
    // make one sound.
    void OnTriggerEnter(const Ref<engine::Collider>&) override { audioController->PlayFootstep(); }

    Ref<HorseAudioController> audioController;
};

}

ENGINE_DESCRIBE(App::HorseAudioController) {
    ENGINE_FIELD(audioSource);
    ENGINE_FIELD(footsteps);
    ENGINE_FIELD(hits);
    ENGINE_FIELD(deaths);
    ENGINE_FIELD(footstepsMinimalInterval);
    ENGINE_FIELD(hitsMinimalInterval);
}
ENGINE_DESCRIBE(App::HorseStepTrigger) { ENGINE_FIELD(audioController); }
