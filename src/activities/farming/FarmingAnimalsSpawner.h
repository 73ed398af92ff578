/*
 * Holds a list of animals that callers can read through a const reference but not change.
 */
#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class Animal;

class FarmingAnimalsSpawner final : public GameplayManager {
    ENGINE_TYPE(FarmingAnimalsSpawner)
public:
    const engine::List<engine::Ref<Animal>>& SpawnedAnimals() const { return m_SpawnedAnimals; }

private:
    engine::List<engine::Ref<Animal>> m_SpawnedAnimals;
};

}
