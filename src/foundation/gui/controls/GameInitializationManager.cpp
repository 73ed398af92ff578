/*
 * Loads the preferred language, then finds the start screen among the children, hands it the game
 * configuration and activates it. The language comes first so that the screen starts with it;
 * without such a child only the language is loaded.
 */
#include "foundation/gui/controls/GameInitializationManager.h"
#include "engine/core/Describe.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/scene/GameData.h"
#include "foundation/gui/controls/InitialGameControl.h"

ENGINE_DESCRIBE(App::GameInitializationManager) {}

namespace App {

void GameInitializationManager::Initialize(const engine::Ref<IDataProvider>& dataProvider) {
    LocalizationManager::Instance().LoadPreferredLanguage();
    gameControl = FindInChildren<InitialGameControl>(true);
    if (!gameControl) return;
    gameControl->Initialize(dataProvider->Data()->GameConfig());
    gameControl->Activate();
}

}
