/*
 * Answers requests for a named control with the handler that the container shares under that name,
 * so that actions and controls meet there whichever asks first.
 */
#include "foundation/input/touch/TouchInputProvider.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/touch/TouchInputContainer.h"

ENGINE_DESCRIBE(App::AbstractTouchInputProvider) {}
ENGINE_DESCRIBE(App::TouchInputProvider) {}

namespace App {

// Init of the base runs this before the first request, so the getters can rely on the container.
void TouchInputProvider::OnInit() { m_inputContainer = ServiceLocator::Get<TouchInputContainer>(); }
engine::Ref<IButtonTouchInput> TouchInputProvider::OnGetButton(const std::string& name) {
    return m_inputContainer->GetButtonHandler(name);
}
engine::Ref<IAxisTouchInput> TouchInputProvider::OnGetAxis(const std::string& name) {
    return m_inputContainer->GetAxisHandler(name);
}
engine::Ref<IAxes2TouchInput> TouchInputProvider::OnGetAxes2(const std::string& name) {
    return m_inputContainer->GetAxes2Handler(name);
}

}
