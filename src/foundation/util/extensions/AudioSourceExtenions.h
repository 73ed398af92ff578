#pragma once
#include "engine/audio/AudioSource.h"
#include "foundation/util/extensions/CollectionExtensions.h"

namespace App {

/// On sources that may be absent.
inline namespace AudioSourceExtenions {

inline void PlaySafe(const engine::Ref<engine::AudioSource>& audioSource) {
    if (audioSource) audioSource->Play();
}
inline void StopSafe(const engine::Ref<engine::AudioSource>& audioSource) {
    if (audioSource) audioSource->Stop();
}
/// Starts or stops it, unless it is as wanted already.
inline void SetPlaying(const engine::Ref<engine::AudioSource>& audioSource, bool isPlaying) {
    if (!audioSource || audioSource->IsPlaying() == isPlaying) return;
    if (isPlaying)
        audioSource->Play();
    else
        audioSource->Stop();
}
inline void PlayOneShotSafe(const engine::Ref<engine::AudioSource>& audioSource,
                            const engine::Held<engine::AudioClip>& clip) {
    if (audioSource && clip) audioSource->PlayOneShot(clip);
}
/// One of the clips, once.
inline void PlayRandom(const engine::Ref<engine::AudioSource>& audioSource,
                       const engine::List<engine::Held<engine::AudioClip>>& clips) {
    PlayOneShotSafe(audioSource, GetRandomElement(clips));
}
/// Over and over, unless the source is playing already.
inline void PlayLoop(const engine::Ref<engine::AudioSource>& audioSource, const engine::Held<engine::AudioClip>& clip) {
    if (!audioSource || !clip || audioSource->IsPlaying()) return;
    audioSource->SetClip(clip);
    audioSource->SetLooping(true);
    audioSource->Play();
}

}
}
