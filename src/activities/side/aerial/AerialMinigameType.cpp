/*
 * Describes AerialMinigameType to the engine by pairing names with members; renaming a member
 * leaves its described name as it is.
 */
#include "activities/side/aerial/AerialMinigameType.h"
#include "engine/core/Describe.h"
#include "engine/scene/Scene.h"

ENGINE_DESCRIBE(App::AerialMinigameType) {
    type.Field("nameId", &AerialMinigameType::nameId);
    type.Field("sceneAsset", &AerialMinigameType::sceneAsset);
    type.Field("startingPanelType", &AerialMinigameType::startingPanelType);
    type.Field("icon", &AerialMinigameType::icon);
}
