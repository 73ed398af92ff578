#pragma once
#include "engine/math/Shapes.h"
#include "engine/scene/Blueprint.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"
#include "world/population/IResetable.h"

namespace App {

class GunSaveEntity;
class StickyRocket;
struct TargetColliderInfo;

/// Marks where a sticky rocket would go, plants it there, and launches all that are planted.
class StickyRocketController final : public UpdatablePlayerAgentComponent, public IResetable {
    ENGINE_TYPE(StickyRocketController)
public:
    bool CanStick() const { return m_CanStick; }
    bool CanLaunch() const { return m_CanLaunch; }
    int AvailableRocketCount() const;
    /// Destroys the rockets that were not launched.
    void ResetStates() override;

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDeinitialize() override;
    void OnUpdate(float deltaTime) override;
    void OnLateFrame(float) override;

    bool IsReadyToStick() const;
    engine::Ray AimRay() const;
    bool GetTargetCollider(const engine::Ray& ray, float maxDistance, TargetColliderInfo& info) const;
    static bool FindBodyPart(engine::Vector3 direction, TargetColliderInfo& info);
    static engine::Vector3 AdjustDirection(engine::Vector3 normal);
    void StickRocket(TargetColliderInfo info);
    void HoldPlantingPose();

    std::string StickyRocketID = "Weapon.StickyRocket";
    engine::Held<engine::Blueprint> previewBlueprint;

    engine::Ref<engine::Sceneling> preview;
    engine::Ref<GunSaveEntity> save;
    engine::List<engine::Ref<StickyRocket>> unlaunchedRockets;
    DurationTimer m_PoseDelay; ///< runs while he plants; until it is done, the animator may still be on its way
    bool disablePreview = false;
    bool m_CanStick = false, m_CanLaunch = false;
};

}
