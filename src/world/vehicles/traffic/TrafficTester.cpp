/*
 * Covers a stretch of lane with boxes, notes what each one touches and later reports one free box
 * as a place for a car. Prepare makes the box queries at once and keeps the results in the nodes;
 * OnPhysicsStep waits, reads them and looks for the ground. The row begins at the downstream end
 * and runs against the traffic, so box i lies behind box i - 1. A place needs both: the front box
 * for the car and the one behind it as a gap.
 */
#include "world/vehicles/traffic/TrafficTester.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/gameplay/QualitySchemeManager.h"
#include "world/vehicles/traffic/DynamicScheme.h"

ENGINE_DESCRIBE(App::TrafficTester) {
    ENGINE_FIELD(awayPosition);
    ENGINE_FIELD(halfSize);
}

namespace App {

using engine::Ref;
using engine::Vector3;

void TrafficTesterNode::ResetStates() {
    HitObstacle = HitVehicle = HitMovingVehicle = false;
    checkedTransforms.clear();
}

void TrafficTesterNode::Test(const engine::Matrix4& localToWorld, engine::Quaternion testerRotation) {
    // Ground is left out, or the road itself would count as an obstacle.
    constexpr auto layerMask = LayerMasks::Of({Layers::Impact, Layers::Player, Layers::Enemy});
    // Shared by all nodes and overwritten by each query; its size limits a query to 64 colliders.
    static std::array<Ref<engine::Collider>, 64> resultsCache;
    if (HitMovingVehicle) return;
    position = localToWorld.Point(localPosition);
    rotation = testerRotation;
    enabled = true;
    const int count = engine::Physics::FindInBox(resultsCache, position, localScale, rotation, {.layers = layerMask});
    for (const auto& collider : std::span(resultsCache).first(count)) {
        HitObstacle = true;
        const WhoIsResult vehicle = WhoIs::Resolve(collider, WhoIs::Masks().AllVehicles(), &checkedTransforms);
        if (vehicle.IsEmpty()) continue;
        HitVehicle = true;
        const auto body = vehicle.transform->FindComponent<engine::Body>();
        // A standing vehicle leaves the box enabled: no car can be placed in it, but it may still
        // be the gap behind one.
        if (!body || body->Velocity().Length() <= MovingVehicleTreshold) continue;
        HitMovingVehicle = true;
        enabled = false;
        return;
    }
}

void TrafficTester::OnInitialize() {
    SetPosition(awayPosition);
    // Both box counts divide by this length. Written as a negation, the test also catches NaN.
    if (!(halfSize.z > 0)) engine::Raise("The boxes of the traffic tester have no length");
    // The longest chord is twice the distance and a box is twice halfSize.z long, so the twos
    // cancel: 100 m with a half length of 6 gives 17 boxes, or 204 m.
    EnsureNodes(int(std::ceil(gameplayDirector->QualityScheme()->DynamicScheme().VehicleMaxDistance() / halfSize.z)));
}

// Only adds boxes, so existing ones are reused. With a half length of 6 their centres lie at 6,
// 18, 30 m.
void TrafficTester::EnsureNodes(int count) {
    for (int i = nodes.Count(); i < count; ++i)
        nodes.Add({{0, halfSize.y, halfSize.z * float(2 * i + 1)}, halfSize * 2});
}

bool TrafficTester::Prepare(const Ref<RoadSegment>& roadSegment, const Ref<TrafficRoute>& route, Vector3 beginPosition,
                            Vector3 endPosition, Vector3 playerPosition) {
    const bool isBeginFarther =
        Distance(beginPosition, roadSegment->Position()) >= Distance(endPosition, roadSegment->Position());
    // With begin 20 m and end 50 m from the segment's position, end is downstream on a normal lane
    // and begin on an opposite one.
    const bool isBeginDownstream = isBeginFarther != route->IsOpposite();
    const Vector3 downstream = isBeginDownstream ? beginPosition : endPosition;
    const Vector3 upstream = isBeginDownstream ? endPosition : beginPosition;
    // Looks upstream, so growing local z leads back through the traffic.
    Sceneling()->SetPose(downstream + roadSegment->Sceneling()->Right() * route->offset,
                         engine::Quaternion::Look(upstream - downstream));
    preparedNodeCount = int(std::ceil(Distance(downstream, upstream) / halfSize.z * 0.5f));
    EnsureNodes(preparedNodeCount);

    const float minDistance = gameplayDirector->QualityScheme()->DynamicScheme().VehicleMinDistance();
    bool isUsable = false;
    for (int i = 0; i < nodes.Count(); ++i) {
        TrafficTesterNode& node = nodes[i];
        node.ResetStates();
        if (i < preparedNodeCount) node.Test(Sceneling()->ToWorld(), Sceneling()->Rotation());
        // Comes after Test, which may have enabled the box. All flags are set, so a box this near
        // the player serves neither as a place nor as a gap.
        if (Distance(node.position, playerPosition) < minDistance) {
            node.HitObstacle = node.HitVehicle = node.HitMovingVehicle = true;
            node.enabled = false;
        }
        // Needs two enabled neighbours, so a stretch of 12 m or less, which gives one box, is
        // refused.
        isUsable |= i > 0 && node.enabled && nodes[i - 1].enabled;
    }
    if (!isUsable) {
        GoAway();
        return false;
    }
    prepareTime = engine::Time::PhysicsNow();
    preparedSegment = roadSegment;
    preparedRoute = route;
    return true;
}

void TrafficTester::OnPhysicsStep(float deltaTime) {
    if (prepareTime < 0 || engine::Time::PhysicsNow() <= prepareTime + 2 * deltaTime) return;
    // Reset before the events, so that a listener may call Prepare again from them. GoAway leaves
    // the hit flags and positions, which the loop still reads.
    prepareTime = -1;
    GoAway();
    for (int i = preparedNodeCount - 1; i >= 1; --i) {
        const TrafficTesterNode& spot = nodes[i - 1];
        // A moving vehicle in the box behind would run into the new car; a standing one there does
        // no harm.
        if (spot.HitObstacle || nodes[i].HitMovingVehicle) continue;
        // Starts 2 m above the box centre, itself 2 m above the lane, and with 6 m of length ends
        // 2 m below the lane.
        const auto ground = engine::Physics::CastRay(spot.position + Vector3::Up * 2, Vector3::Down, halfSize.y + 4,
                                                     {.layers = LayerMasks::Of({Layers::Ground})});
        if (ground)
            return OnPositionFound.Raise(ground.point, preparedRoute->GetRotation(preparedSegment), preparedSegment,
                                         preparedRoute);
    }
    OnFailed.Raise();
}

void TrafficTester::GoAway() {
    SetPosition(awayPosition);
    for (TrafficTesterNode& node : nodes) node.enabled = false;
}

}
