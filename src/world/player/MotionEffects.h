#pragma once
#include "engine/core/List.h"
#include "engine/math/Vector.h"
#include "world/characters/AgentComponent.h"

namespace engine {
class AudioClip;
class AudioSource;
class Blueprint;
}

namespace App {

/// Gives the hero weight: the wind of a fall, the dust, thud and dip of the camera when he lands, and his hands on a
/// wall.
class MotionEffects final : public UpdatablePlayerAgentComponent {
    ENGINE_TYPE(MotionEffects)
public:
    /// Clip event: a hand takes hold.
    void OnClimbStep();
    /// 0..1, by the speed of a fall in metres a second: a hop, and a leap from a tower.
    static float Weight(float fallSpeed);
    /// The view gives way for an instant, as a blow of that strength would push it; 1 is the hardest.
    void Jolt(engine::Vector3 way, float strength);

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDeinitialize() override;
    void OnDespawned() override;
    void OnUpdate(float deltaTime) override;
    void OnLanded(float fallSpeed);
    void OnDamage(float amount, DamageTypes, const engine::Ref<engine::Sceneling>& aggressor, float);
    void UpdateWind(float deltaTime);
    void UpdateJolt(float deltaTime);
    void UpdateDip(float deltaTime);
    float WindSpeed() const;
    bool IsInWater() const;

    engine::Held<engine::Blueprint> m_LandingEffect;
    engine::Held<engine::AudioClip> m_LandingClip;
    engine::List<engine::Held<engine::AudioClip>> m_ClimbClips;
    engine::Ref<engine::AudioSource> m_Wind; ///< a loop, played while he falls or glides
    float m_LoudestWind = 0.5f;
    float m_DeepestDip = 0.4f; ///< metres

    float m_Dip = 0;          ///< metres that the landing under way lowers the camera at most
    float m_SinceLanding = 0; ///< seconds
    engine::Vector3 m_Jolt;   ///< Euler degrees at its start
    float m_SinceJolt = 0;    ///< seconds
};

}
