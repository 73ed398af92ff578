/*
 * Plays a clip once through an AudioSource, which is looked up anew for each call and not kept.
 */
#include "agents/CameraSounds.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::CameraSounds) {}

namespace App {

void CameraSounds::PlayOneShot(const engine::Held<engine::AudioClip>& clip, float volumeScale) {
    const auto source = FindComponent<engine::AudioSource>();
    if (clip && source) source->PlayOneShot(clip, volumeScale);
}

}
