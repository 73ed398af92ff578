#pragma once
#include "engine/physics/Physics.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

enum class TargetMask : int32_t { None = 0, Enemy = 1, Vehicle = 2, Boss = 4, Animal = 8, All = 15 };

class BossManager;
class FarmingAnimalsSpawner;
class Health;
class HumanSpawner;
class IAttackableObject;
class VehicleComponents;
class VehiclesManager;

/// Finds targets for weapons and powers that choose by themselves.
class TargetingManager final : public GameplayManager {
    ENGINE_TYPE(TargetingManager)
public:
    struct TargetData {
        engine::Ref<IAttackableObject> Object;
        float Score = 0;
        float Distance = 0; ///< metres from the camera
        float Angle = 0;    ///< degrees off its axis
    };

    /// Within the range and the angle, and with `checkPhysics` behind one obstacle at most; nothing when there is none.
    engine::Ref<IAttackableObject> GetBestTarget(float maxRange, float maxCameraAngle, TargetMask mask,
                                                 bool checkPhysics);
    /// The nearest living one among the citizens and vehicles, wherever the camera looks. Not what the hero rides.
    engine::Ref<Health> GetNearest(engine::Vector3 position, float maxHealth = std::numeric_limits<float>::infinity());
    /// The active objects with these tags, nearest first; equally near ones keep the order of the tags.
    static engine::List<engine::Ref<engine::Sceneling>> NearestByTags(std::initializer_list<engine::Name> tags,
                                                                      engine::Vector3 from);
    void ProcessTargets(float maxRange, float maxCameraAngle, TargetMask mask, bool checkPhysics);
    static bool HasFlag(TargetMask mask, TargetMask value) { return (int(mask) & int(value)) == int(value); }

private:
    static constexpr float Missed = std::numeric_limits<float>::lowest();

    void OnInitialize() override;
    void CollectTargets(TargetMask mask);
    void AddTarget(const engine::Ref<IAttackableObject>& object) {
        if (object) m_Targets.Add({object});
    }
    void EvaluateTarget(TargetData& target, float maxRange, float maxAngle, engine::Vector3 lookDirection,
                        engine::Vector3 lookPosition, bool checkPhysics);

    std::array<engine::RayHit, 128> m_Hits;
    // Both reuse their memory between queries
    engine::List<engine::Ref<VehicleComponents>> m_Vehicles;
    engine::List<TargetData> m_Targets;
    engine::Ref<HumanSpawner> m_HumanSpawner;
    engine::Ref<VehiclesManager> m_VehiclesManager;
    engine::Ref<BossManager> m_BossManager;
    engine::Ref<FarmingAnimalsSpawner> m_AnimalSpawner; ///< only in scenes with farms
};

}
