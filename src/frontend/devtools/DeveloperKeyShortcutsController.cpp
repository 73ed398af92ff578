/*
 * Empties what outlives a scene before loading the first one again: stored preferences, registered
 * services and the loader's scene handles. The load comes last, so the new start finds none of
 * them.
 */
#include "frontend/devtools/DeveloperKeyShortcutsController.h"
#include "engine/input/Input.h"
#include "engine/storage/Preferences.h"
#include "foundation/app/loading/StandaloneSceneLoader.h"
#include "foundation/app/messaging/ServiceLocator.h"

namespace App {

void DeveloperKeyShortcutsController::Update() {
    using engine::Input, engine::KeyCode;
    if (!Input::IsHeld(KeyCode::Q) || !Input::IsHeld(KeyCode::LeftControl) || !Input::IsHeld(KeyCode::LeftShift))
        return;
    engine::Preferences::Shared().DeletePrefix("");
    ServiceLocator::Clear();
    if (const auto loader = StandaloneSceneLoader::Instance()) loader->ClearSceneHandles();
    engine::Scenes::Load("0");
}

}
