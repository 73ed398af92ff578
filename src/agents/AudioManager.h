#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class Agent;
enum class ReactionType : int32_t;

class AudioManager final : public GameplayManager {
    ENGINE_TYPE(AudioManager)
public:
    // They answer the seconds that the sound lasts; 0 when none was played.
    float PlayPainfulScream(const engine::Ref<Agent>& agent);
    float PlayScaredScream(const engine::Ref<Agent>& agent, bool longScream);
    float PlayReactionSound(const engine::Ref<Agent>& agent, ReactionType reaction);
};

}
