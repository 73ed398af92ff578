/*
 * Declares the asset that holds the sounds of the car courses: five clips with a fixed role each,
 * and a list of any length for success.
 */
#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/core/List.h"

namespace App {

/// The sounds of driving in the air.
class AirTracksGlobalSettings final : public engine::Asset {
    ENGINE_TYPE(AirTracksGlobalSettings)
public:
    engine::Held<engine::AudioClip> checkpointClip;
    engine::Held<engine::AudioClip> respawnClip;
    engine::Held<engine::AudioClip> areYouReadyClip;
    engine::Held<engine::AudioClip> letsGoClip;
    engine::Held<engine::AudioClip> endClip;
    engine::List<engine::Held<engine::AudioClip>> successSounds;
};

}
