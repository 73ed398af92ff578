#pragma once
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

class Animal;

/// Makes animals from the templates of their breeds, and releases them again.
class FarmingAnimalsSpawner final : public GameplayManager {
    ENGINE_TYPE(FarmingAnimalsSpawner)
public:
    static constexpr int MAX_ANIMALS_COUNT = 80;

    const engine::List<engine::Ref<Animal>>& SpawnedAnimals() const { return m_SpawnedAnimals; }
    /// The callback gets it initialised and inactive, and spawns it. An unknown breed gives no callback.
    engine::Runlet SpawnAnimal(std::string breedID, int variantIndex, engine::Vector3 position,
                               engine::Quaternion rotation, std::function<void(const engine::Ref<Animal>&)> callback);
    void RemoveAnimal(engine::Ref<Animal> animal);

private:
    void OnInitialize() override { m_SpawnedAnimals.Reserve(MAX_ANIMALS_COUNT); }
    void OnDeinitialize() override;

    engine::List<engine::Ref<Animal>> m_SpawnedAnimals;
};

}
