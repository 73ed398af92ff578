#pragma once
#include "engine/scene/Blueprint.h"

namespace engine {
class Renderer;
}

namespace App {

class ParticlesGroup;
class Poolable;
class SmartPooler;

/// Lets the particles below its object come from the surface of a body: those whose source is a mesh.
class MeshEffect final : public engine::Component {
    ENGINE_TYPE(MeshEffect)
public:
    /// Over the first renderer there.
    void Spread(const engine::Ref<engine::Sceneling>& mesh);
    void Clear() { SetMesh({}); }

private:
    void SetMesh(const engine::Ref<engine::Renderer>& mesh);
};

/// An effect from the pool that is spread over a body.
struct EffectData {
    /// It goes back by itself after so many seconds.
    void Start(const engine::Ref<SmartPooler>& pooler, const engine::Held<engine::Blueprint>& effect,
               const engine::Ref<engine::Sceneling>& mesh, float seconds);
    /// Gives it back, if the pool has not taken it meanwhile.
    void Stop();

    engine::Ref<App::MeshEffect> MeshEffect;
    engine::Ref<ParticlesGroup> Particles;
    engine::LifeRef<Poolable> PoolableMeshEffect;
};

}
