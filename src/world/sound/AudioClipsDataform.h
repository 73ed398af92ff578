/*
 * Groups clips that can stand in for each other in one asset, and picks one at random on request.
 */
#pragma once
#include "engine/audio/AudioClip.h"
#include "foundation/util/extensions/CollectionExtensions.h"

namespace App {

/// Interchangeable sound clips.
class AudioClipsDataform final : public engine::Asset {
    ENGINE_TYPE(AudioClipsDataform)
public:
    engine::Held<engine::AudioClip> GetRandomClip() const { return GetRandomElement(clips); }

    engine::List<engine::Held<engine::AudioClip>> clips;
};

}
