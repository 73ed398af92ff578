/*
 * Chooses the interface by the game title in the configuration, instantiates its blueprint under
 * this object and tells the new app which type of scene is active. A title without an entry is
 * logged and gets the first one instead.
 */
#include "foundation/gui/GameGUISceneProvider.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/app/scene/GameData.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/settings/IGameConfig.h"

ENGINE_DESCRIBE(App::GameGUIType) {
    ENGINE_FIELD(GameTitle);
    ENGINE_FIELD(GUIBlueprint);
}
ENGINE_DESCRIBE(App::GameGUISceneProvider) {
    ENGINE_FIELD(isTest);
    ENGINE_FIELD(testSceneHeroType);
    ENGINE_FIELD(gameGUITypes);
}

namespace App {

void GameGUISceneProvider::Initialize(const engine::Ref<IDataProvider>& dataProvider) {
    CreateGUI(dataProvider->Data()->GameConfig()->GameTitle());
}

void GameGUISceneProvider::CreateGUI(App::GameTitle title) {
    const GameGUIType* found = nullptr;
    // With two entries for one title the first wins. The pointer leads into the list, which must
    // not change before the blueprint is used.
    for (const GameGUIType& type : gameGUITypes)
        if (!found && type.GameTitle == title) found = &type;
    if (!found) {
        // Needs at least one entry in the list.
        found = &gameGUITypes.First();
        engine::Log::Error(
            "GUI selector missing definition for gameTitle = {0} creating instead first defined GUI for game = {1}.",
            engine::EnumText(title), engine::EnumText(found->GameTitle));
    }
    found->GUIBlueprint->Instantiate(Sceneling())
        ->FindComponent<MvcApp>()
        ->SetSceneType(SceneHelper::GetActiveSceneType());
}

}
