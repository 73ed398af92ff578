/*
 * Times the engine's navigation against direct Detour calls on the same mesh, in pairs whose ratio
 * is held against an aim. City builds the mesh once and Places picks points on it; both sides of a
 * pair draw on these, so neither gets easier work. All of it is built on first use, inside the
 * first turn that needs it, and because the shortest turn counts, that cost stays out of the
 * result.
 */
#include "Side.h"
#include "engine/loop/Loop.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavCrowd.h"
#include "engine/navigation/NavGeometry.h"
#include "engine/navigation/NavMesh.h"
#include <recastnavigation/DetourCrowd.h>

using namespace engine;

namespace {

/// A district of 400 by 400 metres with 300 houses.
NavWorld& City() {
    static NavWorld& world = []() -> NavWorld& {
        // The fixed seed gives the same houses, and then the same places, in every run.
        Random::Seed(7);
        NavGeometry ground;
        ground.AddBox(Matrix4::Pose({0, 0.5f, 0}, {}), {400, 1, 400});
        for (int i = 0; i < 300; ++i)
            ground.AddBox(Matrix4::Pose({Random::Range(-190.0f, 190.0f), 3, Random::Range(-190.0f, 190.0f)},
                                        Quaternion::Euler(0, Random::Range(0.0f, 90.0f), 0)),
                          {Random::Range(2.0f, 18.0f), 8, Random::Range(2.0f, 18.0f)});
        const auto mesh = NewAsset<NavMesh>("city");
        mesh->Build(ground, Bounds::Around({}, {400, 5, 400}));
        Navigation::Add(mesh);
        return NavWorld::Of(0);
    }();
    return world;
}

const std::vector<Vector3>& Places() {
    static const auto places = [] {
        // Called for its effect: the city must have seeded Random and added its mesh before a
        // point is drawn or looked up here.
        City();
        std::vector<Vector3> found;
        // A draw with no mesh within reach adds nothing and is repeated, so there are exactly 200
        // places. The point found is kept, not the one drawn.
        while (found.size() < 200)
            if (const NavPoint point =
                    Navigation::Nearest({Random::Range(-195.0f, 195.0f), 1, Random::Range(-195.0f, 195.0f)}, 2))
                found.push_back(point.position);
        return found;
    }();
    return places;
}

const SideBySide s_Paths(
    "navigation: 100 paths through a district", 1.2,
    [] {
        const auto& places = Places();
        dtNavMeshQuery& query = City().Query();
        const dtQueryFilter filter;
        static std::array<dtPolyRef, NavWorld::MaxPath> polygons;
        static std::array<Vector3, NavWorld::MaxPath> corners;
        // Detour takes half extents, so this searches a box of 4 by 8 by 4 metres around each
        // place.
        const float reach[]{2, 4, 2};
        for (int i = 0; i < 100; ++i) {
            dtPolyRef from, to;
            Vector3 start, end;
            int count = 0;
            query.findNearestPoly(&places[i].x, reach, &filter, &from, &start.x);
            // Start i pairs with end i + 100, so the 200 places give 100 separate pairs: 0 to 100,
            // up to 99 to 199.
            query.findNearestPoly(&places[i + 100].x, reach, &filter, &to, &end.x);
            query.findPath(from, to, &start.x, &end.x, &filter, polygons.data(), &count, int(polygons.size()));
            // The count goes in by value as the number of polygons and is then overwritten with
            // the number of corners.
            query.findStraightPath(&start.x, &end.x, polygons.data(), count, &corners[0].x, nullptr, nullptr, &count,
                                   int(corners.size()));
        }
    },
    [] {
        static NavPath path;
        for (int i = 0; i < 100; ++i) Navigation::FindPath(Places()[i], Places()[i + 100], {}, path);
    });

const SideBySide s_Nearest(
    "navigation: 100 nearest points", 1.2,
    [] {
        const dtQueryFilter filter;
        const float reach[]{2, 2, 2};
        for (int i = 0; i < 100; ++i) {
            dtPolyRef polygon;
            Vector3 on;
            City().Query().findNearestPoly(&Places()[i].x, reach, &filter, &polygon, &on.x);
        }
    },
    [] {
        for (int i = 0; i < 100; ++i) Navigation::Nearest(Places()[i], 2);
    });

constexpr int Walkers = 300;

// Walker i starts at place i % 200 and heads for (7i + 3) % 200: walker 1 goes from 1 to 10. One
// index is odd where the other is even, so nobody is sent to the place he starts from. Walkers 200
// to 299 repeat the trips of the first hundred.
const SideBySide s_Crowd(
    "navigation: a step of 300 walkers", 1.2,
    [] {
        static dtCrowd& crowd = []() -> dtCrowd& {
            auto& made = *dtAllocCrowd();
            made.init(Walkers, 0.6f, &City().Mesh());
            const dtQueryFilter filter;
            const float reach[]{2, 4, 2};
            for (int i = 0; i < Walkers; ++i) {
                dtCrowdAgentParams params{};
                params.radius = 0.4f, params.height = 1.8f, params.maxAcceleration = 8, params.maxSpeed = 3.5f;
                params.collisionQueryRange = 4.2f, params.pathOptimizationRange = 12, params.obstacleAvoidanceType = 3;
                params.updateFlags = DT_CROWD_ANTICIPATE_TURNS | DT_CROWD_OBSTACLE_AVOIDANCE | DT_CROWD_OPTIMIZE_TOPO |
                                     DT_CROWD_OPTIMIZE_VIS;
                const int agent = made.addAgent(&Places()[i % 200].x, &params);
                dtPolyRef polygon;
                Vector3 on;
                City().Query().findNearestPoly(&Places()[(i * 7 + 3) % 200].x, reach, &filter, &polygon, &on.x);
                made.requestMoveTarget(agent, polygon, &on.x);
            }
            // Two simulated seconds bring the crowd into motion before the step that is measured.
            for (int i = 0; i < 100; ++i) made.update(0.02f, nullptr);
            return made;
        }();
        // At 3.5 m/s a walker moves at most 3.5 mm in such a step, so many turns meet nearly the
        // same crowd.
        crowd.update(0.001f, nullptr);
    },
    [] {
        static NavCrowd& crowd = []() -> NavCrowd& {
            NavCrowd& made = City().Crowd();
            // Static, so that the agents handed to the crowd outlive this lambda and are still
            // there in later steps.
            static std::array<NavCrowdAgent, Walkers> walkers;
            for (int i = 0; i < Walkers; ++i) {
                walkers[i].position = Places()[i % 200];
                made.Add(walkers[i]);
                made.SetDestination(walkers[i], Places()[(i * 7 + 3) % 200]);
            }
            for (int i = 0; i < 100; ++i) made.Step(0.02f, {});
            return made;
        }();
        crowd.Step(0.001f, {});
    });

}
