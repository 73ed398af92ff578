#pragma once
#include "foundation/app/WhoIs.h"
#include "world/interaction/Triggers.h"
#include "world/player/ClimbRaycast.h"

namespace App {

/// What stood in a car's sensor box during one physics step.
struct BoxAnalysisResult {
    /// A fifth one is dropped.
    void AddVehicle(const engine::Ref<engine::Sceneling>& vehicle);
    void MarkUnknown() { hitUnknown = true; }
    bool HitVehicle(const engine::Ref<engine::Sceneling>& vehicle) const;
    /// Whether something in the box will not move away by itself.
    bool HitImobileObstacle(const engine::Ref<engine::Sceneling>& thisVehicle) const;

    std::array<engine::Ref<engine::Sceneling>, 4> vehicles;
    int vehicleCount = 0;
    bool hitUnknown = false; ///< neither a vehicle nor a person
};

/// A trigger box ahead of an AI car. It scales its parent, so that the box grows with the car's speed.
class AICarBoxSensor final : public engine::Component {
    ENGINE_TYPE(AICarBoxSensor)
public:
    /// Something was in the box during the last physics step.
    bool Hit() const { return hit; }
    /// `OnAnalysisDone` answers two physics steps later.
    void AnalyzeContent();

    engine::Event<const BoxAnalysisResult&> OnAnalysisDone;

private:
    void OnFirstFrame() override;
    void OnObjectDisabled() override;
    void OnPhysicsStep(float) override;
    void OnTriggerStay(const engine::Ref<engine::Collider>& other) override;
    void Grow();

    engine::Ref<engine::Body> carRigidbody; ///< without it the box keeps its size
    float maxZScaleMultiplier = 2.5f;       ///< how much longer it is at full speed
    float maxXScaleMultiplier = 1.5f;       ///< and how much wider
    float maxCarSpeed = 18;                 ///< metres per second of full growth

    bool analyzeContent = false, contentAnalysisStarted = false;
    WhoIs::UsedTransforms usedTransforms;
    BoxAnalysisResult boxAnalysisResult;
    bool hit = false;
    TriggerMonitor trigger;
    engine::Vector3 originalScale, maxScale; ///< of the holder
    float m_Growth = -1;                     ///< 0..1, as last applied
};

/// Six ray probes around an AI car.
class CarNavigationRaycasts final : public engine::Component {
    ENGINE_TYPE(CarNavigationRaycasts)
public:
    /// Seconds that each probe keeps its answer.
    void SetDelay(float delay);

    engine::LayerMask fullMask;
    float distance = 0;          ///< metres, of the four side probes
    float middleRayDistance = 0; ///< metres
    float backRayDistance = 0;   ///< metres
    ClimbRaycast frontMiddle, backMiddle;
    ClimbRaycast frontLeft0, frontRight0; ///< straight ahead from the corners
    ClimbRaycast frontLeft1, frontRight1; ///< outwards from the corners

private:
    void OnObjectCreated() override;
    std::array<ClimbRaycast*, 6> Probes();
};

}
