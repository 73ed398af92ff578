/*
 * Applies settings to a menu by writing its Info, its elements and the items that its tracker
 * holds at that moment. Most handlers keep nothing but the shared assets they choose from; the
 * preview handler alone carries state from frame to frame. Info is written before any resizing,
 * because the resizing steps read it to decide whether they have work to do. One shared object,
 * created from a blueprint on demand, provides the assets for all menus.
 */
#include "frontend/menus/radial/PieMenuShared.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "frontend/menus/radial/PieMenu.h"
#include "frontend/menus/radial/PieMenuLayout.h"

ENGINE_DESCRIBE(App::MenuItemIconsSettingsHandler) { ENGINE_FIELD(iconDir); }
ENGINE_DESCRIBE(App::PieMenuShapeSettingsHandler) { ENGINE_FIELD(shapes); }
ENGINE_DESCRIBE(App::PieMenuAudioSettingsHandler) {
    ENGINE_FIELD(mouseHoverClips);
    ENGINE_FIELD(mouseClickClips);
}
ENGINE_DESCRIBE(App::PieMenuAnimation) {
    ENGINE_FIELD(name);
    ENGINE_FIELD(length);
    ENGINE_FIELD(turn);
}
ENGINE_DESCRIBE(App::PieMenuAnimationsSettingsHandler) { ENGINE_FIELD(animatorOverrideControllers); }
ENGINE_DESCRIBE(App::PieMenuShared) {
    // The preview handler is not described, as it holds only the state of a running preview.
    ENGINE_FIELD(menuItem);
    ENGINE_FIELD(IconsSettingsHandler);
    ENGINE_FIELD(ShapeSettingsHandler);
    ENGINE_FIELD(AudioSettingsHandler);
    ENGINE_FIELD(AnimationsSettingsHandler);
}
ENGINE_DESCRIBE(App::PieMenuSharedLifecycleHandler) { ENGINE_FIELD(pieMenuShared); }

