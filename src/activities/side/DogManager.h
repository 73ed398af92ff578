/*
 * Declares the agent component that holds the list of dogs, an active flag and queries about the
 * dogs.
 */
#pragma once
#include "agents/AgentComponent.h"
#include "engine/core/List.h"

namespace App {

class Dog;

/// The dogs that follow the hero.
class DogManager final : public UpdatableAgentComponent {
    ENGINE_TYPE(DogManager)
public:
    bool IsAnyDogReady() const;
    bool CanRevive() const;

    bool isActive = false;
    engine::List<engine::Ref<Dog>> dogs;
};

}
