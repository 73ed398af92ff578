/*
 * Plays the shop's clips as one-shots through the audio source looked up at creation. A missing
 * source or clip ends in a logged error and no sound; the source is tested first, so one call logs
 * one error at most.
 */
#include "foundation/sound/ShopSounds.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/Sceneling.h"

ENGINE_DESCRIBE(App::ShopSounds) {
    ENGINE_FIELD(slideSound);
    ENGINE_FIELD(buySound);
    ENGINE_FIELD(NoMoneySound);
}

namespace App {

void ShopSounds::OnObjectCreated() { audioSource = FindComponent<engine::AudioSource>(); }

void ShopSounds::Play(const engine::Held<engine::AudioClip>& clip) {
    if (!audioSource) return engine::Log::Error("Audio Source is not Assigned");
    if (!clip) return engine::Log::Error("Audio Clip is null");
    audioSource->PlayOneShot(clip);
}

}
