#pragma once
#include "engine/assets/Assets.h"
#include "engine/core/List.h"

namespace engine {
class AudioClip;
}

namespace App {

/// The voice of an animal or a dog. Any list may be empty.
struct CreatureSounds {
    ENGINE_RECORD(CreatureSounds)
    using Clips = engine::List<engine::Held<engine::AudioClip>>;
    Clips Attacks, Barks, Deaths;
};

}
