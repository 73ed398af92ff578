#pragma once
#include "activities/farming/FarmingAnimalEnclosure.h"
#include "activities/farming/FieldState.h"

namespace App {

/// A piece of farmland.
class Field final : public engine::Component {
    ENGINE_TYPE(Field)
public:
    FieldState State() const;
    float CurrentStateProgress() const; ///< percent of what its state waits for
    bool HasActivePlantCluster() const;
    int FieldSize() const; ///< plots that one purchase of seeds is for
    engine::Ref<FarmingAnimalEnclosure> Enclosure() const;
    void SeedsBought(const std::string& settingsID);
    void SwitchFieldState(FieldState fieldState, bool saveSettings, bool forceSwitch);
};

class FieldsManager final : public engine::Component {
    ENGINE_TYPE(FieldsManager)
public:
    bool HasNewNotification() const;
    bool PlayerIsInFarmlands() const;
    int GetTotalSeedsCount(const std::string& settingsID, const engine::Ref<Field>& field) const;

    engine::Ref<Field> activeField;  ///< where the player is; nothing elsewhere
    engine::Ref<Field> FieldForShop; ///< that the farm shop sells for, in place of the active one
};

}
