/*
 * Runs the pen of a field: it shows the saved animals as models while the player is near, keeps
 * their records up to date, and handles new animals, feeding and death. The records in the field's
 * save entity decide which animals exist; AnimalInstances holds just their models, so an animal
 * ages and starves without one. After Initialize, OnFrame works on three timers: spawning or
 * despawning by distance, wandering, and updating the records. Models arrive some time after they
 * are requested, so the spawn callback checks the record again.
 */
#include "activities/farming/FarmingAnimalEnclosure.h"
#include "activities/farming/AnimalSaveEntity.h"
#include "activities/farming/FarmingEnclosureNavmeshController.h"
#include "activities/farming/Field.h"
#include "activities/farming/FieldsManager.h"
#include "activities/farming/Troughs.h"
#include "activities/farming/saves/FarmTime.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/core/Describe.h"
#include "engine/core/List.h"
#include "engine/core/Payload.h"
#include "engine/core/Ref.h"
#include "engine/math/Random.h"
#include "engine/math/Shapes.h"
#include "engine/math/Vector.h"
#include "engine/navigation/Navigation.h"
#include "engine/render/Renderer.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/DamageTypes.h"
#include "foundation/records/FarmingTypes.h"
#include "foundation/records/FieldState.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/animals/FarmingAnimalsSpawner.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"

ENGINE_DESCRIBE(App::FarmingAnimalEnclosure) {
    ENGINE_FIELD(EnclosureObjects);
    ENGINE_FIELD(refillTrigger);
    ENGINE_FIELD(MaxCapacity);
    ENGINE_FIELD(DistanceToDespawn);
    ENGINE_FIELD(DespawnCheckFrequency);
    ENGINE_FIELD(SaveUpdateFrequency);
    ENGINE_FIELD(CannotRefillYetID);
    ENGINE_FIELD(NotEnoughMoneyID);
}

