/*
 * Turns the engine's hooks into the ordered input events of a frame. The first physics step
 * samples the devices; a frame without a step samples in OnFrame instead. LastInputsUpdater closes
 * the frame, which resets the step index and stores the frame's length for the next samples.
 */
#include "foundation/input/InputsUpdater.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/app/messaging/ServiceLocator.h"

ENGINE_DESCRIBE(App::InputService) {}
ENGINE_DESCRIBE(App::LastInputsUpdater) { type.Order(engine::Hook::LateFrame, 100000); }
ENGINE_DESCRIBE(App::InputsUpdater) {
    type.Order(engine::Hook::PhysicsStep, -100000);
    type.Order(engine::Hook::Frame, -100000);
}

namespace App {

void LastInputsUpdater::OnLateFrame(float) { OnLateUpdate.Raise(engine::Time::UnscaledDelta()); }

void InputsUpdater::OnInit() {
    m_previousUnscaledDeltaTime = engine::Time::UnscaledDelta();
    m_lastInputsUpdater = ServiceLocator::Get<LastInputsUpdater>();
    // Reinit runs this again, and AddUnique keeps the listener from being entered twice.
    m_lastInputsUpdater->OnLateUpdate.AddUnique(this, &InputsUpdater::OnFrameEnd);
}

void InputsUpdater::Sample() {
    OnHybridUpdate.Raise(m_previousUnscaledDeltaTime);
    OnHybridUpdateSecondary.Raise(m_previousUnscaledDeltaTime);
}

void InputsUpdater::OnPhysicsStep(float step) {
    // Starts at -1, so the first step makes it 0 and samples; a second makes it 1 and only raises
    // the event for further steps.
    if (++m_FixedUpdateIndex > 0) return OnNotFreshFixedUpdate.Raise(step);
    Sample();
    OnFreshFixedUpdate.Raise(step);
    OnHybridUpdateFinal.Raise(m_previousUnscaledDeltaTime);
}

void InputsUpdater::OnFrame(float) {
    // Still -1 means that no physics step has sampled in this frame.
    if (m_FixedUpdateIndex < 0) {
        Sample();
        OnSkipFixedUpdate.Raise();
        OnHybridUpdateFinal.Raise(m_previousUnscaledDeltaTime);
    }
    OnUpdateFinal.Raise(engine::Time::UnscaledDelta(), m_previousUnscaledDeltaTime);
}

void InputsUpdater::OnFrameEnd(float unscaledDelta) {
    m_FixedUpdateIndex = -1;
    m_previousUnscaledDeltaTime = unscaledDelta;
}

}
