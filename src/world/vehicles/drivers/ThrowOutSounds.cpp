/*
 * Plays random clips for a throw-out and tells whether the victim's source is still sounding;
 * without clips or a source, nothing plays.
 */
#include "world/vehicles/drivers/ThrowOutSounds.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ThrowOutSounds) {
    ENGINE_FIELD(clips);
    ENGINE_FIELD(audioSource);
}
ENGINE_DESCRIBE(App::ThrowOutActorSounds) {}
ENGINE_DESCRIBE(App::ThrowOutVictimSounds) {}

namespace App {

void ThrowOutSounds::Play() {
    if (clips && audioSource) audioSource->PlayOneShot(clips->GetRandomClip());
}

bool ThrowOutVictimSounds::IsScreaming() const { return audioSource && audioSource->IsPlaying(); }

}
