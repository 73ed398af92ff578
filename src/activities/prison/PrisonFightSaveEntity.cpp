/*
 * Ties the prison club's progress to the save system. A static maker, registered when the program
 * starts, builds the entity from the place it is given, and the constructor binds each saved key
 * to its field. When a cloud save and the local one differ, one of the two resolve methods changes
 * this entity in place and leaves the cloud copy as it was.
 */
#include "activities/prison/PrisonFightSaveEntity.h"
#include "engine/core/Log.h"
#include "foundation/save/JoinedSave.h"
#include "foundation/save/cloud/CloudInfoSaveEntity.h"

namespace App {

static const JoinedSave<PrisonFightSaveEntity>::Maker s_PrisonFightSave([](const SavePlace& place) {
    return std::make_unique<PrisonFightSaveEntity>(place.parentKey, place.name, place.onSaved);
});

PrisonFightSaveEntity::PrisonFightSaveEntity(std::string_view parentKey, std::string_view key,
                                             std::function<void()> savedAction)
    : ActivitySaveEntity(parentKey, key, std::move(savedAction)) {
    Keep("tournamentProgress", &PrisonFightSaveEntity::tournamentProgress);
    // The key and the field differ in name: existing saves hold the wins under "rank", so a
    // changed key would no longer find them.
    Keep("rank", &PrisonFightSaveEntity::wins);
}

void PrisonFightSaveEntity::LoadPrisonData(SaveEntities& saveEntities) { LoadLate(saveEntities, SlotType::Prison); }

void PrisonFightSaveEntity::Dump() { engine::Log::Info("TournamentProgress: {0}", tournamentProgress); }

// Each field is settled by itself, so the result can mix both saves: progress 2 with 5 wins here
// and progress -1 with 8 wins in the cloud give 2 and 8.
void PrisonFightSaveEntity::OnCloudResolveType_Merge(PrisonFightSaveEntity& cloudData) {
    tournamentProgress = std::max(tournamentProgress, cloudData.tournamentProgress);
    wins = std::max(wins, cloudData.wins);
}

void PrisonFightSaveEntity::OnCloudResolveType_PreferCloud(PrisonFightSaveEntity& cloudData) {
    tournamentProgress = cloudData.tournamentProgress;
    wins = cloudData.wins;
}

}
