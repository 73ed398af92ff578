#pragma once
#include "engine/scene/Component.h"
#include "world/sound/AudioClipsDataform.h"

namespace engine {
class AudioSource;
}

namespace App {

class ThrowOutSounds : public engine::Component {
    ENGINE_TYPE(ThrowOutSounds)
public:
    /// One random clip.
    void Play();

protected:
    engine::Held<AudioClipsDataform> clips;
    engine::Ref<engine::AudioSource> audioSource;
};

/// The grunt of somebody who pulls a driver out.
class ThrowOutActorSounds final : public ThrowOutSounds {
    ENGINE_TYPE(ThrowOutActorSounds)
};

/// The scream of somebody who is thrown out or hurt.
class ThrowOutVictimSounds final : public ThrowOutSounds {
    ENGINE_TYPE(ThrowOutVictimSounds)
public:
    bool IsScreaming() const;
};

}
