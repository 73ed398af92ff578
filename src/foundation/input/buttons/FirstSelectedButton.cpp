/*
 * Makes its object the selected one for players with a gamepad. It tries when it is enabled and
 * again whenever the controller changes, for as long as it stays enabled.
 */
#include "foundation/input/buttons/FirstSelectedButton.h"
#include "engine/core/Describe.h"
#include "engine/ui/EventSystem.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/ButtonSelectionBackgroundChange.h"
#include "foundation/input/hints/InputHelperManager.h"

ENGINE_DESCRIBE(App::FirstSelectedButton) {}

namespace App {

void FirstSelectedButton::OnObjectEnabled() {
    if (const auto helper = ServiceLocator::Get<InputHelperManager>(false))
        helper->OnControllerChanged().AddUnique(this, &FirstSelectedButton::Refresh);
    // The event only tells of changes, so a gamepad already in use has to be handled here.
    Refresh();
}

void FirstSelectedButton::OnObjectDisabled() {
    if (const auto helper = ServiceLocator::Get<InputHelperManager>(false))
        helper->OnControllerChanged().Remove(this, &FirstSelectedButton::Refresh);
}

void FirstSelectedButton::Refresh() {
    // With other controllers the current selection is left alone.
    if (!InputHelperManager::IsGamepad() || !Sceneling()->IsActive()) return;
    engine::EventSystem::SetFirstSelected(Sceneling());
    engine::EventSystem::Select(Sceneling());
    engine::EventSystem::SetSendsNavigation(true);
    if (const auto background = FindComponent<ButtonSelectionBackgroundChange>()) background->Refresh();
}

}
