#pragma once
#include "engine/scene/Component.h"

namespace App {

/// The effects below it play on while the game is paused.
class ParticleTimeScaleManager final : public engine::Component {
    ENGINE_TYPE(ParticleTimeScaleManager)
private:
    void OnObjectCreated() override { Apply(); }
    void OnFirstFrame() override { Apply(); } // again for those added meanwhile
    void Apply();

    bool m_UseUnscaledTime = true;
};

}
