/*
 * Drives the roads and crossroads below this object: rebuilds them, sets their speeds, exports
 * them as traffic data and repairs the links in that data. UpdateAllRoads and UpdateSpeeds push
 * the shared settings into each road before it computes anything. FinalizeAllRoads creates the
 * manager with its crossroads and roads, and FixGeneratedTraffic takes such a manager and joins
 * lanes to connectors by distance. Its passes depend on each other's results: mother routes first,
 * then lane ends, then roads with a single segment, and the links back to the lanes last.
 */
#include "world/population/roads/SplinoTraffic.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/population/roads/SplinoCrossRoad.h"
#include "world/population/roads/SplinoRoad.h"
#include "world/vehicles/traffic/RoadGraph.h"
#include "world/vehicles/traffic/TrafficManager.h"

// The road settings here overwrite each road's own fields, sampling values in UpdateAllRoads and
// speed and turn values in UpdateSpeeds, so a value changed on a single road lasts only until the
// next update.
ENGINE_DESCRIBE(App::SplinoTraffic) {
    ENGINE_FIELD(minCarSpeed);
    ENGINE_FIELD(maxCarSpeed);
    ENGINE_FIELD(slowDownSegmentOffset);
    ENGINE_FIELD(segmentDistanceToSpeedMultiplier);
    ENGINE_FIELD(turnDetectionAngleThreshold);
    ENGINE_FIELD(turnDetectionDistanceThreshold);
    ENGINE_FIELD(roadsIterationStepSize);
    ENGINE_FIELD(roadsDotProductThreshold);
    ENGINE_FIELD(innerCrossroadsStepSize);
    ENGINE_FIELD(innerCrossroadsDotProductThreshold);
}

