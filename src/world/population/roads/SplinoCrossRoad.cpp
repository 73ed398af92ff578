/*
 * Builds the turns of a crossing from the centre points where its roads meet. A full rebuild
 * collects those points, pairs them, creates a turn with its own spline for each matching couple
 * of lane points, and sorts the sub-roads into those inside and those touching the crossing. The
 * order is fixed, since the later steps read the lists that the earlier ones fill. Twin turns are
 * weeded out at the end, also when nothing was rebuilt. The splines bend towards the centroid,
 * which is measured by a separate call, so it should be current before a rebuild.
 */
#include "world/population/roads/SplinoCrossRoad.h"
#include "engine/core/Describe.h"
#include "engine/splines/Spline.h"
#include "world/population/roads/SplinoRoad.h"

ENGINE_DESCRIBE(App::SplinoCrossRoad::ForbiddenConnection) {
    ENGINE_FIELD(RoadA);
    ENGINE_FIELD(RoadB);
    ENGINE_FIELD(IsForbidden);
    ENGINE_FIELD(IsSwitched);
    ENGINE_FIELD(IsOneWay);
}
ENGINE_DESCRIBE(App::SplinoCrossRoad) {
    ENGINE_FIELD(ReverseConnection);
    ENGINE_FIELD(DontConnectOneLineExists);
    ENGINE_FIELD(CrossroadFromOneRoad);
    ENGINE_FIELD(ForbiddenConnections);
    ENGINE_FIELD(CenterPoints);
    ENGINE_FIELD(Pairs);
    ENGINE_FIELD(SubsplinePairs);
    ENGINE_FIELD(ConnectedRoads);
    ENGINE_FIELD(ConnectedSubRoads);
    ENGINE_FIELD(ContainedSubroads);
    ENGINE_FIELD(SplinoConnection);
    ENGINE_FIELD(turns);
    ENGINE_FIELD(Index);
    ENGINE_FIELD(centroid);
}

