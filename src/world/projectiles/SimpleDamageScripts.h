#pragma once
#include "world/projectiles/DamageBase.h"

namespace App {

/// Stops a thrown gravity grenade where it first touches the ground, and sets it off.
class DamageGravity final : public DamageBase {
    ENGINE_TYPE(DamageGravity)
private:
    void OnObjectEnabled() override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;

    bool EffectWasActivated = false;
};

/// In its first frame, sends a chain towards each tagged target in front of it.
class ChainDamage final : public DamageBase {
    ENGINE_TYPE(ChainDamage)
private:
    void OnFirstFrame() override;

    engine::Held<engine::Blueprint> ChainObject;
    int NumberChain = 5;    ///< one more than this is sent at most
    int Distance = 100;     ///< metres
    float Direction = 0.5f; ///< smallest cosine of the angle to a target
};

/// Pushes every body around it, a second after it was made.
class explosionForce2 final : public engine::Component {
    ENGINE_TYPE(explosionForce2)
private:
    void OnFirstFrame() override { StartRunlet(Blast()); }
    engine::Runlet Blast();

    float radius = 5; ///< metres
    float power = 200;
    float waitTime = 5;   ///< seconds from the push until it is destroyed
    bool Timeoff = false; ///< it is never destroyed
};

}
