#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Component.h"

namespace App {

/// Sounds without a place in the world.
class CameraSounds final : public engine::Component {
    ENGINE_TYPE(CameraSounds)
public:
    /// Nothing happens without a clip or a source beside it.
    void PlayOneShot(const engine::Held<engine::AudioClip>& clip, float volumeScale);
};

}
