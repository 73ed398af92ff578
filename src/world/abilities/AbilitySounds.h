#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/core/List.h"
#include "engine/core/Type.h"

namespace App {

using AbilityClips = engine::List<engine::Held<engine::AudioClip>>;

/// The clips of a power that moves bodies; one is picked at random.
struct AbilitySounds {
    ENGINE_RECORD(AbilitySounds)
    AbilityClips HumanImpacts;   ///< a thrown or pulled person hits something
    AbilityClips VehicleImpacts; ///< the same for vehicles
    AbilityClips Throws;
};

}
