#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Blueprint.h"
#include "foundation/gui/GUIBehaviour.h"
#include "foundation/gui/ListenerScope.h"
#include "frontend/hud/weapons/SelectControls.h"
#include "frontend/hud/weapons/WeaponHelper.h"

namespace engine {
class Text;
}

namespace App {

class AutoScrollToSelectedButton;
class InputActions;

/// The weapon wheel: categories and single weapons around a centre (primary controls), and a list with the weapons of
/// the chosen category (secondary controls). A single weapon on the wheel is equipped at once, one of the list when
/// confirmed.
class WeaponSelectionControl final : public GUIBehaviour {
    ENGINE_TYPE(WeaponSelectionControl)
public:
    using Control = engine::Ref<SelectControlBase>;

    void Open();
    void Close();
    void SelectNextPrimaryControl() { StepPrimaryControl(1); }
    void SelectPrevPrimaryControl() { StepPrimaryControl(-1); }
    void NextWeapon() { StepWeapon(m_idxWeapon, 1); }
    void PrevWeapon() { StepWeapon(m_idxWeapon, -1); }
    void OnSelectWeaponClicked();
    /// Equips the entry of the list without closing the wheel.
    void SelectFocusedControl();

    const Control& SelectedPrimaryWeaponControl() const { return m_SelectedPrimaryControl; }
    const Control& SelectedPrimaryGranadeControl() const { return m_SelectedPrimaryGranadeControl; }
    const Control& SelectedSecondaryControl() const { return m_SelectedSecondaryControl; }

    std::function<void(const engine::Ref<SettingsItem>&)> EquipmentSelected; ///< told the confirmed choice

private:
    using Controls = engine::List<Control>;

    void OnInitialize() override;
    void OnDeinitialize() override { EquipmentSelected = {}; }
    void OnUpdate(float) override;
    void CreateSecondaryControls(const WeaponCategoryItemControl& category);
    void Register(const Control& control, bool isPrimary);
    bool OwnsEquipment(const engine::Ref<SettingsItem>& item) const;
    /// Not on a wall, for example.
    bool CanUseEquipment(const engine::Ref<SettingsItem>& item) const;
    void DisableIfUnavailable(const Control& control) const;
    static Control FindEquipmentControl(const SettingsItem& item, const Controls& controls);

    void CheckSelectedPrimaryWeapon();
    void CheckSelectedPrimaryGrenade();
    bool TrySelectEquipment(const engine::Ref<SettingsItem>& item);
    /// Moves a selection and its tint.
    void Mark(Control& selection, const Control& control, engine::Color color);
    void OnPicked(const Control& control) { SetSelectedControl(control, false); }
    /// `isArmedWeapon`: it only shows what the hero holds already.
    void SetSelectedControl(const Control& control, bool isArmedWeapon);
    void SelectedPrimaryWeapon(const Control& control, bool isArmedWeapon);
    void SelectedSecondaryWeapon(const Control& control);
    void SetVisibilitySecondaryControl(const engine::Ref<WeaponCategoryItemControl>& category);
    void TrySelectWeapon(const Control& control);
    void UpdateDescription(const Control& control);
    void OnHover(const Control& control);
    void OnLeave();

    void StepPrimaryControl(int step);
    void StepWeapon(int from, int step);
    void PickByAngles(engine::Vector2 direction);
    void PickByDirections(engine::Vector2 direction);

    engine::Color m_NormalColor{1, 1, 1, 1}, m_HighlightedColor{1, 235 / 255.f, 4 / 255.f, 1},
        m_DisabledColor{0.5f, 0.5f, 0.5f, 1};
    engine::Color m_SelectedWeaponColor{0, 1, 0, 1}, m_SelectedGrenadeColor{0, 0, 1, 1};
    engine::Ref<engine::Sceneling> m_SelectedDescriptionControl, m_SecondaryControl, m_List;
    engine::Ref<engine::Image> m_Icon;
    engine::Ref<engine::Text> m_TextDescription, m_TextAmmo, m_SecondaryTitleText;
    engine::Ref<engine::Button> m_SelectWeapon;
    engine::Held<engine::Blueprint> m_BlueprintWeapon, m_BlueprintExoskeleton; ///< entries of the list
    engine::Ref<AutoScrollToSelectedButton> m_AutoScroll;
    engine::Ref<engine::RectTransform> m_Base; ///< the wheel's centre
    engine::Held<engine::AudioClip> m_HoverClip, m_ClickClip;
    Control m_pistolCategory; ///< the tutorial waits for it to be picked

    Controls m_PrimaryWeaponControls, m_SecondaryWeaponControls;
    Control m_SelectedPrimaryControl, m_SelectedPrimaryGranadeControl, m_SelectedSecondaryControl;
    std::optional<WeaponHelper> m_WeaponHelper;
    engine::Ref<InputActions> m_Input;
    ListenerScope m_Listeners{this};
    int m_idxWeapon = 0;             ///< of the selected entry in the list
    double m_updateDelay = 0;        ///< real time of the next stick pick
    double m_pauseTimer = 0;         ///< real time from which a held stick steps into a child control
    bool m_gamepadRLPressed = false; ///< a stick or shoulder button picked since the wheel opened
    int m_autoScrollStepCounter = 0; ///< frames until the list is laid out and can scroll to its selection
};

}
