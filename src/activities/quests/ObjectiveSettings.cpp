/*
 * Describes the settings records of objectives to the engine, field by field under their member
 * names. A field that is added to a record in the header needs its own entry here to be described
 * as well.
 */
#include "activities/quests/ObjectiveSettings.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Describe.h"
#include "engine/scene/Sceneling.h"

ENGINE_DESCRIBE_ENUM(App::QuestTutorialShowType) {
    // The numbers are written out because they skip 1 and so differ from the position in the list:
    // `OnFinish` is at index 3 but has the value 4.
    type.values = {{"Immediate", 0}, {"Delayed", 2}, {"OnMessageID", 3}, {"OnFinish", 4}, {"None", 5}};
}
ENGINE_DESCRIBE(App::QuestTutorialSettings) {
    ENGINE_FIELD(TutorialShowType);
    ENGINE_FIELD(MobileTutorialID);
    ENGINE_FIELD(PC_SwitchTutorialID);
    ENGINE_FIELD(ShowDelay);
    ENGINE_FIELD(MessageIDToShow);
    ENGINE_FIELD(ImmediateUnsubscribe);
    ENGINE_FIELD(SpecificView);
    ENGINE_FIELD(LockInputActions);
    ENGINE_FIELD(UnlockInputActions);
}
ENGINE_DESCRIBE(App::QuestMarkSettings) {
    ENGINE_FIELD(showQuestMarks);
    ENGINE_FIELD(customQuestMarksPositions);
    ENGINE_FIELD(questMarksYOffset);
    ENGINE_FIELD(questMarksScale);
}
ENGINE_DESCRIBE(App::DataManagement) {
    ENGINE_FIELD(CleanVehicle);
    ENGINE_FIELD(DespawnVehicle);
    ENGINE_FIELD(CleanNPC);
    ENGINE_FIELD(DespawnNPC);
    ENGINE_FIELD(CleanEnemies);
}
ENGINE_DESCRIBE(App::PlatformTextOverride) {
    ENGINE_FIELD(platform);
    ENGINE_FIELD(shortDescriptionID);
    ENGINE_FIELD(longDescriptionID);
    ENGINE_FIELD(dialogHeaderTextID);
}
ENGINE_DESCRIBE(App::AudioData) { ENGINE_FIELD(m_AudioAssetReference); }
