#pragma once
#include "foundation/input/InputActionsDefinition.h"
#include "foundation/input/hints/ControllerType.h"
#include "foundation/input/touch/TouchInputs.h"

namespace App {

struct ButtonModulation {
    bool invert = false;
};

struct AxisModulation {
    bool isDigital = false, invert = false;
    float pressThreshold = 0.5f;
    AxisPolarity polarity = AxisPolarity::Any;
};

struct Axes2Modulation {
    bool invertHorizontal = false, invertVertical = false;
    bool simulateScreenPad = false;  ///< what comes out is the pixels of one frame
    bool multiplyAxes2ByMin = false; ///< however far the stick is pushed
    float minAxes2Multiplier = 0, maxAxes2Multiplier = 0;
    bool isDigital = false;
};

/// What has to be held besides; its place in the cache.
struct CombinationItem {
    InputCombination combination = InputCombination::Button;
    int buttonIndex = -1, axisIndex = -1;
    AxisModulation axisModulation;
};

// One source of an action: a place in the cache, or else a control on the screen.

struct InputItem {
    InputConditions conditions;
    engine::List<CombinationItem> combinations; ///< none on the screen
};

struct ButtonInputItem : InputItem {
    ButtonModulation modulation;
    int buttonIndex = -1;
    engine::Ref<IButtonTouchInput> buttonTouchInput;
    bool bypassConditions = false;
};

struct AxisInputItem : InputItem {
    AxisModulation modulation;
    int axisIndex = -1;
    engine::Ref<IAxisTouchInput> axisTouchInput;
};

struct Axes2InputItem : InputItem {
    Axes2Modulation modulation;
    int xAxisIndex = -1, yAxisIndex = -1;
    engine::Ref<IAxes2TouchInput> axes2TouchInput;
    ControllerType controllerType = ControllerType::None;
    engine::Vector2 path; ///< of the touch input, when it was last sampled
};

}
