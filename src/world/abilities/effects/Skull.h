#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Layers.h"

namespace engine {
class Light;
class Particles;
class Renderer;
}

namespace App {

class Jx_FX_FadeToGround;

/// A pooled skull that flies straight ahead and bursts on the first collider of its layers.
class SkullSpawner final : public engine::Component {
    ENGINE_TYPE(SkullSpawner)
public:
    /// The launch effect is shown only by a skull that leaves no trail.
    void Fire(engine::Vector3 position, bool displayFireEffect);

    engine::Listener<const engine::Ref<engine::Collider>&> Enter; ///< told what it hit

private:
    void OnObjectCreated() override { Initialization(); }
    void OnFrame(float deltaTime) override;
    void Initialization();
    void OnColliderEnter(const engine::Ref<engine::Collider>& collider);
    void SpawnEffect(engine::Vector3 position, float seconds);

    engine::LayerMask layerMask;
    engine::Held<engine::Blueprint> explosionBlueprint;
    engine::Held<engine::Blueprint> FXSpawn; ///< the trail or launch effect; may be missing
    bool FixRotation = false;                ///< effects take the skull's rotation instead of their own
    bool Normal = false;                     ///< effects face the way it flies
    float TimeSpawn = 0;                     ///< seconds between trail effects; 0 for no trail
    float Speed = 1;                         ///< metres a second
    double timeTemp = 0;                     ///< game time of the last effect
};

/// Fades an effect of the skulls during its last second, then returns or destroys it.
class SkullLifeTime final : public engine::Component {
    ENGINE_TYPE(SkullLifeTime)
private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnFrame(float) override;

    float LifeTime = 3; ///< seconds
    float FadeTime = 1; ///< seconds before the end at which its particles stop
    engine::List<engine::Ref<engine::Renderer>> Renderers;
    // Taken from the children when left empty
    engine::List<engine::Ref<engine::Particles>> Particles;
    engine::List<engine::Ref<Jx_FX_FadeToGround>> Faders;
    engine::List<engine::Ref<engine::Light>> Lights;
    engine::List<float> m_Intensities; ///< of the lights, as authored
    double timeTemp = 0;               ///< game time at which it was shown
};

}
