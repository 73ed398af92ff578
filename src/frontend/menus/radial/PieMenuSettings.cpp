#include "frontend/menus/radial/PieMenuSettings.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "frontend/menus/radial/PieMenu.h"
#include "frontend/menus/radial/PieMenuLayout.h"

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
}
ENGINE_DESCRIBE(App::MenuItemIconsSettings) {
    ENGINE_FIELD(addIcons);
    ENGINE_FIELD(offsetFromCenter);
    ENGINE_FIELD(iconScale);
    type.Operation("OnEnableSettingChange", &MenuItemIconsSettings::OnEnableSettingChange);
    type.Operation("OnMoveValueChange", &MenuItemIconsSettings::OnMoveValueChange);
    type.Operation("OnScaleValueChange", &MenuItemIconsSettings::OnMoveValueChange);
}
ENGINE_DESCRIBE(App::PieMenuPositionSettings) {
    ENGINE_FIELD(horizontalPosition);
    ENGINE_FIELD(verticalPosition);
    type.Operation("OnPositionChange", &PieMenuPositionSettings::OnPositionChange);
    type.Operation("ResetPosition", &PieMenuPositionSettings::ResetPosition);
}
ENGINE_DESCRIBE(App::PieMenuShapeSettings) {
    ENGINE_FIELD(shapes);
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
    type.Operation("OnEnableValueChange", &PieMenuInfoPanelSettings::OnEnableValueChange);
    type.Operation("OnHeaderColorChange", &PieMenuInfoPanelSettings::OnHeaderColorChange);
    type.Operation("OnDetailsColorChange", &PieMenuInfoPanelSettings::OnDetailsColorChange);
}
ENGINE_DESCRIBE(App::PieMenuAudioSettings) {
    ENGINE_FIELD(mouseHoverClips);
    ENGINE_FIELD(mouseClickClips);
    ENGINE_FIELD(HoverClipsDropdownList);
    ENGINE_FIELD(ClickClipsDropdownList);
    ENGINE_FIELD(volume);
    type.Operation("CreateHoverDropdownList", &PieMenuAudioSettings::CreateHoverDropdownList);
    type.Operation("CreateClickDropdownList", &PieMenuAudioSettings::CreateClickDropdownList);
}
ENGINE_DESCRIBE(App::PieMenuSelectionSettings) {
    ENGINE_FIELD(selectionConstrained);
    type.Operation("OnConstraintValueChange", &PieMenuSelectionSettings::OnConstraintValueChange);
}
ENGINE_DESCRIBE(App::PieMenuCloseFunctionalitySettings) {
    ENGINE_FIELD(closeable);
    type.Operation("OnCloseableValueChange", &PieMenuCloseFunctionalitySettings::OnCloseableValueChange);
}
ENGINE_DESCRIBE(App::PieMenuPreviewModeSettings) { ENGINE_FIELD(previewModeEnabled); }

