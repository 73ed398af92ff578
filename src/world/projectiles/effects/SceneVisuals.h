#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Layers.h"
#include "world/characters/AgentComponent.h"

namespace engine {
class Particles;
class Renderer;
}

// Small scripts that animate the looks of scene objects.

namespace App {

/// Pulses its uniform scale between two values.
class BlowScaleEffect final : public engine::Component {
    ENGINE_TYPE(BlowScaleEffect)
public:
    /// Turns round when a stroke is over.
    void CheckResetDirection();

private:
    void OnObjectEnabled() override;
    void OnFrame(float deltaTime) override;

    float lerpDuration = 1; ///< seconds of one stroke
    float startValue = 0.005f, endValue = 0.01f;
    bool m_isUpDirection = true;
    float m_TimeElapsed = 0;
};

/// Asks the main camera for a depth texture.
class EnableDepth final : public engine::Component {
    ENGINE_TYPE(EnableDepth)
private:
    void OnObjectCreated() override;
};

/// Keeps a blob on the ground within a metre below, and tells its shader how near that is: "_distance", 1 on the
/// ground.
class FakeShadowController final : public engine::Component {
    ENGINE_TYPE(FakeShadowController)
private:
    void OnPhysicsStep(float) override;

    engine::Ref<engine::Sceneling> shadow;
    engine::Ref<engine::Renderer> shadowRenderer;
    float groundOffset = 0; ///< metres above the ground
    engine::LayerMask mask;
};

/// Shows another object only while a camera sees the renderer beside it.
class OnRenderVisibility final : public engine::Component {
    ENGINE_TYPE(OnRenderVisibility)
private:
    void OnFirstFrame() override { Show(false); }
    void OnRendererVisible() override { Show(true); }
    void OnRendererHidden() override { Show(false); }
    void Show(bool isShown);

    engine::Ref<engine::Sceneling> associatedObject;
};

/// Plays the particles below it while the hero, or a vehicle he has stolen, is in its trigger.
class particleTriggerOn final : public engine::Component {
    ENGINE_TYPE(particleTriggerOn)
private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override { Switch(other, true); }
    void OnTriggerExit(const engine::Ref<engine::Collider>& other) override { Switch(other, false); }
    void Switch(const engine::Ref<engine::Collider>& other, bool isOn);
};

/// Marks one emitter of a fireworks show: particles with their sound.
class FireworkEmitter final : public engine::Component {
    ENGINE_TYPE(FireworkEmitter)
};

/// Switches the emitters below it on and off at random for two minutes.
class FireworksChristmas final : public engine::Component {
    ENGINE_TYPE(FireworksChristmas)
public:
    engine::Listener<const engine::Ref<FireworksChristmas>&> OnEndFireWork;

private:
    void OnFirstFrame() override;
    engine::Runlet RunShow();
    engine::Runlet EndShow();
    void Toggle(const engine::Ref<engine::Sceneling>& emitter);

    int counter = 0;
    float fadeTiming = 3; ///< seconds before the show
    engine::List<engine::Ref<FireworkEmitter>> allChildren;
    engine::RunletHandle m_Show;
};

/// Keeps an emitter aligned with the world's axes.
class ParctileDirectionUp final : public engine::Component {
    ENGINE_TYPE(ParctileDirectionUp)
private:
    void OnFrame(float) override;
};

/// The lines that rush past the hero when he is fast.
class SpeedParticlesManager final : public UpdatablePlayerAgentComponent {
    ENGINE_TYPE(SpeedParticlesManager)
private:
    void OnInitialize(const engine::Ref<Agent>& agent) override;
    void OnUpdate(float) override;
    /// Where he rushes to; nothing while he is too slow.
    std::optional<engine::Vector3> FindRushDirection();

    engine::Ref<engine::Sceneling> partiklyAir; ///< holds the particles
    float targetMag = 12;                       ///< metres a second, as last needed
    engine::Ref<engine::Particles> particles;
};

/// Scrolls the texture of the particles beside it.
class CircuitTextureScroll final : public engine::Component {
    ENGINE_TYPE(CircuitTextureScroll)
private:
    void OnFirstFrame() override;
    void OnLateFrame(float deltaTime) override;

    float partTextureScrollSpeed = -1; ///< texture heights a second
    engine::Held<engine::Material> particleMaterial;
    engine::Vector4 m_ScaleAndOffset{1, 1, 0, 0};
};

}
