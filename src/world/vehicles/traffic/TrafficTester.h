#pragma once
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "world/vehicles/traffic/RoadGraph.h"

namespace App {

/// One test box of the traffic tester.
struct TrafficTesterNode {
    static constexpr float MovingVehicleTreshold = 2; ///< metres per second

    TrafficTesterNode() = default;
    TrafficTesterNode(engine::Vector3 localPosition, engine::Vector3 localScale)
        : localPosition(localPosition), localScale(localScale) {}

    void ResetStates();
    /// Queries twice its own size, so that neighbouring boxes overlap.
    void Test(const engine::Matrix4& localToWorld, engine::Quaternion testerRotation);

    bool enabled = false; ///< may hold a car
    engine::Vector3 position;
    engine::Quaternion rotation;
    engine::Vector3 localPosition, localScale; ///< centre and size in the tester's frame
    bool HitObstacle = false, HitVehicle = false, HitMovingVehicle = false;
    WhoIs::UsedTransforms checkedTransforms;
};

/// Lays a row of boxes along a stretch of a lane and reports the first safe spot for a car two physics steps later.
class TrafficTester final : public GameplayObject {
    ENGINE_TYPE(TrafficTester)
public:
    using PositionFoundEventhandler = engine::Event<engine::Vector3, engine::Quaternion,
                                                    const engine::Ref<RoadSegment>&, const engine::Ref<TrafficRoute>&>;

    /// The two positions lie on the segment's axis. False when the stretch cannot hold a car; nothing is reported then.
    bool Prepare(const engine::Ref<RoadSegment>& roadSegment, const engine::Ref<TrafficRoute>& route,
                 engine::Vector3 beginPosition, engine::Vector3 endPosition, engine::Vector3 playerPosition);

    PositionFoundEventhandler OnPositionFound;
    engine::Event<> OnFailed;

private:
    void OnInitialize() override;
    void OnPhysicsStep(float deltaTime) override;
    void EnsureNodes(int count);
    void GoAway();

    engine::Vector3 awayPosition{999, 999, 999};
    engine::Vector3 halfSize{3, 2, 6}; ///< metres, of one box

    double prepareTime = -1; ///< physics time; -1 while idle
    int preparedNodeCount = 0;
    engine::Ref<RoadSegment> preparedSegment;
    engine::Ref<TrafficRoute> preparedRoute;
    engine::List<TrafficTesterNode> nodes; ///< from the downstream end of the stretch
};

}