namespace App {

PieMenu& PieMenuSettingsGroup::Menu() const { return *FindComponent<PieMenu>(); }

void PieMenuSettingsGroup::OnObjectEnabled() {
    Menu().OnComponentsInitialized.AddUnique(this, &PieMenuSettingsGroup::Initialize);
}

void PieMenuSettingsGroup::OnObjectDisabled() {
    if (const auto menu = FindComponent<PieMenu>()) menu->OnComponentsInitialized.RemoveAll(this);
}

void PieMenuGeneralSettings::Initialize() {
    menuItemCount = Menu().Tracker.PieMenuItems.Count();
    if (size <= 0) size = Menu().Info.MenuItemSize;
    OnSizeChange();
    OnSpacingChange();
}

void PieMenuGeneralSettings::OnCountChange() {
    MenuItemsManager::HandleButtonCountChange(Menu(), menuItemCount);
    OnSpacingChange();
}

void PieMenuGeneralSettings::OnSpacingChange() {
    if (menuItemCount == 1) menuItemSpacing = 0;
    Menu().Info.MenuItemPreservedSpacing = -1;
    PieMenuLayout::UpdateButtons(Menu(), menuItemSpacing);
    RestoreRotationToDefault();
}

void PieMenuGeneralSettings::RestoreRotationToDefault() {
    rotation = PieMenuLayout::CalculateNewRotation(menuItemCount, menuItemSpacing);
    OnRotationChange();
}

void PieMenuGeneralSettings::OnRotationChange() { PieMenuLayout::HandleRotationChange(Menu(), rotation); }
void PieMenuGeneralSettings::OnSizeChange() { PieMenuLayout::HandleSizeChange(Menu(), size); }

void MenuItemIconsSettings::Initialize() {
    Menu().Info.IconsEnabled = addIcons;
    for (const auto& item : Menu().Tracker.PieMenuItems)
        if (const auto icon = item->Icon()) icon->SetEnabled(addIcons);
    OnMoveValueChange();
}

void MenuItemIconsSettings::OnEnableSettingChange() {
    if (!addIcons) offsetFromCenter = 0, iconScale = 0;
    Initialize();
}

void MenuItemIconsSettings::OnMoveValueChange() {
    if (addIcons) PieMenuLayout::HandleSizeChange(Menu(), Menu().Info.MenuItemSize);
}

void PieMenuPositionSettings::OnPositionChange() {
    FindComponent<engine::RectTransform>()->SetAnchoredPosition({float(horizontalPosition), float(verticalPosition)});
}

void PieMenuPositionSettings::ResetPosition() {
    horizontalPosition = verticalPosition = 0;
    OnPositionChange();
}

void PieMenuShapeSettings::Initialize() {
    const int used = shapes.IndexOf(Menu().Tracker.PieMenuItems[0]->Slice()->GetSprite());
    if (used >= 0) ShapeDropdownList = used;
}

void PieMenuShapeSettings::OnListSelectionChange() {
    for (const auto& item : Menu().Tracker.PieMenuItems) item->Slice()->SetSprite(shapes[ShapeDropdownList]);
}

void MenuItemColorSettings::OnColorValueChange() {
    for (const auto& item : Menu().Tracker.PieMenuItems) item->RefreshColors(*this);
}

void PieMenuBackgroundSettings::Initialize() {
    OnEnableValueChange();
    OnColorChange();
}

void PieMenuBackgroundSettings::OnEnableValueChange() {
    Menu().Elements.background->Sceneling()->SetActive(backgroundEnabled);
}

void PieMenuBackgroundSettings::OnColorChange() { Menu().Elements.background->SetColor(backgroundColor); }

void PieMenuInfoPanelSettings::Initialize() {
    OnEnableValueChange();
    OnHeaderColorChange();
    OnDetailsColorChange();
}

void PieMenuInfoPanelSettings::OnEnableValueChange() {
    Menu().Info.InfoPanelEnabled = infoPanelEnabled;
    PieMenuLayout::HandleSizeChange(Menu(), Menu().Info.MenuItemSize);
    Menu().Elements.infoPanel->SetActive(infoPanelEnabled);
}

void PieMenuInfoPanelSettings::OnHeaderColorChange() { Menu().Elements.header->SetColor(headerColor); }
void PieMenuInfoPanelSettings::OnDetailsColorChange() { Menu().Elements.details->SetColor(detailsColor); }

static void SetClip(const engine::Ref<engine::AudioSource>& source,
                    const engine::List<engine::Held<engine::AudioClip>>& clips, int index, float volume) {
    if (!source || clips.IsEmpty()) return;
    source->SetClip(clips[index >= 0 && index < clips.Count() ? index : 0]);
    source->SetVolume(volume);
}

void PieMenuAudioSettings::Initialize() {
    CreateHoverDropdownList(HoverClipsDropdownList);
    CreateClickDropdownList(ClickClipsDropdownList);
}

void PieMenuAudioSettings::CreateHoverDropdownList(int index) {
    HoverClipsDropdownList = index;
    for (const auto& item : Menu().Tracker.PieMenuItems)
        SetClip(item->FindComponent<engine::AudioSource>(), mouseHoverClips, index, volume);
}

void PieMenuAudioSettings::CreateClickDropdownList(int index) {
    ClickClipsDropdownList = index;
    SetClip(Menu().Elements.mouseClickAudioSource, mouseClickClips, index, volume);
}

void PieMenuSelectionSettings::OnConstraintValueChange() { Menu().Info.SelectionConstrained = selectionConstrained; }
void PieMenuCloseFunctionalitySettings::OnCloseableValueChange() { Menu().Info.IsCloseable = closeable; }

void PieMenuPreviewModeSettings::OnFrame(float) {
    if (previewModeEnabled && Menu().IsInitialized() && !Menu().Info.IsTransitioning) Menu().ShowPieMenu();
}

}
