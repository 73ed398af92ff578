#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/traffic/TrafficTester.h"

namespace App {

/// Finds free places on the roads for new traffic, in a ring around the player.
class TrafficManager final : public GameplayManager {
    ENGINE_TYPE(TrafficManager)
public:
    static constexpr int MaxSegmentCount = 30;

    /// Starts a search, whose answer comes through `OnPositionFound` or never. False when there is no player or the
    /// roads around him have fewer lanes than `minRouteCount`.
    bool FindSpawnPosition(int minRouteCount, bool firstCall);
    bool LookingForSpawnPosition() const { return findPositionCounter > 0; }

    TrafficTester::PositionFoundEventhandler OnPositionFound;

private:
    static constexpr int SampleCount = 15; ///< segments that one try looks at

    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnPhysicsStep(float) override;
    bool PrepareTest(const engine::Ref<RoadSegment>& segment, engine::Vector3 playerPosition, float radius) const;
    void OnTestFailed();
    void OnTestPassed(engine::Vector3 position, engine::Quaternion rotation, const engine::Ref<RoadSegment>& segment,
                      const engine::Ref<TrafficRoute>& route);

    engine::Held<engine::Blueprint> trafficTesterBlueprint;
    int maxFindPositionCount = 10;     ///< tries for one request
    float findPositionInterval = 0.1f; ///< seconds before another try

    engine::Ref<TrafficTester> trafficTester;
    DurationTimer findPositionTimer;
    int findPositionCounter = 0; ///< tries left
    engine::List<engine::Ref<RoadSegment>> segments;
};

}
