#pragma once
#include "engine/audio/AudioSource.h"

namespace App {

/// On sources that may be absent.
inline namespace AudioSourceExtenions {

inline void PlaySafe(const engine::Ref<engine::AudioSource>& audioSource) {
    if (audioSource) audioSource->Play();
}
inline void StopSafe(const engine::Ref<engine::AudioSource>& audioSource) {
    if (audioSource) audioSource->Stop();
}
inline void PlayOneShotSafe(const engine::Ref<engine::AudioSource>& audioSource,
                            const engine::Held<engine::AudioClip>& clip) {
    if (audioSource && clip) audioSource->PlayOneShot(clip);
}

}
}
