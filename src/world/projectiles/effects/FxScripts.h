#pragma once
#include "engine/scene/Blueprint.h"
#include "world/projectiles/effects/IReset.h"

namespace engine {
class Light;
class Material;
class MeshRenderer;
class Particles;
class Renderer;
class TentacleEffect;
}

// Small scripts from which the effects of powers are assembled.

namespace App {

/// Initialises and resets itself before its first frame; resets that come earlier do nothing.
class Jx_FX_ScriptBase : public engine::Component, public IReset {
    ENGINE_TYPE(Jx_FX_ScriptBase)
public:
    bool IsInitialized() const { return m_IsInitialized; }
    void ResetObject() override;

protected:
    void OnFirstFrame() override;
    virtual void OnStart() { ResetObject(); }
    virtual void Initialize() { m_IsInitialized = true; }
    virtual bool CanResetObject() const { return m_IsInitialized; }
    virtual void OnResetObject() = 0;

private:
    bool m_IsInitialized = false;
};

/// Sinks and shrinks once it is told to.
class Jx_FX_FadeToGround final : public Jx_FX_ScriptBase {
    ENGINE_TYPE(Jx_FX_FadeToGround)
public:
    void OnDead() { isDown = true; }

    engine::Vector3 speed{0, -1, 0}; ///< metres a second
    bool isDown = false;
    float scaleSpeed = 0; ///< share of the way to `scale` covered in a second
    engine::Vector3 scale;

private:
    void OnFirstFrame() override { Initialize(); }
    void OnFrame(float deltaTime) override;
    void OnResetObject() override { isDown = false; }
};

/// Gives an effect a life: it starts whenever the effect is shown or reset, and fades out in its last second.
class Jx_FX_LifeTime final : public Jx_FX_ScriptBase {
    ENGINE_TYPE(Jx_FX_LifeTime)
public:
    bool IsCacheMode = false;                       ///< it is kept for reuse; else it destroys its object at the end
    float LifeTime = 3;                             ///< seconds
    float FadeTime = 1;                             ///< seconds before the end at which its particles stop
    engine::Held<engine::Blueprint> SpawnAfterDead; ///< may be missing

private:
    struct LightState {
        engine::Ref<engine::Light> light;
        float intensity;
    };

    void OnObjectCreated() override;
    void OnObjectEnabled() override { ResetObject(); }
    void OnFrame(float) override;
    void OnResetObject() override;
    void EndLifeTime();

    engine::List<engine::Ref<engine::Particles>> Particles; ///< all below it when empty, like the next
    engine::List<engine::Ref<Jx_FX_FadeToGround>> Faders;
    engine::List<engine::Ref<engine::Renderer>> Renderers; ///< get "_Alpha" and "_Cutoff"
    engine::List<engine::Ref<engine::Light>> Lights;
    engine::Ref<engine::TentacleEffect> m_Tentacle;
    engine::List<LightState> m_LightStates;
    double timeTemp = 0; ///< game time at which this life began
    bool m_HasEnded = false;
};

/// Grows from nothing to its size.
class Jx_FX_ScaleUp final : public Jx_FX_ScriptBase {
    ENGINE_TYPE(Jx_FX_ScaleUp)
public:
    void SetRequiredScale(engine::Vector3 value) { requiredScale = value; }

    float ScaleSpeed = 30; ///< share of the way covered in a second

private:
    void Initialize() override;
    void OnResetObject() override;
    void OnFrame(float deltaTime) override;

    engine::Vector3 scaleTemp, requiredScale = engine::Vector3::One;
    bool active = false;
};

/// Goes back to the local pose in which it was shown: when it is hidden, and at a reset.
class Jx_Zfx4_OnEnableResetLocalTransform final : public Jx_FX_ScriptBase {
    ENGINE_TYPE(Jx_Zfx4_OnEnableResetLocalTransform)
private:
    void Initialize() override;
    void OnObjectEnabled() override { Initialize(); }
    void OnObjectDisabled() override { OnResetObject(); }
    void OnResetObject() override { Sceneling()->SetLocalPose(startPosition, startRotation, startScale); }

    engine::Vector3 startPosition, startScale;
    engine::Quaternion startRotation;
};

/// Goes back to the world pose in which it was shown when it is hidden.
class Jx_Zfx4_OnEnableResetTransform final : public Jx_FX_ScriptBase {
    ENGINE_TYPE(Jx_Zfx4_OnEnableResetTransform)
private:
    void Initialize() override;
    void OnObjectEnabled() override { Initialize(); }
    void OnObjectDisabled() override;
    void OnResetObject() override {}

    engine::Vector3 startPosition, startScale;
    engine::Quaternion startRotation;
};

/// Swaps the material of its mesh some time after a reset.
class Jx_Zfx4_ReplaceMaterialByTime final : public Jx_FX_ScriptBase {
    ENGINE_TYPE(Jx_Zfx4_ReplaceMaterialByTime)
public:
    ~Jx_Zfx4_ReplaceMaterialByTime() override;
    void ReplaceObject();

private:
    void Initialize() override;
    void OnResetObject() override;
    void OnObjectEnabled() override { ResetObject(); }
    void OnObjectDisabled() override;
    engine::Runlet ReplaceObject(float delay, engine::Held<engine::Material> material);

    engine::Held<engine::Material> OriginalMaterial, ReplacementMaterial;
    float TimeDelay = 1; ///< seconds
    engine::Ref<engine::MeshRenderer> mshRend;
    engine::RunletHandle m_Routine;
};

/// Turns into its pieces at its first collision.
class Jx_Zfx4_ReplaceModelOnCollision final : public Jx_FX_ScriptBase {
    ENGINE_TYPE(Jx_Zfx4_ReplaceModelOnCollision)
public:
    /// Told of the first impact after each reset.
    std::function<void(const engine::Contact&)> CollisionEnter;

private:
    void OnContactEnter(const engine::Contact& collision) override;
    void OnResetObject() override { SetCollided(false); }
    void SetCollided(bool hasCollided);

    engine::Ref<engine::Sceneling> PhysicsObjects; ///< the pieces
    bool isCollided = false;
};

/// Spins for a time after it is shown.
class Jx_FX_Rotation final : public engine::Component {
    ENGINE_TYPE(Jx_FX_Rotation)
public:
    engine::Vector3 Speed{0, 1, 0}; ///< degrees each physics step
    float RotationTime = 0;         ///< seconds

private:
    void OnObjectEnabled() override;
    void OnPhysicsStep(float) override;

    double RotationToTime = 0; ///< physics time
};

}
