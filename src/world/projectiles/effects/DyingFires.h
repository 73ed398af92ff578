#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Blueprint.h"

namespace engine {
class AudioSource;
class Particles;
class Renderer;
}

// Fires that start big and die down, and the effects on skeletons.

namespace App {

class Agent;
class MeshEffect;
class SmartPooler;

/// The burning patch of a fire bomb: scorches the nearest surface.
class DecalInstanced final : public engine::Component {
    ENGINE_TYPE(DecalInstanced)
public:
    void Ignition();

private:
    void OnFrame(float deltaTime) override;

    engine::Held<engine::Blueprint> DecalBlueprint; ///< projects along its forward direction
    engine::Ref<engine::Particles> Fire;
    engine::Ref<engine::Sceneling> Exlosion; ///< turned along the surface's normal
    engine::Ref<engine::AudioSource> Audio;
};

/// The flames and smoke of a body that burns or dissolves.
class FireEffectAnimator final : public engine::Component {
    ENGINE_TYPE(FireEffectAnimator)
public:
    void Initialize(const engine::Ref<Agent>& agent, const engine::Ref<SmartPooler>& pooler);
    void Activate();
    void Deactivate();
    void SetVolume(float volume);

private:
    void OnFrame(float deltaTime) override;

    engine::Ref<engine::Particles> fire, smoke;
    engine::Held<engine::Blueprint> transitionEffect; ///< hangs on the body while it burns; may be missing
    float modifier = 0.5f;                            ///< speed of the dying down
    engine::Ref<engine::AudioSource> audioSource;
    engine::Ref<SmartPooler> smartPooler;
    engine::Ref<Agent> owner;
    engine::LifeRef<engine::Sceneling> activeEffect;
    bool isActive = false;
};

/// The fire on a skeleton, from the moment it is shown. Its glow, a second material, goes after ten seconds.
class RedSkeletonEffect final : public engine::Component {
    ENGINE_TYPE(RedSkeletonEffect)
public:
    /// Leaves the mesh only its first material.
    void destroyEffects();

private:
    void OnObjectEnabled() override;
    void OnFrame(float deltaTime) override;

    engine::Ref<MeshEffect> meshUpdater;
    engine::Ref<engine::Sceneling> EffectMesh;
    engine::List<engine::Ref<engine::Particles>> Fire; ///< the flames, then the smoke
    float multip = 1;                                  ///< speed of the dying down
    bool IsAcid = false;                               ///< everything stays as authored

    engine::Ref<engine::Renderer> RendererMesh;
    engine::List<engine::Held<engine::Material>> m_AuthoredMaterials; ///< for the next use of a pooled one
    engine::Ref<engine::AudioSource> Audio;
    float Cas10 = 10; ///< seconds until the glow goes
    bool End = false;
};

/// Lets electricity run over a mesh for some seconds from the moment it is shown.
class ElectrifiedSkeletonEffect final : public engine::Component {
    ENGINE_TYPE(ElectrifiedSkeletonEffect)
private:
    void OnObjectEnabled() override;
    void OnFrame(float deltaTime) override;

    engine::Ref<engine::Sceneling> effectMesh;
    engine::Ref<MeshEffect> meshUpdater; ///< on a child
    float effectDuration = 5;            ///< seconds
    float duration = 0;                  ///< left
};

}
