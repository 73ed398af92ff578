/*
 * Simulates the walkers of one navigation world on Detour's mesh. Destinations are queued and
 * searched a slice per frame, and a found path becomes the walker's corridor, the chain of
 * polygons from its own to the target. Step first repairs what a mesh change broke and runs the
 * searches. Then, in short steps, Steer sets the desired velocity, Avoid bends it round others,
 * the walkers move and are pushed apart, and Shift brings them back onto the mesh. A walker must
 * leave through Remove before it dies, since the crowd keeps plain pointers.
 */
#include "engine/navigation/NavCrowd.h"
#include "engine/math/Math.h"
#include <recastnavigation/DetourCommon.h>

namespace engine {

namespace {

constexpr int SearchesPerFrame = 2000; ///< polygons looked at by all searches of a frame, about a millisecond
constexpr int MaxCorridor = 512;       ///< polygons an agent knows ahead; the rest is searched on the way
constexpr float LongestStep = 0.1f;    ///< seconds; longer frames are walked in several steps
constexpr float Cell = 3;              ///< metres, of the grid that finds neighbours
constexpr int MaxNeighbours = 6;
constexpr float Apart = 1, Aside = 1.5f; ///< how strongly near and oncoming agents change an agent's direction
constexpr float Infinity = std::numeric_limits<float>::infinity();

// Reads Detour's float triples. The other way, &v.x is passed, which relies on x, y and z lying
// side by side.
Vector3 From(const float* v) { return {v[0], v[1], v[2]}; }

/// Along the next corners; close to the last one nothing is left.
float Ahead(Vector3 position, std::span<const Vector3> corners) {
    float length = 0;
    // Each corner becomes the start of the next leg, and heights are ignored. From {0, 0, 0} over
    // {3, 1, 0} to {3, 0, 4} it is 3 + 4 = 7.
    for (const Vector3 corner : corners) length += Distance(std::exchange(position, corner).Flat(), corner.Flat());
    // The last two centimetres count as arrived, so nobody creeps towards an exact point.
    return length < 0.02f ? 0 : length;
}

// Quality 3 takes the row {7, 2, 3}. Numbers outside 0 to 4 are clamped to the nearest row, so an
// unknown quality cannot read past the table.
dtObstacleAvoidanceParams Quality(int quality) {
    static constexpr uint8_t patterns[][3]{
        {5, 1, 1}, {5, 2, 1}, {5, 2, 2}, {7, 2, 3}, {7, 3, 3}}; // divisions, rings, depth
    const auto& pattern = patterns[std::clamp(quality, 0, 4)];
    return {.velBias = 0.5f,
            .weightDesVel = 2,
            .weightCurVel = 0.75f,
            .weightSide = 0.75f,
            .weightToi = 2.5f,
            .horizTime = 2.5f,
            .gridSize = 33,
            .adaptiveDivs = pattern[0],
            .adaptiveRings = pattern[1],
            .adaptiveDepth = pattern[2]};
}

}

// Room for MaxNeighbours circles and 8 wall segments. Avoid keeps no more neighbours than that, so
// its circles always fit.
NavCrowd::NavCrowd(NavWorld& world) : m_World(world) { m_Avoidance.init(MaxNeighbours, 8); }

void NavCrowd::Add(NavCrowdAgent& walker) {
    // The corridor allocates its buffer in init, which must happen once, although a walker is
    // added again each time its agent is enabled.
    if (!std::exchange(walker.isReady, true)) walker.corridor.init(MaxCorridor);
    m_Walkers.push_back(&walker);
    walker.velocity = walker.desired = {};
    // May fail; the walker stays in the list off the mesh, and LookOver tries again. Its filter
    // must already be set.
    Join(walker, walker.position);
}

void NavCrowd::Remove(NavCrowdAgent& walker) {
    // Also takes the walker out of m_Waiting; otherwise Search would later use a pointer to a
    // walker that may be gone.
    ClearPath(walker);
    std::erase(m_Walkers, &walker);
    walker.isOnMesh = false;
    walker.velocity = walker.desired = {};
}

bool NavCrowd::Join(NavCrowdAgent& walker, Vector3 position) {
    // Noted even when joining fails, so that LookOver tries again only after the mesh or the
    // position has changed.
    walker.tries = m_World.Changes();
    walker.tried = position;
    NavWorld::Place place = m_World.Ground(position, walker.filter);
    const NavAgentType& type = Navigation::AgentType(m_World.AgentType());
    // Ground too far to the side is refused, or the walker would jump. With a radius of 0.4 and a
    // type radius of 0.5, it may be at most 1 metre away.
    if (place.polygon && Distance(place.position.Flat(), position.Flat()) > 2 * std::max(walker.radius, type.m_Radius))
        place = {};
    walker.isOnMesh = place.polygon;
    if (!walker.isOnMesh) return false;
    walker.position = place.position;
    // The corridor shrinks to this one polygon, but hasPath and the destination stay. A caller
    // that wants the path back must queue a search.
    walker.corridor.reset(place.polygon, &place.position.x);
    // The walls remembered belong to the old place.
    walker.walls.reset();
    return true;
}

void NavCrowd::Warp(NavCrowdAgent& walker, Vector3 position) {
    ClearPath(walker);
    walker.velocity = walker.desired = {};
    // Set before Join, which leaves the position alone when it finds no ground, so the walker
    // stands where it was sent either way.
    walker.position = position;
    Join(walker, position);
}

void NavCrowd::MoveTo(NavCrowdAgent& walker, Vector3 position) {
    if (!position.IsFinite() || position == walker.position) return;
    // A short move slides over the mesh and keeps the path. It counts only if it ends within 10
    // centimetres of the goal; a wall in between makes it a jump, handled below.
    if (walker.isOnMesh && Distance(position, walker.position) < 2) {
        Shift(walker, position);
        const Vector3 reached = PlaceOf(walker);
        if (Distance(reached.Flat(), position.Flat()) < 0.1f) {
            walker.position = reached;
            return;
        }
    }
    // Moved farther than it could walk: the path is searched again from there.
    const bool wasWalking = walker.hasPath || walker.isPending;
    walker.position = position;
    // If there is no ground, hasPath survives, and LookOver queues the search once the walker is
    // back on the mesh.
    if (Join(walker, position) && wasWalking) Queue(walker);
}

void NavCrowd::ClearPath(NavCrowdAgent& walker) {
    if (walker.isQueued) {
        // The running search belongs to the first in the queue. Ending it here, before the erase,
        // keeps its result from going to the next walker.
        if (m_Waiting.front() == &walker) m_IsSearching = false;
        std::erase(m_Waiting, &walker);
        walker.isQueued = false;
    }
    walker.hasPath = walker.isPending = false;
    walker.status = NavStatus::Invalid;
    walker.cornerCount = 0;
    walker.desired = {};
    // Only the polygon it stands on is kept, because the corridor is also the walker's place on
    // the mesh.
    if (walker.isOnMesh && walker.corridor.getPathCount() > 1) {
        const Vector3 position = walker.position;
        walker.corridor.reset(walker.corridor.getFirstPoly(), &position.x);
    }
}

bool NavCrowd::SetDestination(NavCrowdAgent& walker, Vector3 destination) {
    if (!walker.isOnMesh || !destination.IsFinite()) return false;
    // The destination is moved onto the ground first, so later comparisons are between points on
    // the mesh. Without ground near it the request is refused and the present path goes on.
    const NavWorld::Place place = m_World.Ground(destination, walker.filter);
    if (!place.polygon) return false;
    const bool isSame = walker.hasPath && !walker.isPending && place.position == walker.destination;
    // Asking for the same place each frame costs no search. A partial path is searched again, as
    // the way may be open by now.
    if (isSame && walker.status == NavStatus::Complete) return true;
    const bool isNear = walker.hasPath && !walker.isPending && walker.status == NavStatus::Complete &&
                        walker.isEndReal && Distance(place.position, walker.destination) < 2;
    walker.destination = place.position;
    walker.destinationPolygon = place.polygon;
    // A slowly moving destination drags the end of the path along; an occasional new search keeps the path
    // short.
    if (isNear && (!walker.isDestinationMoved || walker.sinceSearch < 0.5f)) {
        // The first shift restarts the clock, so the end can be dragged for half a second before a
        // new search is due. Follow clears the flag when that search arrives.
        if (!std::exchange(walker.isDestinationMoved, true)) walker.sinceSearch = 0;
        walker.corridor.moveTargetPosition(&place.position.x, &m_World.Query(), &walker.filter);
        // The corners led to the old end; Steer finds new ones when there are none.
        walker.cornerCount = 0;
        // The end slides along the mesh and may be held by a wall. Only when it comes within 5
        // centimetres is the search spared.
        if (Distance(From(walker.corridor.getTarget()).Flat(), place.position.Flat()) < 0.05f) return true;
    }
    // An existing path is kept and walked until the new one is found.
    walker.isPending = true;
    walker.status = NavStatus::Complete;
    Queue(walker);
    return true;
}

// isQueued is true exactly while the walker is in m_Waiting, so it is there at most once, however
// often its destination changes.
void NavCrowd::Queue(NavCrowdAgent& walker) {
    if (std::exchange(walker.isQueued, true))
        return; // a search that runs ends first, then the newest wish is looked for
    m_Waiting.push_back(&walker);
}

void NavCrowd::Search() {
    // A query of its own, because a sliced search lives on between frames, while Shorten runs a
    // sliced search on the world's query and would overwrite it.
    if (!std::exchange(m_HasSearch, true)) m_Search.init(&m_World.Mesh(), NavWorld::MaxNodes);
    for (int left = SearchesPerFrame; left > 0 && !m_Waiting.empty();) {
        NavCrowdAgent& walker = *m_Waiting.front();
        if (!m_IsSearching) {
            // The mesh may have changed while the request waited, so a closed polygon is replaced
            // by the ground now found at the destination.
            if (!m_World.IsOpen(walker.destinationPolygon)) {
                const NavWorld::Place place = m_World.Ground(walker.destination, walker.filter);
                walker.destinationPolygon = place.polygon;
                if (place.polygon) walker.destination = place.position;
            }
            // SetDestination may change the walker's polygon while the search runs; this remembers
            // which one the result is for.
            m_SearchedPolygon = walker.destinationPolygon;
            m_IsSearching =
                walker.isOnMesh &&
                !dtStatusFailed(m_Search.initSlicedFindPath(walker.corridor.getFirstPoly(), walker.destinationPolygon,
                                                            &walker.position.x, &walker.destination.x, &walker.filter));
        }
        int looked = 0;
        // Stays a failure if the search could not start. The walker then still leaves the queue,
        // and Follow gets an empty path.
        dtStatus status = DT_FAILURE;
        if (m_IsSearching) status = m_Search.updateSlicedFindPath(left, &looked);
        // At least one is counted, so that searches which fail at once also use up the budget and
        // cannot hold the frame.
        left -= std::max(looked, 1);
        // The budget is spent. The walker stays first and m_IsSearching stays true, so the next
        // frame goes on from here.
        if (dtStatusInProgress(status)) return;

        int count = 0;
        m_Found.resize(NavWorld::MaxPath);
        if (dtStatusSucceed(status)) m_Search.finalizeSlicedFindPath(m_Found.data(), &count, NavWorld::MaxPath);
        m_Found.resize(count);
        // The walker must be out of the queue before Follow, which may clear its path, and before
        // Queue, which ignores one that is still waiting.
        m_IsSearching = false;
        m_Waiting.pop_front();
        walker.isQueued = false;
        const bool isNewest = walker.destinationPolygon == m_SearchedPolygon;
        Follow(walker, m_Found, m_SearchedPolygon);
        if (isNewest || !walker.isOnMesh) continue;
        // The destination changed. It starts on the found path anyway, so a new destination every frame still moves
        // it.
        walker.isPending = true;
        walker.status = NavStatus::Complete;
        Queue(walker);
    }
}

/// The agent may have moved during the search: starts the path at its position.
bool NavCrowd::LeadIn(const NavCrowdAgent& walker, std::vector<dtPolyRef>& polygons) const {
    const dtPolyRef here = walker.corridor.getFirstPoly();
    if (polygons.empty()) return false;
    const auto known = std::ranges::find(polygons, here);
    if (known != polygons.end()) {
        // Drops what lies behind: if the path is A B C D and the walker is on C by now, C D is
        // left.
        polygons.erase(polygons.begin(), known);
        return true;
    }
    // It stands beside the path, so a short search leads to its first polygon. More than 64
    // polygons of lead are not accepted.
    std::array<dtPolyRef, 64> lead;
    int count = 0;
    if (!m_World.Mesh().isValidPolyRef(polygons[0])) return false;
    Vector3 first;
    m_World.Query().closestPointOnPoly(polygons[0], &walker.position.x, &first.x, nullptr);
    m_World.Query().findPath(here, polygons[0], &walker.position.x, &first.x, &walker.filter, lead.data(), &count,
                             int(lead.size()));
    // Detour also returns partial paths, so the last polygon tells whether the start was really
    // reached.
    if (count == 0 || lead[count - 1] != polygons[0]) return false;
    // Without the last polygon, which the path already begins with: a lead X Y A before A B gives
    // X Y A B.
    polygons.insert(polygons.begin(), lead.begin(), lead.begin() + count - 1);
    return true;
}

void NavCrowd::Follow(NavCrowdAgent& walker, std::vector<dtPolyRef>& polygons, dtPolyRef last) {
    // From here on the walker measures itself against the new way: clocks, detours and costs of
    // the old one no longer count.
    const bool wasPending = std::exchange(walker.isPending, false);
    walker.sinceSearch = 0;
    walker.isAstray = false;
    walker.blocked = 0;
    // No way has been compared yet, so the first one Shorten finds needs to beat only the present
    // one.
    walker.wayCost = Infinity;
    walker.isDestinationMoved = false;
    if (!LeadIn(walker, polygons)) {
        if (!walker.isOnMesh && !wasPending)
            return; // pushed off the mesh while searching a better path: it goes on later
        const Vector3 destination = walker.destination;
        const dtPolyRef polygon = walker.destinationPolygon;
        ClearPath(walker);
        walker.destination = destination;
        walker.destinationPolygon = polygon;
        return;
    }
    // When the destination cannot be reached, Detour ends at the polygon nearest to it, and the
    // status becomes partial.
    const bool isComplete = polygons.back() == last;
    walker.status = isComplete ? NavStatus::Complete : NavStatus::Partial;
    // A path of 700 polygons is cut to 512. Its status stays complete, but isEndReal turns false,
    // so the walker does not brake at the cut, and Steer queues a search for the rest on arrival.
    walker.isEndReal = polygons.size() <= MaxCorridor;
    if (!walker.isEndReal) polygons.resize(MaxCorridor);
    Vector3 end = walker.destination;
    // A path that ends elsewhere, cut or partial, gets the point of its last polygon closest to
    // the destination as its target.
    if (polygons.back() != walker.destinationPolygon)
        m_World.Query().closestPointOnPoly(polygons.back(), &end.x, &end.x, nullptr);
    walker.corridor.setCorridor(&end.x, polygons.data(), int(polygons.size()));
    walker.cornerCount = 0; // those of the path before; who stands still gets no new ones
    walker.hasPath = true;
    // The path was found on the present mesh, so LookOver need not check it until the next change.
    walker.changes = m_World.Changes();
}

/// Moves it over the mesh. If it leaves its path, the corridor is extended by the way back.
void NavCrowd::Shift(NavCrowdAgent& walker, Vector3 position) {
    const int ahead = walker.corridor.getPathCount();
    walker.corridor.movePosition(&position.x, &m_World.Query(), &walker.filter);
    // Walking on drops polygons at the front. A longer corridor means it has stepped off and the
    // way back was put before it. The flag stays until Shorten settles the matter or a new path
    // arrives.
    walker.isAstray |= walker.corridor.getPathCount() > ahead;
}

/// On the edge of a polygon the corridor keeps the height from before, and would lead into a slope.
Vector3 NavCrowd::PlaceOf(const NavCrowdAgent& walker) const {
    // x and z come from the corridor, only the height from the polygon. Callers use this after
    // Shift, which moves the corridor but not walker.position.
    const Vector3 place = From(walker.corridor.getPos());
    Vector3 ground;
    bool isOver = false;
    const dtStatus status =
        m_World.Query().closestPointOnPoly(walker.corridor.getFirstPoly(), &place.x, &ground.x, &isOver);
    return dtStatusSucceed(status) ? Vector3{place.x, ground.y, place.z} : place;
}

bool NavCrowd::SetPath(NavCrowdAgent& walker, const NavPath& path) {
    if (!walker.isOnMesh || path.m_Status == NavStatus::Invalid || path.m_AgentType != m_World.AgentType() ||
        path.m_Polygons.empty())
        return false;
    // A copy, since Follow cuts and extends the list.
    std::vector<dtPolyRef> polygons(path.m_Polygons.begin(), path.m_Polygons.end());
    // Polygon references are valid in one mesh only and go stale when it changes. All are checked
    // before ClearPath, so a refused path leaves the present one untouched.
    if (!std::ranges::all_of(polygons, [&](dtPolyRef polygon) { return m_World.IsOpen(polygon); })) return false;
    ClearPath(walker);
    walker.destination = path.m_Corners.Last();
    walker.destinationPolygon = polygons.back();
    Follow(walker, polygons, polygons.back());
    // Follow compares the path with its own last polygon and so calls it complete; the status it
    // was found with is restored.
    if (walker.hasPath) walker.status = path.m_Status;
    return walker.hasPath;
}

bool NavCrowd::FindPath(const NavCrowdAgent& walker, Vector3 destination, NavPath& path) const {
    path.Clear();
    // Starts at the polygon the walker is known to stand on, and searches at once instead of
    // queueing. The walker itself is not changed.
    return walker.isOnMesh && m_World.FindPath({walker.corridor.getFirstPoly(), walker.position, 0},
                                               m_World.Ground(destination, walker.filter), walker.filter, path);
}

void NavCrowd::ReadPath(const NavCrowdAgent& walker, NavPath& path) const {
    path.Clear();
    if (!walker.hasPath || !walker.isOnMesh) return;
    const dtPathCorridor& way = walker.corridor;
    // The corridor holds polygons only, so the corners are worked out anew from where the walker
    // stands.
    m_World.Straighten(walker.position, From(way.getTarget()), {way.getPath(), size_t(way.getPathCount())},
                       way.getLastPoly(), path);
    path.m_Status = walker.status;
}

float NavCrowd::Remaining(const NavCrowdAgent& walker) const {
    // Infinity means on the way but with unknown length: a running search, a walker off the mesh
    // or a path that was cut. With neither a path nor a search it is 0.
    if (walker.isPending || !walker.hasPath || !walker.isOnMesh || !walker.isEndReal)
        return walker.hasPath || walker.isPending ? Infinity : 0;
    if (walker.isLastCornerEnd && walker.cornerCount > 0) { // near the end the next corners tell it all
        return Ahead(walker.position, {walker.corners.data(), size_t(walker.cornerCount)});
    }
    if (walker.IsWaitingForWay()) return Infinity;
    static NavPath path;
    ReadPath(walker, path);
    return path.Length();
}

/// After the mesh has changed: the polygons below the agent and along its way may have changed.
void NavCrowd::LookOver(NavCrowdAgent& walker) {
    const int changes = m_World.Changes();
    if (!walker.isOnMesh) {
        // Nothing has changed since the last failure, so another try would fail as well.
        if (walker.tries == changes && walker.tried == walker.position) return;
        if (!Join(walker, walker.position)) return;
        // Join left a corridor of one polygon, so the way has to be searched again.
        if (walker.hasPath) Queue(walker);
    }
    // On the mesh, one look per change of the mesh is enough.
    if (walker.changes == changes) return;
    walker.changes = changes;
    const dtPolyRef* way = walker.corridor.getPath();
    const bool isWhole = std::all_of(way, way + walker.corridor.getPathCount(),
                                     [&](dtPolyRef polygon) { return m_World.IsOpen(polygon); });
    // An intact path is searched again only if it is partial and the walker may repath, since the
    // change may have opened the rest of the way.
    if (isWhole && (!walker.hasPath || !walker.repaths || walker.status == NavStatus::Complete)) return;
    // Some polygon is gone, so the corridor is rebuilt from the present position. This happens
    // whether or not repaths is set, because the old way cannot be walked.
    if (!isWhole && !Join(walker, walker.position)) return;
    if (walker.hasPath) Queue(walker); // until then it walks towards the corners it knows
}

/// What it costs to walk these polygons, straight from corner to corner and over each area at its price.
float NavCrowd::Cost(const NavCrowdAgent& walker, std::span<const dtPolyRef> polygons) const {
    static std::array<Vector3, NavWorld::MaxPath> corners;
    static std::array<dtPolyRef, NavWorld::MaxPath> entered;
    int count = 0;
    const dtNavMeshQuery& query = m_World.Query();
    // The area crossings add a corner wherever the way enters another area, so each leg has a
    // single price.
    query.findStraightPath(&walker.position.x, walker.corridor.getTarget(), polygons.data(), int(polygons.size()),
                           &corners[0].x, nullptr, entered.data(), &count, int(corners.size()),
                           DT_STRAIGHTPATH_AREA_CROSSINGS);
    const auto price = [&](dtPolyRef polygon) { return walker.filter.getAreaCost(m_World.AreaOf(polygon)); };
    const auto isOn = [&](dtPolyRef polygon, Vector3 point) {
        Vector3 nearest;
        query.closestPointOnPoly(polygon, &point.x, &nearest.x, nullptr);
        return Distance(nearest.Flat(), point.Flat()) < 0.05f;
    };
    float cost = 0;
    auto polygon = polygons.begin();
    for (int i = 1; i < count; ++i) {
        // The leg from corner i - 1 to i starts in the polygon entered at i - 1. At a price of 3,
        // a leg of 4 metres costs 12.
        float least = price(entered[i - 1]);
        // Along the edge between two areas the cheaper one counts.
        polygon = std::find(polygon, polygons.end(), entered[i - 1]);
        for (auto next = polygon; next != polygons.end(); ++next) {
            // The middle of the leg decides whether it also touches a cheaper polygon. If one with
            // a price of 1 lies within 5 centimetres, the same 4 metres cost 4.
            if (price(*next) < least && isOn(*next, (corners[i - 1] + corners[i]) / 2)) least = price(*next);
            if (*next == entered[i]) break;
        }
        cost += Distance(corners[i - 1], corners[i]) * least;
    }
    return cost;
}

/// For an agent that was pushed off its way, or swung out too far. Two ways round an obstacle can each look cheaper
/// from where the other begins, and the agent would turn back and forth between them. So each new way must cost less
/// than the last one did when it was taken. Only where somebody blocks its way, a short detour will do. True once no
/// other way is left to compare.
bool NavCrowd::Shorten(NavCrowdAgent& walker) {
    constexpr int Looked = 32; // polygons
    const std::span<const dtPolyRef> known(walker.corridor.getPath(), size_t(walker.corridor.getPathCount()));
    const Vector3 target = From(walker.corridor.getTarget());
    dtNavMeshQuery& query = m_World.Query();
    std::array<dtPolyRef, Looked> found;
    int count = 0;
    // Closed for one search only; LeadRound names it again if somebody still blocks the way.
    const dtPolyRef blocked = std::exchange(walker.blocked, 0);
    uint16_t flags = 0;
    const bool isBlocked = blocked && dtStatusSucceed(m_World.Mesh().getPolyFlags(blocked, &flags));
    if (isBlocked) m_World.Mesh().setPolyFlags(blocked, 0); // closed for this search
    query.initSlicedFindPath(known.front(), known.back(), &walker.position.x, &target.x, &walker.filter);
    query.updateSlicedFindPath(Looked, nullptr);
    query.finalizeSlicedFindPathPartial(known.data(), int(known.size()), found.data(), &count, Looked);
    // The mesh is shared by the whole crowd, so the flags must be back before anything else reads
    // them.
    if (isBlocked) m_World.Mesh().setPolyFlags(blocked, flags);
    // The search may end beside the known way, so its end is cut back to the last polygon both
    // share. With A B C D E known and A X D found, they meet at D, and the new way is A X D E.
    auto meeting = known.end();
    while (count > 0 && (meeting = std::ranges::find(known, found[count - 1])) == known.end()) --count;
    const std::span<const dtPolyRef> start(found.data(), size_t(count));
    // Nothing was found, or the same way again, so there is nothing to compare.
    if (start.empty() || std::ranges::equal(start, std::span(known.begin(), meeting + 1))) return true;

    static std::vector<dtPolyRef> better;
    better.assign(start.begin(), start.end());
    better.insert(better.end(), meeting + 1, known.end());
    constexpr float LeastGain = 0.1f, LongestDetour = 5; // metres, at the areas' prices
    const float cost = Cost(walker, better), knownCost = Cost(walker, known);
    // With a last cost of 10 and a present cost of 12, a new way must cost less than 9.9. When the
    // way is blocked, anything below 12 + 5 = 17 is taken.
    const float most = isBlocked ? knownCost + LongestDetour : std::min(walker.wayCost, knownCost) - LeastGain;
    // The walker stays astray and looks again half a second later.
    if (better.size() > MaxCorridor || cost >= most) return false;
    walker.wayCost = cost;
    walker.corridor.setCorridor(&target.x, better.data(), int(better.size()));
    return true;
}

void NavCrowd::Steer(NavCrowdAgent& walker, float seconds) {
    walker.sinceSearch += seconds;
    walker.straightTime -= seconds;
    // Standing still is the default: a walker that is stopped, arrived or without a corner returns
    // below without setting it.
    walker.desired = {};
    if (!walker.isOnMesh || !walker.hasPath || walker.isStopped) return;

    // While it waits for its way it keeps the corners it knows; new ones are looked up then only
    // if it has none.
    if (!walker.IsWaitingForWay() || walker.cornerCount == 0) {
        walker.sinceBetter += seconds;
        // A comparison takes a search, so each walker makes at most one every half second.
        if (walker.isAstray && walker.sinceBetter > 0.5f) {
            walker.sinceBetter = 0;
            walker.isAstray = !Shorten(walker);
        }
        std::array<uint8_t, 4> flags;
        // Only the next four corners are found. Behind receives the polygon entered at each, which
        // LeadRound uses to name the blocked one.
        walker.cornerCount = walker.corridor.findCorners(&walker.corners[0].x, flags.data(), walker.behind.data(), 4,
                                                         &m_World.Query(), &walker.filter);
        walker.isLastCornerEnd = walker.cornerCount > 0 && (flags[walker.cornerCount - 1] & DT_STRAIGHTPATH_END);
        // The known piece of a long path runs out here. The walker goes on towards its end while
        // the rest is searched.
        if (!walker.isEndReal && walker.isLastCornerEnd) Queue(walker);
        // A bend that is passed stays passed: it would turn back to touch the corner.
        const float passed = walker.side != 0 ? 1 : 0.1f; // metres; led past somebody, it keeps away from the corner
        const auto away = [&](int corner) { return Distance(walker.corners[corner].Flat(), walker.position.Flat()); };
        // While the next corner is close enough to count as passed, the corridor is shortened
        // towards the one after it, if that is in sight.
        for (int next = 1; next < walker.cornerCount && away(next - 1) < passed; ++next)
            walker.corridor.optimizePathVisibility(&walker.corners[next].x, away(next), &m_World.Query(),
                                                   &walker.filter);
    }
    if (walker.cornerCount == 0) return;

    const Vector3 towards = (walker.corners[0] - walker.position).Flat();
    float speed = walker.speed;
    if (walker.isLastCornerEnd && walker.isEndReal) {
        const float left =
            Ahead(walker.position, {walker.corners.data(), size_t(walker.cornerCount)}) - walker.stoppingDistance;
        // Arrived: it stops at once, without slowing down by its acceleration, and keeps its path.
        if (left <= 0) {
            walker.velocity = {};
            return;
        }
        // The speed from which it can just stop in the distance left. With an acceleration of 8
        // and 0.25 metres left, that is the root of 4, or 2 metres a second. The lower bound keeps
        // it from stalling short of the end.
        if (walker.brakes) speed = std::min(speed, std::max(0.1f, std::sqrt(2 * walker.acceleration * left)));
        // Keeps one step from running past the end: with 0.05 metres left and steps of 0.02
        // seconds, 3 metres a second is the limit. The extra centimetre lets it arrive.
        speed = std::min(speed, (left + 0.01f) / seconds);
    }
    Vector3 direction = towards.Unit();
    // It swings out before a corner, to leave room for oncoming agents, unless that leads into a wall.
    if (walker.cornerCount > 1 && walker.straightTime <= 0) {
        const Vector3 next = (walker.corners[1] - walker.position).Flat();
        // Leans away from the direction of the corner after next: with a bend to the right ahead,
        // it keeps left. The lean fades over the last 2 metres, so it still reaches the corner.
        direction = (direction - next.Unit() * std::min(towards.Length(), 2.0f) * 0.25f).Unit();
    }
    walker.desired = direction * speed;
}

/// Past somebody who stands in its way. False when there is room on neither side.
bool NavCrowd::LeadRound(NavCrowdAgent& walker, Vector3 other, float room, int side) const {
    constexpr float Spare = 0.2f; // metres
    // Right is ahead turned by 90 degrees on the ground: {0, 0, 1} gives {1, 0, 0}.
    const Vector3 to = (other - walker.position).Flat(), ahead = to.Unit(), right{ahead.z, 0, -ahead.x};
    const Vector3 way = (walker.corners[0] - walker.position).Flat().Unit(), aside{way.z, 0, -way.x};
    // The side chosen in the last step is kept, so it does not waver in front of somebody in the
    // middle.
    const int first = side != 0 ? side : Dot(way, right) > 0 ? 1 : -1; // the nearer one
    for (const int tried : {first, -first}) {
        // It would turn back and forth where another way is left, such as past the other side of a pole beside him. So
        // it turns only when it has just looked for one.
        if (tried == -side && walker.sinceBetter > 0) break;
        const Vector3 beside = other + aside * (float(tried) * room);
        // Zeroed, so a ray that cannot be cast counts as a wall. Detour sets t above 1 when the
        // way to the point beside him is free.
        dtRaycastHit wall{};
        m_World.Query().raycast(walker.corridor.getFirstPoly(), &walker.position.x, &beside.x, &walker.filter, 0,
                                &wall);
        if (wall.t <= 1) continue;
        // Aims along the line that just clears him. With 0.8 metres of room, 0.2 to spare and 2
        // metres between them, the sine is 0.5, so it heads 30 degrees to the side. Closer than
        // the room needed, it goes straight sideways.
        const float sine = std::min((room + Spare) / std::max(to.Length(), 0.001f), 1.0f);
        walker.desired = (ahead * std::sqrt(1 - sine * sine) + right * (float(tried) * sine)) * walker.desired.Length();
        walker.side = tried;
        return true;
    }
    walker.side = side;
    // Makes Steer look for a way without the polygon behind the next corner.
    walker.isAstray = true;
    walker.blocked = walker.behind[0];
    return false;
}

void NavCrowd::Avoid(NavCrowdAgent& walker, size_t index, std::span<const NavDynamicObstacle> bumps) {
    // The old side is only a hint for LeadRound, which sets it again as long as somebody is in the
    // way.
    const int side = std::exchange(walker.side, 0);
    // The result when nothing has to be avoided, as each early return leaves it so.
    walker.avoiding = walker.desired;
    if (walker.quality <= 0 || walker.isStopped || walker.desired == Vector3::Zero) return;
    // With a radius of 0.4 metres, it looks 4.2 metres around itself.
    const float range = walker.radius * 8 + 1;
    m_Avoidance.reset();

    struct Neighbour {
        float distance;
        const Vector3 *position, *velocity;
        float radius;
        Vector3 desired;
        bool isAvoided = true;
    };
    std::array<Neighbour, MaxNeighbours> nearest;
    int count = 0;
    std::array<uint16_t, 64> ids;
    const int found =
        m_Grid->queryItems(walker.position.x - range, walker.position.z - range, walker.position.x + range,
                           walker.position.z + range, ids.data(), int(ids.size()));
    for (int i = 0; i < found; ++i) {
        if (ids[i] == index) continue;
        Neighbour other;
        // The grid holds both kinds: ids below the number of walkers are walkers, those above are
        // obstacles, counted on from there.
        if (ids[i] < m_Walkers.size()) {
            const NavCrowdAgent& who = *m_Walkers[ids[i]];
            // Others with a higher number are ignored, since they give way. At equal numbers both
            // avoid each other.
            if (who.priority > walker.priority) continue;
            other = {0, &who.position, &who.velocity, who.radius, who.desired};
        } else {
            const NavDynamicObstacle& bump = bumps[ids[i] - m_Walkers.size()];
            other = {0, &bump.position, &bump.velocity, bump.radius, bump.velocity};
        }
        // Somebody more than 2 metres above or below is on another floor.
        if (std::abs(other.position->y - walker.position.y) > 2) continue;
        // Measured to the other's edge, so a large obstacle counts as near before its centre is.
        other.distance = Distance(other.position->Flat(), walker.position.Flat()) - other.radius;
        if (other.distance > range) continue;
        // Keeps the nearest six in order. A new one pushes the rest back, and the farthest falls
        // out when the list is full.
        const auto place = std::upper_bound(nearest.begin(), nearest.begin() + count, other,
                                            [](const auto& a, const auto& b) { return a.distance < b.distance; });
        if (place == nearest.end()) continue;
        if (count < MaxNeighbours) ++count;
        std::move_backward(place, nearest.begin() + count - 1, nearest.begin() + count);
        *place = other;
    }
    if (count == 0) return; // alone, the way itself keeps it off the walls

    // Whoever stands is passed at a distance where he is in the way, unless he is the goal. Nothing else keeps off him:
    // that would press the agent into the corner beside him.
    const Vector3 way = (walker.corners[0] - walker.position).Flat(), end = From(walker.corridor.getTarget());
    for (int i = 0; i < count; ++i) {
        if (nearest[i].velocity->Length() >= 0.1f) continue;
        const float room = walker.radius + nearest[i].radius;
        const Vector3 to = (*nearest[i].position - walker.position).Flat();
        // How far along the way to the corner he stands: 0 at the walker, 1 at the corner. With
        // way {0, 0, 10} and him at {0.5, 0, 4}, it is 0.4 and he is 0.5 metres off the line, so
        // with 0.8 metres of room needed he is in the way.
        const float along = Dot(to, way) / std::max(way.LengthSquared(), 0.001f);
        const bool isInWay = walker.side == 0 && along > 0 && (to - way * std::min(along, 1.0f)).Length() < room &&
                             Distance(nearest[i].position->Flat(), end.Flat()) >= room;
        // Only if he cannot be passed on either side is he avoided like a moving one. Once a side
        // is taken, those farther off are no longer checked.
        nearest[i].isAvoided = isInWay && !LeadRound(walker, *nearest[i].position, room, side);
    }

    // Separation keeps agents from crowding at the same corner.
    Vector3 apart;
    const float room = walker.radius * 4;
    for (int i = 0; i < count; ++i) {
        if (!nearest[i].isAvoided) continue;
        const Vector3 away = (walker.position - *nearest[i].position).Flat();
        // 0 where the walker's centre meets the other's edge, 1 at four radii. With a radius of
        // 0.4, a gap of 0.8 metres gives 0.5 and a push of 0.75.
        const float near = Clamp01((away.Length() - nearest[i].radius) / room);
        apart += away.Unit() * (1 - near * near);
    }
    // Oncoming agents pass on the right, or two that hug the same corner would block each other.
    const float speed = walker.desired.Length();
    // Speed is not zero: a zero desired velocity returned above, and LeadRound keeps its length.
    const Vector3 forward = walker.desired / speed, right{forward.z, 0, -forward.x};
    float meeting = 0;
    for (int i = 0; i < count; ++i) {
        const Vector3 to = (*nearest[i].position - walker.position).Flat();
        // Only those ahead who want to go the other way. With a radius of 0.4, the sidestep grows
        // from nothing at 2 metres to the full amount on contact.
        if (Dot(to, forward) > 0 && Dot(nearest[i].desired, forward) < 0)
            meeting = std::max(meeting, 1 - nearest[i].distance / (walker.radius * 5));
    }
    // Separation and sidestep change the direction but never make it faster than Steer allowed.
    const Vector3 wanted = ClampLength(walker.desired + apart * (Apart * speed / float(count)) +
                                           right * (std::max(meeting, 0.0f) * speed * Aside),
                                       speed);

    for (int i = 0; i < count; ++i) {
        if (!nearest[i].isAvoided) continue;
        m_Avoidance.addCircle(&nearest[i].position->x, nearest[i].radius, &nearest[i].velocity->x,
                              &nearest[i].desired.x);
    }
    // The walls nearby are kept between steps and collected again after a quarter of the range, or
    // when their polygons have changed.
    if (Distance(From(walker.walls.getCenter()), walker.position) > range / 4 ||
        !walker.walls.isValid(&m_World.Query(), &walker.filter))
        walker.walls.update(walker.corridor.getFirstPoly(), &walker.position.x, range, &m_World.Query(),
                            &walker.filter);
    for (int i = 0; i < walker.walls.getSegmentCount(); ++i) {
        const float* wall = walker.walls.getSegment(i);
        // Walls that face away from the walker are left out, as they do not stand between it and
        // free ground.
        if (dtTriArea2D(&walker.position.x, wall, wall + 3) >= 0) m_Avoidance.addSegment(wall, wall + 3);
    }
    const dtObstacleAvoidanceParams params = Quality(walker.quality);
    // Samples velocities and writes the best into avoiding, weighing the wanted one against
    // collisions with the circles and walls added above.
    m_Avoidance.sampleVelocityAdaptive(&walker.position.x, walker.radius, walker.desired.Length(), &walker.velocity.x,
                                       &wanted.x, &walker.avoiding.x, &params);
}

/// Pushes overlapping agents apart.
void NavCrowd::Part(std::span<const NavDynamicObstacle> bumps) {
    std::array<uint16_t, 32> ids;
    for (size_t i = 0; i < m_Walkers.size(); ++i) {
        NavCrowdAgent& walker = *m_Walkers[i];
        // Cleared even for walkers skipped below. Positions are only read in this method; Step
        // applies the pushes afterwards, so the order of the walkers does not matter.
        walker.push = {};
        if (!walker.isOnMesh || walker.isStopped || walker.quality <= 0) continue;
        const float range = walker.radius + 1;
        const int found =
            m_Grid->queryItems(walker.position.x - range, walker.position.z - range, walker.position.x + range,
                               walker.position.z + range, ids.data(), int(ids.size()));
        float weight = 0;
        for (int n = 0; n < found; ++n) {
            if (ids[n] == i) continue;
            const bool isWalker = ids[n] < m_Walkers.size();
            // A walker without avoidance neither is pushed nor pushes.
            if (isWalker && m_Walkers[ids[n]]->quality <= 0) continue;
            const Vector3 other = isWalker ? m_Walkers[ids[n]]->position : bumps[ids[n] - m_Walkers.size()].position;
            const float radius = isWalker ? m_Walkers[ids[n]]->radius : bumps[ids[n] - m_Walkers.size()].radius;
            Vector3 apart = (walker.position - other).Flat();
            const float distance = apart.Length(), overlap = walker.radius + radius - distance;
            if (overlap <= 0 || std::abs(walker.position.y - other.y) > 2) continue;
            // Exactly on top of each other there is no direction apart, so they step to opposite
            // sides of their desired direction, by index. Walking towards {0, 0, 1}, the higher
            // index goes left and the lower right.
            if (distance < 0.001f)
                apart = i > ids[n] ? Vector3{-walker.desired.z, 0, walker.desired.x}
                                   : Vector3{walker.desired.z, 0, -walker.desired.x};
            // The other one takes half of it, unless it cannot.
            walker.push += apart.Unit() * overlap * (isWalker && !m_Walkers[ids[n]]->isStopped ? 0.35f : 0.7f);
            weight += 1;
        }
        // The mean, so that a dense group does not throw anyone out with the sum of all pushes.
        if (weight > 1) walker.push /= weight;
    }
}

void NavCrowd::Step(float seconds, std::span<const NavDynamicObstacle> bumps) {
    // Runs before Search, so that paths broken by a mesh change can be searched in the same frame.
    // Both also run when no time has passed.
    for (NavCrowdAgent* walker : m_Walkers) LookOver(*walker);
    Search();
    if (m_Walkers.empty() || !(seconds > 0)) return;
    // Grid ids have 16 bits, so walkers and obstacles together stay within 65000. Walkers go
    // first: with 64000 of them, 1000 obstacles are left and the rest ignored.
    bumps = bumps.first(std::min(bumps.size(), size_t(65000) - std::min(m_Walkers.size(), size_t(65000))));

    // An item is stored in each cell it touches. Up to a radius of 1.5 metres, half a cell, that
    // is at most four.
    const size_t items = (m_Walkers.size() + bumps.size()) * 4 + 64;
    if (items > m_GridSize) {
        m_Grid = std::make_unique<dtProximityGrid>();
        // Twice the need, so a growing crowd seldom builds a new grid.
        m_Grid->init(int(m_GridSize = items * 2), Cell);
    }

    // 0.25 seconds become three steps of about 0.083. From one second on it stays at ten steps,
    // which then get longer than LongestStep.
    const int steps = std::clamp(int(std::ceil(seconds / LongestStep)), 1, 10);
    const float delta = seconds / steps;
    for (int step = 0; step < steps; ++step) {
        // Filled anew in each step, as the walkers have moved since the last.
        m_Grid->clear();
        const auto add = [&](size_t id, Vector3 p, float r) {
            m_Grid->addItem(uint16_t(id), p.x - r, p.z - r, p.x + r, p.z + r);
        };
        for (size_t w = 0; w < m_Walkers.size(); ++w)
            if (m_Walkers[w]->isOnMesh) add(w, m_Walkers[w]->position, m_Walkers[w]->radius);
        for (size_t b = 0; b < bumps.size(); ++b) add(m_Walkers.size() + b, bumps[b].position, bumps[b].radius);

        // All desired velocities must be known before anyone avoids, since Avoid reads those of
        // the neighbours.
        for (NavCrowdAgent* walker : m_Walkers) Steer(*walker, delta);
        for (size_t w = 0; w < m_Walkers.size(); ++w) Avoid(*m_Walkers[w], w, bumps);
        for (NavCrowdAgent* walker : m_Walkers) {
            if (walker->isStopped || !walker->isOnMesh) {
                walker->velocity = {};
                continue;
            }
            const Vector3 wanted = walker->avoiding;
            // With an acceleration of 8, a step of 0.02 seconds changes the velocity by at most
            // 0.16 metres a second.
            walker->velocity = MoveTowards(walker->velocity, wanted, walker->acceleration * delta);
            // May leave the mesh for the moment; Shift brings the walker back below.
            walker->position += walker->velocity * delta;
        }
        Part(bumps);
        for (NavCrowdAgent* walker : m_Walkers) {
            if (!walker->isOnMesh || walker->isStopped) continue;
            const Vector3 wanted = walker->position + walker->push;
            // The corridor has not moved yet, so this is the place before the step, not
            // walker.position.
            const Vector3 before = PlaceOf(*walker);
            Shift(*walker, wanted);
            walker->position = PlaceOf(*walker);
            const float asked = Distance(before.Flat(), wanted.Flat());
            // It came within a tenth of the way asked for, so no wall held it.
            if (Distance(wanted.Flat(), walker->position.Flat()) <= 0.1f * asked) continue;
            // For a second Steer does not swing out before corners, which may be what led it into
            // the wall.
            walker->straightTime = 1;
            // It may get stuck at a tile seam although the ground continues.
            if (asked < 0.01f || walker->position != before) continue;
            // Only for a walker that did not move at all. If there is ground within a centimetre
            // of the goal, it joins the mesh there, and as this resets the corridor, its path is
            // searched again.
            const NavWorld::Place place = m_World.Ground(wanted, walker->filter);
            if (place.polygon && Distance(place.position.Flat(), wanted.Flat()) < 0.01f && Join(*walker, wanted) &&
                walker->hasPath)
                Queue(*walker);
        }
    }
}

}
