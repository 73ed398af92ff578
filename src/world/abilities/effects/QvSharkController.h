#pragma once
#include "engine/scene/Blueprint.h"
#include "world/abilities/AbilitySounds.h"
#include "world/characters/ragdoll/BodyHold.h"

namespace engine {
class Particles;
}

namespace App {

class Agent;
class VehicleComponents;

/// The shark that circles under a victim, bites him and drags him down. The events of its attack clips carry the steps.
class QvSharkController final : public engine::Component {
    ENGINE_TYPE(QvSharkController)
public:
    /// Hides the shark. `killer` is blamed for its victims.
    void Initialization(const engine::Ref<engine::Sceneling>& killer);
    /// Replaces the victim of a running attack. `vehicle` is what he rides, if anything.
    void StartAttack(const engine::Ref<engine::Sceneling>& target, const engine::Ref<VehicleComponents>& vehicle);

private:
    void PlayRandomHere(const AbilityClips& clips) const;
    void OnFrame(float) override;
    void OnLateFrame(float) override;
    engine::Runlet Surface();

    // Clip events
    void SharkControllsPlayer();
    void FinishAttack();
    void PlaySharkAttackSound() { PlayRandomHere(sharkAttackSound); }
    void PlaySplashWaterSound() { PlayRandomHere(splashWaterSound); }
    void PlayChramstSound() { PlayRandomHere(chramstSound); }
    void PlayBloodParticles();
    void PlayWaterBackgroundParticles() { PlayParticles(waterBackGroundParticles); }
    void PlayWaterJetParticles() { PlayParticles(waterJetParticles); }
    static void PlayParticles(const engine::Ref<engine::Particles>& particles);

    engine::Held<engine::Blueprint> bloodParticles;
    engine::Ref<engine::Particles> waterJetParticles, waterBackGroundParticles;
    AbilityClips sharkAttackSound, splashWaterSound, chramstSound;
    engine::Ref<Agent> sharkTarget; ///< forgotten when he despawns
    BodyHold m_Hold;
    engine::Ref<VehicleComponents> targetVehicle;
    engine::Ref<engine::Sceneling> jawTransform;
    engine::Ref<engine::Sceneling> owner;
};

/// Marks a victim whom `SharkTestScript` has attacked.
class QvSharkFlag final : public engine::Component {
    ENGINE_TYPE(QvSharkFlag)
};

/// For developers: summons a shark under whoever is clicked.
class SharkTestScript final : public engine::Component {
    ENGINE_TYPE(SharkTestScript)
public:
    void InvokeShark(const engine::Ref<engine::Sceneling>& victim, const engine::Ref<VehicleComponents>& vehicle);

private:
    void OnFrame(float) override;

    engine::Held<engine::Blueprint> sharkBlueprint;
};

}
