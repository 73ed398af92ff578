/*
 * Turns a pinch or a held button into zoom input for the player's AimingController, frame by
 * frame. Both components end in the same helper, which does nothing while the director, the player
 * or that controller is missing.
 */
#include "world/gui/ZoomControls.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/ui/PointerPress.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/touch/ScreenPad.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/AimingController.h"

ENGINE_DESCRIBE(App::PinchToAimingzoom) { ENGINE_FIELD(sensitivity); }
ENGINE_DESCRIBE(App::ScopeZoomButton) { ENGINE_FIELD(zoomAmount); }

namespace App {

static void Zoom(float amount) {
    const auto director = ServiceLocator::Get<GameplayDirectorBase>(false);
    const auto player = director ? director->Player() : nullptr;
    if (const auto aiming = player ? player->FindComponent<AimingController>() : nullptr)
        aiming->AdditionalZoomInput(amount);
}

/// Only swipes: thumbs on sticks and buttons do not pinch.
static engine::List<engine::Touch> FreeTouches() {
    engine::List<engine::Touch> touches = engine::Input::Touches();
    // A touch stays only if what it pressed carries a ScreenPad; one that pressed nothing is
    // dropped too.
    touches.RemoveAll([](const engine::Touch& touch) {
        const auto pressed = engine::PressedBy(touch.id);
        return !pressed || !pressed->FindComponent<ScreenPad>();
    });
    return touches;
}

void PinchToAimingzoom::OnFrame(float) {
    if (!InputModeProvider::IsMobilePlatform()) return;
    const engine::List<engine::Touch> touches = FreeTouches();
    // A third free finger stops the zoom, since no pair is then certain.
    if (touches.Count() != 2) return;
    const engine::Touch &a = touches[0], &b = touches[1];
    // The old distance minus the new one: fingers going from 200 to 220 pixels apart give -20 at
    // sensitivity 1, which comes closer. The deltas already cover one frame, so no frame time is
    // needed.
    Zoom((Distance(a.position - a.delta, b.position - b.delta) - Distance(a.position, b.position)) * sensitivity);
}

void ScopeZoomButton::OnFrame(float deltaTime) {
    // Scaled by time to be independent of the frame rate: -2 a second over 0.05 seconds adds -0.1.
    if (m_buttonPressed) Zoom(zoomAmount * deltaTime);
}

}
