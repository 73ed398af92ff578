#pragma once
#include "engine/scene/Component.h"
#include "foundation/gui/ListenerScope.h"

namespace engine {
class Text;
}

namespace App {

class WeaponController;

/// The name of a vehicle's weapon between two buttons. It only raises events; its screen switches the weapon.
class WeaponSwitchControl final : public engine::Component {
    ENGINE_TYPE(WeaponSwitchControl)
public:
    std::string WeaponName() const;
    void SetWeaponName(const std::string& name);
    bool IsPrimaryWeapon() const { return isPrimaryWeapon; }
    bool IsSwitchable() const;
    void SetController(const engine::Ref<WeaponController>& controller) { m_controller = controller; }

    std::function<void(WeaponSwitchControl&)> NextWeapon, PrevWeapon;

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override { m_Listeners.Clear(); }

    engine::Ref<engine::Text> textWeapon;
    engine::Ref<engine::Button> buttonNext, buttonPrev;
    bool isPrimaryWeapon = false;
    engine::Ref<WeaponController> m_controller; ///< may be missing
    ListenerScope m_Listeners{this};
};

/// The weapon lists of the hero's vehicle, paired by index with the switch controls of its screen.
class WeaponSwitches {
public:
    enum class Action : int32_t { None, Next, Prev };

    void Initialize(engine::List<engine::Ref<WeaponSwitchControl>> controls);
    /// Shows the controls whose list exists and, with `onlySwitchable`, holds several weapons.
    void Configure(engine::List<engine::Ref<WeaponController>> controllers, bool onlySwitchable);
    /// The name of the list's weapon afterwards; nothing where there is no list.
    std::optional<std::string> PerformWeaponAction(int index, Action action) const;

private:
    engine::List<engine::Ref<WeaponSwitchControl>> m_Controls;
    engine::List<engine::Ref<WeaponController>> m_Controllers;
};

}
