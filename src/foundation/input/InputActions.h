/*
 * Declares the actions as fields and keeps them reachable by name. One macro list names each
 * action with its kind; it is expanded here into the fields and again in InputActions::OnInit,
 * which builds and registers them. Init has to run before a lookup finds anything. The base class
 * then holds plain pointers to the fields, so the set must stay where it is in memory. The fields
 * serve direct use; the getters by kind serve names known only at run time and raise an error on a
 * miss.
 */
#pragma once
#include "engine/core/Map.h"
#include "foundation/input/Axes2Action.h"
#include "foundation/input/ButtonAndAxisAction.h"

namespace App {

class InputActionBuilder;

// All that is needed to set up a set of actions, without knowing which actions it has.
class IInputActionsInitialization {
public:
    virtual ~IInputActionsInitialization() = default;
    virtual void Init(const engine::Ref<InputActionBuilder>& builder, const InputModeDefinition& mode) = 0;
};

/// A set of named actions.
class AbstractInputActions : public engine::Object, public IInputActionsInitialization {
public:
    /// Builds every action from its definition.
    void Init(const engine::Ref<InputActionBuilder>& builder, const InputModeDefinition& mode) final;

    /// Nothing when there is none; with the flag that raises an error.
    engine::Ref<IInputAction> GetActionByName(const std::string& name, bool checkIfExists = false) const;
    // True also for an action that content does not define, since it is registered even when its
    // build finds nothing.
    bool ActionExists(const std::string& name) const { return m_actionsDict.Contains(name); }
    /// Whether to offer it to the player. Locks and delays do not matter, and a touch screen offers everything.
    bool CanUseAction(const std::string& name) const;
    // Asks the conditions of the action as a whole; those of its single keys and controls are not
    // looked at. By name, an unknown action gives false, on a touch screen too.
    bool CanUseAction(const IInputAction& action) const;

    // The same answer in every set, as the end of the delay is static.
    bool IsInputDelayed() const { return InputAction::IsDelayed(); }
    /// Nothing can be pressed or moved for so many seconds of real time.
    void SetInputDelay(float seconds);
    void ResetAllVirtualAxes();
    // Where there is a cursor to lock.
    void TryLockCursor();
    // Like its counterpart it follows the mode given to the last Init, and does nothing if that
    // mode's cursor is not lockable.
    void UnlockCursor();

protected:
    /// Builds and adds every action of the set.
    virtual void OnInit() = 0;
    // The key is the action's own name, which may differ from the field's: UnlockCursorButton is
    // found as "UnlockCursor". The pointer stays valid as long as the set, whose member the action
    // is.
    void Add(InputAction& action) { m_actionsDict.Add(action.GetName(), &action); }
    // The static type of the argument picks the overload, so an axis passed as InputAction would
    // be found by name but missed by ResetAllVirtualAxes.
    void Add(AxisAction& action) {
        m_axes.Add(&action);
        // The cast selects the base overload; without it this method would call itself without
        // end.
        Add(static_cast<InputAction&>(action));
    }
    void Add(Axes2Action& action) {
        m_axes2.Add(&action);
        Add(static_cast<InputAction&>(action));
    }

