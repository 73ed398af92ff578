/*
 * Gives the melee code one shared type for its clip lists.
 */
#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/core/List.h"

namespace engine {
class AudioSource;
}

namespace App {

/// Variants of one sound.
using AudioClips = engine::List<engine::Held<engine::AudioClip>>;

}
