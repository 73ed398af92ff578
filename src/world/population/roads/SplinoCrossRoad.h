#pragma once
#include "world/population/roads/RoadAuthoring.h"

namespace App {

class RouteConnector;
class SplinoTraffic;

/// Authors one crossing: pairs the centre points of the roads that meet at a spline connection, builds a turn for each
/// pair of lane points, and exports inner roads, connectors and entry rules.
class SplinoCrossRoad final : public BaseBehaviour {
    ENGINE_TYPE(SplinoCrossRoad)
public:
    /// A rule for two roads, named in either order.
    struct ForbiddenConnection {
        ENGINE_RECORD(ForbiddenConnection)
        engine::Ref<SplinoRoad> RoadA, RoadB;
        bool IsForbidden = false; ///< no turns between them
        bool IsSwitched = false;  ///< their centre points change sides in the pair
        bool IsOneWay = false;    ///< not read
    };
    struct ForbiddenTurn {
        engine::Ref<SplinoRoad> RoadA, RoadB;
        bool IsForbidden = false;
    };
    struct SubsplineDistance {
        engine::Ref<RoadSubSplinePath> path;
        float MinDistance = 0;
    };
    /// Working record of the export, one for each connector.
    struct ConnectorReference {
        engine::Ref<RouteConnector> trafficConnector;
        engine::Ref<RoadSubSplinePath> splinoMotherRoutePath;
        bool endingCrossRoad = false;
        engine::List<engine::Ref<RoadSubSplinePath>> splinoChildRoutes;
        SubsplinePointReference originSubsplinePointReference;
    };
    using LanePoints = engine::List<SubsplinePointReference>;
    using LanePairs = engine::List<engine::Ref<SubsplinePointPairs>>;

    void UpdateCrossRoad(bool reloadAll);
    void UpdateCenterPairs();
    void TryAddPair(engine::Ref<CenterPoint> a, engine::Ref<CenterPoint> b);
    void LoadSubsplinePointPairs();
    void MixPolarityPoints(const LanePoints& listA, const LanePoints& listB, const engine::Ref<CenterPoint>& pA,
                           const engine::Ref<CenterPoint>& pB, const engine::Ref<CenterPointPairs>& parentPair,
                           bool reverseTurn);
    /// A three-point spline from a to b that bulges towards the centroid. `redGizmo` only concerns an editor's drawing.
    engine::Ref<engine::Spline> CreateSubsplineConnection(engine::Vector3 aPosition, engine::Vector3 bPosition,
                                                          const engine::Ref<engine::Sceneling>& parent,
                                                          bool redGizmo) const;
    void UpdateSubRoadsReferences();
    /// Measures the crossing and moves its object to the middle.
    void UpdateCentroid();
    const engine::List<engine::Ref<CrossRoadTurn>>& Turns();
    void SetTurns(engine::List<engine::Ref<CrossRoadTurn>> value) { turns = std::move(value); }
    static engine::Vector3 TranslateByPixel(engine::Vector3, float, float) { return {}; }
    static engine::Vector3 TranslateByPixel(engine::Vector3, engine::Vector3) { return {}; }

    /// After all roads have been exported.
    void FinalizeCrossRoad(const engine::Ref<engine::Sceneling>& parent, const engine::Ref<SplinoTraffic>& traffic);
    void UpdateInnerRoads(LanePairs& temporaryPairs, const engine::Ref<SplinoTraffic>& traffic);
    void CreateConnector(const SubsplinePointReference& reference, const engine::Ref<engine::Sceneling>& parent,
                         engine::List<ConnectorReference>& connectors) const;

    bool ReverseConnection = false;       ///< pairs lane points of equal marks instead of opposite ones
    bool DontConnectOneLineExists = true; ///< centre points of one-line roads start no pairs
    bool CrossroadFromOneRoad = false;    ///< a road may turn into itself
    engine::List<ForbiddenConnection> ForbiddenConnections;
    engine::List<engine::Ref<CenterPoint>> CenterPoints;
    engine::List<engine::Ref<CenterPointPairs>> Pairs;
    LanePairs SubsplinePairs;                               ///< one for each turn
    engine::List<engine::Ref<SplinoRoad>> ConnectedRoads;   ///< authored
    engine::List<engine::Ref<SubRoad>> ConnectedSubRoads;   ///< outside, touching it
    engine::List<engine::Ref<SplinoRoad>> InnerRoads;       ///< only during the export
    engine::List<engine::Ref<SubRoad>> ContainedSubroads;   ///< inside it
    engine::Ref<engine::SplineConnection> SplinoConnection; ///< authored
    int Index = 0;                                          ///< authored; names the exported object
    engine::Vector3 centroid;
    engine::Bounds crossroadBounds;

private:
    void CollectCenterPoints();
    void RemoveTwinTurns();
    engine::Ref<SplinoRoad> AddInnerRoad(std::string name);
    void AddThroughRoad(const SubRoad& subRoad, LanePairs& temporaryPairs);
    void WriteEntryRules() const;

    engine::List<engine::Ref<CrossRoadTurn>> turns;
};

}
