/*
 * Connects the editable settings of a radial menu to the handlers that apply them. The
 * descriptions at the top publish fields and operations by name. Once enabled, a group waits for
 * the menu to report that its components are initialised, and then either reads its fields from
 * the menu or pushes them to it. Later changes go through the operations, which hand the current
 * field to a handler. Several of these handlers belong to PieMenuShared::Instance, which therefore
 * has to exist before the groups that use it are initialised. The input device is the exception:
 * it goes to the preferences and touches no menu.
 */
#include "frontend/menus/radial/PieMenuSettings.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Image.h"
#include "frontend/menus/radial/PieMenu.h"
#include "frontend/menus/radial/PieMenuLayout.h"
#include "frontend/menus/radial/PieMenuShared.h"

ENGINE_DESCRIBE(App::PieMenuSettingsGroup) {}
ENGINE_DESCRIBE(App::PieMenuGeneralSettings) {
    ENGINE_FIELD(menuItemCount);
    ENGINE_FIELD(menuItemSpacing);
    ENGINE_FIELD(rotation);
    ENGINE_FIELD(size);
    type.Operation("OnCountChange", &PieMenuGeneralSettings::OnCountChange);
    type.Operation("OnSpacingChange", &PieMenuGeneralSettings::OnSpacingChange);
    type.Operation("OnRotationChange", &PieMenuGeneralSettings::OnRotationChange);
    type.Operation("OnSizeChange", &PieMenuGeneralSettings::OnSizeChange);
    // The text is separate from the method name, so renaming one leaves the other as it is.
    type.Operation("RestoreRotationToDeafault", &PieMenuGeneralSettings::RestoreRotationToDeafault);
}
ENGINE_DESCRIBE(App::MenuItemIconsSettings) {
    ENGINE_FIELD(addIcons);
    ENGINE_FIELD(offsetFromCenter);
    ENGINE_FIELD(iconScale);
    type.Operation("OnEnableSettingChange", &MenuItemIconsSettings::OnEnableSettingChange);
    type.Operation("OnMoveValueChange", &MenuItemIconsSettings::OnMoveValueChange);
    type.Operation("OnScaleValueChange", &MenuItemIconsSettings::OnScaleValueChange);
}
ENGINE_DESCRIBE(App::PieMenuPositionSettings) {
    ENGINE_FIELD(horizontalPosition);
    ENGINE_FIELD(verticalPosition);
    type.Operation("OnPositionChange", &PieMenuPositionSettings::OnPositionChange);
    type.Operation("ResetPosition", &PieMenuPositionSettings::ResetPosition);
}
ENGINE_DESCRIBE(App::PieMenuShapeSettings) {
    ENGINE_FIELD(ShapeDropdownList);
    type.Operation("OnListSelectionChange", &PieMenuShapeSettings::OnListSelectionChange);
}
ENGINE_DESCRIBE(App::MenuItemColorSettings) {
    ENGINE_FIELD(normalColor);
    ENGINE_FIELD(selectedColor);
    ENGINE_FIELD(disabledColor);
    type.Operation("OnColorValueChange", &MenuItemColorSettings::OnColorValueChange);
}
ENGINE_DESCRIBE(App::PieMenuBackgroundSettings) {
    ENGINE_FIELD(backgroundEnabled);
    ENGINE_FIELD(backgroundColor);
    type.Operation("OnEnableValueChange", &PieMenuBackgroundSettings::OnEnableValueChange);
    type.Operation("OnColorChange", &PieMenuBackgroundSettings::OnColorChange);
}
ENGINE_DESCRIBE(App::PieMenuInfoPanelSettings) {
    ENGINE_FIELD(infoPanelEnabled);
    ENGINE_FIELD(headerColor);
    ENGINE_FIELD(detailsColor);
    ENGINE_FIELD(scale);
    type.Operation("OnEnableValueChange", &PieMenuInfoPanelSettings::OnEnableValueChange);
    type.Operation("OnHeaderColorChange", &PieMenuInfoPanelSettings::OnHeaderColorChange);
    type.Operation("OnDetailsColorChange", &PieMenuInfoPanelSettings::OnDetailsColorChange);
    type.Operation("OnScaleChange", &PieMenuInfoPanelSettings::OnScaleChange);
}
ENGINE_DESCRIBE(App::PieMenuAudioSettings) {
    // The volume has no operation of its own: it reaches the audio sources when one of the two
    // list operations runs.
    ENGINE_FIELD(volume);
    type.Operation("CreateHoverDropdownList", &PieMenuAudioSettings::CreateHoverDropdownList);
    type.Operation("CreateClickDropdownList", &PieMenuAudioSettings::CreateClickDropdownList);
}
ENGINE_DESCRIBE(App::PieMenuAnimationsSettings) {
    type.Operation("SwapAnimations", &PieMenuAnimationsSettings::SwapAnimations);
}
ENGINE_DESCRIBE(App::PieMenuSelectionSettings) {
    ENGINE_FIELD(selectionConstrained);
    type.Operation("OnConstraintValueChange", &PieMenuSelectionSettings::OnConstraintValueChange);
}
ENGINE_DESCRIBE(App::PieMenuCloseFunctionalitySettings) {
    ENGINE_FIELD(closeable);
    type.Operation("OnCloseableValueChange", &PieMenuCloseFunctionalitySettings::OnCloseableValueChange);
}
ENGINE_DESCRIBE(App::PieMenuPreviewModeSettings) {
    ENGINE_FIELD(previewModeEnabled);
    type.Operation("OnEnableValueChange", &PieMenuPreviewModeSettings::OnEnableValueChange);
}
ENGINE_DESCRIBE_ENUM(App::AvailableInputDevices) {
    using enum App::AvailableInputDevices;
    // Pairs the text of each enumerator with its number, so a new enumerator needs an entry here
    // too.
    type.values = {{"MouseAndKeyboard_OLD_INPUT_SYSTEM", int(MouseAndKeyboard_OLD_INPUT_SYSTEM)}};
}
ENGINE_DESCRIBE(App::PieMenuInputSettings) {
    ENGINE_FIELD(inputDevice);
    type.Operation("OnInputDeviceChange", &PieMenuInputSettings::OnInputDeviceChange);
}

