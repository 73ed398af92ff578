/*
 * Declares a scene component that takes separate volumes for sounds and for music.
 */
#pragma once
#include "engine/scene/Component.h"

namespace App {

/// The player's volumes, 0..1.
class AudioVolumeManager final : public engine::Component {
    ENGINE_TYPE(AudioVolumeManager)
public:
    void SetSoundsVolume(float volume);
    void SetMusicVolume(float volume);
};

}
