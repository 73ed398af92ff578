/*
 * Defines the conditions under which an input counts, and the objects that carry them in authored
 * content. One macro list produces the enum, and the same list can be expanded elsewhere to pair
 * names with numbers. A condition object holds its type and, through GetData, the value to test it
 * with. The base class supplies no data, while the two derived classes hand out the list they own.
 */
#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/core/Type.h"
#include "foundation/gui/SceneType.h"

namespace App {

// Declared with its underlying type so that lists of it can be named here without including its
// enumerators.
enum class PanelType : int32_t;

// The numbers are explicit and have gaps, such as 4 and everything from 45 to 999, so a new entry
// can be placed anywhere without shifting the others. Each number may stand for one name only.
#define APP_INPUT_CONDITIONS(X)         \
    X(CursorLockable, 0)                \
    X(CursorNotLockable, 1)             \
    X(CursorLocked, 2)                  \
    X(CursorNotLocked, 3)               \
    X(IsGameScene, 5)                   \
    X(NotGameScene, 6)                  \
    X(AxisHigherThanZero, 7)            \
    X(AxisLowerThanZero, 8)             \
    X(IsGameplayView, 9)                \
    X(NotGameplayView, 10)              \
    X(InVehicle, 11)                    \
    X(NotInVehicle, 12)                 \
    X(ByPanelType, 13)                  \
    X(IsInFarmingZone, 14)              \
    X(NotInFarmingZone, 15)             \
    X(IsTutorialDialog, 16)             \
    X(NotTutorialDialog, 17)            \
    X(IsGrounded, 18)                   \
    X(NotGrounded, 19)                  \
    X(CanPlantSticky, 20)               \
    X(CannotPlantSticky, 21)            \
    X(CanLaunchSticky, 22)              \
    X(CannotLaunchSticky, 23)           \
    X(IsAiming, 24)                     \
    X(IsNotAiming, 25)                  \
    X(DogCanAttack, 26)                 \
    X(DogCannotAttack, 27)              \
    X(InteractionAvaiable, 28)          \
    X(InteractionNotAvaiable, 29)       \
    X(CatchThrowAbilityActive, 30)      \
    X(CatchThrowAbilityNotActive, 31)   \
    X(BySceneType, 32)                  \
    X(IsClimbing, 33)                   \
    X(IsNotClimbing, 34)                \
    X(IsAimingSniper, 35)               \
    X(IsNotAimingSniper, 36)            \
    X(CanAimSniper, 37)                 \
    X(CannotAimSniper, 38)              \
    X(IsUsingDrone, 39)                 \
    X(IsNotUsingDrone, 40)              \
    X(IsVehicleAvaiable, 41)            \
    X(IsNotVehicleAvaiable, 42)         \
    X(IsPrisonFightIntroRunning, 43)    \
    X(IsNotPrisonFightIntroRunning, 44) \
    X(IsDevel, 1000)                    \
    X(IsNotDevel, 1001)

/// When a key or control counts. The first two and the last two depend on the input mode alone.
enum class InputCondition : int32_t {
// Expands X(InVehicle, 11) to InVehicle = 11, in the enum body.
#define APP_VALUE(name, number) name = number,
    APP_INPUT_CONDITIONS(APP_VALUE)
#undef APP_VALUE
};

/// What a condition is tested with: nothing, the axis value in question, or the list it was authored with.
using InputConditionData =
    std::variant<std::monostate, float, const engine::List<PanelType>*, const engine::List<SceneType>*>;

class SavedInputCondition : public engine::Object {
    ENGINE_TYPE(SavedInputCondition)
public:
    // The default value is 0, which is CursorLockable, so an object made without a type is not a
    // neutral condition.
    SavedInputCondition(InputCondition type = {}) : ConditionType(type) {}
    virtual std::string ToString() const;
    // An empty variant means that the type alone says what to test.
    virtual InputConditionData GetData() const { return {}; }

    InputCondition ConditionType;
};

// The list comes with the class and not with ConditionType: GetData returns it even if another
// type was passed in.
class ByPanelTypeCondition final : public SavedInputCondition {
    ENGINE_TYPE(ByPanelTypeCondition)
public:
    ByPanelTypeCondition(InputCondition type = InputCondition::ByPanelType) : SavedInputCondition(type) {}
    // Points into this object, so the data may be used only as long as the condition lives.
    InputConditionData GetData() const override { return &PanelTypes; }

    engine::List<PanelType> PanelTypes;
};

class BySceneTypeCondition final : public SavedInputCondition {
    ENGINE_TYPE(BySceneTypeCondition)
public:
    BySceneTypeCondition(InputCondition type = InputCondition::BySceneType) : SavedInputCondition(type) {}
    // Returns the address even when the list is empty, so a reader has to expect a list without
    // entries, not a null pointer.
    InputConditionData GetData() const override { return &SceneTypes; }

    engine::List<SceneType> SceneTypes;
};

/// As content writes them.
using SavedInputConditions = engine::List<std::unique_ptr<SavedInputCondition>>;
/// Those to test while the game runs; all of them have to hold.
using InputConditions = engine::List<engine::Ref<SavedInputCondition>>;

}
