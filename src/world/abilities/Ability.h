#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class AudioSource;
struct RayHit;
}

namespace App {

enum class AttributeType : int32_t;
enum class DamageTypes : int32_t;
class AbilityHolder;
class AbilitySettingsItem;
class Agent;
class GameplayDirector;
class HumanAgent;
class PlayerAgent;

/// Base of every super power: owner, settings, activation rules, and the duration, cast and cooldown timers. It sits on
/// the root of the power's template, which is shown while it runs. Input and energy belong to its manager.
class Ability : public engine::Component {
    ENGINE_TYPE(Ability)
public:
    /// Once, by the manager, right after the object is created. `agentOwner` and `holder` may be empty.
    void Initialize(const engine::Ref<App::GameplayDirector>& director, const engine::Ref<engine::Sceneling>& owner,
                    const engine::Ref<Agent>& agentOwner, const engine::Ref<AbilitySettingsItem>& settings,
                    const engine::Ref<AbilityHolder>& holder);
    void Configure() { OnConfigure(); }
    /// At a world point; false, and nothing happens, when `CanActivate` refuses.
    bool Activate(engine::Vector3 position);
    /// Without `force` it respects `CanDeactivate`.
    void Deactivate(bool force = false);
    /// It leaves its slot or is about to be destroyed.
    void Disable();
    void OwnerDied() { OnOwnerDied(); }
    /// Each frame while it runs, or always with `AlwaysUpdate`.
    void UpdateAbility(float deltaTime);

    /// Once on the power's own audio source, or at the owner's position, where plays never overlap.
    void PlaySound(const engine::Held<engine::AudioClip>& clip, bool atHeroPosition = false);
    void SetCooldownTimer();
    void TryDeactivateAnimation();
    /// Restarts the duration, without the attribute bonus.
    void ResetDuration();
    /// False pauses the owner's weapon controllers, if the settings ask for that.
    void SetWeponVisibility(bool isVisible);

    float GetEnergyConsumation(); ///< energy points
    bool IsCooldown() const;
    bool IsAbilityAvaiableInRunningMode() const;
    bool HasValidConditions() { return OnHasValidConditions(); }
    bool IsActivationReady() { return CanActivate(); }

    /// The manager ticks it even while it is idle.
    virtual bool AlwaysUpdate() { return false; }
    virtual bool CanDeactivate() { return true; }
    /// Asked once for each attempt to start.
    virtual bool CanActivate();
    /// Whether its button shows it as ready.
    virtual bool CooldownEffectReady();
    /// Whether it used the press.
    virtual bool ProcessAttackButton() { return false; }
    /// A fraction; either sign lowers the cost.
    virtual float GetEnergyConsumationModifier() { return 0; }
    virtual float GetFinalDamage();
    virtual float GetFinalRange();
    virtual float GetFinalRadius();
    /// Hangs on the first `BeamAbilityHolder` unless a holder names it.
    virtual bool IsBeam() const { return false; }

    const engine::Ref<Agent>& AgentOwner() const { return m_AgentOwner; }
    const engine::Ref<PlayerAgent>& PlayerOwner() const { return m_PlayerOwner; } ///< empty unless the hero owns it
    const engine::Ref<HumanAgent>& HumanOwner() const { return m_HumanOwner; }
    const engine::Ref<engine::Sceneling>& Owner() const { return m_Owner; }
    const engine::Ref<AbilitySettingsItem>& Settings() const { return m_Settings; }
    bool IsRunning() const { return m_IsRunning; }
    bool IsInitialized() const { return m_IsInitialized; }
    /// The pose of this cast; 0 outside the cast phase.
    int AnimParam() const { return m_AnimParam; }
    void SetAnimParam(int value) { m_AnimParam = value; }

    engine::Held<engine::AudioClip> ActivationSound; ///< may be missing

protected:
    virtual void OnInitialized() {}
    /// Re-reads tunables: after `OnInitialized` and on `Configure`.
    virtual void OnConfigure() {}
    virtual bool OnHasValidConditions() { return true; }
    /// The object is already shown. The base pauses the weapons.
    virtual void OnActivated(engine::Vector3 position);
    virtual void OnCastingFinished() { SetWeponVisibility(true); }
    virtual void OnUpdate(float) {}
    /// The base hides the object and resumes the weapons.
    virtual void OnDeactivated();
    virtual void OnDisabled();
    virtual void OnOwnerDied() {}

    // The owner's attributes; 0 where he has none.
    float Attribute(AttributeType type) const;
    float Percentual(AttributeType type) const;
    /// base + base * the percentual attribute
    float Raised(float base, AttributeType type) const { return base + base * Percentual(type); }

    /// Writes `AnimParam` to the hero's animator. The base only ever clears that parameter, so a power with a pose
    /// calls this in `OnActivated`, or in each `OnUpdate` to drop the pose when the cast ends.
    void PlayCastAnimation();
    /// The same parameter, at once.
    void SetCastPose(int pose);
    /// Turns the owner, if on foot.
    void FacePoint(engine::Vector3 point);
    /// Damage by the owner, with this power as the weapon. The victim may be missing.
    void Hurt(const engine::Ref<engine::Sceneling>& victim, float damage, DamageTypes type);
    /// What lies under the crosshair.
    const engine::RayHit& AimHit() const;
    bool IsAimingAtGround() const;

    engine::Ref<App::GameplayDirector> gameplayDirector;
    engine::Ref<AbilityHolder> abilityHolder;     ///< may be missing
    engine::Ref<engine::AudioSource> audioSource; ///< on its own object; may be missing
    DurationTimer durationTimer, castTimer;

private:
    friend class AbilityManager;
    /// `Activate` after its test.
    void Start(engine::Vector3 position);
    /// Before `OnActivated` of a power with a pose.
    virtual void FaceAim();
    bool IsIdleAndCharged() const;

    engine::Ref<Agent> m_AgentOwner;
    engine::Ref<PlayerAgent> m_PlayerOwner;
    engine::Ref<HumanAgent> m_HumanOwner;
    engine::Ref<engine::Sceneling> m_Owner;
    engine::Ref<AbilitySettingsItem> m_Settings;
    double m_ReuseTime = 0; ///< game time at which the cooldown ends
    double m_NextPlay = 0;  ///< physics time before which no positional sound plays
    int m_AnimParam = 0;
    bool m_IsRunning = false;
    bool m_IsInitialized = false;
};

}
