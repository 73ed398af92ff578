#pragma once
#include "engine/scene/Component.h"
#include "foundation/util/animation/AnimatorParameter.h"
#include "world/abilities/AbilitySounds.h"

namespace engine {
class AudioSource;
}

namespace App {

class Agent;
class AnimationBehaviour;
class ExoskeletonSettingsItem;
class GameplayDirector;
class PlayerAgent;
class PlayerAnimatorHandler;

/// On the root of every exoskeleton template. Ticked only while it is armed, that is, shown.
class ExoskeletonBase : public engine::Component {
    ENGINE_TYPE(ExoskeletonBase)
public:
    using ReturnToCache = std::function<void(const engine::Ref<ExoskeletonBase>&)>;

    /// Once. Without `settings` they are looked up by the authored id.
    void Initialize(const engine::Ref<ExoskeletonSettingsItem>& settings,
                    const engine::Ref<App::GameplayDirector>& director, ReturnToCache returnToCache);
    void Deinitialize() { OnDeinitialize(); }
    void AssignExoskeleton(const engine::Ref<Agent>& owner);
    void RemoveExoskeleton();
    /// Back to the manager, which caches or destroys it.
    void Despawn();
    void Arm();
    void Disarm();
    void PlayDisarmSound() { PlaySound(m_DisarmSound); }
    void PlaySound(const engine::Held<engine::AudioClip>& clip);

    bool IsArmed() const { return m_IsArmed; }
    const engine::Ref<ExoskeletonSettingsItem>& Settings();
    const engine::Ref<App::GameplayDirector>& GameplayDirector() const { return m_GameplayDirector; }
    const engine::Ref<Agent>& AgentOwner() const { return m_AgentOwner; } ///< nobody while it is cached
    engine::Ref<App::PlayerAgent> PlayerAgent() const;
    engine::Ref<App::PlayerAnimatorHandler> PlayerAnimatorHandler() const;
    /// Turns the hero to the crosshair, about the vertical axis only.
    void SetPlayerRotation() const;

    bool IsRunningAttack = false;

protected:
    virtual void OnInitialize() {}
    virtual void OnDeinitialize() {}
    virtual void OnArm() {}
    virtual void OnDisarm() {}
    virtual void OnActivatePreviewMode() {}
    virtual void OnDeactivatePreviewMode() {}
    virtual void OnFixedUpdate(float) {}
    virtual void OnUpdate(float) {}
    virtual void OnExoskeletonAssigned(const engine::Ref<Agent>&) {}
    virtual void OnExoskeletonRemoved() {}

    bool m_IsInitialized = false;

private:
    void OnFrame(float deltaTime) final {
        if (m_IsInitialized && m_AgentOwner) OnUpdate(deltaTime);
    }
    void OnPhysicsStep(float step) final {
        if (m_IsInitialized && m_AgentOwner) OnFixedUpdate(step);
    }

    std::string m_ExoskeletonSettingsID;
    engine::Held<engine::AudioClip> m_ArmSound, m_DisarmSound;

    bool m_IsArmed = false;
    engine::Ref<engine::AudioSource> m_AudioSource; ///< may be missing
    ReturnToCache m_RetrurnToCache;
    engine::Ref<ExoskeletonSettingsItem> m_ExoskeletonSettingsItem;
    engine::Ref<App::GameplayDirector> m_GameplayDirector;
    engine::Ref<Agent> m_AgentOwner;
};

/// A place on the hero's body for one exoskeleton. All holders with its id are shown with it; it hangs on the first.
class ExoskeletonHolder final : public engine::Component {
    ENGINE_TYPE(ExoskeletonHolder)
public:
    const std::string& ExoskeletonID() const { return m_ExoskeletonID; }

private:
    std::string m_ExoskeletonID;
};

/// Base of the animator facades of the exoskeletons.
class ExoskeletonAnimatorHandlerBase : public engine::Component {
    ENGINE_TYPE(ExoskeletonAnimatorHandlerBase)
public:
    static constexpr const char* SHOPING_ANIMATION = "ShopingAnimation"; ///< the state that poses it in a shop

    const engine::Ref<engine::Animator>& Animator() const { return m_Animator; }
    APP_ANIMATOR_PARAMETER(m_Animator, Bool, IsActive, SetIsActive, "IsActive")
    /// Nothing when no state carries it.
    engine::Ref<AnimationBehaviour> FindAnimationBehaviourByID(std::string_view id) const;

protected:
    virtual void OnAwake() {}

    engine::Ref<engine::Animator> m_Animator;

private:
    void OnObjectCreated() final;
};

}
