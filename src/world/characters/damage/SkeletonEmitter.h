#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/util/physics/Settling.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"
#include "world/population/IResetable.h"

namespace engine {
enum class HumanBone : uint8_t;
}

namespace App {

class Health;
class HumanFireManager;
class Poolable;

/// A bone's pose relative to that of the body.
struct SkeletonMappingItem {
    ENGINE_RECORD(SkeletonMappingItem)
    engine::HumanBone bone{};
    engine::Quaternion difference;
};

/// The skeletons that bodies leave, each with an animator that maps its bones, and their flames.
class SkeletonMappingDataform final : public engine::Asset {
    ENGINE_TYPE(SkeletonMappingDataform)
public:
    engine::Held<engine::Blueprint> skeletonBlueprint, burnedSkeletonBlueprint, greenSkeletonBlueprint,
        electrifiedSkeletonBlueprint;
    engine::Held<engine::Blueprint> skeletonFireBlueprint, greenSkeletonFireBlueprint; ///< the latter of acid
    engine::List<SkeletonMappingItem> items;
};

/// Bones that fall into a heap.
class Skeleton final : public engine::Component {
    ENGINE_TYPE(Skeleton)
public:
    engine::Ref<engine::Sceneling> fireParent; ///< where it burns
    float lifeTime = 30;                       ///< seconds until it is gone

private:
    void OnObjectCreated() override;
    void OnPhysicsStep(float step) override;

    engine::List<engine::Ref<engine::Body>> bodies;
    Settling settling;
};

/// Leaves a skeleton in place of whoever dies by fire, acid, laser or electricity.
class SkeletonEmitter final : public UpdatableAgentComponent, public IResetable {
    ENGINE_TYPE(SkeletonEmitter)
public:
    void StartEmitProccess(bool isAcid);
    void ResetStates() override;

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDeinitialize() override;
    void OnUpdate(float deltaTime) override;
    void HealthDied(const engine::Ref<Health>& sender, const engine::Ref<engine::Sceneling>& killer, DamageTypes kind,
                    float crimeMultiplier);
    void StartEmitProccess(DamageTypes kind) { StartEmitProccess(kind == DamageTypes::Acid); }
    void Emit();

    engine::Held<SkeletonMappingDataform> mapping;
    engine::Ref<engine::Sceneling> fireParent; ///< on the body

    engine::Ref<HumanFireManager> fireManager; ///< may be missing
    DurationTimer emitTimer;
    engine::LifeRef<Poolable> fire;
};

}
