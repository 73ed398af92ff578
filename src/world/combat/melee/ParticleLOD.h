#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace engine {
class Particles;
}

namespace App {

/// Stops the particle systems below it while the camera is far away.
class ParticleLOD final : public engine::Component {
    ENGINE_TYPE(ParticleLOD)
private:
    void OnFirstFrame() override;
    void OnFrame(float deltaTime) override;

    float disableDistance = 150, enableDistance = 120; ///< metres; between them nothing changes
    engine::Ref<engine::Sceneling> cam;
    float camSearchTimer = 0; ///< seconds since the last search
    engine::List<engine::Ref<engine::Particles>> particles;
    bool particlesEnabled = true;
};

}
