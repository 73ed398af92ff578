#pragma once
#include "engine/physics/Physics.h"
#include "foundation/app/BaseBehaviour.h"
#include "world/characters/damage/IHitZoneOwner.h"

namespace engine {
class AudioSource;
class Spline;
class SplineFollower;
}

namespace App {

class AIHelicopterHitZoneManager;
class GameplayDirector;
class Health;
class WeaponController;

class HelicopterAIConfig final : public engine::Component {
    ENGINE_TYPE(HelicopterAIConfig)
public:
    float maxAimDistance = 300;    ///< metres
    float maxShootingDuration = 3; ///< seconds of one burst
    float delayAfterShooting = 2;  ///< seconds between two bursts
    float rocketsPerMinute = 6;    ///< pairs, on average
};

/// Follows a spline and shoots at the player whenever he is ahead of it and in sight.
class HelicopterAI final : public BaseBehaviour, public IHitZoneOwner {
    ENGINE_TYPE(HelicopterAI)
public:
    void Initialize(const engine::Ref<GameplayDirector>& director);
    void Spawn(const engine::Ref<engine::Spline>& spline);
    void Despawn();

    engine::Ref<App::Health> Health() const { return m_Health; }
    engine::Ref<App::ImpactEffectsManager> ImpactEffectsManager() const override;

private:
    void OnFrame(float deltaTime) override;
    void OnObjectDestroyed() override { m_IsDestroyed = true; }
    /// Answers with the ray of the test before.
    bool IsPlayerInLineOfSight(engine::Vector3 playerPosition);
    std::array<engine::Ref<WeaponController>, 3> Weapons() const {
        return {midlleWeaponController, leftWeaponController, rightWeaponController};
    }

    engine::Ref<WeaponController> midlleWeaponController;                      ///< fires in bursts
    engine::Ref<WeaponController> leftWeaponController, rightWeaponController; ///< rockets

    engine::Ref<App::Health> m_Health;
    engine::Ref<HelicopterAIConfig> m_Config;
    engine::Ref<engine::AudioSource> m_AudioSource; ///< may be missing
    float m_DelayAfterShootingTimer = 0;            ///< seconds; it may fire below 0
    float m_AttackDuration = 0;                     ///< seconds of the present burst
    engine::Ref<GameplayDirector> m_GameplayDirector;
    engine::Ref<engine::SplineFollower> m_SplineController;
    std::array<engine::RayTask, 1> m_RaycastCommands;
    std::array<engine::RayHit, 1> m_RaycastHits;
    bool m_IsDestroyed = false;
    engine::Ref<AIHelicopterHitZoneManager> m_HitZoneManager;
};

}
