/*
 * Passes clicks on a weapon's two buttons, or on the weapon switch input, to callbacks that step
 * the weapon list paired with the control. Initialize gives each control callbacks that remember
 * its index; Configure then supplies the lists under the same indices and decides which controls
 * are shown. Both ways end in PerformWeaponAction, whose result becomes the control's text.
 * Initialize has to come first, since Configure walks the controls that it stored.
 */
#include "frontend/hud/vehicle/combat/WeaponSwitchControl.h"
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/weapons/IWeapon.h"
#include "world/weapons/mounted/WeaponController.h"

ENGINE_DESCRIBE(App::WeaponSwitchControl) {
    ENGINE_FIELD(textWeapon);
    ENGINE_FIELD(buttonNext);
    ENGINE_FIELD(buttonPrev);
    ENGINE_FIELD(isPrimaryWeapon);
}

namespace App {

using engine::List, engine::Ref;

std::string WeaponSwitchControl::WeaponName() const { return textWeapon->GetText(); }
void WeaponSwitchControl::SetWeaponName(const std::string& name) { textWeapon->SetText(name); }
bool WeaponSwitchControl::IsSwitchable() const { return m_controller && m_controller->IsSwitchable(); }

void WeaponSwitchControl::OnObjectEnabled() {
    const auto next = [this] {
        if (NextWeapon) NextWeapon(*this);
    };
    m_Listeners.OnClick(buttonNext, next);
    m_Listeners.OnClick(buttonPrev, [this] {
        if (PrevWeapon) PrevWeapon(*this);
    });
    // The input action shares the callback of the next button, so stepping back is possible only
    // with the other button.
    if (const auto input = ServiceLocator::GetInput())
        m_Listeners.OnClick(isPrimaryWeapon ? input->MechPrimaryWeaponSwitch : input->MechSecondaryWeaponSwitch, next);
}

void WeaponSwitches::Initialize(List<Ref<WeaponSwitchControl>> controls) {
    m_Controls = std::move(controls);
    for (int i = 0; i < m_Controls.Count(); ++i) {
        // The returned lambda copies i and action because it outlives the loop. It also keeps
        // `this`, so this object must stay in place while the controls can still call it.
        const auto step = [&](Action action) {
            return [this, i, action](WeaponSwitchControl& control) {
                control.SetWeaponName(PerformWeaponAction(i, action).value_or(""));
            };
        };
        m_Controls[i]->NextWeapon = step(Action::Next);
        m_Controls[i]->PrevWeapon = step(Action::Prev);
    }
}

void WeaponSwitches::Configure(List<Ref<WeaponController>> controllers, bool onlySwitchable) {
    m_Controllers = std::move(controllers);
    for (int i = 0; i < m_Controls.Count(); ++i) {
        const auto name = PerformWeaponAction(i, Action::None);
        WeaponSwitchControl& control = *m_Controls[i];
        // A name proves that m_Controllers has an entry i, so a shorter list is not read past its
        // end. The controller is set before IsSwitchable below asks it.
        control.SetController(name ? m_Controllers[i] : nullptr);
        control.SetWeaponName(name.value_or(""));
        control.Sceneling()->SetActive(name && (!onlySwitchable || control.IsSwitchable()));
    }
}

std::optional<std::string> WeaponSwitches::PerformWeaponAction(int index, Action action) const {
    // With three controls and two lists, index 2 yields nothing and Configure hides the third
    // control.
    if (index >= m_Controllers.Count() || !m_Controllers[index]) return {};
    WeaponController& list = *m_Controllers[index];
    if (action == Action::Next) list.SwitchWeapon();
    if (action == Action::Prev) list.SwitchToPreviousWeapon();
    const auto weapon = list.GetCurrentWeapon();
    return weapon ? std::optional(weapon->GetGunName()) : std::nullopt;
}

}
