#pragma once
#include "engine/scene/Component.h"
#include "world/characters/ragdoll/BodyHold.h"

namespace App {

class Agent;
class DestroySceneling;

/// The routines that make a ragdoll twitch and scream for a while.
class SpasmReaction : public engine::Component {
    ENGINE_TYPE(SpasmReaction)
public:
    engine::Runlet Spasm(engine::Ref<engine::Sceneling> target);
    engine::Runlet Screams(engine::Ref<engine::Sceneling> target);
    /// Switches the despawner back on once the reaction is over.
    engine::Runlet EnableDestroySceneling(engine::Ref<DestroySceneling> despawner);

protected:
    float lifeTime = 5; ///< seconds
};

/// Added to the victim of an electric bullet; removes itself.
class ElectricPistolSpasm final : public SpasmReaction {
    ENGINE_TYPE(ElectricPistolSpasm)
public:
    /// Another hit prolongs the reaction. `owner` may be empty.
    void Paralyze(const engine::Ref<Agent>& target, const engine::Ref<Agent>& owner);

private:
    void OnObjectDisabled() override { Destroy(); }
    engine::Runlet Finish();

    BodyHold m_Hold; ///< keeps the victim from despawning
    engine::RunletHandle m_Finish;
};

/// Its routines are for other code to start.
class AcidGunSpasm final : public SpasmReaction {
    ENGINE_TYPE(AcidGunSpasm)
};

/// A spark effect that sits on a victim for a while and then goes back below its owner.
class SparksEffect : public engine::Component {
    ENGINE_TYPE(SparksEffect)
public:
    void DeactivateEffect();

protected:
    /// Returns false when it was hidden again at once, because its owner is inactive.
    bool Show(engine::Vector3 position, const engine::Ref<engine::Sceneling>& newOwner);
    engine::Runlet DeactivateSparksEffect(float delay);

    engine::Ref<engine::Sceneling> owner;
};

class ElectricEffect final : public SparksEffect {
    ENGINE_TYPE(ElectricEffect)
public:
    void Initialize(const engine::Ref<engine::Sceneling>& initialOwner) { owner = initialOwner; }
    /// `newOwner` may be empty.
    void Activate(engine::Vector3 position, float timer, const engine::Ref<engine::Sceneling>& newOwner);
};

class AcidEffect final : public SparksEffect {
    ENGINE_TYPE(AcidEffect)
public:
    void Activate(const engine::Ref<engine::Sceneling>& initialOwner, engine::Vector3 position, float timer,
                  const engine::Ref<engine::Sceneling>& newOwner);
};

}
