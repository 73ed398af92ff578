#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Blueprint.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/ragdoll/BodyHold.h"

namespace App {

class Agent;
class VehicleComponents;

/// Added to heaven gun targets. The first hit kills a person; the first three make him or a vehicle float, and
/// from the fourth on he rises until he is despawned. Who is not up there in time hangs where he is.
class HeavenController final : public engine::Component {
    ENGINE_TYPE(HeavenController)
public:
    using Clips = engine::List<engine::Held<engine::AudioClip>>;

    /// One hit. `power` adds to the climbing speed, in centimetres a second.
    void Damage(float power, const Clips& alelujaClips, const engine::Held<engine::Blueprint>& travelEffect,
                bool isVehicle);
    /// Gives the body back to physics.
    void ResetStates();

private:
    void OnObjectCreated() override;
    void OnObjectDestroyed() override { ResetStates(); }
    void OnFrame(float deltaTime) override;
    void RagdollWithAleluja();
    void StoreBody();
    void Hang();
    void Rise(float deltaTime);

    int hitCount = 0; ///< 0 is idle
    bool isVehicle = false;
    float speedTravel = 0; ///< centimetres a second
    engine::Vector3 iniPosition;
    DurationTimer timeToHeavenTimer, timeToDestroyTimer;
    engine::Ref<Agent> owner; ///< one of these two
    engine::Ref<VehicleComponents> ownerVehicleComponents;
    engine::LifeRef<engine::Sceneling> travelParticle;
    engine::Ref<engine::Sceneling> m_Lifted; ///< the hips or the vehicle, once it moves
    BodyHold m_Hold;
};

}
