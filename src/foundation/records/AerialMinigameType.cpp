/*
 * Lists the record's fields for the engine; Scene.h completes the type behind sceneAsset.
 */
#include "foundation/records/AerialMinigameType.h"
#include "engine/core/Describe.h"
#include "engine/scene/Scene.h"

ENGINE_DESCRIBE(App::AerialMinigameType) {
    ENGINE_FIELD(nameId);
    ENGINE_FIELD(sceneAsset);
    ENGINE_FIELD(startingPanelType);
    ENGINE_FIELD(icon);
}
