#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
enum class HumanBone : uint8_t;
}

namespace App {

enum class ControllerType : int32_t;
class EnemyAgent;
class GameplayDirector;

/// On the camera rig: turns it gently toward the best enemy while the hero aims.
class AimAssist final : public engine::Component {
    ENGINE_TYPE(AimAssist)
public:
    enum class AimAssistLevel : int32_t { None, Partial, Full };

    AimAssist();

    engine::List<engine::Ref<engine::Sceneling>>
        Targets; ///< the best enemy of the last evaluation, then all valid ones

private:
    struct PossibleTarget {
        bool IsMoving() const;

        engine::Ref<EnemyAgent> Enemy;
        float Weight = 0;
    };
    static constexpr size_t MaxTargets = 16;

    void OnObjectEnabled() override;
    void OnFrame(float deltaTime) override;

    void ProcessEnemies();
    /// Nothing when the enemy is no valid target.
    std::optional<float> Score(const engine::Ref<EnemyAgent>& enemy, float angleRadius) const;
    engine::Vector3 ChooseBone(const EnemyAgent& enemy) const;
    void Snap(float deltaTime);
    bool IsInitialZoom() const;
    /// Degrees from the middle of the picture up to the crosshair.
    float CrosshairPitch() const;
    /// The rig's line through the crosshair, without the camera's recoil.
    engine::Vector3 AimDirection() const;

    engine::List<engine::HumanBone> SNAPPABLE_BONES, DISTANCE_SNAPPABLE_BONE; ///< of near and of far enemies
    engine::List<ControllerType> activeWithControllers;
    engine::HumanBone initialBoneToSnap;   ///< measured when scoring
    float aimDistanceRotCorrection = 3.4f; ///< degrees of extra pitch at the largest distance
    float processEnemiesFrequency = 1;     ///< seconds between evaluations
    float minDistanceToSnap = 30;          ///< metres; farther enemies are ignored
    // Powers in degrees, or shares, per second; radii are the cone's half-angle in degrees
    float snapPower = 8, snapAngleRadius = 15;
    float initialSnapPower = 8, initialSnapAngleRadius = 15;
    float movingTargetSnapPower = 8, movingTargetAngleRadius = 15;
    float aggressiveEnemiesPriorityMultiplier = 2; ///< for enemies that are after the hero
    float closerAnglePriorityMultiplier = 2;
    float closeDisatancePriorityMultiplier = 1;

    engine::Ref<GameplayDirector> m_Director;
    DurationTimer m_processTimer;
    bool m_IsFirstFrame = true;  ///< since it was enabled
    PossibleTarget m_bestTarget; ///< weight 0 without one
};

}