namespace App {

using engine::Ref, engine::Vector3;

static Ref<BreedAnimalSettingsItem> BreedOf(const AnimalSaveEntity& record) {
    return SettingsManager::FarmingAnimalsSettings()->Find(record.AnimalSettingsID);
}

// Falls back to the given point when the navigation mesh has nothing within radius, so callers get
// a position either way.
static Vector3 SnapToPenFloor(Vector3 point, float radius) {
    const auto found = engine::Navigation::Nearest(point, radius);
    return found ? found.position : point;
}

static Vector3 RandomFloorPoint(const engine::Bounds& box) {
    const float x = engine::Random::Range(box.min.x, box.max.x);
    return {x, box.min.y, engine::Random::Range(box.min.z, box.max.z)};
}

void FarmingAnimalEnclosure::Initialize(const Ref<FieldsManager>& manager) {
    fieldsManager = manager;
    Field = FindComponent<App::Field>();
    Sceneling()->FindAllInChildren(foodFillers, true);
    engine::List<Ref<FieldTrigger>> triggers;
    Sceneling()->FindAllInChildren(triggers, true);
    for (const auto& trigger : triggers) fieldTriggersBounds.Add(trigger->WorldBounds());
    despawnTimer.Run(DespawnCheckFrequency);
    wanderTimer.Run(engine::Random::Range(10.0f, 20.0f));
    saveTimer.Run(SaveUpdateFrequency);
    ServiceLocator::SubscribeMessage(MessageID::Animal::Died, this, &FarmingAnimalEnclosure::OnAnimalDied);
}

void FarmingAnimalEnclosure::Deinitialize() {
    fieldsManager = {};
    ServiceLocator::UnsubscribeMessage(MessageID::Animal::Died, this, &FarmingAnimalEnclosure::OnAnimalDied);
}

void FarmingAnimalEnclosure::OnActivation() {
    EnclosureObjects->SetActive(true);
    refillTrigger->Initialize(fieldsManager->GameplayDirector());
    refillTrigger->RegisterInteraction();
}

void FarmingAnimalEnclosure::OnDeactivation() {
    refillTrigger->UnregisterInteraction();
    EnclosureObjects->SetActive(false);
}

int FarmingAnimalEnclosure::CurrentAnimalCount() const { return Field->SaveEntity->animals.Count(); }

int FarmingAnimalEnclosure::RefillPrice() const {
    if (!Field) return 0;
    // Charges for the missing part of the food only, rounded down: at food level 0.25, field size
    // 4 and a price of 100 it is 0.75 * 4 * 100 = 300.
    return int((1 - Field->SaveEntity->GetFoodLevel()) * float(Field->FieldSize()) *
               float(SettingsManager::FarmingSettings()->FoodRefillPrice()));
}

Vector3 FarmingAnimalEnclosure::GetRandomInsidePoint() const {
    // Needs at least one box. Each box is equally likely, whatever its size.
    return SnapToPenFloor(
        RandomFloorPoint(fieldTriggersBounds[size_t(engine::Random::Range(0, fieldTriggersBounds.Count()))]), 30);
}

void FarmingAnimalEnclosure::OnFrame(float) {
    if (!fieldsManager || Field->State() != FieldState::Enclosure) return;
    const auto player = fieldsManager->GameplayDirector()->Player();
    if (!player) return;
    if (despawnTimer.Done()) {
        // Both calls do nothing when their work is already done, so they can be repeated at each
        // check. The records are updated below at any distance.
        Distance(player->Position(), Field->CenterPosition()) > DistanceToDespawn ? DespawnAnimals() : SpawnAnimals();
        despawnTimer.Run(DespawnCheckFrequency);
    }
    if (wanderTimer.Done()) { // an animal that has reached its spot stays there until it gets another
        if (const auto animal = GetRandomElement(AnimalInstances)) animal->GetNewRandomSpot();
        wanderTimer.Run(engine::Random::Range(10.0f, 20.0f));
    }
    if (!saveTimer.Done()) return;
    const auto records = Field->SaveEntity->animals; // a death removes one
    for (const Record& record : records) UpdateAnimal(record);
    for (const auto& trough : foodFillers) trough->Fill = Field->SaveEntity->GetFoodLevel();
    saveTimer.Run(SaveUpdateFrequency);
}

void FarmingAnimalEnclosure::UpdateAnimal(const Record& record) {
    const auto breed = BreedOf(*record);
    record->UpdateAnimal(*breed, *Field->SaveEntity);
    const auto animal = FindInstance(record.get());
    if (animal) animal->SetLevel(record->level);
    // Share of the survivable hunger that has passed, 1 being death: 90 minutes hungry out of 180
    // gives 0.5. A survival time of 0 counts as one minute, which avoids a division by zero.
    const float starvation =
        record->isHungry ? record->hungerTime / 60 / float(std::max(breed->HungrySurvivalTime(), 1)) : 0;
    if (starvation >= 1 || record->DiesOfOldAge()) {
        // Hunger is named as the cause when both apply.
        Field->SaveEntity->AddNotification(starvation >= 1 ? FarmingNotificationType::AnimalDiedHunger
                                                           : FarmingNotificationType::AnimaldiedOldAge,
                                           {}, record->AnimalSettingsID, record->level);
        if (animal) animal->KillAnimal();
        // Does not despawn the model, only cuts it off from its record. The list copied in OnFrame
        // keeps the record itself alive until this method is over.
        RemoveAnimal(record.get(), false);
    } else if (animal && record->isHungry) {
        const auto health = animal->Health();
        // Health may not exceed the share of survival time left. With a maximum of 100, starvation
        // at 0.25 and 90 left, the cap is 75 and the damage 15; an animal already below the cap is
        // not touched.
        const float excess = health->GetCurrentHealthNumeric() - (1 - starvation) * health->MaxHealth();
        if (excess > 0) health->ApplyDamage(excess, DamageTypes::None, {}, {}, 0);
    }
}

void FarmingAnimalEnclosure::SpawnAnimals() {
    if (!AnimalInstances.IsEmpty()) return;
    // A record whose model is still loading is passed over, since AnimalInstances can be empty
    // until then and the next check would ask for a second model.
    for (const Record& record : Field->SaveEntity->animals)
        if (!record->IsSpawning) SpawnAnimal(record, GetRandomInsidePoint(), false);
}

void FarmingAnimalEnclosure::DespawnAnimals() {
    // The list is emptied before the first Despawn, so whatever that sets off cannot alter the
    // list being walked.
    for (const auto& animal : std::exchange(AnimalInstances, {}))
        if (animal) animal->Despawn(true);
}

void FarmingAnimalEnclosure::SpawnAnimal(const Record& record, Vector3 home, bool isNew) {
    constexpr float CornerReach = 300, Lift = 0.75f; // metres
    if (corners.IsEmpty()) // not at the initialisation, when the navigation mesh may be missing still
        for (const engine::Bounds& box : fieldTriggersBounds)
            for (const float x : {box.min.x, box.max.x})
                for (const float z : {box.min.z, box.max.z})
                    corners.Add(SnapToPenFloor({x, box.min.y, z}, CornerReach));
    record->IsSpawning = true;
    const auto spawner = fieldsManager->GameplayDirector()->GetManager<FarmingAnimalsSpawner>();
    StartRunlet(
        spawner->SpawnAnimal(record->AnimalSettingsID, record->blueprintVariationId, home, {},
                             [this, record, spawner, isNew](const Ref<Animal>& animal) {
                                 record->IsSpawning = false;
                                 // The captured shared pointer keeps the record alive while the
                                 // model loads, but the field may have dropped it by then.
                                 if (!Field->SaveEntity->animals.Contains(record))
                                     return spawner->RemoveAnimal(animal); // sold meanwhile
                                 animal->SetSaveEntity(record.get());
                                 const auto navigation = animal->FindComponent<FarmingEnclosureNavmeshController>();
                                 navigation->AssignEnclosure(this);
                                 Vector3 place = navigation->FindRandomWanderingPoint();
                                 const auto hasPlace = [&](const engine::Bounds& box) { return box.Contains(place); };
                                 if (!fieldTriggersBounds.Find(hasPlace)) place = GetRandomInsidePoint();
                                 animal->Spawn(place + Vector3::Up * Lift, {}, true);
                                 AnimalInstances.Add(animal);
                                 if (isNew) animal->Bark();
                             }));
}

// Gives null while the animal has no model, for instance when it is still loading.
Ref<Animal> FarmingAnimalEnclosure::FindInstance(const AnimalSaveEntity* record) const {
    const auto* found =
        AnimalInstances.Find([&](const auto& animal) { return animal && animal->SaveEntity() == record; });
    return found ? *found : nullptr;
}

void FarmingAnimalEnclosure::CreateNewAnimal(const Ref<BreedAnimalSettingsItem>& breed) {
    FarmingFieldSaveEntity& saved = *Field->SaveEntity;
    if (saved.animals.Count() >= ENCLOSURE_MAX_ANIMAL_COUNT) return;
    // Numbered by the present count: in field F with three animals the new one is F_3 and its
    // products F_3_0, F_3_1 and so on. The key is free only if the others run from 0 without a
    // gap.
    const std::string key = saved.SettingsID + "_" + std::to_string(saved.animals.Count());
    const float spread = SettingsManager::FarmingSettings()->AnimalValuesRandomOffset();
    // offset is a percentage, and factor scales the times: -5 gives 0.95, so a BaseFedTime of 120
    // minutes becomes 114. The goods get the same offset through GetIncrementedValue.
    const float offset = engine::Random::Range(-spread, spread), factor = 1 + offset / 100;
    AnimalSaveEntity::Products products;
    for (const AnimalGoodsPresetData& preset : breed->Goods().Goods()) {
        products.Add(std::make_shared<AnimalProductSaveEntity>(key, key + "_" + std::to_string(products.Count())));
        products.Last()->Initialize(preset.GoodsID(), 0, 0, preset.GetIncrementedValue(1, offset));
    }
    const auto record = std::make_shared<AnimalSaveEntity>(saved.SettingsID, key);
    record->Initialize(breed->ID(), engine::Random::Range(0, breed->BlueprintVariants().Count()),
                       FarmTime::InMinutes(0), FarmTime::InMinutes(factor * float(breed->BaseFedTime())), offset,
                       FarmTime::InMinutes(factor * breed->LifeExpectancy() * 60), std::move(products));
    // Added before the spawn, whose callback sends back a model if the field does not hold its
    // record.
    saved.animals.Add(record);
    constexpr float Lift = 10; // metres
    const Vector3 home = fieldsManager->ActiveField() == Field ? fieldsManager->GameplayDirector()->Player()->Position()
                                                               : Field->MainFieldRenderer->Sceneling()->Position();
    SpawnAnimal(record, home + Vector3::Up * Lift, true);
    Field->SaveSettings();
    // Free and without calling the animals. It comes after the new record was added, so the food
    // time counts one more eater, and it replaces the hungryIn set above.
    FoodRefill(false, false);
}

void FarmingAnimalEnclosure::FoodRefill(bool callAnimals, bool payForRefill) {
    constexpr int RefilledTextID = 19319;
    FarmingFieldSaveEntity& saved = *Field->SaveEntity;
    if (!saved.CanBeFoodRefilled() && callAnimals) return Feedback::ShowRefusal(this, CannotRefillYetID);
    // Comes after the refusal above, so a refill that is refused as too early costs nothing.
    if (payForRefill && !CurrencyManager::TryBuy(fieldsManager->GameplayDirector()->Saves()->playerSave, RefillPrice(),
                                                 CurrencyType::GameMoney, "Farm.Refill"))
        return Feedback::ShowRefusal(this, NotEnoughMoneyID);
    // Each animal shortens the time the food lasts. With 100 minutes per unit of size and two
    // level 5 animals using 10 + 2 * 5 each, 60 are left, so a field of size 3 has food for 180
    // minutes.
    float minutesPerSize = SettingsManager::FarmingSettings()->FoodDurationByFieldSize();
    for (const Record& record : saved.animals) {
        const auto breed = BreedOf(*record);
        minutesPerSize -= breed->BaseFoodConsumption() + breed->FoodConsumptionAdditionByLevel() * float(record->level);
    }
    saved.OnFoodRefill(int(minutesPerSize * float(Field->FieldSize())));
    if (callAnimals)
        for (const auto& animal : AnimalInstances)
            if (animal && animal->SaveEntity()) animal->GoFeed(RandomFloorPoint(refillTrigger->FeedingBounds()));
    // Has to follow saved.OnFoodRefill, because each animal reckons its hunger from the time at
    // which the field's food runs out.
    for (const Record& record : saved.animals) record->OnFoodRefill(saved, *BreedOf(*record));
    saved.Save(); // or a game killed now would come back with food in the trough and the animals starving
    Feedback::ShowText(this, Feedback::Colored(Feedback::Text(RefilledTextID), Feedback::Green));
}

void FarmingAnimalEnclosure::RemoveAnimal(const AnimalSaveEntity* record, bool despawn) {
    if (const auto animal = FindInstance(record)) {
        // Cut off first, since the record may be destroyed at the end of this method.
        animal->SetSaveEntity(nullptr);
        // Without despawn the model stays in AnimalInstances, where OnAnimalDied must still find
        // it to clear the body away.
        if (despawn) {
            AnimalInstances.Remove(animal);
            animal->Despawn(true);
        }
    }
    Field->SaveEntity->RemoveAnimal(record);
}

void FarmingAnimalEnclosure::RemoveAllAnimals() {
    // Models still loading are turned away on arrival, as their records have left the field by
    // then.
    DespawnAnimals();
    Field->SaveEntity->RemoveAllAnimals();
}

void FarmingAnimalEnclosure::OnAnimalDied(const engine::Payload&, const engine::Payload& data) {
    const auto animal = data.As<Animal>();
    if (!animal || !AnimalInstances.Contains(animal)) return;
    animal->Despawn(false);
    // The link is null if RemoveAnimal has already run for this animal, as can happen after a
    // death in UpdateAnimal; then only the model goes.
    if (animal->SaveEntity()) RemoveAnimal(animal->SaveEntity(), false);
}

}
