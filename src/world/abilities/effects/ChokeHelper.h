#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Component.h"

namespace App {

class Agent;

/// The pain clips with which somebody chokes.
class AudioClipsChokeContainer final : public engine::Component {
    ENGINE_TYPE(AudioClipsChokeContainer)
public:
    engine::List<engine::Held<engine::AudioClip>> clips;
};

struct ChokeHelper {
    using Clips = engine::List<engine::Held<engine::AudioClip>>;

    /// Starts one of the choking animations, some of which are deadly. Humanoids only.
    static void StartChoke(const engine::Ref<Agent>& agent, const Clips& painFemale, const Clips& painMale);
    /// For the agent at or above the object.
    static void StartChoke(const engine::Ref<engine::Sceneling>& object, const Clips& painFemale,
                           const Clips& painMale);
};

}