namespace App {

using engine::Ref;
using engine::Vector3;

namespace {

SplinoCrossRoad::LanePoints LanePointsMarked(const Ref<CenterPoint>& point, Polarity mark) {
    SplinoRoad& road = *point->ParentRoad;
    // A centre point the road has no entry for yet makes it update its sub-splines before the
    // lookup.
    if (!road.SubsplinesReferences.Contains(point)) road.UpdateSubSplines();
    SplinoCrossRoad::LanePoints found;
    // Lane points that hang on a centre point inserted by subdivision are passed over, so turns
    // attach only to points sampled from the spline.
    for (const auto& reference : road.SubsplinesReferences.Get(point))
        if (reference.Point->Polarity == mark && !reference.Point->ParentCenterPoint->SubdividedPoint)
            found.AddUnique(reference);
    return found;
}

}

void SplinoCrossRoad::UpdateCrossRoad(bool reloadAll) {
    // Stops before anything is destroyed when no centre point has lane points, so the present
    // turns stay as they are.
    if (!CenterPoints.Find([](const auto& point) { return point && !point->SubsplinePointReferences.IsEmpty(); }))
        return;
    if (reloadAll) {
        CollectCenterPoints();
        UpdateCenterPairs();
        LoadSubsplinePointPairs();
        UpdateSubRoadsReferences();
    }
    RemoveTwinTurns();
}

void SplinoCrossRoad::CollectCenterPoints() {
    CenterPoints.Clear();
    // Walking the control points on the outside and stopping at the first road that knows one
    // gives at most one centre point per control point. The resulting order matters:
    // CreateConnector takes the name of an arm from a point's index in this list.
    for (const auto& controlPoint : SplinoConnection->Points()) {
        for (const auto& road : ConnectedRoads) {
            if (const auto point = road->GetAssociatedCenterPoint(controlPoint)) {
                CenterPoints.Add(point)->AssociatedCrossroad = this;
                break;
            }
        }
    }
    // Links each point to the others but not to itself: of P, Q and R, P gets Q and R.
    for (const auto& point : CenterPoints) {
        point->ConnectedCenterPoints = CenterPoints;
        point->ConnectedCenterPoints.Remove(point);
    }
}

void SplinoCrossRoad::RemoveTwinTurns() {
    // Destroyed pairs test as null and have to go first, because the comparison below dereferences
    // each entry.
    SubsplinePairs.RemoveAll([](const auto& pair) { return !pair; });
    LanePairs twins;
    int number = 0;
    for (const auto& pair : SubsplinePairs) {
        // Twins share both lane points in the same order. Each of two twins finds the other, so
        // both are collected; they are destroyed only after the loop, while the remaining turns
        // are numbered without gaps.
        const bool hasTwin = SubsplinePairs.Find([&](const auto& other) {
            return other != pair && other->SubsplinePointA.Point == pair->SubsplinePointA.Point &&
                   other->SubsplinePointB.Point == pair->SubsplinePointB.Point;
        });
        if (hasTwin)
            twins.Add(pair);
        else
            pair->Sceneling()->SetName("Turn " + std::to_string(++number));
    }
    DestroyAll(twins);
    SubsplinePairs.RemoveAll([](const auto& pair) { return !pair; });
    // Called for its side effect of dropping destroyed turns from the list.
    Turns();
}

const engine::List<Ref<CrossRoadTurn>>& SplinoCrossRoad::Turns() {
    turns.RemoveAll([](const auto& turn) { return !turn; });
    return turns;
}

void SplinoCrossRoad::UpdateCenterPairs() {
    DestroyAll(Pairs);
    const auto indexOnRoad = [](const Ref<CenterPoint>& point) {
        return point->ParentRoad->CenterPoints.IndexOf(point);
    };
    for (const auto& point : CenterPoints) {
        // Skips a one-line road only as the starting side; a point of a wider road can still pair
        // with it from its own pass.
        if (DontConnectOneLineExists && point->ParentRoad->IsOneLineRoad()) continue;
        for (const auto& other : point->ConnectedCenterPoints) {
            // The point further along its own road becomes side A: with indexes 7 and 0, the 7
            // comes first. Each couple turns up twice, once from either point, and TryAddPair
            // drops the repeat.
            if (indexOnRoad(point) > indexOnRoad(other))
                TryAddPair(point, other);
            else
                TryAddPair(other, point);
        }
    }
}

void SplinoCrossRoad::TryAddPair(Ref<CenterPoint> a, Ref<CenterPoint> b) {
    const auto roadA = a->ParentRoad, roadB = b->ParentRoad;
    if (a == b || (roadA == roadB && !CrossroadFromOneRoad)) return;
    // The first rule that names both roads counts, in either order.
    const auto* rule = ForbiddenConnections.Find([&](const ForbiddenConnection& each) {
        return (each.RoadA == roadA && each.RoadB == roadB) || (each.RoadA == roadB && each.RoadB == roadA);
    });
    if (rule && rule->IsForbidden) return;
    if (rule && rule->IsSwitched) std::swap(a, b);
    // Checks both orders, since a switched rule or equal indexes can offer the same couple the
    // other way round.
    const bool isKnown = Pairs.Find([&](const auto& pair) {
        return (pair->CenterPointA == a && pair->CenterPointB == b) ||
               (pair->CenterPointA == b && pair->CenterPointB == a);
    });
    if (isKnown) return;

    const auto pair = Pairs.Add(CreateChild<CenterPointPairs>("CenterPointsPair", Sceneling()));
    pair->CenterPointA = a;
    pair->CenterPointB = b;
    pair->MainTurnSplinoSpline = CreateSubsplineConnection(a->Position(), b->Position(), pair->Sceneling(), false);
    pair->IsOneLinePair = roadA->IsOneLineRoad() || roadB->IsOneLineRoad();
}

void SplinoCrossRoad::LoadSubsplinePointPairs() {
    LanePairs old;
    // Searches the children instead of using SubsplinePairs, so turns that have dropped out of the
    // list are found as well.
    Sceneling()->FindAllInChildren(old, true);
    DestroyAll(old);
    turns.Clear();
    SubsplinePairs.Clear();
    for (const auto& pair : Pairs) {
        pair->SubPairs.Clear();
        const auto a = pair->CenterPointA, b = pair->CenterPointB;
        const LanePoints aPositive = LanePointsMarked(a, Polarity::Positive),
                         bPositive = LanePointsMarked(b, Polarity::Positive);
        const LanePoints aNegative = LanePointsMarked(a, Polarity::Negative),
                         bNegative = LanePointsMarked(b, Polarity::Negative);
        // By default positive lanes of A meet negative lanes of B, and the next call does the
        // opposite. With two lanes of each mark on both sides and no strict matching, that makes 4
        // + 4 = 8 turns.
        MixPolarityPoints(aPositive, ReverseConnection ? bPositive : bNegative, a, b, pair, !ReverseConnection);
        MixPolarityPoints(aNegative, ReverseConnection ? bNegative : bPositive, a, b, pair, true);
    }
}

void SplinoCrossRoad::MixPolarityPoints(const LanePoints& listA, const LanePoints& listB, const Ref<CenterPoint>& pA,
                                        const Ref<CenterPoint>& pB, const Ref<CenterPointPairs>& parentPair,
                                        bool reverseTurn) {
    const bool isStrict = pA->ParentRoad->IsFourLine() && pB->ParentRoad->IsFourLine();
    for (const auto& a : listA) {
        for (const auto& b : listB) {
            const auto isSame = [&](const auto& pair) {
                return pair->SubsplinePointA == a && pair->SubsplinePointB == b;
            };
            // Between two four-line roads, inner lanes join only inner ones and outer only outer.
            // One inner and one outer lane on either side thus give two turns instead of four.
            if (isStrict && (a.AssignedPath->IsInner != b.AssignedPath->IsInner || SubsplinePairs.Find(isSame)))
                continue;

            // Turns() drops destroyed entries first, so only live turns are counted.
            // RemoveTwinTurns may rename the object later but leaves Index alone.
            const int number = Turns().Count() + 1;
            const auto pair = CreateChild<SubsplinePointPairs>("Turn " + std::to_string(number), Sceneling());
            pair->SetPosition(a.Point->Position());
            pair->ParentCenterPointA = pA;
            pair->ParentCenterPointB = pB;
            pair->SubsplinePointA = a;
            pair->SubsplinePointB = b;
            pair->CenterPoints = {pA, pB};
            pair->TurnSplinoSpline =
                CreateSubsplineConnection(a.Point->Position(), b.Point->Position(), pair->Sceneling(), true);
            pair->Turn = turns.Add(pair->Sceneling()->AddComponent<CrossRoadTurn>());
            pair->Turn->Index = number;
            pair->Turn->PairsReference = pair;
            pair->Turn->ParentCrossroad = this;
            if (reverseTurn) pair->Reverse();
            pair->ParentCenterPointPair = parentPair;
            SubsplinePairs.Add(pair);
            parentPair->SubPairs.Add(pair);
        }
    }
}

Ref<engine::Spline> SplinoCrossRoad::CreateSubsplineConnection(Vector3 aPosition, Vector3 bPosition,
                                                               const Ref<engine::Sceneling>& parent, bool) const {
    const auto spline = CreateChild<engine::Spline>("CrossRoadSpline", parent);
    // The middle point leaves the chord by a quarter of its length. From (0, 0, 0) to (8, 0, 0)
    // with the centroid at (4, 0, 10), it lands at (4, 0, 2).
    const Vector3 chordMiddle = (aPosition + bPosition) / 2;
    Vector3 middle = chordMiddle + (centroid - chordMiddle).Unit() * (Distance(aPosition, bPosition) / 4);
    // The centroid's height must not tilt the turn, so the middle point takes the height of the
    // start.
    middle.y = aPosition.y;
    spline->Append(aPosition, 0);
    spline->Append(middle, 0.4f);
    spline->Append(bPosition, 0);
    return spline;
}

void SplinoCrossRoad::UpdateSubRoadsReferences() {
    ConnectedSubRoads.Clear();
    ContainedSubroads.Clear();
    for (const auto& road : ConnectedRoads) {
        for (const auto& subRoad : road->SubRoads) {
            // A sub-road assigned to this crossing is inside it; failing that, one that shares a
            // centre point touches it, and the rest are ignored.
            if (subRoad->CrossRoadReference.CrossRoad == this)
                ContainedSubroads.AddUnique(subRoad);
            else if (CenterPoints.Find([&](const auto& point) { return subRoad->CenterPoints.Contains(point); }))
                ConnectedSubRoads.AddUnique(subRoad);
        }
    }
}

void SplinoCrossRoad::UpdateCentroid() {
    constexpr float Reach = 50; // metres above and below that count as inside
    // The points are in world space already; through the object's own transform a second call would move them again.
    crossroadBounds = {};
    for (const auto& point : CenterPoints) {
        for (const auto& reference : point->SubsplinePointReferences) crossroadBounds.Add(reference.Point->Position());
        crossroadBounds.Add(point->Position());
    }
    centroid = crossroadBounds.Center();
    // The centre is taken before the box grows. Points between heights 2 and 4 give a centre at 3
    // and a box from -47 to 53.
    crossroadBounds.Add(centroid + Vector3::Up * Reach);
    crossroadBounds.Add(centroid + Vector3::Down * Reach);
    MovePivot(Sceneling(), centroid);
}

}
