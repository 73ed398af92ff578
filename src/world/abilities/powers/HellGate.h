#pragma once
#include "world/abilities/Ability.h"
#include "world/abilities/gravity/GravityTargetManager.h"

namespace engine {
class Particles;
}

namespace App {

class Trigger;

/// A burning hole in the ground. For six seconds it tosses the people it catches in and out, then burns them and
/// spits them into the air; vehicles are damaged and flung aside.
class HellGate final : public engine::Component {
    ENGINE_TYPE(HellGate)
public:
    enum class TargetState : int32_t { None, PingPongDown, PingPongUp, PullingToHold, Hold, Throwing };
    /// Kept in the `Metadata` of each caught person's gravity target.
    struct Metadata {
        TargetState State = TargetState::None;
        bool HasCollidersOff = false;
        bool IsInitial = true; ///< not pulled down yet
    };

    void Initialize(const engine::Ref<engine::Sceneling>& owner);
    /// It leaves `parent` while it is open.
    void Activate(engine::Vector3 position, const engine::Ref<engine::Sceneling>& parent, float damage);
    /// Lets everybody go and hides under its parent again.
    void Close();

private:
    void OnPhysicsStep(float step) override;
    engine::Runlet ShowStages();
    void OnTriggerEntered(const engine::Ref<engine::Collider>& other);
    void FlingVehicle(GravityTarget& target);
    bool Catch(HumanGravityTarget& target);
    void Scream();
    void UpdateTargets(float step);
    void PingPong(HumanGravityTarget& target, Metadata& data);
    void Hold(HumanGravityTarget& target, Metadata& data);
    void Throw(HumanGravityTarget& target, Metadata& data);
    void PlaceAtBottom(HumanGravityTarget& target) const;
    void CleanTargets();

    engine::Ref<engine::Sceneling> pentagramFX, portalFX, innerFX;
    engine::Ref<engine::Particles> sparkParticles, smokeParticles, fireParticles;
    engine::Ref<engine::AudioSource> portalAudio;
    engine::Ref<Trigger> trigger;
    engine::LayerMask layerMask; ///< not read
    float m_TossSpeed = 2;       ///< metres per second from the bottom; about 4 clears the ground

    float _damage = 50;
    float initialVolume = -1; ///< of `portalAudio`; -1 until it is read
    bool isActivte = false;   ///< in its working phase
    engine::Vector3 topLimit, bottomLimit, throwPosition;
    engine::Ref<engine::Sceneling> parentTransform, abilityOwner;
    engine::Ref<engine::AudioSource> audioSource; ///< for screams
    GravityTargetManager targetManager;
    DurationTimer timer, screamTimer, closeTimer;
    GravityTargetList newTargets;
    WhoIsMask allHumansDef;
};

/// Opens a hell gate where other aimed powers strike, or where the crosshair meets the ground if that is in the air.
class AbilityHellGate final : public Ability {
    ENGINE_TYPE(AbilityHellGate)
public:
    AbilityHellGate();
    bool CanActivate() override { return IsAimingAtGround() && Ability::CanActivate(); }
    float GetFinalDamage() override;

private:
    void OnInitialized() override;
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float) override { PlayCastAnimation(); }
    void OnDisabled() override;

    AttributeType damageAdd;
    engine::Ref<HellGate> hellGate;
};

}
