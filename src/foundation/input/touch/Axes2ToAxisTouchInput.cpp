/*
 * Presents one direction of a two-dimensional touch input as a named axis. The handler for that
 * name is looked up at creation, and the input is added to it only while the object is enabled.
 */
#include "foundation/input/touch/Axes2ToAxisTouchInput.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/touch/TouchInputContainer.h"

ENGINE_DESCRIBE(App::Axes2ToAxisTouchInput) {
    ENGINE_FIELD(m_axisName);
    ENGINE_FIELD(m_isVertical);
}

namespace App {

void Axes2ToAxisTouchInput::OnObjectCreated() {
    m_axes2Input = FindComponent<IAxes2TouchInput>();
    m_axisHandler = ServiceLocator::Get<TouchInputContainer>()->GetAxisHandler(m_axisName);
}

void Axes2ToAxisTouchInput::OnObjectEnabled() { m_axisHandler->AddAxes(this); }
void Axes2ToAxisTouchInput::OnObjectDisabled() { m_axisHandler->RemoveAxes(this); }

float Axes2ToAxisTouchInput::GetAxis() const {
    const engine::Vector2 axes = m_axes2Input->GetAxes();
    // With axes (0.3, -0.8), a vertical input returns -0.8 and a horizontal one 0.3.
    return m_isVertical ? axes.y : axes.x;
}

}
