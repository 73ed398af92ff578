/*
 * Declares the saved state of a dog and the manager that holds these records by settings id. Typed
 * accessors wrap raw stored values: the slot is kept as a number, and death as a non-empty revive
 * text. Change the revive time through `SetReviveTime`, which updates the text and the parsed time
 * together.
 */
#pragma once
#include "engine/core/DateTime.h"
#include "foundation/records/DogSlot.h"
#include "foundation/save/EntityManagers.h"
#include "foundation/save/activities/ActivitySaveEntity.h"

namespace App {

/// One companion, keyed by the id of its settings.
class DogSaveEntity final : public ActivitySaveEntity<DogSaveEntity> {
public:
    DogSaveEntity(std::string_view parentKey, std::string key, std::function<void()> onSavedAction);

    DogSlot Slot() const { return DogSlot(Slot_Internal.Value()); }
    void SetSlot(DogSlot slot) { Slot_Internal.SetValue(int(slot)); }
    // Looks at the text and not at the clock: a dog whose revive time has passed still counts as
    // dead until the text is emptied, for example by `SetReviveTime(0)`.
    bool IsDead() const { return !ReviveTime_Internal.Value().empty(); }
    /// Seconds from now; 0 or less means alive.
    void SetReviveTime(float duration);

    // Requires a finished load, so defaults can't be written over a stored record.
    bool CanSave() const override { return IsLoaded() && IsChanged(); }
    // Dogs that were never bought stay out of the cloud data.
    bool IsForCloud() const override { return IsOwned.Value(); }
    void Dump() override;

    StringSaveProperty Name;
    IntSaveProperty Experience, Level;
    BoolSaveProperty IsOwned;
    StringSaveProperty ReviveTime_Internal; ///< empty while it lives
    // The number of a `DogSlot`; read and write it through `Slot` and `SetSlot`.
    IntSaveProperty Slot_Internal;
    engine::DateTime ReviveTime; ///< universal; parsed from the text

private:
    void ParseReviveTime();
    void LoadData() override;
    void DeleteData() override;
    void OnCreateMockData() override;
    void OnCloudDataMerge(DogSaveEntity& cloudData) override;
};

/// One entity for every dog of the settings, owned or not.
class DogSaveEntitiesManager final : public SaveEntitiesManagerBase<DogSaveEntity, std::string> {
public:
    DogSaveEntitiesManager(std::string entityKey, AbstractSaveEntity& parent,
                           const engine::Ref<IGameConfig>& gameConfig, bool isLoadOnRequest,
                           std::function<void()> onSavedAction)
        : SaveEntitiesManagerBase(std::move(entityKey), parent, gameConfig, isLoadOnRequest, 10,
                                  std::move(onSavedAction)) {}

private:
    using Entity = std::shared_ptr<DogSaveEntity>;

    bool CanCreateID(const std::string& id) const override;
    void Load_Internal() override;
    Entity FindSaveEntity(const std::string& id) const override;
    Entity CreateSaveEntity(const std::string& id) override;
    void OnCloudDataMerge(engine::List<Entity>& cloudItems) override;
};

}
