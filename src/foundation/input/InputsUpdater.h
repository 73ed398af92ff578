#pragma once
#include "engine/core/Event.h"
#include "foundation/input/InputService.h"

namespace App {

/// The very end of every frame.
class LastInputsUpdater final : public engine::Component {
    ENGINE_TYPE(LastInputsUpdater)
public:
    engine::Event<float> OnLateUpdate; ///< unscaled seconds of this frame

private:
    void OnLateFrame(float) override;
};

/// The clock of all input. A frame runs no physics step, one or several; devices are sampled once in each frame, before
/// anybody polls.
class InputsUpdater final : public InputService {
    ENGINE_TYPE(InputsUpdater)
public:
    engine::Event<float> OnFreshFixedUpdate;    ///< the frame's first physics step; its length
    engine::Event<float> OnNotFreshFixedUpdate; ///< the others
    engine::Event<> OnSkipFixedUpdate;          ///< a frame without any
    // Once a frame, in its first physics step when it has one. Unscaled seconds of the frame before.
    engine::Event<float> OnHybridUpdate, OnHybridUpdateSecondary, OnHybridUpdateFinal;
    engine::Event<float, float>
        OnUpdateFinal; ///< before the frame hooks of others; unscaled seconds of this frame and of the one before

    /// Of the frame's physics step that runs, from 0; -1 in frames without any.
    int FixedUpdateIndex() const { return m_FixedUpdateIndex; }
    engine::Ref<LastInputsUpdater> Last() {
        Init();
        return m_lastInputsUpdater;
    }

private:
    void OnInit() override;
    void OnPhysicsStep(float step) override;
    void OnFrame(float) override;
    void OnFrameEnd(float unscaledDelta);
    void Sample();

    int m_FixedUpdateIndex = -1;
    float m_previousUnscaledDeltaTime = 0;
    engine::Ref<LastInputsUpdater> m_lastInputsUpdater;
};

}
