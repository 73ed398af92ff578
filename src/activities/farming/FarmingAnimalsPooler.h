#pragma once
#include "engine/math/Rotation.h"
#include "engine/math/Vector.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

class Animal;

/// A stock of idle animals for each breed and variant, filled on request. The pens use `FarmingAnimalsSpawner`.
class FarmingAnimalsPooler final : public GameplayManager {
    ENGINE_TYPE(FarmingAnimalsPooler)
public:
    static constexpr int MAX_POOL_COUNT = 16, MAX_VARIANT_COUNT = 3;
    using Animals = engine::List<engine::Ref<Animal>>;

    bool AnimalsCreated() const { return animalsCreated; }
    const Animals& AllSpawned() const { return allSpawned; }

    /// Only the first call counts.
    void CreateAnimals();
    /// Nothing when that stock is empty.
    engine::Ref<Animal> GetCachedAnimal(const std::string& breedID, int variant);
    engine::Ref<Animal> ActivateAnimal(const std::string& breedID, int variant, engine::Vector3 position,
                                       engine::Quaternion rotation);
    /// Nothing happens to an animal that is not handed out.
    void RemoveAnimal(engine::Ref<Animal> animal);

private:
    using Stock = std::map<std::pair<std::string, int>, Animals>; ///< by breed and variant

    void OnDeinitialize() override { ClearCaches(); }
    void ClearCaches();
    engine::Runlet FillStock();

    Stock cached, spawned;
    Animals allSpawned;
    bool animalsCreated = false, animalsCreating = false;
};

}