namespace App {

// The result is dereferenced without a check, so a group needs a PieMenu that FindComponent can
// reach.
PieMenu& PieMenuSettingsGroup::Menu() const { return *FindComponent<PieMenu>(); }

void PieMenuSettingsGroup::OnObjectEnabled() {
    Menu().OnComponentsInitialized.AddUnique(this, &PieMenuSettingsGroup::Initialize);
}

void PieMenuSettingsGroup::OnObjectDisabled() {
    // Unlike in Menu(), a missing menu is accepted here, and there is then nothing to unsubscribe
    // from.
    if (const auto menu = FindComponent<PieMenu>()) menu->OnComponentsInitialized.RemoveAll(this);
}

// Size and count are read from the menu, while spacing and rotation are pushed to it. The rotation
// stays as configured, because this does not go through OnSpacingChange, which would compute a new
// one.
void PieMenuGeneralSettings::Initialize() {
    size = Menu().Info.MenuItemSize;
    menuItemCount = Menu().Tracker.PieMenuItems.Count();
    ValidateFields();
    PieMenuGeneralSettingsHandler::UpdateButtons(Menu(), menuItemSpacing);
    OnRotationChange();
}

void PieMenuGeneralSettings::ValidateFields() {
    // Relies on a count that is already up to date. The old spacing is not kept: after going from
    // 3 items to 1 and back, it is still 0.
    if (menuItemCount == 1) menuItemSpacing = 0;
}

void PieMenuGeneralSettings::OnCountChange() {
    // The items are brought to the new number first, since the spacing step then updates the
    // buttons for them. That step also replaces the rotation, even one that was set by hand.
    MenuItemsManager::HandleButtonCountChange(Menu(), menuItemCount);
    OnSpacingChange();
}

void PieMenuGeneralSettings::OnSpacingChange() {
    ValidateFields();
    // Replaces any preserved spacing before the buttons are updated; Initialize leaves that value
    // alone.
    Menu().Info.MenuItemPreservedSpacing = -1;
    PieMenuGeneralSettingsHandler::UpdateButtons(Menu(), menuItemSpacing);
    // Needs the validated spacing, so that a single item is computed with 0. Assigning the field
    // alone does not turn the menu, hence the call after it.
    rotation = PieMenuGeneralSettingsHandler::CalculateNewRotation(menuItemCount, menuItemSpacing);
    OnRotationChange();
}

void PieMenuGeneralSettings::RestoreRotationToDeafault() {
    // The default is always 0, not the value that CalculateNewRotation would give for the current
    // count and spacing.
    rotation = 0;
    OnRotationChange();
}

void PieMenuGeneralSettings::OnRotationChange() {
    PieMenuGeneralSettingsHandler::HandleRotationChange(Menu(), rotation);
}

void PieMenuGeneralSettings::OnSizeChange() { PieMenuGeneralSettingsHandler::HandleSizeChange(Menu(), size); }

// Only records the setting. Icon holders are added or destroyed when OnEnableSettingChange runs.
void MenuItemIconsSettings::Initialize() { Menu().Info.IconsEnabled = addIcons; }

void MenuItemIconsSettings::OnEnableSettingChange() {
    PieMenuShared::Instance->IconsSettingsHandler.HandleIconEnableSettingChange(Menu(), addIcons);
    // Has to follow the handler. When icons are switched on, its Resize writes a fresh offset and
    // scale into these two fields; when they are switched off, nothing is left to describe and
    // both become 0.
    if (!addIcons) offsetFromCenter = 0, iconScale = 0;
}

void MenuItemIconsSettings::OnMoveValueChange() {
    // Without icons the items have no holder and so no icon to move, which is why the handler must
    // not be reached.
    if (addIcons) MenuItemIconsSettingsHandler::HandleIconOffsetChange(Menu(), offsetFromCenter);
}

void MenuItemIconsSettings::OnScaleValueChange() {
    if (addIcons) MenuItemIconsSettingsHandler::HandleIconScaleChange(Menu(), iconScale);
}

void PieMenuPositionSettings::OnPositionChange() {
    PieMenuPositionSettingsHandler::Handle(Menu(), horizontalPosition, verticalPosition);
}

void PieMenuPositionSettings::ResetPosition() {
    horizontalPosition = verticalPosition = 0;
    OnPositionChange();
}

// Appends in the order of the assets. Provided the list was empty before, a name has the same
// index as its asset, which is what the dropdown indexes rely on.
static void AddNames(const auto& assets, engine::List<std::string>& names) {
    for (const auto& asset : assets) names.Add(asset->Name());
}

void PieMenuShapeSettings::Initialize() {
    const auto& shapes = PieMenuShared::Instance->ShapeSettingsHandler.shapes;
    AddNames(shapes, ShapeNames);
    const int used = shapes.IndexOf(Menu().GetTemplate()->FindComponent<engine::Image>()->GetSprite());
    // A sprite that is not among the shared shapes gives -1, and the configured index is then
    // kept. The menu itself is not changed here.
    if (used >= 0) ShapeDropdownList = used;
}

void PieMenuShapeSettings::OnListSelectionChange() {
    PieMenuShared::Instance->ShapeSettingsHandler.HandleShapeChange(Menu(), ShapeDropdownList);
}

engine::ColorBlock MenuItemColorSettings::Colors() const {
    // Highlighted items get the normal colour, so only selecting or disabling one asks for a
    // different colour.
    return {.normal = normalColor, .highlighted = normalColor, .selected = selectedColor, .disabled = disabledColor};
}

void MenuItemColorSettings::OnColorValueChange() { MenuItemColorSettingsHandler::HandleColorChange(Menu(), Colors()); }

void PieMenuBackgroundSettings::Initialize() {
    Menu().Info.BackgroundEnabled = backgroundEnabled;
    OnEnableValueChange();
    // The colour is applied even to a background that is switched off, so enabling it later needs
    // no second call.
    OnColorChange();
}

void PieMenuBackgroundSettings::OnEnableValueChange() {
    PieMenuBackgroundSettingsHandler::SetActive(Menu().Elements.background, backgroundEnabled);
}

void PieMenuBackgroundSettings::OnColorChange() {
    PieMenuBackgroundSettingsHandler::ChangeColor(Menu().Elements.background, backgroundColor);
}

void PieMenuInfoPanelSettings::Initialize() {
    // There is no call for the scale: enabling the panel resizes it to the scale of the menu,
    // which also overwrites the scale field. A disabled panel keeps its scale.
    OnEnableValueChange();
    OnHeaderColorChange();
    OnDetailsColorChange();
}

void PieMenuInfoPanelSettings::OnEnableValueChange() {
    PieMenuInfoPanelSettingsHandler::HandleEnableValueChange(Menu(), infoPanelEnabled);
}

void PieMenuInfoPanelSettings::OnHeaderColorChange() {
    PieMenuInfoPanelSettingsHandler::ChangeHeaderColor(Menu(), headerColor);
}

void PieMenuInfoPanelSettings::OnDetailsColorChange() {
    PieMenuInfoPanelSettingsHandler::ChangeDetailsColor(Menu(), detailsColor);
}

// A scale chosen here lasts until the next Resize of the panel, which puts the scale of the menu
// in its place.
void PieMenuInfoPanelSettings::OnScaleChange() { PieMenuInfoPanelSettingsHandler::ChangeScale(Menu(), scale); }

void PieMenuAudioSettings::Initialize() {
    const auto& handler = PieMenuShared::Instance->AudioSettingsHandler;
    AddNames(handler.mouseHoverClips, MouseHoverClipNames);
    AddNames(handler.mouseClickClips, MouseClickClipNames);
    PieMenuInfo& info = Menu().Info;
    // The menu decides which clips are in use, and the dropdown indexes are derived from them. The
    // hover clip comes from the item template, the click clip from the one source that the menu
    // has for clicks.
    info.MouseHover = Menu().GetTemplate()->FindComponent<engine::AudioSource>()->Clip();
    info.MouseClick = Menu().Elements.mouseClickAudioSource->Clip();
    HoverClipsDropdownList = handler.mouseHoverClips.IndexOf(info.MouseHover);
    ClickClipsDropdownList = handler.mouseClickClips.IndexOf(info.MouseClick);
}

void PieMenuAudioSettings::CreateHoverDropdownList(int index) {
    // The index is stored as given, even if it is out of range and the handler falls back to the
    // first clip.
    HoverClipsDropdownList = index;
    PieMenuShared::Instance->AudioSettingsHandler.SetHoverClip(Menu(), index, volume);
}

void PieMenuAudioSettings::CreateClickDropdownList(int index) {
    ClickClipsDropdownList = index;
    PieMenuShared::Instance->AudioSettingsHandler.SetClickClip(Menu(), index, volume);
}

void PieMenuAnimationsSettings::Initialize() {
    const auto& animations = PieMenuShared::Instance->AnimationsSettingsHandler.animatorOverrideControllers;
    // Cleared first, so that a second initialisation rebuilds the names instead of appending them
    // again.
    AnimationNames.Clear();
    for (const auto& animation : animations) AnimationNames.Add(animation.name);
    // The animator is held as a name. Names and animations are in the same order, so the index
    // found here also fits the list of animations.
    AnimationDropdownList = AnimationNames.IndexOf(Menu().Elements.animator);
    // The error is raised before the animations are indexed, since -1 is no position in the list.
    if (AnimationDropdownList < 0)
        engine::Raise("It's likely that you've added a new animation to your menu incorrectly. Please refer to the "
                      "documentation to learn more.");
    Menu().Info.Animation = animations[AnimationDropdownList];
}

void PieMenuAnimationsSettings::SwapAnimations() {
    // The index is used without a range check, so it has to be one of AnimationNames.
    PieMenuShared::Instance->AnimationsSettingsHandler.SwapAnimationControllers(Menu(), AnimationDropdownList);
}

void PieMenuSelectionSettings::OnConstraintValueChange() {
    PieMenuSelectionSettingsHandler::ConstraintSelection(Menu(), selectionConstrained);
}

void PieMenuCloseFunctionalitySettings::OnCloseableValueChange() {
    PieMenuCloseFunctionalitySettingsHandler::Handle(Menu(), closeable);
}

void PieMenuPreviewModeSettings::Initialize() {
    // The shared handler remembers a single menu. Passing false from here would let a menu without
    // preview end the preview of another one that was initialised earlier.
    if (previewModeEnabled) PieMenuShared::Instance->PreviewModeSettingsHandler.HandleEnableValueChange(Menu(), true);
}

void PieMenuPreviewModeSettings::OnEnableValueChange() {
    // The handler reopens a menu only after it has seen it open, so a hidden one has to be shown
    // first. This happens for either value of the setting.
    if (!Menu().Info.IsActive) Menu().ShowPieMenu();
    PieMenuShared::Instance->PreviewModeSettingsHandler.HandleEnableValueChange(Menu(), previewModeEnabled);
}

void PieMenuInputSettings::OnInputDeviceChange() {
    // The number of the enumerator is what gets stored, so existing enumerators have to keep their
    // numbers for saved preferences to stay valid.
    engine::Preferences::Shared().SetInt("InputDevice", int(inputDevice));
}

}
