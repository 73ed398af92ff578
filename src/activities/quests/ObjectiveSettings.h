#pragma once
#include "engine/assets/Assets.h"
#include "engine/core/List.h"

namespace engine {
class AudioClip;
class Sceneling;
}

namespace App {

enum class PanelType : int32_t;

/// `Failed` also stands for a rewind to a checkpoint: objectives then undo what they spawned or locked.
enum class ObjectiveDeactiveType : int32_t { None, Failed, Abandoned };

enum class QuestTutorialShowType : int32_t { Immediate = 0, Delayed = 2, OnMessageID = 3, OnFinish = 4, None = 5 };

/// The tutorial dialog and the input locks of an objective.
struct QuestTutorialSettings {
    ENGINE_RECORD(QuestTutorialSettings)
    QuestTutorialShowType TutorialShowType = QuestTutorialShowType::None;
    std::string MobileTutorialID, PC_SwitchTutorialID;
    float ShowDelay = 5; ///< real seconds, for `Delayed`
    std::string MessageIDToShow;
    bool ImmediateUnsubscribe = true; ///< only the first matching message counts
    PanelType SpecificView{};         ///< with "gui.viewChanged"; `Unknown` is any screen
    engine::List<std::string> LockInputActions, UnlockInputActions;
};

struct QuestMarkSettings {
    ENGINE_RECORD(QuestMarkSettings)
    bool showQuestMarks = false;
    engine::List<engine::Ref<engine::Sceneling>> customQuestMarksPositions;
    float questMarksYOffset = 0; ///< metres above the target
    float questMarksScale = 1;
};

/// What an objective removes from the shared data when it is activated.
struct DataManagement {
    ENGINE_RECORD(DataManagement)
    bool CleanVehicle = false, DespawnVehicle = false, CleanNPC = false, DespawnNPC = false, CleanEnemies = false;
};

/// Other text ids for one input mode.
struct PlatformTextOverride {
    ENGINE_RECORD(PlatformTextOverride)
    std::string platform; ///< "Mobile", "PC" or "Switch"
    int shortDescriptionID = 0, longDescriptionID = 0, dialogHeaderTextID = 0;
};

/// The spoken line of one page of dialogue.
struct AudioData {
    ENGINE_RECORD(AudioData)
    const engine::AssetLink<engine::AudioClip>& AudioAssetReference() const { return m_AudioAssetReference; }

    engine::AssetLink<engine::AudioClip> m_AudioAssetReference; ///< may be empty
};

}
