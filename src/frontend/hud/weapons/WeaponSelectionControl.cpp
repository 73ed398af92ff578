#include "frontend/hud/weapons/WeaponSelectionControl.h"
#include "activities/shop/OwnedItemsManager.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/records/GunType.h"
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
static constexpr double LongestTap = 0.3; // seconds that a key is down

void WeaponSelectionControl::OnInitialize() {
    Sceneling()->FindAllInChildren(m_PrimaryWeaponControls, true);
    m_PrimaryWeaponControls.RemoveAll([](const Control& control) { return !control->Sceneling()->IsActiveSelf(); });
    for (const Control& control : m_PrimaryWeaponControls) {
        if (control->ChildControl) control->ChildControl->ParentControl = control;
        if (const auto category = control.As<WeaponCategoryItemControl>()) CreateSecondaryControls(*category);
    }
    m_WeaponHelper.emplace(frontend->GameplayDirector().As<GameplayDirector>());
    m_Input = ServiceLocator::GetInput();
}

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

void WeaponSelectionControl::Open() {
    for (const Control& control : m_PrimaryWeaponControls) Register(control, true);
    for (const Control& control : m_SecondaryWeaponControls) Register(control, false);
    SetVisibilitySecondaryControl({});
    m_SelectedDescriptionControl->SetActive(false);
    CheckSelectedPrimaryWeapon();
    CheckSelectedPrimaryGrenade();

    m_Listeners.OnClick(m_Input->Yes, [this] { OnSelectWeaponClicked(); });
    m_Listeners.OnClick(m_SelectWeapon, [this] { OnSelectWeaponClicked(); });
    for (Axes2Action* stick : {&m_Input->RightJoystick, &m_Input->DPadJoystick}) {
        const auto listen = [&](Axes2UsedDirection direction, std::function<void()> step) {
            m_Listeners.OnStick(*stick, direction, [this, step] {
                if (!m_IsHeld) step(); // until then they point at the wheel
            });
        };
        listen(Axes2UsedDirection::Right, [this] { NextWeapon(); });
        listen(Axes2UsedDirection::Left, [this] { PrevWeapon(); });
        listen(Axes2UsedDirection::Down, [this] { StepRow(1); });
        listen(Axes2UsedDirection::Up, [this] { StepRow(-1); });
    }
    m_Listeners.OnClick(m_Input->AltGUI_LB, [this] { SelectPrevPrimaryControl(); });
    m_Listeners.OnClick(m_Input->AltGUI_RB, [this] { SelectNextPrimaryControl(); });
    m_gamepadRLPressed = false;
    m_Chosen = m_Hovered = m_Previewed = {};
    m_MousePosition = engine::Input::MousePosition();
    m_OpenedAt = engine::Time::UnscaledNow();
    m_IsHeld = IsKeyHeld();
}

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
    control->SetIsAvailable(true);
    if (const auto weapon = control.As<WeaponItemControl>(); weapon && weapon->WeaponSettingsItem())
        weapon->SetGunData(m_WeaponHelper->FindSaveGunSaveEntity(weapon->WeaponSettingsItem()->GunType()));
    DisableIfUnavailable(control);
}

bool WeaponSelectionControl::IsAvailableEquipment(const Ref<SettingsItem>& item) const {
    const auto& director = frontend->GameplayDirector();
    if (const auto weapon = item.As<WeaponSettingsItem>())
        return m_WeaponHelper->IsAvailableWeaponSettingsItem(*weapon) &&
               director->Player()->WeaponInventory()->CanUseWeapon(weapon);
    return director->GetManager<OwnedItemsManager>()->ExoskeletonItemsManager.ContainsID(item->ID());
}

int WeaponSelectionControl::CountAvailable(const Control& control) const {
    const bool isCategory = control.Is<WeaponCategoryItemControl>();
    const auto isAvailable = [&](const Ref<SettingsItem>& item) { // fists have a place of their own on the wheel
        return IsAvailableEquipment(item) && !(isCategory && item->ID() == WeaponHelper::WEAPON_UNARMED_ID);
    };
    return int(std::ranges::count_if(control->GetEquipmentInSettings(), isAvailable));
}

void WeaponSelectionControl::DisableIfUnavailable(const Control& control) const {
    if (!control->IsActive() || CountAvailable(control) == 0) control->SetIsAvailable(false);
}

WeaponSelectionControl::Control WeaponSelectionControl::FindEquipmentControl(const SettingsItem& item,
                                                                             const Controls& controls) {
    for (const Control& control : controls)
        if (control->FindEquipmentInSettings(item.ID())) return control;
    return {};
}

