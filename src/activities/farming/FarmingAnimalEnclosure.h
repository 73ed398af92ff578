#pragma once
#include "engine/core/Payload.h"
#include "engine/math/Shapes.h"
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class Animal;
class AnimalSaveEntity;
class BreedAnimalSettingsItem;
class Field;
class FieldsManager;
class RefillFoodTrigger;
class TroughFiller;

/// Makes the field on its object a pen. The animals are saved records; live ones exist only near the player.
class FarmingAnimalEnclosure final : public engine::Component {
    ENGINE_TYPE(FarmingAnimalEnclosure)
public:
    static constexpr int ENCLOSURE_MAX_ANIMAL_COUNT = 10;

    void Initialize(const engine::Ref<FieldsManager>& manager);
    void Deinitialize();
    void OnActivation();
    void OnDeactivation();

    int CurrentAnimalCount() const;
    bool FullCapacity() const { return CurrentAnimalCount() >= MaxCapacity; }
    int RefillPrice() const;
    engine::Vector3 GetRandomInsidePoint() const;

    void CreateNewAnimal(const engine::Ref<BreedAnimalSettingsItem>& breed);
    void RemoveAnimal(const AnimalSaveEntity* record, bool despawn);
    void RemoveAllAnimals();
    void FoodRefill(bool callAnimals, bool payForRefill);
    void SpawnAnimals();
    void DespawnAnimals();

    int MaxCapacity = ENCLOSURE_MAX_ANIMAL_COUNT;
    engine::List<engine::Ref<Animal>> AnimalInstances;
    engine::List<engine::Vector3> corners; ///< walkable; frightened animals flee to them
    engine::List<engine::Bounds> fieldTriggersBounds;

private:
    using Record = std::shared_ptr<AnimalSaveEntity>;

    void OnFrame(float) override;
    void UpdateAnimal(const Record& record);
    void SpawnAnimal(const Record& record, engine::Vector3 home, bool isNew);
    engine::Ref<Animal> FindInstance(const AnimalSaveEntity* record) const;
    void OnAnimalDied(const engine::Payload&, const engine::Payload& data);

    engine::Ref<engine::Sceneling> EnclosureObjects; ///< fences, troughs and the refill point
    engine::Ref<RefillFoodTrigger> refillTrigger;
    float DistanceToDespawn = 100;                               ///< metres from the field's centre
    float DespawnCheckFrequency = 0.2f, SaveUpdateFrequency = 1; ///< seconds
    int CannotRefillYetID = 20318, NotEnoughMoneyID = 4099;      ///< texts

    engine::Ref<App::Field> Field;
    engine::Ref<FieldsManager> fieldsManager; ///< only while it is initialised
    engine::List<engine::Ref<TroughFiller>> foodFillers;
    DurationTimer despawnTimer, saveTimer, wanderTimer;
};

}