namespace App {

using engine::List;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr float Far = 9999; ///< metres beyond which searches find nothing

using BorderPoints = SplinoTraffic::Placed<TrafficRoute>;

/// Errors name the road or crossroad whose command failed.
template <class Command>
void Run(const engine::Component& owner, Command command) {
    try {
        command();
    } catch (const engine::Error& error) {
        // Raising again also ends the caller's loop, so the roads or crossroads after the failing
        // one are not processed.
        engine::Raise("'" + owner.Sceneling()->Name() + "': " + error.what());
    }
}

/// The first of equally near ones.
template <class T>
Ref<T> Nearest(const List<Ref<T>>& candidates, Vector3 position) {
    // An empty list yields the end iterator, so that check has to stay before the dereference
    // below.
    const auto found = std::ranges::min_element(candidates, {},
                                                [&](const auto& each) { return Distance(each->Position(), position); });
    return found != candidates.end() && Distance((*found)->Position(), position) < Far ? *found : nullptr;
}

// A position equally far from both ends counts as nearer to the end.
bool IsNearerToBegin(const TrafficRoute& route, Vector3 position) {
    return Distance(position, route.GetBeginPosition()) < Distance(position, route.GetEndPosition());
}

void FixMotherRoutes(const Crossroads& crossroads, const BorderPoints& borderPoints) {
    const auto ownRoutes = GetComponentsInChildrenSafe<TrafficRoute>(crossroads.Sceneling());
    for (const auto& connector : GetComponentsInChildrenSafe<RouteConnector>(crossroads.Sceneling())) {
        // A connector already fed by a lane from outside keeps it. One without a mother route, or
        // with one of the crossroads' own routes, gets the nearest outside lane end.
        if (connector->motherRoute && !ownRoutes.Contains(connector->motherRoute)) continue;
        const auto route = SplinoTraffic::FindClosestRoadByRoadPoints(connector->Position(), borderPoints, ownRoutes);
        if (!route) engine::Raise("no road leads to it");
        // The link is set both ways: the lane stores the connector at whichever of its ends is
        // closer.
        connector->motherRoute = route;
        (IsNearerToBegin(*route, connector->Position()) ? route->beginConnector : route->endConnector) = connector;
    }
}

// A connector's children are the routes inside the crossroads that begin or end at it, so those
// routes must already have their connectors.
void FixChildRoutes(const Crossroads& crossroads) {
    const auto routes = GetComponentsInChildrenSafe<TrafficRoute>(crossroads.Sceneling());
    for (const auto& connector : GetComponentsInChildrenSafe<RouteConnector>(crossroads.Sceneling())) {
        connector->childRoutes = routes;
        connector->childRoutes.RemoveAll(
            [&](const auto& route) { return route->beginConnector != connector && route->endConnector != connector; });
    }
}

// Considers only connectors whose mother is this route, so FixMotherRoutes must have run. The list
// is taken by value because it is narrowed here. On a lane from 0 to 100 with connectors at 2 and
// 98, the start takes 2, which is then removed, and the end takes 98.
void FixLaneConnectors(const Ref<TrafficRoute>& route, List<Ref<RouteConnector>> candidates) {
    candidates.RemoveAll([&](const auto& connector) { return connector->motherRoute != route; });
    if (const auto begin = Nearest(candidates, route->GetBeginPosition())) route->beginConnector = begin;
    // A lane that runs into a dead end has only the connector at its start, which must not become its end.
    candidates.RemoveAll([&](const auto& connector) { return IsNearerToBegin(*route, connector->Position()); });
    if (const auto end = Nearest(candidates, route->GetEndPosition())) route->endConnector = end;
}

// Looks for a lane with the same connector at both ends, which FixLaneConnectors produces when a
// lane's only connector lies nearer to its end. The first such lane decides, and the whole road
// moves below the crossroads that holds the connector.
void MoveIntoCrossroads(const Road& road) {
    for (const auto& route : road.routes) {
        if (!route->beginConnector || route->beginConnector != route->endConnector) continue;
        const auto holder = route->beginConnector->Sceneling()->Parent();
        if (holder && holder->FindComponent<Crossroads>()) return road.Sceneling()->SetParent(holder);
    }
}

// Works out where each lane starts and ends from the road's only segment and attaches the
// connectors found there. The segment must exist; FinalizeRoad raises an error for a road without
// one.
void FixOneSegmentRoad(Road& road, const Ref<Crossroads>& crossroads, const BorderPoints& borderPoints) {
    constexpr float Tolerance = 1; // metres between a lane's end and its connector
    road.routes = GetComponentsInChildrenSafe<TrafficRoute>(road.Sceneling());
    const auto segment = road.firstRoadSegment;
    for (const auto& route : road.routes) {
        const auto connectorAt = [&](Vector3 position) {
            // The connectors are collected anew on each call, so one created for an earlier lane
            // can serve a later one.
            const auto nearest =
                Nearest(GetComponentsInChildrenSafe<RouteConnector>(crossroads->Sceneling()), position);
            if (!nearest) engine::Raise("it has no connector");
            if (Distance(nearest->Position(), position) <= Tolerance) return nearest;
            return SplinoTraffic::CreateMissingConnector(route, crossroads, position, borderPoints);
        };
        Vector3 start = segment->Position() + segment->Sceneling()->Right() * route->offset;
        // A segment at the origin facing along z with length 10 and lane offset 5 gives a lane
        // from (5, 0, 0) to (5, 0, 10). An opposite lane at -5 is swapped and runs from (-5, 0,
        // 10) to (-5, 0, 0).
        Vector3 end = start + segment->Sceneling()->Forward() * segment->endPoint.z;
        if (route->IsOpposite()) std::swap(start, end);
        route->beginConnector = connectorAt(start);
        route->endConnector = connectorAt(end);
    }
}

// Sets the connector on the end of its mother route whose nearest crossroads is this one. If both
// ends are nearest to it, the beginning wins; if neither is, the route stays unchanged.
void LinkMotherRoutesBack(const Ref<Crossroads>& crossroads, const List<Ref<Crossroads>>& all) {
    for (const auto& connector : GetComponentsInChildrenSafe<RouteConnector>(crossroads->Sceneling())) {
        const auto route = connector->motherRoute;
        if (!route) engine::Raise("its connector '" + connector->Sceneling()->Name() + "' belongs to no lane");
        if (Nearest(all, route->GetBeginPosition()) == crossroads)
            route->beginConnector = connector;
        else if (Nearest(all, route->GetEndPosition()) == crossroads)
            route->endConnector = connector;
    }
}

}

