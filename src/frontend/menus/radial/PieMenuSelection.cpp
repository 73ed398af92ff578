/*
 * Turns the direction in which the player points into a selected item of the ring, and a press
 * into a click on that item. A sample runs from a device offset through an angle and a sector to
 * an item index, and a changed index sends exit and enter calls to the items. Updates do nothing
 * until selection is enabled, and a click has to be allowed separately.
 */
#include "frontend/menus/radial/PieMenuSelection.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputModeProvider.h"
#include "frontend/menus/radial/PieMenu.h"

namespace App {

using engine::Input, engine::KeyCode, engine::Vector2;

bool InputDeviceGetter::IsAnyInputSelectionPressed() {
    const auto input = ServiceLocator::GetInput();
    const bool isPointerDown = !InputModeProvider::IsSwitchPlatform() && Input::WentDown(KeyCode::MouseLeft);
    return isPointerDown || input->HotMenu.GetButtonUp() || input->Yes.GetButtonDown();
}

bool InputDeviceGetter::IsAnyInputClosePressed() {
    return Input::WentDown(KeyCode::Escape) || ServiceLocator::GetInput()->No.GetButtonDown();
}

void InputDeviceGetter::ResetInputs() {
    m_lastMousePos = Input::MousePosition();
    isPointerActive = false;
}

Vector2 InputDeviceGetter::GetInputsPosition(Vector2 centre) {
    constexpr float DeadZone = 55, StickReach = 10000; // pixels
    const Vector2 stick = ServiceLocator::GetInput()->Joystick.GetAxes(), mouse = Input::MousePosition();
    if (stick.Length() > 1e-5f) {
        // A deflected stick overrules the mouse. After its release the result is zero until a
        // changed mouse position is seen.
        isPointerActive = false;
        return stick.Unit() * StickReach;
    }
    if (std::exchange(m_lastMousePos, mouse) != mouse) isPointerActive = !InputModeProvider::IsSwitchPlatform();
    return isPointerActive && (mouse - centre).Length() > DeadZone ? mouse - centre : Vector2();
}

float SelectionCalculator::CalculateAngle(Vector2 position) {
    // atan2 gives -180 to 180, which the added turn makes positive: straight up is 90, straight
    // down is -90 + 360 = 270.
    return std::fmod(std::atan2(position.y, -position.x) * engine::ToDegrees + 360, 360.f);
}

int SelectionCalculator::CalculateSelection(const PieMenuInfo& menu, int itemCount, Vector2 position,
                                            int constraintMaxDistance) {
    // More than 360 items would round the sector width, 360 / itemCount, down to 0 and divide by
    // it.
    if (position == Vector2() || position.Length() < constraintMaxDistance || itemCount < 1 || itemCount > 360)
        return -1;
    const float angle = CalculateAngle(position);
    const int sector = int(std::fmod(menu.Rotation + angle + 360, 360.f)) / (360 / itemCount);
    const int slot = AdjustSelection(menu, itemCount, sector, angle);
    // With 4 items, no rotation and no spacing, pointing up is 90 degrees, sector 90 / 90 = 1 and
    // item 4 - 1 = 3.
    return slot >= 1 ? itemCount - slot : 0; // slots count clockwise, items the other way
}

int SelectionCalculator::AdjustSelection(const PieMenuInfo& menu, int itemCount, int selection, float angle) {
    if (menu.MenuItemSpacing < 2) return selection;
    const float gap = float(menu.MenuItemSpacing),
                from = (menu.MenuItemDegrees + gap) * selection + 720 - menu.Rotation;
    // With 4 items of 80 degrees, a gap of 10 and no rotation, slice 0 reaches from 355 to 85, so
    // start exceeds end where a slice crosses zero. An angle of 358 is in sector 3, whose slice
    // ends at 355, and moves on to 0.
    const float start = std::fmod(from - gap / 2, 360.f), end = std::fmod(from + menu.MenuItemDegrees + gap / 2, 360.f);
    const bool isInside = start > end ? angle >= start || angle <= end : angle >= start && angle <= end;
    return isInside ? selection : selection + 1 < itemCount ? selection + 1 : 0;
}

void MenuItemSelectionHandler::ToggleSelection(bool enabled) {
    // Comes first so that the item selected until now still gets its exit call.
    SelectMenuItem(-1);
    isEnabled = enabled;
    untilSample = 0;
    inputDevices.ResetInputs();
}

void MenuItemSelectionHandler::Update() {
    if (!isEnabled) return;
    untilSample -= engine::Time::UnscaledDelta();
    // A finger points and clicks in the same frame.
    if (untilSample <= 0 || Input::WentDown(KeyCode::MouseLeft)) HandleSelection();
    DetectClick();
}

void MenuItemSelectionHandler::HandleSelection() {
    untilSample = 0.1f;
    const engine::Vector3 centre = pieMenu.Sceneling()->Position();
    const int deadZone = pieMenu.Info.SelectionConstrained ? int(pieMenu.Info.MenuItemSize * 0.1f) : 0;
    SelectMenuItem(SelectionCalculator::CalculateSelection(pieMenu.Info, pieMenu.Tracker.PieMenuItems.Count(),
                                                           inputDevices.GetInputsPosition({centre.x, centre.y}),
                                                           deadZone));
}

void MenuItemSelectionHandler::SelectMenuItem(int position) {
    if (position == selection) return;
    const auto& items = pieMenu.Tracker.PieMenuItems;
    if (selection >= 0 && items[selection]) {
        items[selection]->OnPointerExit();
        engine::EventSystem::Select({});
    }
    selection = position;
    if (selection >= 0) items[selection]->OnPointerEnter();
}

void MenuItemSelectionHandler::DetectClick() {
    if (!canBeClicked || selection < 0 || !InputDeviceGetter::IsAnyInputSelectionPressed()) return;
    const auto item = pieMenu.Tracker.PieMenuItems[selection];
    if (!item->Button()->IsInteractable()) return;
    // Cleared before the call, so that an OnClick that allows another click is not overruled. An
    // item that is not interactable does not use up the click.
    canBeClicked = false;
    item->OnClick();
}

}