/// Whoever clicks or taps where no choice is left, as on his fists or his only shotgun, has nothing more to say.
void WeaponSelectionControl::OnPicked(const Control& control) {
    const bool isFinger = InputModeProvider::IsMobilePlatform() && !engine::Input::Touches().IsEmpty();
    // A second tap on what is chosen already means that one.
    const bool isListed = m_SelectedSecondaryControl && control == m_SelectedPrimaryControl;
    if (isFinger && (control == m_SelectedSecondaryControl || isListed)) return OnSelectWeaponClicked();
    SetSelectedControl(control, false);
    const bool hasChoice = control.Is<WeaponCategoryItemControl>()
                               ? CountAvailable(control) > 1
                               : isFinger && !control->IsPrimaryControl; // a mouse has shown him what it is
    if ((isFinger || InputHelperManager::WasMouseClick()) && !hasChoice) OnSelectWeaponClicked();
}

// --- Selection

void WeaponSelectionControl::Mark(Control& selection, const Control& control, engine::Color color) {
    if (selection) selection->SetColor(m_NormalColor);
    selection = control;
    m_SelectWeapon->SetInteractable(bool(m_SelectedSecondaryControl)); // there must be something to equip
    if (!control) return;
    control->SetColor(color);
    if (!control->IsPrimaryControl) m_AutoScroll->ButtonSelected(control->RectFrame());
}

void WeaponSelectionControl::CheckSelectedPrimaryWeapon() {
    Mark(m_SelectedPrimaryControl, {}, {});
    Mark(m_SelectedSecondaryControl, {}, {});
    if (!TrySelectEquipment(m_WeaponHelper->FindSelectedExoskeletonByPlayer()) &&
        !TrySelectEquipment(m_WeaponHelper->GetSelectedWeaponByPlayer()))
        return;
    SetSelectedControl(Control(m_SelectedPrimaryControl), true);
    if (m_SelectedSecondaryControl) SetSelectedControl(Control(m_SelectedSecondaryControl), true);
}

bool WeaponSelectionControl::TrySelectEquipment(const Ref<SettingsItem>& item) {
    if (!item) return false;
    Mark(m_SelectedPrimaryControl, FindEquipmentControl(*item, m_PrimaryWeaponControls), m_SelectedWeaponColor);
    if (!m_SelectedPrimaryControl.As<WeaponCategoryItemControl>()) return bool(m_SelectedPrimaryControl);
    Mark(m_SelectedSecondaryControl, FindEquipmentControl(*item, m_SecondaryWeaponControls), m_SelectedWeaponColor);
    return bool(m_SelectedSecondaryControl);
}

void WeaponSelectionControl::CheckSelectedPrimaryGrenade() {
    const GunType type = m_WeaponHelper->GetSelectedGranateTypeByPlayer();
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
    m_Chosen = control;
    m_Previewed = {};
    const auto category = control.As<WeaponCategoryItemControl>();
    const auto weapon = control.As<WeaponItemControl>();
    SetVisibilitySecondaryControl(category);
    if (!category || !isArmedWeapon) Mark(m_SelectedSecondaryControl, {}, {}); // or a hidden entry could be confirmed
    if (weapon && IsGrenade(weapon->WeaponSettingsItem()->GunType()))
        Mark(m_SelectedPrimaryGranadeControl, control, m_SelectedGrenadeColor);
    else
        Mark(m_SelectedPrimaryControl, control, m_SelectedWeaponColor);
    UpdateDescription(control);
    if (isArmedWeapon) {
        CameraSounds::Play(m_ClickClip); // opening the wheel equips nothing
    } else {
        TrySelectWeapon(control);
        StepWeapon(0, 1);
    }
    m_AutoScroll->RefreshSelectableButtons(false);
    m_autoScrollStepCounter = 2;
    if (control == m_pistolCategory) ServiceLocator::SendMessage(MessageID::Tutorials::SelectPistolPrimary, this);
}

void WeaponSelectionControl::SelectedSecondaryWeapon(const Control& control) {
    m_Chosen = control;
    m_Previewed = {};
    Mark(m_SelectedSecondaryControl, control, m_SelectedWeaponColor);
    m_idxWeapon = m_SecondaryWeaponControls.IndexOf(control);
    UpdateDescription(control);
}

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
        if (m_WeaponHelper->IsPlayerArmedWithWeapon(weapon->WeaponSettingsItem())) return;
        player->WeaponInventory()->SwitchWeapon(weapon->WeaponSettingsItem());
    } else if (const auto exoskeleton = control.As<ExoskeletonItemControl>()) {
        if (const auto exoskeletons = player->FindComponent<PlayerExoskeletonsComponent>()) {
            player->FindComponent<WeaponsComponent>()->UnequipWeapon();
            exoskeletons->Equip(exoskeleton->ExoskeletonSettingsItem(), true, {});
        }
    }
    CameraSounds::Play(m_ClickClip);
}

