#pragma once
#include "engine/assets/Asset.h"
#include "engine/input/KeyCode.h"
#include "engine/ui/Sprite.h"
#include "foundation/input/InputCondition.h"

namespace App {

/// Which side of an axis counts.
enum class AxisPolarity : int32_t { Any, Positive, Negative };
/// What has to be held together with a key or stick.
enum class InputCombination : int32_t { Button, Axis };
enum class InputMappingKind : int32_t { Button, Axis, Axes2, ButtonAndAxis };
enum class GamepadInputMappingKind : int32_t { Button, Axis, Axes2 };

struct CombinedButtonDefinition {
    ENGINE_RECORD(CombinedButtonDefinition)
    std::string axis; ///< control of the gamepad's layout
    engine::KeyCode keyCode = engine::KeyCode::None;
};

struct CombinedAxisDefinition {
    ENGINE_RECORD(CombinedAxisDefinition)
    std::string axis; ///< engine axis, or control of the gamepad's layout
    bool invert = false;
    bool useCustomPressThreshold = false;
    float pressThreshold = 0.5f;
};

struct InputCombinationDefinition {
    ENGINE_RECORD(InputCombinationDefinition)
    InputCombination combination = InputCombination::Button; ///< which of the two counts
    CombinedButtonDefinition combinedButton;
    CombinedAxisDefinition combinedAxis;
};

struct InputDefinition {
    ENGINE_RECORD(InputDefinition)
    SavedInputConditions conditions;
    engine::List<InputCombinationDefinition> combinations;
    engine::Held<engine::Sprite> icon; ///< shown by hints
};

struct ButtonInputDefinition : InputDefinition {
    ENGINE_RECORD(ButtonInputDefinition)
    std::string axis; ///< control on the screen, or of the gamepad's layout
    engine::KeyCode keyCode = engine::KeyCode::None;
    bool invert = false;           ///< pushes an axis to its negative side
    bool bypassConditions = false; ///< a control on the screen whose press counts whatever its conditions say
};

struct AxisInputDefinition : InputDefinition {
    ENGINE_RECORD(AxisInputDefinition)
    bool isDigital = false; ///< only its direction counts, and the value glides there
    std::string axis;       ///< engine axis, control on the screen, or of the gamepad's layout
    bool invert = false;
    bool useCustomPressThreshold = false;
    float pressThreshold = 0.5f; ///< from where it counts as a pressed button; a negative one from there down
    AxisPolarity polarity = AxisPolarity::Any;
};

struct Axes2InputDefinition : InputDefinition {
    ENGINE_RECORD(Axes2InputDefinition)
    bool isDigital = false;
    std::string axis;                         ///< control on the screen, or of the gamepad's layout
    std::string horizontalAxis, verticalAxis; ///< engine axes
    bool invertHorizontal = false, invertVertical = false;
};

/// Lets a stick act like a finger that swipes.
struct Axes2ModificationDefinition {
    ENGINE_RECORD(Axes2ModificationDefinition)
    bool simulateScreenPad = false;
    float minMultiplier = 250, maxMultiplier = 500; ///< pixels a second, for a stick that is hardly and fully pushed
};

struct InputGroupDefinition {
    ENGINE_RECORD(InputGroupDefinition)
    std::string gamepadName; ///< of gamepads only
    engine::List<ButtonInputDefinition> buttons;
    engine::List<AxisInputDefinition> axisList;
    engine::List<Axes2InputDefinition> axes2List;
};

/// What triggers one named action, and what the player reads about it.
struct InputActionDefinition {
    ENGINE_RECORD(InputActionDefinition)
    bool SupportsButtonAndAxis() const { return kind != InputMappingKind::Axes2; }

    std::string actionName;
    InputMappingKind kind = InputMappingKind::Button;
    InputGroupDefinition keyboardGroup;
    engine::List<InputGroupDefinition> gamepadGroups; ///< one for each layout
    InputGroupDefinition touchScreenGroup;
    Axes2ModificationDefinition gamepadsAxes2Modification;
    float virtualAxisSpeed = 6; ///< units a second, of keys that push an axis
    bool snapAxis = false;      ///< the opposite key starts from 0
    bool snapHorizontalAxis = false, snapVerticalAxis = false;
    bool reportsMovement = false; ///< its mouse and touch sources give a distance per frame
    int localizedNameID = 0, localizedDescriptionID = 0;
    bool doublePressInfo = false; ///< hints say that it is pressed twice
    SavedInputConditions conditions;
};

/// One kind of device that the game is played on.
struct InputModeDefinition {
    ENGINE_RECORD(InputModeDefinition)
    bool UseKeyboard() const { return true; }
    InputModeDefinition Clone() const { return *this; }

    std::string modeName;
    std::string platformGroup; ///< "Mobile", "PC" or "Switch"
    std::string gamepadName;   ///< its layout; empty without gamepads
    bool cursorLockable = false;
    bool isDevel = false;
};

/// A control of a gamepad and what the engine calls it.
struct GamepadInputDefinition {
    ENGINE_RECORD(GamepadInputDefinition)
    std::string controlName;
    GamepadInputMappingKind kind = GamepadInputMappingKind::Button; ///< which of the next three counts
    ButtonInputDefinition button;
    AxisInputDefinition axis;
    Axes2InputDefinition axes2;
    engine::Held<engine::Sprite> icon, iconInvert;
};

class GamepadDefinition final : public engine::Asset {
    ENGINE_TYPE(GamepadDefinition)
public:
    /// Nothing when there is none of this name and kind.
    const GamepadInputDefinition* TryGetInput(std::string_view controlName, GamepadInputMappingKind kind) const;

    std::string gamepadName;
    engine::List<GamepadInputDefinition> inputs;
};

/// Every named action, and what triggers it in which mode.
class InputActionsDefinition final : public engine::Asset {
    ENGINE_TYPE(InputActionsDefinition)
public:
    // The first of that name, or nothing.
    const InputModeDefinition* TryGetMode(std::string_view modeName) const;
    const GamepadDefinition* TryGetGamepadByName(std::string_view gamepadName) const;
    const InputActionDefinition* TryGetAction(std::string_view actionName) const;

    std::string defaultDevelModeName, defaultDevelGamepadName, defaultDevelPlatformGroup;
    engine::List<InputModeDefinition> modes;
    engine::List<InputActionDefinition> actions;
    engine::List<engine::Held<GamepadDefinition>> gamepads;
};

}
