/*
 * Gives a screen its common behaviour: a short rise into place, the HUD items for its type, the
 * cursor state and the input hints. OnInitialize fetches the managers and OnShow sets the look and
 * the cursor. OnRegisterInputs then adds the hints and listens for a change of controller, until
 * OnUnregisterInputs takes both back. A manager that is missing only costs the part that needs it.
 */
#include "foundation/gui/BaseView.h"
#include "engine/core/Describe.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Tween.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/HudItems.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/hints/HintBarItem.h"
#include "foundation/input/hints/InputHelperManager.h"

ENGINE_DESCRIBE(App::BaseView) {
    ENGINE_FIELD(UseHintBar);
    ENGINE_FIELD(TargetHintBar);
    ENGINE_FIELD(HideHintsAfterDelay);
    ENGINE_FIELD(HintBarDefinitions);
}

namespace App {

void BaseView::OnInitialize() {
    m_helperManager = ServiceLocator::Get<InputHelperManager>();
    if (shared) m_hintsManager = shared->hintsBarManager.GetSnippet<HintsBarManager>();
}

/// A menu rises into its place. What darkens the world behind it does not, so nothing flashes between two menus.
static void RiseIntoView(const engine::Sceneling& screen) {
    constexpr float Depth = 28, Seconds = 0.18f; // units of the canvas
    // Moves the direct children one by one instead of the screen itself; a child without a rect
    // stays as it is.
    for (const engine::Ref<engine::Sceneling>& child : screen.Children()) {
        const auto rect = engine::RectTransform::Of(child);
        if (!rect) continue;
        const auto show = [rect = rect.Get()](float part) {
            // With a depth of 28, part 0 gives a lift of -28 and no presence, part 0.5 gives -14
            // and half, and part 1 gives 0 and full.
            rect->SetLift(-Depth * (1 - part));
            rect->SetPresence(part);
        };
        // Sets the starting state at once, or the child could be seen in its final place before
        // the tween's first step.
        show(0);
        // A screen shown again within 0.18 s would otherwise have two tweens pulling at the same
        // rect.
        engine::Tweens::CancelAll(rect.Get());
        // Unscaled time lets a menu rise even while the game's own time stands still.
        engine::Tweens::Run(rect.Get(), 0, 1, Seconds, show, {.ease = engine::Ease::OutCubic, .isUnscaled = true});
    }
}

void BaseView::OnShow(bool) {
    if (!IsGameplayView()) RiseIntoView(*Sceneling());
    if (shared) ShowHudItems(GetViewType(), *shared);
    if (!m_input) return;
    if (LockingCursor())
        m_input->TryLockCursor();
    else
        m_input->UnlockCursor();
}

void BaseView::OnRegisterInputs() {
    AddHints();
    // AddUnique keeps one entry for this screen, which the single Remove in OnUnregisterInputs
    // then takes away.
    if (m_helperManager) m_helperManager->OnControllerChanged().AddUnique(this, &BaseView::OnPlayerControllerChanged);
}

void BaseView::OnUnregisterInputs() {
    inputs.Clear();
    RemoveHints();
    if (m_helperManager) m_helperManager->OnControllerChanged().Remove(this, &BaseView::OnPlayerControllerChanged);
}

void BaseView::SelectFirst(const engine::Ref<engine::Selectable>& widget) {
    if (!widget) return; // an empty list
    // Noted for touch players too, who get no selection now: if they pick up a gamepad later,
    // SelectFirst has somewhere to go.
    engine::EventSystem::SetFirstSelected(widget->Sceneling());
    if (InputHelperManager::IsGamepad() || InputHelperManager::IsKeyboard()) widget->Select();
}

static engine::List<engine::Ref<HintBarItem>> HintItems(const engine::Sceneling& screen) {
    engine::List<engine::Ref<HintBarItem>> items;
    // Searched afresh on each call, so items that joined the screen after it was shown are
    // included.
    screen.FindAllInChildren(items);
    return items;
}

void BaseView::AddHints() {
    // A delay of -1 is passed for hints that are to stay.
    if (UseHintBar && m_hintsManager)
        m_hintsManager->AddHints(TargetHintBar, HintBarDefinitions, HideHintsAfterDelay ? HIDE_DELAY : -1);
    for (const auto& item : HintItems(*Sceneling())) item->Add();
}

void BaseView::RemoveHints() {
    // Does not ask for UseHintBar as AddHints does: a screen without hints of its own clears its
    // target bar as well.
    if (m_hintsManager) m_hintsManager->ClearHints(TargetHintBar, false);
    for (const auto& item : HintItems(*Sceneling())) item->Remove();
}

/// Hints that have disappeared by now are shown once more, and a gamepad finds the focus that a finger needs not.
void BaseView::OnPlayerControllerChanged() {
    // Runs with no RemoveHints in between, so the items have to bear a second Add.
    AddHints();
    if (InputHelperManager::IsGamepad() && !engine::EventSystem::Selected()) engine::EventSystem::SelectFirst();
}

}
