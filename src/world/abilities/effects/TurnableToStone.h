#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/damage/MaterialOverride.h"
#include "world/characters/ragdoll/BodyHold.h"

namespace engine {
class Light;
}

namespace App {

class Agent;
class Health;

/// Hangs under one body for its whole life and petrifies it on request. A citizen or vehicle shatters and dies when
/// the time is up; the hero shatters at the first damage and goes on if he lives.
class TurnableToStone final : public engine::Component {
    ENGINE_TYPE(TurnableToStone)
public:
    /// `type` is that of `Agent` or of `VehicleComponents`.
    void Initialize(const engine::Type& type, const engine::Ref<engine::Sceneling>& targetGO);
    /// `damage` is what the hero takes at the end. A ragdolled victim dies at once.
    void TurnToStone(float damage);
    void Shatter(bool noDamage);
    void ResetStone();
    bool IsFrozen() const { return isFrozen; }

private:
    void OnFrame(float) override;
    void FreezeHuman();
    /// Gives looks and body back, and harms nobody.
    void Thaw();
    void OnPlayerHurt() { Shatter(true); }
    void StopListening();

    float frozenWaitTime = 3; ///< seconds
    engine::Held<engine::Material> stoneMaterial, transparentMat;
    engine::Ref<engine::Sceneling> freezeFX, shatterFX;

    engine::Ref<engine::Sceneling> rootNode;
    engine::Ref<Health> targetHealth;
    engine::Ref<Agent> agent; ///< nobody for a vehicle
    bool isPlayer = false;
    bool isFrozen = false;
    float Damage = 0;
    DurationTimer frozenTimer, resetTimer;
    BodyHold m_Hold;
    MaterialOverride m_Look;
};

/// The same in ice, for good: driven by authored events only.
class CharacterIce final : public engine::Component {
    ENGINE_TYPE(CharacterIce)
public:
    void Initialize(const engine::Ref<engine::Sceneling>& targetGO);
    void TurnToStone();
    engine::Runlet FadeLight();

private:
    engine::Runlet FreezeWait();

    float frozenWaitTime = 3;                     ///< seconds
    engine::Held<engine::Material> stoneMaterial; ///< the ice
    engine::Ref<engine::Sceneling> freezeFX, shatterFX;
    engine::Ref<engine::Light> freezeLight;
    float fadeStart = 4, fadeEnd = 0; ///< of the light's intensity
    float fadeTime = 1;               ///< seconds
    float pauseTime = 0;              ///< the fade waits while this is not 0

    engine::Ref<engine::Sceneling> rootNode;
    bool isVehicle = false;
    bool startFade = false, freezeWait = false;
    BodyHold m_Hold;
    MaterialOverride m_Look;
};

}
