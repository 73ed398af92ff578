/*
 * Clicks the button on its own object in the frame its key goes down, or flips the toggle if there
 * is no button.
 */
#include "frontend/samples/DemoKey.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/ui/Selectable.h"

ENGINE_DESCRIBE(engine::DemoKey) { ENGINE_FIELD(m_Key); }

namespace engine {

void DemoKey::OnFrame(float) {
    if (!Input::WentDown(m_Key)) return;
    if (const Ref<Button> button = FindComponent<Button>())
        button->Click();
    else if (const Ref<Toggle> toggle = FindComponent<Toggle>())
        toggle->SetOn(!toggle->IsOn());
}

}
