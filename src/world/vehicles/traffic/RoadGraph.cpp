/*
 * Turns chains of straight segments into lanes that cars can be placed on and measured along.
 * Road::SetUp walks a chain and stores the length of each segment and the metres of road before
 * and after it; the position queries build on these sums and are right only once it has run. A
 * lane has no geometry of its own: it is the road's axis, shifted sideways by the lane's offset
 * and read forwards or backwards by its polarity. Connectors decide which lane comes after it. The
 * counts that CanEnter reads are kept by RoadSeeker.
 */
#include "world/vehicles/traffic/RoadGraph.h"
#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/util/extensions/CollectionExtensions.h"

// The numbers repeat the enumerators' own values, so a change of their order in the enum has to be
// made here too.
ENGINE_DESCRIBE_ENUM(App::TrafficRoutePolarity) { type.values = {{"Positive", 0}, {"Opposite", 1}}; }
// The three lengths are not described, because SetUp and the road work them out anew.
ENGINE_DESCRIBE(App::RoadSegment) {
    ENGINE_FIELD(maxSpeed);
    ENGINE_FIELD(previousSegment);
    ENGINE_FIELD(nextSegment);
    ENGINE_FIELD(endPoint);
    ENGINE_FIELD(road);
    ENGINE_FIELD(beginTangent);
    ENGINE_FIELD(endTangent);
}
// VehicleCount and WaiterCount are left out: they belong to the running cars, not to the lane's
// description.
ENGINE_DESCRIBE(App::TrafficRoute) {
    ENGINE_FIELD(mustBeEmptyRoutes);
    ENGINE_FIELD(noWaiterRoutes);
    ENGINE_FIELD(polarity);
    ENGINE_FIELD(sharpCurved);
    ENGINE_FIELD(offset);
    ENGINE_FIELD(road);
    ENGINE_FIELD(beginConnector);
    ENGINE_FIELD(endConnector);
}
ENGINE_DESCRIBE(App::Road) {
    ENGINE_FIELD(firstRoadSegment);
    ENGINE_FIELD(lastRoadSegment);
    ENGINE_FIELD(routes);
}
ENGINE_DESCRIBE(App::RouteConnector) {
    ENGINE_FIELD(motherRoute);
    ENGINE_FIELD(childRoutes);
}
ENGINE_DESCRIBE(App::Crossroads) {}
ENGINE_DESCRIBE(App::RoadsContainer) {}
ENGINE_DESCRIBE(App::RoadsGeneratorConfig) {
    ENGINE_FIELD(roadVBlueprint);
    ENGINE_FIELD(roadHBlueprint);
    ENGINE_FIELD(roadTLBlueprint);
    ENGINE_FIELD(roadTRBlueprint);
    ENGINE_FIELD(roadBLBlueprint);
    ENGINE_FIELD(roadBRBlueprint);
    ENGINE_FIELD(connectorBlueprint);
}

