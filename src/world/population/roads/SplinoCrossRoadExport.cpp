/*
 * Converts an authored crossing into objects of the traffic graph. Turns, and sub-roads that run
 * through the crossing, first become temporary inner roads, which are then exported below a new
 * crossroads object. After that each lane point in use gets a connector, the inner lanes are tied
 * to the nearest connectors, and lanes that conflict are entered as routes that must be empty. The
 * temporary roads and pairs are destroyed last, because all the steps before read them.
 */
#include "engine/splines/Spline.h"
#include "world/population/roads/LineUtil.h"
#include "world/population/roads/SplinoCrossRoad.h"
#include "world/population/roads/SplinoRoad.h"
#include "world/population/roads/SplinoTraffic.h"
#include "world/vehicles/traffic/RoadGraph.h"

namespace App {

using engine::List;
using engine::Ref;
using engine::Vector3;

namespace {

List<Ref<RoadSubSplinePath>> LanesOf(const SplinoRoad& road) {
    List<Ref<RoadSubSplinePath>> lanes;
    for (const auto& subRoad : road.SubRoads) lanes.AddRange(subRoad->SubSplinePaths);
    return lanes;
}

Ref<RouteConnector> Nearest(const List<SplinoCrossRoad::ConnectorReference>& connectors, Vector3 position) {
    // Without a connector there is no minimum to dereference. On a tie the connector made first
    // wins.
    if (connectors.IsEmpty()) engine::Raise("no lane meets it");
    const auto distance = [&](const auto& each) { return Distance(each.trafficConnector->Position(), position); };
    return std::ranges::min_element(connectors, {}, distance)->trafficConnector;
}

// Treats each lane as a straight line from its first to its last position, seen from above, so the
// bend of a turn is ignored. Lanes from (0, 0) to (10, 10) and from (0, 10) to (10, 0) conflict,
// as they meet at (5, 5). Two lanes that end at the same position also conflict, even if their
// lines don't cross.
bool AreInConflict(const RoadSubSplinePath& a, const RoadSubSplinePath& b) {
    const auto flat = [](Vector3 position) { return engine::Vector2{position.x, position.z}; };
    engine::Vector2 intersection;
    return LineUtil::IntersectLineSegments2D(flat(a.FirstPosition()), flat(a.LastPosition()), flat(b.FirstPosition()),
                                             flat(b.LastPosition()), intersection) ||
           a.LastPosition() == b.LastPosition();
}

}

void SplinoCrossRoad::FinalizeCrossRoad(const Ref<engine::Sceneling>& parent, const Ref<SplinoTraffic>& traffic) {
    // A turn whose object is inactive is left out like a destroyed one; the null test has to come
    // first.
    const auto isLeftOut = [](const auto& turn) { return !turn || !turn->Sceneling()->IsActive(); };
    const auto isDestroyed = [](const auto& pair) { return !pair; };
    SubsplinePairs.RemoveAll(isLeftOut);
    turns.RemoveAll(isLeftOut);
    for (const auto& pair : Pairs) pair->SubPairs.RemoveAll(isDestroyed);
    // One turn that has lost a lane point is enough to rebuild the whole crossing, since the steps
    // below dereference both ends.
    if (SubsplinePairs.Find(
            [](const auto& pair) { return !pair->SubsplinePointA.Point || !pair->SubsplinePointB.Point; }))
        UpdateCrossRoad(true);

    LanePairs temporaryPairs;
    // Has to precede the inner roads, which read the contained sub-roads, and the connectors,
    // which read the touching ones.
    UpdateSubRoadsReferences();
    UpdateInnerRoads(temporaryPairs, traffic);

    const auto exported = CreateChild<Crossroads>("CrossRoad " + std::to_string(Index), parent)->Sceneling();
    exported->SetPosition(centroid);
    for (int i = 0; i < InnerRoads.Count(); ++i) {
        for (const auto& subRoad : InnerRoads[i]->SubRoads) subRoad->CrossRoadReference = {};
        InnerRoads[i]->FinalizeRoad(exported, i, false, false);
    }

    List<ConnectorReference> connectors;
    for (const auto& point : CenterPoints) {
        // Lane points whose path belongs to no pair get no connector. Through lanes survive
        // because AddThroughRoad has put temporary pairs into the list. The removal changes the
        // centre point's own list and so outlasts the export.
        point->SubsplinePointReferences.RemoveAll([&](const SubsplinePointReference& reference) {
            return !SubsplinePairs.Find([&](const auto& pair) {
                return pair->SubsplinePointA.AssignedPath == reference.AssignedPath ||
                       pair->SubsplinePointB.AssignedPath == reference.AssignedPath;
            });
        });
        for (const auto& reference : point->SubsplinePointReferences) CreateConnector(reference, exported, connectors);
    }
    // Waits until the connectors of all arms exist, since a turn starts at one arm and ends at
    // another.
    for (const auto& road : InnerRoads) {
        for (const auto& lane : LanesOf(*road)) {
            lane->TrafficRoute->beginConnector = Nearest(connectors, lane->FirstPosition());
            lane->TrafficRoute->endConnector = Nearest(connectors, lane->LastPosition());
        }
    }
    WriteEntryRules();

    DestroyAll(InnerRoads);
    DestroyAll(temporaryPairs);
    // The temporary pairs were in this list too and are null by now.
    SubsplinePairs.RemoveAll(isDestroyed);
}

void SplinoCrossRoad::WriteEntryRules() const {
    // Each couple of lanes from different inner roads is tested from both sides, so either route
    // lists the other. Eight single-lane roads take 8 * 7 = 56 tests.
    for (const auto& road : InnerRoads)
        for (const auto& lane : LanesOf(*road))
            for (const auto& otherRoad : InnerRoads)
                for (const auto& other : LanesOf(*otherRoad))
                    if (otherRoad != road && AreInConflict(*lane, *other))
                        lane->TrafficRoute->mustBeEmptyRoutes.AddUnique(other->TrafficRoute);
}

Ref<SplinoRoad> SplinoCrossRoad::AddInnerRoad(std::string name) {
    const auto road = InnerRoads.Add(CreateChild<SplinoRoad>(std::move(name), Sceneling()));
    // Must be set before UpdateRoad, which would otherwise subdivide the centre points and refresh
    // the connected crossings.
    road->IsInnerCrossRoad = true;
    return road;
}

void SplinoCrossRoad::UpdateInnerRoads(LanePairs& temporaryPairs, const Ref<SplinoTraffic>& traffic) {
    DestroyAll(InnerRoads);
    for (const auto& pair : SubsplinePairs) {
        const auto road = AddInnerRoad("InnerRoad");
        road->AssignedSpline = pair->TurnSplinoSpline;
        // The turn's spline already runs from lane point to lane point, so the single lane needs
        // no offset from it.
        road->centerOffset = road->spacingBetweenLines = 0;
        road->roadType = RoadType::OnePositive;
        road->stepSize = traffic->innerCrossroadsStepSize;
        road->dotProductThreshold = traffic->innerCrossroadsDotProductThreshold;
        road->UpdateRoad(true, true, true, true);
        road->SubSplines.First()->CrossRoadSubsplinePair = pair;
        const bool fromOneLine = pair->ParentCenterPointA->ParentRoad->IsOneLineRoad();
        const bool toOneLine = pair->ParentCenterPointB->ParentRoad->IsOneLineRoad();
        // Each flag marks a change of width at one end only; a turn between two one-line roads
        // sets neither.
        road->StartsFromOneLinerRoad = fromOneLine && !toOneLine;
        road->EndsInOneLinerRoad = toOneLine && !fromOneLine;
    }
    for (const auto& subRoad : ContainedSubroads)
        if (subRoad->CrossRoadReference.CrossRoad == this && subRoad->CenterPoints.Count() >= 2)
            AddThroughRoad(*subRoad, temporaryPairs);
}

void SplinoCrossRoad::AddThroughRoad(const SubRoad& subRoad, LanePairs& temporaryPairs) {
    const auto first = subRoad.CenterPoints.First(), last = subRoad.CenterPoints.Last();
    const auto road = AddInnerRoad("InnerRoad_SubRoad");
    road->IsInnerCrossRoadSubroad = true;
    road->roadType = first->ParentRoad->roadType;
    road->centerOffset = first->ParentRoad->centerOffset;
    road->spacingBetweenLines = first->ParentRoad->spacingBetweenLines;
    road->stepSize = 0.5f;
    // This road gets copies of the centre points and no spline. UpdateCenterPoints returns at once
    // without a spline, which is why the copies survive the update below.
    for (const auto& point : subRoad.CenterPoints)
        road->CenterPoints.Add(SplinoRoad::CloneCenterPoint(point, road->Sceneling(), road));
    road->UpdateRoad(true, true, true, true);

    // These pairs only keep the connectors of through lanes that no turn uses.
    for (int i = 0; i < first->SubsplinePointReferences.Count(); ++i) {
        for (int j = 0; j < last->SubsplinePointReferences.Count(); ++j) {
            const auto &a = first->SubsplinePointReferences[i], &b = last->SubsplinePointReferences[j];
            // Only lanes that run the same way are joined. With two of each polarity at both ends,
            // 8 of the 16 combinations remain.
            if (a.AssignedPath->PathPolarity() != b.AssignedPath->PathPolarity()) continue;
            const std::string name = "SubsplinePair" + std::to_string(i) + "_" + std::to_string(j);
            const auto pair = CreateChild<SubsplinePointPairs>(name, Sceneling());
            pair->SubsplinePointA = a;
            pair->SubsplinePointB = b;
            pair->ParentCenterPointA = first;
            pair->ParentCenterPointB = last;
            // Entered in both lists: here so that the connectors are kept, in the other so that
            // the export can destroy it. The loop over the turns has finished by now, so these
            // pairs get no inner road of their own.
            SubsplinePairs.Add(pair);
            temporaryPairs.Add(pair);
        }
    }
}

void SplinoCrossRoad::CreateConnector(const SubsplinePointReference& reference, const Ref<engine::Sceneling>& parent,
                                      List<ConnectorReference>& connectors) const {
    static constexpr std::array Sides{"Bottom", "Right", "Left", "Top"};
    // The arm's name comes from the index of the centre point, not from its direction: index 1
    // with a positive mark gives "Right Positive".
    const int side = CenterPoints.IndexOf(reference.Point->ParentCenterPoint);
    if (side < 0 || side >= int(Sides.size())) engine::Raise("a crossroad has at most four arms");
    const char* mark = reference.Point->Polarity == Polarity::Positive ? " Positive" : " Negative";
    const auto connector = CreateChild<RouteConnector>(Sides[side] + std::string(mark), parent);
    const Vector3 position = reference.Point->Position();
    connector->SetPosition(position);

    ConnectorReference record{.trafficConnector = connector, .originSubsplinePointReference = reference};
    for (const auto& subRoad : ConnectedSubRoads) {
        const auto& lanes = subRoad->SubSplinePaths;
        // Positions must match exactly. A lane that starts here is preferred to one that ends
        // here. If several sub-roads match, each route is tied to the connector, but the last one
        // found stays its mother route.
        const auto* leaving = lanes.Find([&](const auto& lane) { return lane->FirstPosition() == position; });
        const auto* lane =
            leaving ? leaving : lanes.Find([&](const auto& each) { return each->LastPosition() == position; });
        if (!lane) continue;
        record.splinoMotherRoutePath = *lane;
        const auto route = connector->motherRoute = (*lane)->TrafficRoute;
        (leaving ? route->beginConnector : route->endConnector) = connector;
    }
    connectors.Add(std::move(record));
}

}
