/*
 * Describes a scene's entry and the catalogue holding them. Scene and Sprite are included in full
 * here because the header only declares them.
 */
#include "foundation/settings/catalogues/SceneSettings.h"
#include "engine/core/Describe.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Sprite.h"

ENGINE_DESCRIBE(App::SceneSettingItem) {
    ENGINE_FIELD(sceneReference);
    ENGINE_FIELD(sceneName);
    ENGINE_FIELD(sceneType);
    ENGINE_FIELD(nameID);
    ENGINE_FIELD(imageReference);
    ENGINE_FIELD(sceneAdSettings);
    ENGINE_FIELD(hideLoadingScreenDelay);
}
ENGINE_DESCRIBE(App::SceneSettings) { DescribeItems(type); }
