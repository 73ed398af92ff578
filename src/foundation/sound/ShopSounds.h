/*
 * Holds the three clips of a shop and gives each a method without parameters that goes through
 * Play. The audio source is looked up at creation, so a call before that only logs an error.
 */
#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Component.h"

namespace engine {
class AudioSource;
}

namespace App {

/// What shops sound like.
class ShopSounds final : public engine::Component {
    ENGINE_TYPE(ShopSounds)
public:
    /// On top of whatever is playing.
    void Play(const engine::Held<engine::AudioClip>& clip);
    void PlayClickSound() { Play(slideSound); }
    void PlayBuySound() { Play(buySound); }
    void PlayNoMoneySound() { Play(NoMoneySound); }

    engine::Held<engine::AudioClip> slideSound, buySound, NoMoneySound;

private:
    void OnObjectCreated() override;

    engine::Ref<engine::AudioSource> audioSource;
};

}