/// Fists and what else stands on the wheel itself are in his hands already: that leaves the wheel.
void WeaponSelectionControl::OnSelectWeaponClicked() {
    if (m_Previewed && m_Previewed->IsAvailable()) SetSelectedControl(Control(m_Previewed), false);
    const bool isSingle = m_SelectedPrimaryControl && !m_SelectedPrimaryControl.Is<WeaponCategoryItemControl>();
    const Control chosen = m_SelectedSecondaryControl ? m_SelectedSecondaryControl
                           : isSingle                 ? m_SelectedPrimaryControl
                                                      : Control();
    if (!chosen || !EquipmentSelected) return;
    const auto tell = EquipmentSelected; // closing the screen clears the member
    tell(chosen->GetEquipmentInSettings()[0]);
}

void WeaponSelectionControl::SelectFocusedControl() {
    TrySelectWeapon(m_SelectedSecondaryControl);
    for (const Control& control : m_SecondaryWeaponControls) DisableIfUnavailable(control);
}

void WeaponSelectionControl::UpdateDescription(const Control& control) {
    if (const auto weapon = control.As<WeaponItemControl>()) m_WeaponHelper->SynchronizeWeapon(weapon->GunSaveEntity());
    const auto description = control->CreateOrRefreshDescriptionData();
    if (!description) return;
    m_SelectedDescriptionControl->SetActive(true);
    m_Icon->SetSprite(description->Icon);
    m_TextDescription->SetText(description->Name);
    m_TextAmmo->SetText(description->Ammo);
}

void WeaponSelectionControl::OnHover(const Control& control) {
    m_Hovered = control;
    if (InputModeProvider::IsMobilePlatform()) PointAt(control);
}

void WeaponSelectionControl::OnLeave() {
    m_Hovered = {};
    if (m_IsHeld) return; // on his way from the wheel to the list
    if (std::exchange(m_Previewed, {}))
        SetVisibilitySecondaryControl(m_SelectedPrimaryControl.As<WeaponCategoryItemControl>());
    if (const Control& shown = m_SelectedSecondaryControl ? m_SelectedSecondaryControl : m_SelectedPrimaryControl)
        UpdateDescription(shown);
}

/// Only a mouse that moves: the cursor may have rested there since before the wheel opened.
void WeaponSelectionControl::FollowMouse() {
    const Vector2 mouse = engine::Input::MousePosition();
    if (std::exchange(m_MousePosition, mouse) == mouse || !m_Hovered || InputModeProvider::IsMobilePlatform()) return;
    if (m_Hovered != (m_IsHeld ? m_Chosen : m_Previewed)) PointAt(Control(m_Hovered));
}

/// While the key is held, pointing chooses. Otherwise it shows what there is, and a click chooses.
void WeaponSelectionControl::PointAt(const Control& control) {
    const auto category = control.As<WeaponCategoryItemControl>();
    CameraSounds::Play(m_HoverClip);
    if (m_IsHeld && control->IsAvailable()) return SetSelectedControl(control, !category);
    if (m_IsHeld) m_Chosen = control;
    UpdateDescription(control);
    if (InputModeProvider::IsMobilePlatform()) return; // a finger that points also picks
    if (control->IsPrimaryControl) SetVisibilitySecondaryControl(category);
    m_Previewed = control;
}

/// The gamepad's direction opens the wheel, and within it steps through the list.
bool WeaponSelectionControl::IsKeyHeld() const {
    return m_Input->SwitchWeapon.GetButton() || m_Input->DPadJoystick.GetAxes().y > 0.5f;
}

/// Closes the wheel. Unless he points at something that he owns, he keeps what he has; only a short press leaves it
/// open.
void WeaponSelectionControl::OnReleased() {
    m_IsHeld = false;
    if (!EquipmentSelected) return;
    const bool isAvailable = m_Chosen && m_Chosen->IsAvailable();
    const Control chosen = !isAvailable                               ? Control()
                           : m_Chosen.Is<WeaponCategoryItemControl>() ? m_SelectedSecondaryControl
                                                                      : m_Chosen;
    const auto tell = EquipmentSelected; // closing the screen clears the member
    tell(chosen ? chosen->GetEquipmentInSettings()[0] : Ref<SettingsItem>());
    m_Input->Attack.RepeatPress(); // nothing on the wheel needed it: he means the first shot
}

// --- Keys and gamepad

