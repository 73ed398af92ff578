/*
 * Splits the exoskeleton mode into a component that stays on the hero and a replaceable manager
 * that knows one kind of exoskeleton. The component forwards Run, Stop and the ticks to the
 * current manager and tolerates having none. The manager's public calls lead to protected hooks,
 * and both of its ticks first pass OnCanUpdate. Initialize must come before the other calls, since
 * the hooks rely on the references it stores.
 */
#pragma once
#include "world/characters/AgentComponent.h"
#include "world/player/ICharacterModeProvider.h"

namespace App {

class CharacterModesHandler;
class ExoskeletonBase;
class InputActions;
class PlayerAnimatorHandler;

/// The character mode of one kind of exoskeleton. A new one is made at each equip.
class ExoskeletonManagerBase : public engine::Object, public ICharacterModeController {
public:
    void Initialize(const engine::Ref<HumanAgent>& humanAgent, const engine::Ref<ExoskeletonBase>& exoskeleton);

    App::CharacterMode CharacterMode() const override { return App::CharacterMode::Uncontrolled; }
    void Run() override { OnRun(); }
    bool Running() const override { return OnRunning(); }
    void Stop() override { OnStop(); }
    /// Stops, and does not come back by itself.
    void ForceStop() { OnForceStop(); }
    // The same test guards Update and FixedUpdate, so an override of OnCanUpdate governs both
    // ticks at once.
    bool CanUpdate() const { return OnCanUpdate(); }
    void Update(float deltaTime) {
        if (OnCanUpdate()) OnUpdate(deltaTime);
    }
    void FixedUpdate(float fixedDeltaTime) {
        if (OnCanUpdate()) OnFixedUpdate(fixedDeltaTime);
    }
    // Not guarded by OnCanUpdate, unlike the ticks: an override of OnSetAnimators must cope with a
    // stopped manager itself.
    void UpdateAnimators() { OnSetAnimators(); }

    bool IsActive() const { return m_IsActive; }
    bool IsRunningAttack() const;
    const engine::Ref<App::CharacterModesHandler>& CharacterModesHandler() const;

protected:
    // By default a stopped manager gets no ticks. A kind that has to do work after Stop, such as
    // waiting for the moment to run again, must override this.
    virtual bool OnCanUpdate() const { return m_IsInitialized && m_IsActive; }
    virtual void OnInitialize() {}
    virtual void OnUpdate(float) {}
    virtual void OnFixedUpdate(float) {}
    virtual void OnSetAnimators() {}
    virtual void OnRun() {}
    // A kind that does not override this reports that it is not running, even while m_IsActive is
    // true.
    virtual bool OnRunning() const { return false; }
    virtual void OnStop() {}
    virtual void OnForceStop() {}

    /// The hero neither drives nor shoots, glides, climbs, swings, flies or swims: a stopped mode may start again.
    bool IsHeroFree() const;

    engine::Ref<HumanAgent> m_HumanAgent;
    engine::Ref<PlayerAnimatorHandler> m_PlayerAnimatorHandler;
    engine::Ref<GameplayDirector> m_GameplayDirector;
    engine::Ref<ExoskeletonBase> m_ExoskeletonBase;
    engine::Ref<InputActions> m_Input;
    bool m_IsInitialized = false;
    // The base only reads this flag; derived classes set it in their run and stop hooks.
    bool m_IsActive = false;
};

struct ExoskeletonControllerManagerFactory {
    /// Null for an unknown kind.
    static std::unique_ptr<ExoskeletonManagerBase>
    GetControllerManager(const engine::Ref<ExoskeletonBase>& exoskeleton);
};

/// Makes the worn exoskeleton one of the hero's character modes.
class ExoskeletonController final : public UpdatableAgentComponent, public ICharacterModeController {
    ENGINE_TYPE(ExoskeletonController)
public:
    void SetExoskeleton(const engine::Ref<ExoskeletonBase>& exoskeleton);

    // The mode can change with the worn kind, so it is asked from the manager at each call.
    App::CharacterMode CharacterMode() const override {
        return m_CurrentManager ? m_CurrentManager->CharacterMode() : App::CharacterMode::ExoskeletonDefault;
    }
    bool Running() const override { return m_CurrentManager && m_CurrentManager->Running(); }
    void Run() override {
        if (m_CurrentManager) m_CurrentManager->Run();
    }
    void Stop() override {
        if (m_CurrentManager) m_CurrentManager->Stop();
    }
    void ForceStop() {
        if (m_CurrentManager) m_CurrentManager->ForceStop();
    }
    bool IsActive() const { return m_CurrentManager && m_CurrentManager->IsActive(); }
    // Asks for IsActive first, so an attack flag still set on the exoskeleton does not count once
    // the mode has stopped.
    bool IsRunningAttack() const { return IsActive() && m_CurrentManager->IsRunningAttack(); }
    const engine::Ref<App::CharacterModesHandler>& CharacterModesHandler() const;

private:
    void OnDeinitialize() override { m_CurrentManager.reset(); }
    void OnDied(const engine::Ref<engine::Sceneling>& killer, DamageTypes kind) override;
    bool OnCanUpdate() const override { return m_CurrentManager && m_CurrentManager->CanUpdate(); }
    void OnUpdate(float deltaTime) override {
        if (m_CurrentManager) m_CurrentManager->Update(deltaTime);
    }
    // The manager checks OnCanUpdate again inside FixedUpdate, so this needs no test beyond the
    // one for a missing manager.
    void OnPhysicsStep(float step) override {
        if (m_CurrentManager) m_CurrentManager->FixedUpdate(step);
    }

    std::shared_ptr<ExoskeletonManagerBase> m_CurrentManager; ///< stays, stopped, after the exoskeleton is taken off
};

}