void SplinoTraffic::UpdateAllRoads(bool rebuildCrossRoads, bool updateCenterPoints, bool updateSubSplines,
                                   bool updateSubRoads) {
    for (const auto& road : GetComponentsInChildrenSafe<SplinoRoad>(Sceneling())) {
        road->stepSize = roadsIterationStepSize;
        road->dotProductThreshold = roadsDotProductThreshold;
        // The first argument stays false because crossroads are rebuilt in a loop of their own,
        // after the last road has its new points.
        Run(*road, [&] { road->UpdateRoad(false, updateCenterPoints, updateSubSplines, updateSubRoads); });
    }
    if (rebuildCrossRoads)
        for (const auto& crossRoad : GetComponentsInChildrenSafe<SplinoCrossRoad>(Sceneling()))
            Run(*crossRoad, [&] { crossRoad->UpdateCrossRoad(true); });
    // Comes last because it works on the centre points that the steps above may have replaced.
    UpdateSpeeds();
}

// Can be called alone to apply new speed settings to the existing centre points. Slow-down marks
// are computed first, then the speed of each point, then the means.
void SplinoTraffic::UpdateSpeeds() {
    for (const auto& road : GetComponentsInChildrenSafe<SplinoRoad>(Sceneling())) {
        road->minSpeed = minCarSpeed;
        road->maxSpeed = maxCarSpeed;
        road->slowDownSegmentOffset = slowDownSegmentOffset;
        road->segmentDistanceToSpeedMultiplier = segmentDistanceToSpeedMultiplier;
        road->turnDetectionAngleThreshold = turnDetectionAngleThreshold;
        road->turnDetectionDistanceThreshold = turnDetectionDistanceThreshold;
        road->CalculateSlowDownCenterPoints(road->CenterPoints);
        for (const auto& point : road->CenterPoints) point->CalculateSegmentSpeed();
        road->RecalculateMeansSpeed();
    }
}

Ref<TrafficManager> SplinoTraffic::FinalizeAllRoads(bool optimized) {
    const auto manager = CreateChild<TrafficManager>("Traffic_Generated", {});
    // The order of creation matters: this becomes child 0 and the roads container child 1, which
    // FixGeneratedTraffic fetches by index.
    const auto crossRoads = engine::Sceneling::Create("CrossRoads", manager->Sceneling());
    const auto container = CreateChild<RoadsContainer>("Roads", manager->Sceneling());
    int number = 1;
    for (const auto& road : GetComponentsInChildrenSafe<SplinoRoad>(Sceneling()))
        Run(*road, [&] { road->FinalizeRoad(container->Sceneling(), number++, false, optimized); });
    // Exporting the roads first means that sub-roads and lanes already hold their TrafficRoad and
    // TrafficRoute when the crossroads are exported.
    for (const auto& crossRoad : GetComponentsInChildrenSafe<SplinoCrossRoad>(Sceneling()))
        Run(*crossRoad, [&] { crossRoad->FinalizeCrossRoad(crossRoads, this); });

    // The components were created before their fields were written.
    for (const auto& road : GetComponentsInChildrenSafe<Road>(manager->Sceneling())) road->SetUp();
    // Collects after both exports and the set-up, when the roads are complete.
    container->CollectRoads();
    return manager;
}

