#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Component.h"

namespace engine {
class AudioSource;
}

namespace App {

/// Sounds without a place in the world. They come from the source of the child named "Sounds".
class CameraSounds final : public engine::Component {
    ENGINE_TYPE(CameraSounds)
public:
    /// From those of the scene, if it has any.
    static void Play(const engine::Held<engine::AudioClip>& clip);
    /// Nothing happens without a clip or a source.
    void PlayOneShot(const engine::Held<engine::AudioClip>& clip, float volumeScale);
    const engine::Ref<engine::AudioSource>& AudioSource() const { return audioSource; }

private:
    void OnObjectCreated() override;

    engine::Ref<engine::AudioSource> audioSource;
};

}