void WeaponSelectionControl::StepPrimaryControl(int step) {
    const int count = m_PrimaryWeaponControls.Count();
    int index =
        m_SelectedPrimaryControl && m_gamepadRLPressed ? m_PrimaryWeaponControls.IndexOf(m_SelectedPrimaryControl) : 0;
    m_gamepadRLPressed = true;
    for (int tries = 0; tries < count; ++tries) {
        index = (index + step + count) % count;
        if (m_PrimaryWeaponControls[index]->IsAvailable()) return m_PrimaryWeaponControls[index]->SimulateClick();
    }
}

void WeaponSelectionControl::StepWeapon(int from, int step) {
    for (int index = from + step; index >= 0 && index < m_SecondaryWeaponControls.Count(); index += step) {
        const Control& control = m_SecondaryWeaponControls[index];
        if (control->Sceneling()->IsActive() && control->IsAvailable()) return SelectedSecondaryWeapon(control);
    }
}

/// To the nearest one in the rows below or above, and along the only row that there is.
void WeaponSelectionControl::StepRow(int step) {
    if (!m_SelectedSecondaryControl) return StepWeapon(m_idxWeapon, step);
    const Vector2 from = m_SelectedSecondaryControl->RectFrame()->AnchoredPosition();
    float best = std::numeric_limits<float>::max();
    Control chosen;
    for (const Control& control : m_SecondaryWeaponControls) {
        if (!control->Sceneling()->IsActive() || !control->IsAvailable()) continue;
        const Vector2 way = control->RectFrame()->AnchoredPosition() - from;
        const float distance = std::abs(way.x) - 10 * step * way.y; // the next row first, then the column
        if (way.y * step > -1 || distance >= best) continue;
        best = distance;
        chosen = control;
    }
    chosen ? SelectedSecondaryWeapon(chosen) : StepWeapon(m_idxWeapon, step);
}

void WeaponSelectionControl::OnUpdate(float) {
    if (!Sceneling()->IsActive()) return;
    FollowMouse();
    if (engine::Time::UnscaledNow() < m_OpenedAt + LongestTap)
        m_IsHeld = IsKeyHeld();
    else if (m_IsHeld && !IsKeyHeld())
        return OnReleased();
    Vector2 stick = m_Input->Joystick.GetAxes();
    // While no list is open, either stick points at the wheel; so does the right one while the left thumb holds it
    // open.
    if ((m_IsHeld || !m_SecondaryControl->IsActive()) && stick.Length() < 0.9f)
        stick = m_Input->RightJoystick.GetAxes();
    if (stick.Length() >= 0.9f && engine::Time::UnscaledNow() > m_updateDelay) {
        if (m_Input->LeftStickButton.GetButton())
            PickByAngles(stick.Unit());
        else
            PickByDirections(stick.Unit());
        m_updateDelay = engine::Time::UnscaledNow() + 0.1;
    }
    if (m_autoScrollStepCounter > 0 && --m_autoScrollStepCounter == 0 && m_SelectedSecondaryControl) {
        m_AutoScroll->RefreshSelectableButtons(true);
        m_AutoScroll->ButtonSelected(m_SelectedSecondaryControl->RectFrame());
    }
}

void WeaponSelectionControl::PickByAngles(Vector2 direction) {
    // 0 is down, 90 right, 180 up, 270 left.
    const float stickAngle = engine::Repeat(std::atan2(direction.x, -direction.y) * engine::ToDegrees, 360);
    const int count = m_PrimaryWeaponControls.Count();
    float best = 360;
    Control chosen;
    for (int i = 0; i < count; ++i) {
        const float angle = std::abs(360.f / count * i - stickAngle);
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
        if (control->ParentControl) continue;
        const auto frame = control->RectFrame();
        const float angle =
            engine::Angle(direction, frame->AnchoredPosition() + m_Base->AnchoredPosition() + frame->Size() / 2);
        const Control& candidate = control->IsAvailable() ? control : control->ChildControl;
        if (angle >= best || !candidate || !candidate->IsAvailable()) continue;
        best = angle;
        chosen = candidate;
    }
    if (!chosen) return;
    const double now = engine::Time::UnscaledNow();
    const bool isChildSelected = chosen->ChildControl && chosen->ChildControl == m_SelectedPrimaryControl;
    if (chosen != m_SelectedPrimaryControl && best <= MaxPickAngle && !isChildSelected) {
        chosen->SimulateClick();
        m_pauseTimer = now + 0.4;
        m_gamepadRLPressed = true;
    } else if (chosen == m_SelectedPrimaryControl && chosen->ChildControl && now > m_pauseTimer) {
        chosen->ChildControl->SimulateClick();
        m_gamepadRLPressed = true;
    }
}

}
