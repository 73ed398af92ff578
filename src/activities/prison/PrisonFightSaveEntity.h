#pragma once
#include "foundation/save/activities/ActivitySaveEntity.h"

namespace App {

/// How far the player has come in the prison club.
class PrisonFightSaveEntity final : public ActivitySaveEntity<PrisonFightSaveEntity> {
public:
    PrisonFightSaveEntity(std::string_view parentKey, std::string_view key, std::function<void()> savedAction = {});

    void LoadPrisonData(SaveEntities& saveEntities);
    void Dump() override;

    int tournamentProgress = 0; ///< the round of the player's next fight; -1 outside a tournament
    int wins = 0;

private:
    void OnCloudResolveType_Merge(PrisonFightSaveEntity& cloudData) override;
    void OnCloudResolveType_PreferCloud(PrisonFightSaveEntity& cloudData) override;
};

}