    // Set before OnInit runs, because the derived set builds its actions with it.
    engine::Ref<InputActionBuilder> m_inputActionBuilder;

private:
    InputModeDefinition m_mode;
    // Fetched in Init, so outside mobile platforms CanUseAction for an action needs Init to have
    // run.
    engine::Ref<InputConditionsSolver> m_solver;
    engine::List<Axes2Action*> m_axes2; ///< members of the set, as are all below
    engine::List<AxisAction*> m_axes;
    engine::Map<std::string, InputAction*> m_actionsDict;
};

/// Kind and name of every action. X names the field like the action, Y gives the field another name.
#define APP_INPUT_ACTIONS(X, Y)                   \
    X(Button, Yes)                                \
    X(Button, No)                                 \
    X(Button, AltGUI)                             \
    X(Button, AltGUI2)                            \
    X(Button, AltGUI_LB)                          \
    X(Button, AltGUI_RB)                          \
    X(Button, Attack)                             \
    X(Button, TankMinigun)                        \
    X(Button, TankRockets)                        \
    X(Button, HeliMinigun)                        \
    X(Button, HeliRockets)                        \
    X(Button, MechPrimaryAttack)                  \
    X(Button, MechSecondaryAttack)                \
    X(Button, AirplanePrimaryAttack)              \
    X(Button, StickRocket)                        \
    X(Button, LaunchStickyRockets)                \
    X(Button, WaterShoot)                         \
    X(Button, WaterShootSecondary)                \
    X(Button, FlyDown)                            \
    X(Button, FlyUp)                              \
    X(Button, Sprint)                             \
    X(Button, Vehicle)                            \
    X(Button, LiftContainer)                      \
    X(Button, DumpStart)                          \
    X(Button, DumpEnd)                            \
    X(Button, PitchforkUp)                        \
    X(Button, PitchforkDown)                      \
    X(Button, Map)                                \
    X(Button, Pause)                              \
    X(Button, GarageDoors)                        \
    X(Button, StartShopping)                      \
    X(Button, Jump)                               \
    X(Button, VehicleJump)                        \
    X(Axis, VehicleHorizontal)                    \
    X(Axis, VehicleVertical)                      \
    X(Button, Fly)                                \
    X(Button, Grenade)                            \
    X(Button, Rope)                               \
    X(Button, SwitchWeapon)                       \
    X(Button, SwitchGrenade)                      \
    X(Button, MechTechnology)                     \
    X(Button, MechFlyUp)                          \
    X(Button, MechFlyDown)                        \
    X(Button, Interact)                           \
    X(ButtonAndAxis, ScopeAim)                    \
    X(Button, AirplaneReset)                      \
    X(Button, DogAttack)                          \
    X(Button, PrimaryAbility)                     \
    X(Button, SecondaryAbility)                   \
    X(Button, TertiaryAbility)                    \
    X(Button, TrailerConnect)                     \
    X(Button, TrailerDisconnect)                  \
    X(Button, TrailerShop)                        \
    X(Button, CombineTurnLeft)                    \
    X(Button, CombineTurnRight)                   \
    X(Button, CombineRelease)                     \
    X(ButtonAndAxis, Plus)                        \
    X(ButtonAndAxis, Minus)                       \
    X(ButtonAndAxis, Zoom)                        \
    X(Axes2, ScreenPad)                           \
    X(Axes2, ScreenPadOrStick)                    \
    X(Axes2, RightStick)                          \
    X(Axes2, Joystick)                            \
    X(Axes2, KeyboardJoystick)                    \
    X(Axes2, RightJoystick)                       \
    X(Axes2, DPadJoystick)                        \
    X(Axis, ScrollWheel)                          \
    X(Button, LockCursor)                         \
    Y(Button, UnlockCursorButton, "UnlockCursor") \
    X(Button, VehicleShop)                        \
    X(Button, LootScene)                          \
    X(Button, ShowSkills)                         \
    X(Button, JobActivation)                      \
    X(Button, DanceMinigame_Symbol1)              \
    X(Button, DanceMinigame_Symbol2)              \
    X(Button, DanceMinigame_Symbol3)              \
    X(Button, DanceMinigame_Symbol4)              \
    X(Button, MechPrimaryWeaponSwitch)            \
    X(Button, MechSecondaryWeaponSwitch)          \
    X(Button, ReloadWeapon)                       \
    X(Button, FarmingShop)                        \
    X(Button, FarmingFieldList)                   \
    X(Button, AirTracksRespawn)                   \
    X(Button, ShipShop)                           \
    X(Button, RightStickButton)                   \
    X(Button, LeftStickButton)                    \
    X(Button, HotMenu)                            \
    X(Button, Aim)                                \
    X(Button, FlyButton)                          \
    X(Button, FastFoodUpgrades)                   \
    X(Button, BoringTutorial)                     \
    X(Button, DPadLeft)                           \
    X(Button, DPadUp)                             \
    X(Button, DPadRight)                          \
    X(Button, DPadDown)                           \
    X(Button, NintendoEshop)

/// Everything the player can do. Content says with which key, stick or finger: tools/content/input.py.
class InputActions final : public AbstractInputActions {
public:
    static constexpr ButtonModulation DEFAULT_BUTTON_MODULATION{};

// The field name is also the action name: X(Button, Jump) becomes ButtonAction Jump{"Jump"}.
#define APP_ACTION(kind, name) kind##Action name{#name};
// Y(Button, UnlockCursorButton, "UnlockCursor") becomes ButtonAction
// UnlockCursorButton{"UnlockCursor"}. A field called UnlockCursor would hide the method of that
// name in the base class.
#define APP_NAMED_ACTION(kind, field, name) kind##Action field{name};
    // A new entry in the list is declared here and built and registered by OnInit; no other place
    // in this class needs a change.
    APP_INPUT_ACTIONS(APP_ACTION, APP_NAMED_ACTION)
#undef APP_ACTION
#undef APP_NAMED_ACTION

    // These raise an error when there is no such action, or one of another kind.
    engine::Ref<IButtonAction> GetButtonAction(const std::string& name) const {
        // The lookup knows only IInputAction, so the cast is what ties the name to a kind.
        return GetActionByName(name, true).Cast<IButtonAction>();
    }
    engine::Ref<IAxisAction> GetAxisAction(const std::string& name) const {
        return GetActionByName(name, true).Cast<IAxisAction>();
    }
    engine::Ref<IAxes2Action> GetAxes2Actionw(const std::string& name) const {
        return GetActionByName(name, true).Cast<IAxes2Action>();
    }

    /// What is held down has changed the screen, and does nothing more until it is pressed again. Keys that only steer
    /// go on.
    void FinishPresses();

private:
    // Called from Init, after the lists are emptied; it expands the same list as the fields above.
    void OnInit() override;
};

}