namespace App {

using engine::Ref;

Ref<PieMenuShared> PieMenuShared::Instance;

void PieMenuSharedLifecycleHandler::InitInstance() {
    // Later calls, also from other lifecycle handlers, keep the object that is already there.
    if (PieMenuShared::Instance) return;
    const auto object = pieMenuShared->Instantiate();
    object->SetName("Pie Menu Shared");
    PieMenuShared::Instance = object->FindComponent<PieMenuShared>();
}

void MenuItemIconsSettingsHandler::HandleIconEnableSettingChange(PieMenu& menu, bool addIcons) const {
    menu.Info.IconsEnabled = addIcons;
    for (const auto& item : menu.Tracker.PieMenuItems) {
        const auto object = item->Sceneling();
        if (!addIcons && object->ChildCount() > 0) object->Child(0)->Destroy();
        // Testing the child count keeps a repeated enabling from adding a second holder to an
        // item.
        if (addIcons && object->ChildCount() == 0) iconDir->Clone(object)->SetName("IconDir");
    }
    PieMenuGeneralSettingsHandler::UpdateButtons(menu, menu.Info.MenuItemSpacing);
    // Fresh copies still have the scale and offset of the template; this fits them to the menu.
    Resize(menu);
}

void MenuItemIconsSettingsHandler::HandleIconOffsetChange(PieMenu& menu, int offset) {
    for (const auto& item : menu.Tracker.PieMenuItems) item->Icon()->Frame()->SetAnchoredPosition({float(offset), 0});
}

void MenuItemIconsSettingsHandler::HandleIconScaleChange(PieMenu& menu, float scale) {
    for (const auto& item : menu.Tracker.PieMenuItems)
        item->Icon()->Sceneling()->SetLocalScale(engine::Vector3::One * scale);
}

int MenuItemIconsSettingsHandler::CalculateNewOffset(const PieMenu& menu, float initialOffset) {
    // Rounds to the nearest unit instead of cutting off: -130 at scale 0.76 is -98.8 and becomes
    // -99, not -98.
    return int(std::nearbyint(initialOffset * menu.Info.Scale()));
}

void MenuItemIconsSettingsHandler::Resize(PieMenu& menu) const {
    if (!menu.Info.IconsEnabled) return;
    const auto settings = menu.FindComponent<MenuItemIconsSettings>();
    settings->SetScale(menu.Info.Scale());
    // Starts from the offset in the template, not from the current one, so repeated resizing does
    // not add up. Values set by hand are replaced.
    settings->SetOffset(
        CalculateNewOffset(menu, iconDir->Child(0)->FindComponent<engine::RectTransform>()->AnchoredPosition().x));
    // Going through the settings keeps their fields and the visible icons in agreement. They pass
    // the values on only while their own addIcons is set.
    settings->OnScaleValueChange();
    settings->OnMoveValueChange();
}

void PieMenuShapeSettingsHandler::HandleShapeChange(PieMenu& menu, int index) const {
    // Unlike the clips, shapes have no fallback, so the index must be in the list.
    for (const auto& item : menu.Tracker.PieMenuItems) item->Slice()->SetSprite(shapes[index]);
}

static engine::Held<engine::AudioClip> GetClip(const PieMenuAudioSettingsHandler::Clips& clips, int index) {
    // With 3 clips, both -1 and 5 give clip 0. The list needs at least one clip.
    return clips[index >= 0 && index < clips.Count() ? index : 0];
}

void PieMenuAudioSettingsHandler::SetHoverClip(PieMenu& menu, int index, float volume) const {
    menu.Info.MouseHover = GetClip(mouseHoverClips, index);
    // Every item has its own hover source, so clip and volume are set on each, whereas clicks
    // share one source.
    for (const auto& item : menu.Tracker.PieMenuItems) {
        item->HoverAudioSource()->SetClip(menu.Info.MouseHover);
        item->HoverAudioSource()->SetVolume(volume);
    }
}

void PieMenuAudioSettingsHandler::SetClickClip(PieMenu& menu, int index, float volume) const {
    menu.Info.MouseClick = GetClip(mouseClickClips, index);
    menu.Elements.mouseClickAudioSource->SetClip(menu.Info.MouseClick);
    menu.Elements.mouseClickAudioSource->SetVolume(volume);
}

void PieMenuAnimationsSettingsHandler::SwapAnimationControllers(PieMenu& menu, int index) const {
    menu.Info.Animation = animatorOverrideControllers[index];
    // PieMenuAnimationsSettings looks this name up when it is initialised, so it has to match an
    // entry of the list.
    menu.Elements.animator = menu.Info.Animation.name;
}

void PieMenuPreviewModeSettingsHandler::HandleEnableValueChange(PieMenu& menu, bool isPreviewed) {
    // There is one slot for all menus: a newly previewed menu replaces the last, and false empties
    // it whichever menu is passed.
    pieMenuReference = isPreviewed ? &menu : nullptr;
}

void PieMenuPreviewModeSettingsHandler::ShowPieMenuAgainAfterClosingIt() {
    if (!pieMenuReference) return;
    if (pieMenuReference->Info.IsActive)
        updateEnabled = true;
    else if (std::exchange(updateEnabled, false))
        pieMenuReference->ShowPieMenu();
}

void PieMenuPositionSettingsHandler::Handle(PieMenu& menu, int horizontal, int vertical) {
    menu.FindComponent<engine::RectTransform>()->SetAnchoredPosition({float(horizontal), float(vertical)});
}

void MenuItemColorSettingsHandler::HandleColorChange(PieMenu& menu, const engine::ColorBlock& colors) {
    for (const auto& item : menu.Tracker.PieMenuItems) item->RefreshColors(colors);
}

void PieMenuBackgroundSettingsHandler::SetActive(const Ref<engine::Image>& background, bool isActive) {
    background->Sceneling()->SetActive(isActive);
}

void PieMenuBackgroundSettingsHandler::ChangeColor(const Ref<engine::Image>& background, engine::Color color) {
    background->SetColor(color);
}

void PieMenuInfoPanelSettingsHandler::HandleEnableValueChange(PieMenu& menu, bool isEnabled) {
    menu.Info.InfoPanelEnabled = isEnabled;
    // Has to follow the line above, since Resize returns early while Info says that the panel is
    // disabled.
    Resize(menu);
    menu.Elements.infoPanel->SetActive(isEnabled);
}

void PieMenuInfoPanelSettingsHandler::ChangeHeaderColor(PieMenu& menu, engine::Color color) {
    menu.Elements.header->SetColor(color);
}

void PieMenuInfoPanelSettingsHandler::ChangeDetailsColor(PieMenu& menu, engine::Color color) {
    menu.Elements.details->SetColor(color);
}

void PieMenuInfoPanelSettingsHandler::ChangeScale(PieMenu& menu, float scale) {
    menu.Elements.infoPanel->SetLocalScale(engine::Vector3::One * scale);
}

void PieMenuInfoPanelSettingsHandler::Resize(PieMenu& menu) {
    if (!menu.Info.InfoPanelEnabled) return;
    // SetScale only stores the number for the settings; ChangeScale is what alters the panel.
    menu.FindComponent<PieMenuInfoPanelSettings>()->SetScale(menu.Info.Scale());
    ChangeScale(menu, menu.Info.Scale());
}

void PieMenuSelectionSettingsHandler::ConstraintSelection(PieMenu& menu, bool isConstrained) {
    // MenuItemSelectionHandler reads this at each sample, so it takes effect without further
    // calls.
    menu.Info.SelectionConstrained = isConstrained;
}

void PieMenuCloseFunctionalitySettingsHandler::Handle(PieMenu& menu, bool isCloseable) {
    // Only the flag changes; a menu that is open stays open.
    menu.Info.IsCloseable = isCloseable;
}

}
