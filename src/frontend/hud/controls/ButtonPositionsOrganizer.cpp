/*
 * Records where each button of a column sits, and closes the gap when one is removed. RemoveButton
 * does nothing until Initialize has succeeded. A removal moves the later buttons first, then drops
 * the record, reads the positions back and destroys the object last.
 */
#include "frontend/hud/controls/ButtonPositionsOrganizer.h"
#include "engine/core/Describe.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"

ENGINE_DESCRIBE(App::ButtonPosition) { ENGINE_FIELD(buttonControl); }

namespace App {

void ButtonPosition::Initialize(std::string id, engine::Vector2 anchoredPosition) {
    if (std::exchange(isInitialized, true)) return;
    Id = std::move(id);
    AnchoredPosition = anchoredPosition;
}

void ButtonPosition::RefreshAnchoredPosition() {
    if (buttonControl) AnchoredPosition = buttonControl->FindComponent<engine::RectTransform>()->AnchoredPosition();
}

void ButtonPositionsOrganizer::Initialize(engine::List<ButtonPosition>& positions) {
    if (isInitialized) return;
    for (ButtonPosition& position : positions) {
        const auto& button = position.buttonControl;
        // Records before the missing one stay filled in, and a retry does not overwrite them.
        if (!button) return;
        position.Initialize(GetStringId(*button->Sceneling()),
                            button->FindComponent<engine::RectTransform>()->AnchoredPosition());
    }
    buttonPositions = positions;
    isInitialized = true;
}

void ButtonPositionsOrganizer::RemoveButton(engine::Ref<engine::Sceneling> button) {
    if (!isInitialized || !button) return;
    const int removed = FindIndex(GetStringId(*button));
    if (removed == invalidIndex) return;

    // The places come from the records, not from the live transforms, so moving one button does
    // not disturb the next. With records at 0, -50 and -100, removing the first puts the others at
    // 0 and -50.
    int slot = removed;
    for (int i = removed + 1; i < buttonPositions.Count(); ++i)
        if (const auto& later = buttonPositions[i].buttonControl)
            later->FindComponent<engine::RectTransform>()->SetAnchoredPosition(
                buttonPositions[slot++].AnchoredPosition);
    buttonPositions.RemoveAt(removed);
    // The next removal reads these records, so they must match where the buttons now sit.
    for (ButtonPosition& position : buttonPositions) position.RefreshAnchoredPosition();
    button->DestroyNow();
}

std::string ButtonPositionsOrganizer::GetStringId(const engine::Sceneling& button) const { return button.Name(); }

int ButtonPositionsOrganizer::FindIndex(const std::string& id) const {
    for (int i = 0; i < buttonPositions.Count(); ++i)
        if (buttonPositions[i].Id == id) return i;
    return invalidIndex;
}

}
