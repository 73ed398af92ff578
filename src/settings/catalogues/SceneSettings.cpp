/*
 * Describes the scene catalogue, whose entries tie a scene to its display data, ad settings and
 * loading-screen delay.
 */
#include "settings/catalogues/SceneSettings.h"
#include "engine/core/Describe.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Sprite.h"

// sceneReference and sceneName are independent fields; editing one does not update the other.
ENGINE_DESCRIBE(App::SceneSettingItem) {
    type.Field("sceneReference", &SceneSettingItem::sceneReference);
    type.Field("sceneName", &SceneSettingItem::sceneName);
    type.Field("sceneType", &SceneSettingItem::sceneType);
    type.Field("nameID", &SceneSettingItem::nameID);
    type.Field("imageReference", &SceneSettingItem::imageReference);
    type.Field("sceneAdSettings", &SceneSettingItem::sceneAdSettings);
    type.Field("hideLoadingScreenDelay", &SceneSettingItem::hideLoadingScreenDelay);
}
ENGINE_DESCRIBE(App::SceneSettings) { DescribeItems(type); }
