/*
 * Runs the weapon selection screen: a ring of primary controls, some of them categories that open
 * a secondary list of weapons or exoskeletons. Initialising collects the primaries and creates the
 * secondary controls once; opening registers them, refreshes what is available and marks what the
 * player has equipped, and closing detaches the handlers. Mouse, shoulder buttons and stick lead
 * to the same selection methods, which move the marks, update the description and may equip the
 * item. Weapon, secondary entry and grenade are marked separately. Confirming a secondary entry
 * passes its item to the EquipmentSelected callback.
 */
#include "frontend/hud/weapons/WeaponSelectionControl.h"
#include "activities/shop/OwnedItemsManager.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/input/InputActions.h"
#include "foundation/save/player/GunSaveEntity.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/ExoskeletonSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/sound/CameraSounds.h"
#include "world/abilities/exoskeletons/PlayerExoskeletonsComponent.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/weapons/WeaponsComponent.h"

ENGINE_DESCRIBE(App::WeaponSelectionControl) {
    ENGINE_FIELD(m_NormalColor);
    ENGINE_FIELD(m_HighlightedColor);
    ENGINE_FIELD(m_DisabledColor);
    ENGINE_FIELD(m_SelectedWeaponColor);
    ENGINE_FIELD(m_SelectedGrenadeColor);
    ENGINE_FIELD(m_SelectedDescriptionControl);
    ENGINE_FIELD(m_SecondaryControl);
    ENGINE_FIELD(m_List);
    ENGINE_FIELD(m_Icon);
    ENGINE_FIELD(m_TextDescription);
    ENGINE_FIELD(m_TextAmmo);
    ENGINE_FIELD(m_SecondaryTitleText);
    ENGINE_FIELD(m_SelectWeapon);
    ENGINE_FIELD(m_BlueprintWeapon);
    ENGINE_FIELD(m_BlueprintExoskeleton);
    ENGINE_FIELD(m_AutoScroll);
    ENGINE_FIELD(m_Base);
    ENGINE_FIELD(m_HoverClip);
    ENGINE_FIELD(m_ClickClip);
    ENGINE_FIELD(m_pistolCategory);
    type.Operation("SelectFocusedControl", &App::WeaponSelectionControl::SelectFocusedControl);
}

