#pragma once
#include "engine/core/List.h"
#include "engine/effects/Particles.h"

namespace App {

/// The particle systems below its object, played as one.
class ParticlesGroup final : public engine::Component {
    ENGINE_TYPE(ParticlesGroup)
public:
    void Play();
    void Stop();
    void Clear();

    bool Awaken = false; ///< switched on a moment ago, neither played nor stopped since

private:
    void OnObjectCreated() override { Init(); }
    void OnObjectEnabled() override { Awaken = true; }
    void Init();

    engine::List<engine::Ref<engine::Particles>> systems;
    bool initialized = false, isPlaying = false;
};

}
