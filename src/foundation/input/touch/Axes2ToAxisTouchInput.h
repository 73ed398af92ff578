#pragma once
#include "engine/scene/Component.h"
#include "foundation/input/touch/TouchInputs.h"

namespace App {

class AxisHandler;

/// One direction of the stick or pad beside it, as an axis of its own.
class Axes2ToAxisTouchInput final : public engine::Component, public IAxisTouchInput {
    ENGINE_TYPE(Axes2ToAxisTouchInput)
public:
    float GetAxis() const override;

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;

    std::string m_axisName;
    bool m_isVertical = false;
    engine::Ref<IAxes2TouchInput> m_axes2Input;
    engine::Ref<AxisHandler> m_axisHandler;
};

}