namespace App {

using engine::Ref, engine::Vector2;

static constexpr float MaxPickAngle = 60; // degrees between the stick and a control

void WeaponSelectionControl::OnInitialize() {
    Sceneling()->FindAllInChildren(m_PrimaryWeaponControls, true);
    // Goes by the control's own active flag. The controls that remain define the indices, and with
    // them the angles used by PickByAngles, so dropping one shifts its neighbours.
    m_PrimaryWeaponControls.RemoveAll([](const Control& control) { return !control->Sceneling()->IsActiveSelf(); });
    for (const Control& control : m_PrimaryWeaponControls) {
        // The back link lets PickByDirections skip nested controls and reach them through their
        // parent.
        if (control->ChildControl) control->ChildControl->ParentControl = control;
        if (const auto category = control.As<WeaponCategoryItemControl>()) CreateSecondaryControls(*category);
    }
    m_WeaponHelper.emplace(frontend->GameplayDirector().As<GameplayDirector>());
    m_Input = ServiceLocator::GetInput();
}

// Controls of all categories end up in one list, and SetVisibilitySecondaryControl later shows
// only those of the open category. An item that is neither a weapon nor an exoskeleton gets no
// control.
void WeaponSelectionControl::CreateSecondaryControls(const WeaponCategoryItemControl& category) {
    for (const auto& item : category.GetEquipmentInSettings()) {
        if (const auto weapon = item.As<WeaponSettingsItem>()) {
            const auto control = m_BlueprintWeapon->Instantiate(m_List)->FindComponent<WeaponItemControl>();
            control->Initialize(*weapon);
            m_SecondaryWeaponControls.Add(control);
        } else if (const auto exoskeleton = item.As<ExoskeletonSettingsItem>()) {
            const auto control = m_BlueprintExoskeleton->Instantiate(m_List)->FindComponent<ExoskeletonItemControl>();
            control->Initialize(*exoskeleton);
            m_SecondaryWeaponControls.Add(control);
        }
    }
}

// Registration comes first because it resets colours and availability; marking the equipped items
// earlier would lose their colour and judge the select button by old data. The description stays
// hidden until a control supplies data for it.
void WeaponSelectionControl::Open() {
    for (const Control& control : m_PrimaryWeaponControls) Register(control, true);
    for (const Control& control : m_SecondaryWeaponControls) Register(control, false);
    SetVisibilitySecondaryControl({});
    m_SelectedDescriptionControl->SetActive(false);
    CheckSelectedPrimaryWeapon();
    CheckSelectedPrimaryGrenade();

    m_Listeners.OnClick(m_Input->Yes, [this] { OnSelectWeaponClicked(); });
    m_Listeners.OnClick(m_SelectWeapon, [this] { OnSelectWeaponClicked(); });
    m_Listeners.OnStick(m_Input->RightJoystick, Axes2UsedDirection::Down, [this] { NextWeapon(); });
    m_Listeners.OnStick(m_Input->RightJoystick, Axes2UsedDirection::Up, [this] { PrevWeapon(); });
    m_Listeners.OnClick(m_Input->AltGUI_LB, [this] { SelectPrevPrimaryControl(); });
    m_Listeners.OnClick(m_Input->AltGUI_RB, [this] { SelectNextPrimaryControl(); });
    m_gamepadRLPressed = false;
}

// Undoes what Register and Open attached. The marks are left alone, since the next Open clears or
// replaces them.
void WeaponSelectionControl::Close() {
    for (const Controls* controls : {&m_PrimaryWeaponControls, &m_SecondaryWeaponControls}) {
        for (const Control& control : *controls) {
            control->Unregister();
            control->OnButtonClick.RemoveAll(this);
            control->OnPointerEnterEvent.RemoveAll(this);
            control->OnPointerExitEvent.RemoveAll(this);
        }
    }
    m_Listeners.Clear();
}

void WeaponSelectionControl::Register(const Control& control, bool isPrimary) {
    control->Register();
    control->IsPrimaryControl = isPrimary;
    control->OnButtonClick.AddUnique(this, &WeaponSelectionControl::OnPicked);
    control->OnPointerEnterEvent.AddUnique(this, &WeaponSelectionControl::OnHover);
    control->OnPointerExitEvent.AddUnique(this, &WeaponSelectionControl::OnLeave);
    control->SetColor(m_NormalColor, m_HighlightedColor, m_SelectedWeaponColor, m_DisabledColor);
    // DisableIfUnavailable can only switch availability off, so it is switched on here first.
    // Otherwise a weapon bought since the last opening would stay disabled.
    control->SetIsAvailable(true);
    // Fetched at each opening, as the save may have changed since. A weapon that is not owned gets
    // an empty one.
    if (const auto weapon = control.As<WeaponItemControl>(); weapon && weapon->WeaponSettingsItem())
        weapon->SetGunData(m_WeaponHelper->FindSaveGunSaveEntity(weapon->WeaponSettingsItem()->GunType()));
    DisableIfUnavailable(control);
}

// Anything that is not a weapon is treated as an exoskeleton and looked up by its ID among the
// owned items.
bool WeaponSelectionControl::OwnsEquipment(const Ref<SettingsItem>& item) const {
    if (const auto weapon = item.As<WeaponSettingsItem>())
        return m_WeaponHelper->IsAvailableWeaponSettingsItem(*weapon);
    const auto owned = frontend->GameplayDirector()->GetManager<OwnedItemsManager>();
    return owned->ExoskeletonItemsManager.ContainsID(item->ID());
}

// Only weapons can be refused, by the inventory; an exoskeleton passes.
bool WeaponSelectionControl::CanUseEquipment(const Ref<SettingsItem>& item) const {
    const auto weapon = item.As<WeaponSettingsItem>();
    return !weapon || frontend->GameplayDirector()->Player()->WeaponInventory()->CanUseWeapon(weapon);
}

// Owned and available are separate states. A category with three guns, two of them owned and one
// of those usable, is owned and available; if neither can be used it is still owned but
// unavailable. With nothing owned the list is empty, none_of is true, and the control is disabled
// as well.
void WeaponSelectionControl::DisableIfUnavailable(const Control& control) const {
    auto equipment = control->GetEquipmentInSettings();
    equipment.RemoveAll([this](const Ref<SettingsItem>& item) { return !OwnsEquipment(item); });
    control->SetIsOwned(!equipment.IsEmpty());
    const auto canUse = [this](const Ref<SettingsItem>& item) { return CanUseEquipment(item); };
    if (!control->IsActive() || std::ranges::none_of(equipment, canUse)) control->SetIsAvailable(false);
}

// Returns the first control that contains the item. Among the primaries this may be the weapon's
// own control or the category holding it.
WeaponSelectionControl::Control WeaponSelectionControl::FindEquipmentControl(const SettingsItem& item,
                                                                             const Controls& controls) {
    for (const Control& control : controls)
        if (control->FindEquipmentInSettings(item.ID())) return control;
    return {};
}

// --- Selection

void WeaponSelectionControl::Mark(Control& selection, const Control& control, engine::Color color) {
    // The selection is a reference to one of the three members, so this method both uncolours the
    // old control and stores the new one.
    if (selection) selection->SetColor(m_NormalColor);
    selection = control;
    // Must follow the assignment and precede the early return, so that clearing the secondary
    // selection also disables the button.
    m_SelectWeapon->SetInteractable(m_SelectedSecondaryControl && m_SelectedSecondaryControl->IsAvailable());
    if (!control) return;
    control->SetColor(color);
    // Primary controls are not part of the scrolled list.
    if (!control->IsPrimaryControl) m_AutoScroll->ButtonSelected(control->RectFrame());
}

void WeaponSelectionControl::CheckSelectedPrimaryWeapon() {
    Mark(m_SelectedPrimaryControl, {}, {});
    Mark(m_SelectedSecondaryControl, {}, {});
    // The exoskeleton takes precedence; the weapon in hand is tried only if no control was found
    // for one.
    if (!TrySelectEquipment(m_WeaponHelper->FindSelectedExoskeletonByPlayer()) &&
        !TrySelectEquipment(m_WeaponHelper->GetSelectedWeaponByPlayer()))
        return;
    // Passes copies, because the methods called write to these same members through Mark.
    SetSelectedControl(Control(m_SelectedPrimaryControl), true);
    if (m_SelectedSecondaryControl) SetSelectedControl(Control(m_SelectedSecondaryControl), true);
}

// A plain primary control is enough for success, but a category also needs the matching entry in
// its secondary list. An empty item fails without touching the marks.
bool WeaponSelectionControl::TrySelectEquipment(const Ref<SettingsItem>& item) {
    if (!item) return false;
    Mark(m_SelectedPrimaryControl, FindEquipmentControl(*item, m_PrimaryWeaponControls), m_SelectedWeaponColor);
    if (!m_SelectedPrimaryControl.As<WeaponCategoryItemControl>()) return bool(m_SelectedPrimaryControl);
    Mark(m_SelectedSecondaryControl, FindEquipmentControl(*item, m_SecondaryWeaponControls), m_SelectedWeaponColor);
    return bool(m_SelectedSecondaryControl);
}

void WeaponSelectionControl::CheckSelectedPrimaryGrenade() {
    const GunType type = m_WeaponHelper->GetSelectedGranateTypeByPlayer();
    // Any other type, Unknown included, yields no item, and Mark then clears the previous grenade.
    const auto item = IsGrenade(type) ? SettingsManager::WeaponSettings()->FindWeaponSettingsItemByGunType(type)
                                      : Ref<WeaponSettingsItem>();
    Mark(m_SelectedPrimaryGranadeControl, item ? FindEquipmentControl(*item, m_PrimaryWeaponControls) : Control(),
         m_SelectedGrenadeColor);
}

void WeaponSelectionControl::SetSelectedControl(const Control& control, bool isArmedWeapon) {
    if (control->IsPrimaryControl)
        SelectedPrimaryWeapon(control, isArmedWeapon);
    else
        SelectedSecondaryWeapon(control);
}

void WeaponSelectionControl::SelectedPrimaryWeapon(const Control& control, bool isArmedWeapon) {
    const auto category = control.As<WeaponCategoryItemControl>();
    const auto weapon = control.As<WeaponItemControl>();
    SetVisibilitySecondaryControl(category);
    if (!category || !isArmedWeapon) Mark(m_SelectedSecondaryControl, {}, {}); // or a hidden entry could be confirmed
    // Grenades have their own mark, so picking one leaves the mark of the chosen weapon in place.
    if (weapon && IsGrenade(weapon->WeaponSettingsItem()->GunType()))
        Mark(m_SelectedPrimaryGranadeControl, control, m_SelectedGrenadeColor);
    else
        Mark(m_SelectedPrimaryControl, control, m_SelectedWeaponColor);
    UpdateDescription(control);
    if (isArmedWeapon) { // opening the wheel equips nothing
        if (!weapon) CameraSounds::Play(m_ClickClip);
    } else {
        // Equips a plain weapon or exoskeleton at once. A category only gets the click sound here,
        // as its entries are equipped on confirmation.
        TrySelectWeapon(control);
        StepWeapon(0, 1);
    }
    m_AutoScroll->RefreshSelectableButtons(false);
    // Delays scrolling to the second update: the counter goes from 2 to 1, then to 0, where
    // OnUpdate acts.
    m_autoScrollStepCounter = 2;
    // Sent on opening too, if the equipped weapon belongs to this category.
    if (control == m_pistolCategory) ServiceLocator::SendMessage(MessageID::Tutorials::SelectPistolPrimary, this);
}

void WeaponSelectionControl::SelectedSecondaryWeapon(const Control& control) {
    Mark(m_SelectedSecondaryControl, control, m_SelectedWeaponColor);
    // The index counts hidden entries of other categories as well, which is the numbering
    // StepWeapon uses.
    m_idxWeapon = m_SecondaryWeaponControls.IndexOf(control);
    UpdateDescription(control);
}

// An empty category hides the panel and every entry. A secondary control was initialised with one
// item, so element 0 identifies it.
void WeaponSelectionControl::SetVisibilitySecondaryControl(const Ref<WeaponCategoryItemControl>& category) {
    m_SecondaryControl->SetActive(bool(category));
    if (category) m_SecondaryTitleText->SetText(category->Name());
    for (const Control& control : m_SecondaryWeaponControls)
        control->Sceneling()->SetActive(category &&
                                        category->ContainsSettingsID(control->GetEquipmentInSettings()[0]->ID()));
}

void WeaponSelectionControl::TrySelectWeapon(const Control& control) {
    const auto player = frontend->GameplayDirector()->Player();
    if (const auto weapon = control.As<WeaponItemControl>()) {
        // Picking the weapon already in hand neither switches nor clicks.
        if (m_WeaponHelper->IsPlayerArmedWithWeapon(weapon->WeaponSettingsItem())) return;
        player->WeaponInventory()->SwitchWeapon(weapon->WeaponSettingsItem());
    } else if (const auto exoskeleton = control.As<ExoskeletonItemControl>()) {
        if (const auto exoskeletons = player->FindComponent<PlayerExoskeletonsComponent>()) {
            // The hands are emptied before the exoskeleton is put on.
            player->FindComponent<WeaponsComponent>()->UnequipWeapon();
            exoskeletons->Equip(exoskeleton->ExoskeletonSettingsItem(), true, {});
        }
    }
    CameraSounds::Play(m_ClickClip);
}

void WeaponSelectionControl::OnSelectWeaponClicked() {
    // Only secondary entries are confirmed this way; a plain primary is equipped as soon as it is
    // picked.
    if (!m_SelectedSecondaryControl || !EquipmentSelected) return;
    const auto tell = EquipmentSelected; // closing the screen clears the member
    tell(m_SelectedSecondaryControl->GetEquipmentInSettings()[0]);
}

void WeaponSelectionControl::SelectFocusedControl() {
    TrySelectWeapon(m_SelectedSecondaryControl);
    for (const Control& control : m_SecondaryWeaponControls) DisableIfUnavailable(control);
}

void WeaponSelectionControl::UpdateDescription(const Control& control) {
    // Must run before the description is built, so that the ammunition shown is current and not
    // the last saved figure.
    if (const auto weapon = control.As<WeaponItemControl>()) m_WeaponHelper->SynchronizeWeapon(weapon->GunSaveEntity());
    const auto description = control->CreateOrRefreshDescriptionData();
    // A control without data leaves the previous description on screen.
    if (!description) return;
    m_SelectedDescriptionControl->SetActive(true);
    m_Icon->SetSprite(description->Icon);
    m_TextDescription->SetText(description->Name);
    m_TextAmmo->SetText(description->Ammo);
}

// Hovering changes the description but not the selection, so OnLeave can restore the text.
void WeaponSelectionControl::OnHover(const Control& control) {
    UpdateDescription(control);
    CameraSounds::Play(m_HoverClip);
}

void WeaponSelectionControl::OnLeave() {
    // The secondary entry wins, being the more specific choice. With nothing selected, the hovered
    // text remains.
    if (const Control& shown = m_SelectedSecondaryControl ? m_SelectedSecondaryControl : m_SelectedPrimaryControl)
        UpdateDescription(shown);
}

// --- Keys and gamepad

void WeaponSelectionControl::StepPrimaryControl(int step) {
    const int count = m_PrimaryWeaponControls.Count();
    int index =
        m_SelectedPrimaryControl && m_gamepadRLPressed ? m_PrimaryWeaponControls.IndexOf(m_SelectedPrimaryControl) : 0;
    m_gamepadRLPressed = true;
    // Tries each control at most once, so the loop ends even if none is available, and an empty
    // list never reaches the modulo.
    for (int tries = 0; tries < count; ++tries) {
        // Adding count keeps the result from going negative: from 0 with step -1 and 8 controls,
        // (0 - 1 + 8) % 8 is 7.
        index = (index + step + count) % count;
        if (m_PrimaryWeaponControls[index]->IsAvailable()) return m_PrimaryWeaponControls[index]->SimulateClick();
    }
}

// The search begins one step away from the given index and stops at either end without wrapping.
// Entries of other categories are inactive and are passed over; if nothing fits, the selection
// stays.
void WeaponSelectionControl::StepWeapon(int from, int step) {
    for (int index = from + step; index >= 0 && index < m_SecondaryWeaponControls.Count(); index += step) {
        const Control& control = m_SecondaryWeaponControls[index];
        if (control->Sceneling()->IsActive() && control->IsAvailable()) return SelectedSecondaryWeapon(control);
    }
}

void WeaponSelectionControl::OnUpdate(float) {
    if (!Sceneling()->IsActive()) return;
    const Vector2 stick = m_Input->Joystick.GetAxes();
    // Small deflections are ignored, and a held stick is evaluated at most about ten times a
    // second. Unscaled time keeps this working while game time is slowed.
    if (stick.Length() >= 0.9f && engine::Time::UnscaledNow() > m_updateDelay) {
        if (m_Input->LeftStickButton.GetButton())
            PickByAngles(stick.Unit());
        else
            PickByDirections(stick.Unit());
        m_updateDelay = engine::Time::UnscaledNow() + 0.1;
    }
    if (m_autoScrollStepCounter > 0 && --m_autoScrollStepCounter == 0 && m_SelectedSecondaryControl) {
        m_AutoScroll->RefreshSelectableButtons(true);
        m_AutoScroll->ScrollTo(m_SelectedSecondaryControl->RectFrame()); // the list was another category's until now
    }
}

void WeaponSelectionControl::PickByAngles(Vector2 direction) {
    // 0 is down, 90 right, 180 up, 270 left.
    const float stickAngle = engine::Repeat(std::atan2(direction.x, -direction.y) * engine::ToDegrees, 360);
    const int count = m_PrimaryWeaponControls.Count();
    float best = 360;
    Control chosen;
    for (int i = 0; i < count; ++i) {
        // Spreads the controls evenly by index: with 8 of them they lie 45 degrees apart, so a
        // stick pushed right, at 90, matches index 2.
        const float angle = std::abs(360.f / count * i - stickAngle);
        // Unavailable controls are passed over, so the nearest available one may be chosen,
        // provided it lies within MaxPickAngle.
        if (!m_PrimaryWeaponControls[i]->IsAvailable() || angle >= best) continue;
        best = angle;
        chosen = m_PrimaryWeaponControls[i];
    }
    if (!chosen || chosen == m_SelectedPrimaryControl || best > MaxPickAngle) return;
    chosen->SimulateClick();
    m_gamepadRLPressed = true;
}

void WeaponSelectionControl::PickByDirections(Vector2 direction) {
    float best = 360;
    Control chosen;
    for (const Control& control : m_PrimaryWeaponControls) {
        // A nested control has no direction of its own here; it is reached through its parent.
        if (control->ParentControl) continue;
        const auto frame = control->RectFrame();
        const float angle =
            engine::Angle(direction, frame->AnchoredPosition() + m_Base->AnchoredPosition() + frame->Size() / 2);
        // If the parent is unavailable, its child takes its place in the same direction.
        const Control& candidate = control->IsAvailable() ? control : control->ChildControl;
        if (angle >= best || !candidate || !candidate->IsAvailable()) continue;
        best = angle;
        chosen = candidate;
    }
    if (!chosen) return;
    const double now = engine::Time::UnscaledNow();
    // Keeps a held stick from jumping back to the parent once its child has been selected.
    const bool isChildSelected = chosen->ChildControl && chosen->ChildControl == m_SelectedPrimaryControl;
    if (chosen != m_SelectedPrimaryControl && best <= MaxPickAngle && !isChildSelected) {
        chosen->SimulateClick();
        // Gives the player time to stop at the parent. If it is picked at 10.0 seconds, a stick
        // still held that way moves on to the child at the first evaluation after 10.4.
        m_pauseTimer = now + 0.4;
        m_gamepadRLPressed = true;
    } else if (chosen == m_SelectedPrimaryControl && chosen->ChildControl && now > m_pauseTimer) {
        chosen->ChildControl->SimulateClick();
        m_gamepadRLPressed = true;
    }
}

}