// Expects the hierarchy that FinalizeAllRoads builds and changes it in place.
void SplinoTraffic::FixGeneratedTraffic(const Ref<TrafficManager>& manager) {
    const auto root = manager->Sceneling();
    const auto allCrossroads = GetComponentsInChildrenSafe<Crossroads>(root);
    const auto roads = GetComponentsInChildrenSafe<Road>(root->Child(1));
    const auto forEachCrossroads = [&](auto step) {
        for (const auto& crossroads : allCrossroads) Run(*crossroads, [&] { step(crossroads); });
    };
    // Holds both ends of each lane outside the crossroads. It is taken once, before any road
    // moves, so it still lists lanes that later end up inside; searches leave those out through
    // their list of ignored routes.
    BorderPoints borderPoints;
    for (const auto& route : GetComponentsInChildrenSafe<TrafficRoute>(root->Child(1))) {
        borderPoints.Add({route, route->GetBeginPosition()});
        borderPoints.Add({route, route->GetEndPosition()});
    }

    forEachCrossroads([&](const auto& crossroads) { FixMotherRoutes(*crossroads, borderPoints); });
    forEachCrossroads([&](const auto& crossroads) { FixChildRoutes(*crossroads); });
    List<Ref<RouteConnector>> connectors;
    for (const auto& crossroads : allCrossroads) crossroads->Sceneling()->FindAllInChildren(connectors);
    for (const auto& road : roads)
        for (const auto& route : road->routes) FixLaneConnectors(route, connectors);
    // Must come before the next pass, which finds roads by looking below each crossroads. Here
    // only roads with a single segment can move.
    for (const auto& road : roads)
        if (road->firstRoadSegment == road->lastRoadSegment) MoveIntoCrossroads(*road);
    forEachCrossroads([&](const auto& crossroads) {
        for (const auto& road : GetComponentsInChildrenSafe<Road>(crossroads->Sceneling()))
            if (road->firstRoadSegment == road->lastRoadSegment) FixOneSegmentRoad(*road, crossroads, borderPoints);
    });
    // Runs last so that connectors created in the pass above are linked to their lanes as well.
    forEachCrossroads([&](const auto& crossroads) { LinkMotherRoutesBack(crossroads, allCrossroads); });
}

Ref<RouteConnector> SplinoTraffic::CreateMissingConnector(const Ref<TrafficRoute>& route,
                                                          const Ref<Crossroads>& crossroads, Vector3 position,
                                                          const BorderPoints& borderPoints) {
    const auto holder = crossroads->Sceneling();
    // Afterwards only the new connector lists the route as a child within this crossroads.
    for (const auto& other : GetComponentsInChildrenSafe<RouteConnector>(holder)) other->childRoutes.Remove(route);
    const auto connector = CreateChild<RouteConnector>("New fixed connector", holder);
    connector->SetPosition(position);
    // The routes inside the crossroads, including the one being connected, are ignored so that the
    // mother comes from outside. If none is in reach it stays null, and LinkMotherRoutesBack
    // raises an error.
    connector->motherRoute =
        FindClosestRoadByRoadPoints(position, borderPoints, GetComponentsInChildrenSafe<TrafficRoute>(holder));
    connector->childRoutes = {route};
    return connector;
}

// Each route may appear several times, once for each of its points. The first of equally near
// points wins, and the result is null if all are ignored or lie at least Far away.
Ref<TrafficRoute> SplinoTraffic::FindClosestRoadByRoadPoints(Vector3 position, const BorderPoints& points,
                                                             const List<Ref<TrafficRoute>>& ignored) {
    Ref<TrafficRoute> closest;
    float best = Far;
    for (const auto& [route, point] : points) {
        if (Distance(point, position) >= best || ignored.Contains(route)) continue;
        best = Distance(point, position);
        closest = route;
    }
    return closest;
}

// Returns the connector, not a road, and null if the list is empty or nothing lies closer than
// Far.
Ref<RouteConnector> SplinoTraffic::FindClosestRoadByRoutes(Vector3 position, const Placed<RouteConnector>& connectors) {
    const auto found =
        std::ranges::min_element(connectors, {}, [&](const auto& each) { return Distance(each.second, position); });
    return found != connectors.end() && Distance(found->second, position) < Far ? found->first : nullptr;
}

// Snaps to the nearest point closer than 5 metres and otherwise returns the position unchanged,
// also for an empty list. A point 4.9 away is taken, one exactly 5 away is not.
Vector3 SplinoTraffic::FindClosestMidPoint(Vector3 position, const List<Vector3>& points) {
    const auto found = std::ranges::min_element(points, {}, [&](Vector3 point) { return Distance(point, position); });
    return found != points.end() && Distance(*found, position) < 5 ? *found : position;
}

}
