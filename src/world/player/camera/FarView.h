#pragma once
#include "engine/render/Camera.h"

namespace App {

/// Lets a camera see farther for a while.
class FarView {
public:
    /// No effect if it is already on.
    void Begin(const engine::Ref<engine::Camera>& camera, float far) {
        if (m_Camera || !camera) return;
        m_Camera = camera;
        m_Original = camera->Far();
        camera->SetFar(far);
    }
    void End() {
        if (m_Camera) m_Camera->SetFar(m_Original);
        m_Camera = {};
    }

private:
    engine::Ref<engine::Camera> m_Camera; ///< nothing while it is off
    float m_Original = 0;
};

}
