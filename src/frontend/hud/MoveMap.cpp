/*
 * Pans the map camera by touch or, when the screen is not touched, by the right stick.
 */
#include "frontend/hud/MoveMap.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/map/MiniMap.h"

ENGINE_DESCRIBE(App::MoveMap) { ENGINE_FIELD(StickSensitivity); }

namespace App {

void MoveMap::OnInitialize() {
    input = ServiceLocator::GetInput();
    miniMap = ServiceLocator::Get<MiniMap>();
}

void MoveMap::OnFrame(float) {
    if (!m_MapCamera || !input) return;
    // The minus moves the camera against the finger, so the map follows it.
    if (input->ScreenPad.Touched())
        Pan(input->ScreenPad.GetAxes(), -2 / engine::Canvas::ScreenSize().y);
    else if (input->RightStick.Touched())
        Pan(input->RightStick.GetAxes(), StickSensitivity * 2 * engine::Time::UnscaledDelta());
}

// Scaled by the orthographic size, half the visible height, so panning feels equal at each zoom.
void MoveMap::Pan(engine::Vector2 axes, float factor) {
    const engine::Vector2 by = axes * (factor * m_MapCamera->OrthographicSize());
    m_MapCamera->Sceneling()->Translate({by.x, 0, by.y}, false);
}

}