namespace App {

using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

// Where a next segment exists its start is the end, so a chain has no gaps and endPoint is not
// read.
Vector3 RoadSegment::GetEndPosition() const {
    return nextSegment ? nextSegment->Position() : Sceneling()->PointToWorld(endPoint);
}

// The local z is the way along the axis. Clamped to 0..Length, it gives the start or the end for
// places beyond them, so Length must be measured first.
Vector3 RoadSegment::GetClosestPosition(Vector3 position) const {
    return Position() + Sceneling()->Forward() * engine::Clamp(GetDistance(position).z, 0, Length);
}

// The last segment has nothing to face: it keeps its rotation and ends at endPoint.
void RoadSegment::SetUp() {
    if (nextSegment) Sceneling()->LookAt(nextSegment->Position());
    Length = Distance(Position(), GetEndPosition());
}

// Segments of 10, 20 and 30 m get 0, 10 and 30 as PreviousLength on the way forward and 50, 30 and
// 0 as NextLength on the way back; the road's Length is 60. Both links of the chain must be set,
// since each pass follows its own.
void Road::SetUp() {
    // Also ends the walk on a chain that loops back into itself, which would otherwise never
    // finish. The 301st segment stops it, and SetUp returns with the sums made so far.
    const auto isTooLong = [](int count) {
        if (count > MaxSegments) engine::Log::Error("Limit 300 segments per road exceeded.");
        return count > MaxSegments;
    };
    Length = 0;
    int count = 0;
    for (auto segment = firstRoadSegment; segment; segment = segment->nextSegment) {
        segment->SetUp(); // the road may be created before its segments
        segment->PreviousLength = Length;
        Length += segment->Length;
        if (isTooLong(++count)) return;
    }
    float after = 0;
    count = 0;
    for (auto segment = lastRoadSegment; segment; segment = segment->previousSegment) {
        segment->NextLength = after;
        after += segment->Length;
        if (isTooLong(++count)) return;
    }
}

// Empty lists hold nobody back, so a lane without such rules can be entered at any time.
bool TrafficRoute::CanEnter() const {
    return std::ranges::none_of(mustBeEmptyRoutes, [](const auto& route) { return route->VehicleCount > 0; }) &&
           std::ranges::none_of(noWaiterRoutes, [](const auto& route) { return route->WaiterCount > 0; });
}

Ref<RoadSegment> TrafficRoute::GetBeginSegment() const {
    return IsOpposite() ? road->lastRoadSegment : road->firstRoadSegment;
}

Ref<RoadSegment> TrafficRoute::GetEndSegment() const {
    return IsOpposite() ? road->firstRoadSegment : road->lastRoadSegment;
}

Ref<RoadSegment> TrafficRoute::GetNextSegment(const Ref<RoadSegment>& segment) const {
    return IsOpposite() ? segment->previousSegment : segment->nextSegment;
}

// With an offset of 2 and an endTangent of 1, the lane of a 10 m segment ends at x 2, z 8 in the
// segment's frame. An offset of -2 ends it at z 12, on the other side of the bend.
Vector3 TrafficRoute::GetCornerPosition(bool atRoadStart) const {
    const auto& segment = atRoadStart ? road->firstRoadSegment : road->lastRoadSegment;
    const Vector3 corner = atRoadStart ? segment->Position() : segment->GetEndPosition();
    const float tangent = atRoadStart ? segment->beginTangent : segment->endTangent;
    return corner + (segment->Sceneling()->Right() - segment->Sceneling()->Forward() * tangent) * offset;
}

// A lane that ends at a connector as a child has one way on, the mother. The mother itself, or a
// lane at a connector without one, can choose among the children, perhaps none.
int TrafficRoute::GetNextRouteCount() const {
    if (!endConnector) return 0;
    if (endConnector->motherRoute && endConnector->motherRoute != this) return 1;
    return endConnector->childRoutes.Count();
}

Ref<TrafficRoute> TrafficRoute::GetNextRoute(int connectedRouteIndex) const {
    if (!endConnector) return {};
    const auto& mother = endConnector->motherRoute;
    if (mother && mother != this) return mother;
    if (connectedRouteIndex < endConnector->childRoutes.Count()) return endConnector->childRoutes[connectedRouteIndex];
    // Only the mother lane reports an index beyond the children; without a mother the answer is
    // silently empty.
    if (const auto parent = Sceneling()->Parent(); mother)
        engine::Log::Error("{0} - {1}", Sceneling()->Name(), parent ? parent->Name() : "");
    return {};
}

// On a 10 m segment with offset 2 and endTangent 1, a car at local x 2.5, z 7 is 0.5 m right of
// the lane and has 10 - 7 - 2 = 1 m left. A negative z means that the lane's end on this segment
// is passed.
Vector3 TrafficRoute::GetSegmentRemainDistance(const Ref<RoadSegment>& segment, Vector3 position) const {
    const Vector3 local = segment->GetDistance(position);
    if (IsOpposite()) return {offset - local.x, local.y, local.z + segment->beginTangent * offset};
    return {local.x - offset, local.y, segment->Length - local.z - segment->endTangent * offset};
}

// The angle to +z has no sign, so local.x supplies it. On an opposite lane, a direction 170
// degrees off the axis with positive x gives 170 - 180 = -10: slightly left of the travel.
float TrafficRoute::GetDistanceAngle(const Ref<RoadSegment>& segment, Vector3 direction) const {
    const Vector3 local = segment->Sceneling()->DirectionToLocal(direction);
    const float angle = Angle(local, Vector3::Forward) - (IsOpposite() ? 180.0f : 0.0f);
    return local.x < 0 ? -angle : angle;
}

// Compares distances to the axis and shifts the winner to the lane afterwards. On a tie the
// earlier segment stays. The road must have a first segment.
Vector3 TrafficRoute::GetClosestPosition(Vector3 referencePosition, Ref<RoadSegment>& segment) const {
    segment = road->firstRoadSegment;
    Vector3 closest = segment->GetClosestPosition(referencePosition);
    for (auto other = segment->nextSegment; other; other = other->nextSegment) {
        const Vector3 candidate = other->GetClosestPosition(referencePosition);
        if (Distance(candidate, referencePosition) >= Distance(closest, referencePosition)) continue;
        closest = candidate;
        segment = other;
    }
    return closest + segment->Sceneling()->Right() * offset;
}

// On segments of 10, 20 and 30 m, position 35 of an opposite lane lies on the middle one: 30 m are
// behind, so `along` is 20 - 35 + 30 = 15. A position exactly on a joint belongs to the following
// segment.
Vector3 TrafficRoute::GetPosition(float position, Ref<RoadSegment>& segment) const {
    const auto before = [&] { return IsOpposite() ? segment->NextLength : segment->PreviousLength; };
    segment = GetBeginSegment();
    while (position >= segment->Length + before() && GetNextSegment(segment)) segment = GetNextSegment(segment);
    const float along = IsOpposite() ? segment->Length - position + before() : position - before();
    return segment->Position() + segment->Sceneling()->DirectionToWorld({offset, 0, along});
}

Vector3 TrafficRoute::GetRelativeDistance(const Ref<RoadSegment>& segment, Vector3 position1, Vector3 position2) const {
    const Vector3 local = segment->Sceneling()->DirectionToLocal(position1 - position2);
    return IsOpposite() ? -local : local;
}

Quaternion TrafficRoute::GetRotation(const Ref<RoadSegment>& segment) const {
    const Vector3 forward = segment->Sceneling()->Forward();
    return Quaternion::Look(IsOpposite() ? -forward : forward);
}

void RoadsContainer::CollectRoads() {
    roads.Clear();
    Sceneling()->FindAllInChildren(roads);
}

// Draws up to 16 random roads, possibly the same one again, and takes the first segment from the
// road's start whose middle is far enough. It can therefore fail although a fitting road exists;
// the outputs are then reset.
bool RoadsContainer::GetCarInFirePosition(Vector3 playerPosition, float minDistance, Ref<RoadSegment>& segment,
                                          Ref<TrafficRoute>& route, Vector3& position, Quaternion& rotation) const {
    constexpr int Tries = 16;
    for (int i = 0; i < Tries && !roads.IsEmpty(); ++i) {
        const auto road = GetRandomElement(roads);
        for (segment = road->firstRoadSegment; segment; segment = segment->nextSegment) {
            const Vector3 middle = (segment->Position() + segment->GetEndPosition()) / 2;
            if (Distance(middle, playerPosition) <= minDistance) continue;
            route = GetRandomElement(road->routes);
            position = middle + segment->Sceneling()->Right() * route->offset;
            rotation = route->GetRotation(segment);
            return true;
        }
    }
    segment = {};
    route = {};
    position = Vector3::Zero;
    rotation = Quaternion::Identity;
    return false;
}

// The buffer is shared by all calls, so they must not overlap on several threads. Segments without
// a road are dropped because callers go on to its lanes, and a segment with several colliders
// found appears once for each.
void FindRoadSegments(Vector3 center, float radius, engine::List<Ref<RoadSegment>>& into) {
    // A short buffer would keep only the nearest segments, which are the ones that spawners cannot use.
    static std::array<Ref<engine::Collider>, 512> colliders;
    const int count =
        engine::Physics::FindInSphere(colliders, center, radius, {.layers = LayerMasks::Of({Layers::TrafficNode})});
    into.Clear();
    for (const auto& collider : std::span(colliders).first(count))
        if (const auto segment = collider->FindComponent<RoadSegment>(); segment && segment->road) into.Add(segment);
}

}
