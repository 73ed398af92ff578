/*
 * Keeps one live Detour mesh per agent type, made of the tiles of the meshes in use with the
 * obstacles cut out, and answers searches on it. MeshChanged raises a counter, and Of brings a
 * world that lags behind it up to date through Sync. SetCut changes the cuts that the worlds share
 * and marks the tiles they touch; CutTiles computes the marked ones in a background job and passes
 * the results to Show. CloseIslands then shuts patches that are too small. Update drives these
 * steps in this order, while Nearest, FindPath and Straighten read the outcome.
 */
#include "engine/navigation/NavWorld.h"
#include "engine/assets/KeptAssets.h"
#include "engine/core/Log.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavCrowd.h"
#include "engine/navigation/NavMesh.h"
#include "engine/scene/Component.h"
#include "engine/scene/Profiled.h"
#include <recastnavigation/DetourCommon.h>

namespace engine {

namespace {

// Worlds and the filter cache compare their own number with this one to learn that they are out of
// date.
int s_MeshChanges = 0;
// Shared by the worlds of all agent types, with the obstacle's id as key.
std::map<int, NavCut> s_Cuts;

// Compares x and z and ignores height; boxes that just share an edge count as touching.
bool TouchesFlat(const Bounds& a, const Bounds& b) {
    return a.min.x <= b.max.x && b.min.x <= a.max.x && a.min.z <= b.max.z && b.min.z <= a.max.z;
}

Vector3 From(const float* v) { return {v[0], v[1], v[2]}; }

/// Keeps the nearest of all polygons it is shown.
struct NearestPolygon final : dtPolyQuery {
    NearestPolygon(const dtNavMeshQuery& query, Vector3 position, float radius)
        : query(query), position(position), square(double(radius) * radius) {
        best.distance = radius;
    }

    void process(const dtMeshTile*, dtPoly**, dtPolyRef* refs, int count) override {
        for (int i = 0; i < count; ++i) Try(refs[i]);
    }
    void Try(dtPolyRef ref) {
        Vector3 on;
        if (dtStatusFailed(query.closestPointOnPoly(ref, &position.x, &on.x, nullptr))) return;
        const double x = double(on.x) - position.x, y = double(on.y) - position.y, z = double(on.z) - position.z,
                     found = x * x + y * y + z * z;
        // Below the radius the nearest wins, and among equals the first. The equal case lets in a
        // point exactly on the radius: with radius 5, one that is 3 and 4 metres off gives 25
        // against 25 and is taken if there is none yet.
        if (found < square || (found == square && !best.polygon)) best = {ref, on, float(std::sqrt(square = found))};
    }

    const dtNavMeshQuery& query;
    Vector3 position;
    double square; ///< of the distance; from far away a float would not tell the candidates apart
    NavWorld::Place best;
};

}

// Allocated once and not freed, so destructors that run at program exit can still use it; the two
// lists below do the same.
std::vector<NavUse>& MeshesInUse() {
    static auto& uses = *new std::vector<NavUse>;
    return uses;
}

std::vector<std::unique_ptr<NavWorld>>& NavWorld::All() {
    static auto& worlds = *new std::vector<std::unique_ptr<NavWorld>>;
    return worlds;
}

std::vector<std::function<bool()>>& NavWorld::Work() {
    static auto& jobs = *new std::vector<std::function<bool()>>;
    return jobs;
}

NavWorld::NavWorld(int agentType)
    : m_AgentType(agentType),
      m_Grid(Navigation::AgentType(agentType)),
      m_Mesh(std::make_unique<dtNavMesh>()),
      m_Query(std::make_unique<dtNavMeshQuery>()) {
    const NavAgentType& type = Navigation::AgentType(agentType);
    m_Reach = std::max(4 * type.m_Radius, 2 * type.m_Height);
    dtNavMeshParams params{};
    params.tileWidth = params.tileHeight = m_Grid.TileSize();
    params.maxTiles = 1 << TileGrid::TileBits;
    params.maxPolys = 1 << TileGrid::PolygonBits;
    if (dtStatusFailed(m_Mesh->init(&params)) || dtStatusFailed(m_Query->init(m_Mesh.get(), MaxNodes)))
        Raise("no memory for a navigation mesh");
    // The crowd is made last, because it is given this world and the mesh and query must be ready
    // by then.
    m_Crowd = std::make_unique<NavCrowd>(*this);
}

NavWorld::~NavWorld() = default;

NavWorld& NavWorld::Of(int agentType) {
    Navigation::AgentType(agentType); // raises an error for one that does not exist
    auto& worlds = All();
    // The index is the agent type, and types without a world leave null entries. Growing the list
    // moves the pointers but not the worlds, so references given out earlier stay valid.
    if (worlds.size() <= size_t(agentType)) worlds.resize(agentType + 1);
    if (!worlds[agentType]) worlds[agentType] = std::make_unique<NavWorld>(agentType);
    NavWorld& world = *worlds[agentType];
    if (world.m_Seen != s_MeshChanges) world.Sync();
    return world;
}

void NavWorld::MeshChanged() { ++s_MeshChanges; }

// Makes the live tiles match the meshes in use. A tile is identified by its x, z and the layer of
// its use, so meshes that overlap keep separate tiles.
void NavWorld::Sync() {
    m_Seen = s_MeshChanges;
    std::map<Key, std::shared_ptr<const NavTile>> wanted;
    for (const NavUse& use : MeshesInUse())
        if (use.mesh->AgentType() == m_AgentType)
            for (const auto& tile : use.mesh->m_Tiles) wanted[{tile->x, tile->z, use.layer}] = tile;

    for (auto live = m_Live.begin(); live != m_Live.end();) {
        if (wanted.contains(live->first)) {
            ++live;
            continue;
        }
        Show(live->first, live->second, nullptr);
        live = m_Live.erase(live);
    }
    for (auto& [key, tile] : wanted) {
        Live& live = m_Live[key];
        // The same tile object means unchanged ground, so its carved surface and any pending mark
        // stay as they are.
        if (live.tile == tile) continue;
        const bool isCut =
            std::ranges::any_of(s_Cuts, [&](const auto& cut) { return TouchesFlat(cut.second.bounds, Around(*tile)); });
        const bool wasShown = bool(live.tile);
        live.tile = tile;
        live.isUncut = isCut;
        m_HasUncut |= isCut;
        if (!isCut || !wasShown)
            Show(key, live, Surface(tile, &tile->surface)); // a hole stays closed to walkers until it is cut anew
    }
    CloseIslands();
}

// Swaps one tile of the Detour mesh; a null surface just removes it. Equal bytes leave the tile
// alone, because removing and adding it would make the polygon references that others hold
// invalid.
void NavWorld::Show(const Key& key, Live& live, Surface surface) {
    const bool isSame = live.shown && surface && *live.shown == *surface;
    live.shown = std::move(surface);
    if (isSame) return;
    // The old tile must go first, since the library refuses a second one at the same place and
    // layer.
    if (live.ref) m_Mesh->removeTile(std::exchange(live.ref, 0), nullptr, nullptr);
    if (live.shown && !live.shown->empty()) {
        const int size = int(live.shown->size());
        auto* data = static_cast<unsigned char*>(dtAlloc(size, DT_ALLOC_PERM)); // the library writes into its copy
        std::copy(live.shown->begin(), live.shown->end(), data);
        reinterpret_cast<dtMeshHeader*>(data)->layer = key[2];
        // On success the library owns the data and frees it with the tile; on failure it is still
        // ours to free.
        if (dtStatusFailed(m_Mesh->addTile(data, size, DT_TILE_FREE_DATA, 0, &live.ref))) {
            dtFree(data);
            Log::Error("The navigation mesh of {0} is full: tile {1}, {2} is left out",
                       Navigation::AgentType(m_AgentType).m_Name, key[0], key[1]);
        }
    }
    ++m_Changes;
    // The boxes hold tile indices for Nearest, which fills them again when it needs them.
    m_Boxes.clear();
    m_Shown.insert({key[0], key[1]});
}

bool NavWorld::IsOpen(dtPolyRef polygon) const {
    uint16_t flags = 0;
    return dtStatusSucceed(m_Mesh->getPolyFlags(polygon, &flags)) && flags;
}

/// Flags 0 close a polygon to every filter. A tile by itself cannot tell whether the ground at its border goes on, and
/// an obstacle may enclose a patch that is large enough elsewhere.
void NavWorld::CloseIslands() {
    if (m_Shown.empty()) return;
    std::set<std::pair<int, int>> around;
    // The tile and its eight neighbours: for tile 5, 2 this runs from 4, 1 to 6, 3. A changed tile
    // can join or part patches that lie next door.
    for (const auto& [x, z] : m_Shown)
        for (int i = 0; i < 9; ++i) around.insert({x + i % 3 - 1, z + i / 3 - 1});
    m_Shown.clear();

    std::vector<std::pair<const dtMeshTile*, dtPolyRef>> tiles;
    for (const auto& [x, z] : around) {
        std::array<const dtMeshTile*, 32> found;
        const int count = std::as_const(*m_Mesh).getTilesAt(x, z, found.data(), int(found.size()));
        for (int i = 0; i < count; ++i) tiles.push_back({found[i], m_Mesh->getPolyRefBase(found[i])});
    }
    // Every polygon is opened before any is judged. In a single loop, a later tile would open
    // again the part of an island that an earlier one had closed. The flag is the bit of the area,
    // so area 3 gives 8, which Filter matches.
    for (const auto& [tile, base] : tiles)
        for (int i = 0; i < tile->header->polyCount; ++i)
            m_Mesh->setPolyFlags(base | i, uint16_t(1 << tile->polys[i].getArea()));
    for (const auto& [tile, base] : tiles)
        for (int i = 0; i < tile->header->polyCount; ++i)
            if (tile->polys[i].flags && IsIsland(base | i))
                for (const dtPolyRef polygon : m_Island) m_Mesh->setPolyFlags(polygon, 0);
}

bool NavWorld::IsIsland(dtPolyRef first) {
    const float smallest = float(TileGrid::SmallestIsland) * m_Grid.CellSize() * m_Grid.CellSize();
    const float smallestPocket = 4 * smallest; // enclosed by an obstacle
    m_Island.assign(1, first);
    Bounds bounds;
    float size = 0;
    for (size_t i = 0; i < m_Island.size(); ++i) {
        const dtMeshTile* tile;
        const dtPoly* polygon;
        m_Mesh->getTileAndPolyByRefUnsafe(m_Island[i], &tile, &polygon);
        const Vector3 corner = From(&tile->verts[polygon->verts[0] * 3]);
        for (int v = 0; v < polygon->vertCount; ++v) {
            const Vector3 a = From(&tile->verts[polygon->verts[v] * 3]),
                          b = From(&tile->verts[polygon->verts[(v + 1) % polygon->vertCount] * 3]);
            // Triangles fan out from the first corner, and taking just y gives the area seen from
            // above. A square of 2 by 2 adds 0, 2, 2 and 0.
            size += std::abs(Cross(a - corner, b - corner).y) / 2;
            bounds.Add(a);
        }
        // Stopping here keeps the search short on large ground, where the list would otherwise
        // take in the whole mesh.
        if (size >= smallestPocket) return false;
        for (unsigned link = polygon->firstLink; link != DT_NULL_LINK; link = tile->links[link].next)
            if (const dtPolyRef next = tile->links[link].ref;
                next && std::ranges::find(m_Island, next) == m_Island.end())
                m_Island.push_back(next);
    }
    // Below the first limit a patch is closed anywhere; between the two, only if a cut touches its
    // surroundings.
    if (size < smallest) return true;
    bounds.Grow(m_Grid.Margin());
    return std::ranges::any_of(s_Cuts, [&](const auto& cut) { return bounds.Touches(cut.second.bounds); });
}

// The tile's square, endless in height and grown by the margin, so that cuts just outside it count
// as well. With tiles of 10 metres, tile 2 spans 20 to 30 before it grows.
Bounds NavWorld::Around(const NavTile& tile) const {
    const float size = m_Grid.TileSize();
    Bounds bounds{{tile.x * size, -1e30f, tile.z * size}, {(tile.x + 1) * size, 1e30f, (tile.z + 1) * size}};
    bounds.Grow(m_Grid.Margin());
    return bounds;
}

std::vector<NavCut> NavWorld::CutsAt(const NavTile& tile) const {
    const Bounds around = Around(tile);
    std::vector<NavCut> cuts;
    // The map yields the cuts in the order of their ids, so the same cuts give the same Input.
    for (const auto& [id, cut] : s_Cuts)
        if (TouchesFlat(cut.bounds, around)) cuts.push_back(cut);
    return cuts;
}

void NavWorld::MarkUncut(const Bounds& bounds) {
    for (auto& [key, live] : m_Live) live.isUncut |= TouchesFlat(Around(*live.tile), bounds);
    m_HasUncut = true;
}

// Sets or replaces the cut of an obstacle, or removes it if null. The old place is marked as well
// as the new one, so that the hole left behind closes, and this must happen before the entry is
// overwritten or erased.
void NavWorld::SetCut(int id, const NavCut* cut) {
    const auto old = s_Cuts.find(id);
    for (const auto& world : All()) {
        if (!world) continue;
        if (old != s_Cuts.end()) world->MarkUncut(old->second.bounds);
        if (cut) world->MarkUncut(cut->bounds);
    }
    if (cut)
        s_Cuts.insert_or_assign(id, *cut);
    else if (old != s_Cuts.end())
        s_Cuts.erase(old);
}

// The key for kept results: the tile's address and the bytes of its cuts. An address is enough
// because each kept entry holds its tile, so no other tile can get the same address.
std::string NavWorld::Cutting::Input() const {
    std::string bits;
    const auto add = [&](const auto& value) { bits.append(reinterpret_cast<const char*>(&value), sizeof value); };
    add(tile.get());
    // Added field by field, as the padding between fields may hold any bytes and would make equal
    // cuts differ.
    for (const NavCut& cut : cuts) add(cut.isRound), add(cut.fromWorld), add(cut.size), add(cut.bounds);
    return bits;
}

void NavWorld::CutTiles(bool waits) {
    // Where the meshes are kept, so are their first carved tiles: a scene's obstacles are the same in each of its runs.
    constexpr size_t MostKept = 2000;
    static std::unordered_map<std::string, std::pair<std::shared_ptr<const NavTile>, Surface>> s_Kept;
    // Each round first shows what the last job finished, then starts a job for the marked tiles.
    // When waiting, the next round completes that job and returns once nothing is marked.
    do {
        if (m_Cutting) {
            if (waits) m_CuttingJob.Complete();
            // One job runs at a time; tiles marked in the meantime stay marked until it is done.
            if (!m_CuttingJob.IsDone()) return;
            const auto done = std::exchange(m_Cutting, nullptr);
            for (Cutting& cutting : *done) {
                if (KeepsImmutableAssets() && s_Kept.size() < MostKept)
                    s_Kept.try_emplace(cutting.Input(), cutting.tile, cutting.result);
                const auto live = m_Live.find(cutting.key);
                // The tile may have been dropped or replaced while the job ran, and then its
                // result no longer fits.
                if (cutting.result && live != m_Live.end() && live->second.tile == cutting.tile)
                    Show(cutting.key, live->second, std::move(cutting.result));
            }
        }
        if (!std::exchange(m_HasUncut, false)) return;
        auto work = std::make_shared<std::vector<Cutting>>();
        for (auto& [key, live] : m_Live) {
            if (!std::exchange(live.isUncut, false)) continue;
            Cutting cutting{key, live.tile, CutsAt(*live.tile)};
            if (cutting.cuts.empty()) {
                // The last cut has left this tile, so its own surface is shown at once without a
                // job.
                Show(key, live, Surface(live.tile, &live.tile->surface));
                continue;
            }
            if (KeepsImmutableAssets())
                if (const auto kept = s_Kept.find(cutting.Input()); kept != s_Kept.end())
                    cutting.result = kept->second.second;
            work->push_back(std::move(cutting));
        }
        if (work->empty()) return;
        m_Cutting = work;
        // The job holds a copy of the grid and a share of the work, and each index writes to its
        // own entry. The world can therefore change its tiles meanwhile.
        m_CuttingJob = Jobs::RunParallel(work->size(), 1, [grid = m_Grid, work](int index) {
            Cutting& cutting = (*work)[index];
            if (!cutting.result)
                cutting.result = std::make_shared<std::vector<uint8_t>>(grid.Surface(*cutting.tile, cutting.cuts));
        });
    } while (waits);
}

// Runs the pending jobs, of which each returns true when it is over, and then brings the worlds up
// to date.
void NavWorld::Update(bool waits) {
    auto& jobs = Work();
    for (size_t i = 0; i < jobs.size();) {
        bool isOver = true;
        Profiled(nullptr, "building a navigation mesh", [&] { isOver = jobs[i](); });
        if (isOver)
            jobs.erase(jobs.begin() + i);
        else
            ++i;
    }
    for (const NavUse& use : MeshesInUse()) Of(use.mesh->AgentType());
    // Worlds whose meshes are all gone are visited as well, since Of lets them drop their tiles.
    for (size_t i = 0; i < All().size(); ++i) {
        if (!All()[i]) continue;
        NavWorld& world = Of(int(i));
        world.CutTiles(waits);
        // This must follow the cutting, as tiles that were just shown have not been checked for
        // islands yet.
        world.CloseIslands();
    }
}

// Translates a filter for Detour and keeps the last result. The returned reference is to that one
// shared object, so a call with another filter overwrites it.
const dtQueryFilter& NavWorld::Filter(const NavFilter& filter) {
    static std::optional<NavFilter> last;
    static dtQueryFilter made;
    static int seen = -1;
    if (last && seen == s_MeshChanges && std::memcmp(&*last, &filter, sizeof(filter)) == 0) return made;
    last = filter;
    seen = s_MeshChanges;
    made = {};
    uint32_t areas = filter.areas & 0xFFFF;
    const auto& known = Navigation::Areas();
    for (int area = 0; area < NavFilter::MaxAreas; ++area) {
        // A negative cost in the filter means the area's own, and an infinite one closes the area.
        // An area that costs 2 stays at 2 with -1 and becomes 5 with 5.
        const float own = area < known.Count() ? known[area].m_Cost : 1,
                    cost = filter.Cost(area) >= 0 ? filter.Cost(area) : own;
        if (std::isinf(cost))
            areas &= ~(1u << area);
        else
            made.setAreaCost(area, cost);
    }
    made.setIncludeFlags(uint16_t(areas));
    return made;
}

// Looks within 8 metres first and farther only if needed. The search area is a box, so a hit 10
// metres off in its corner may not be the nearest; with a radius of 50 the second search then
// decides.
NavWorld::Place NavWorld::Nearest(Vector3 position, float radius, const dtQueryFilter& filter) const {
    // Written so that a radius that is not a number is refused too.
    if (!position.IsFinite() || !(radius >= 0)) return {};
    NearestPolygon nearest(*m_Query, position, radius);
    const float close = std::min(radius, 8.0f);
    const float reach[]{close, close, close};
    m_Query->queryPolygons(&position.x, reach, &filter, &nearest);
    if (nearest.best.polygon && nearest.best.distance <= close) return nearest.best;

    if (radius > close) { // the nearest tiles first, until none can hold anything nearer
        auto& boxes = const_cast<NavWorld*>(this)->m_Boxes;
        if (boxes.empty())
            for (int i = 0; i < m_Mesh->getMaxTiles(); ++i)
                if (const dtMeshHeader* header = std::as_const(*m_Mesh).getTile(i)->header)
                    boxes.push_back({{From(header->bmin), From(header->bmax)}, i});
        static std::vector<std::pair<float, int>> tiles;
        tiles.clear();
        for (const TileBox& box : boxes)
            if (const float distance = Distance(box.bounds.ClosestPoint(position), position);
                distance <= nearest.best.distance)
                tiles.push_back({distance, box.index});
        std::ranges::sort(tiles);
        for (const auto& [distance, index] : tiles) {
            // The tiles are sorted by distance, so from here on none can hold anything nearer.
            if (distance > nearest.best.distance) break;
            const dtMeshTile* tile = std::as_const(*m_Mesh).getTile(index);
            const dtPolyRef base = m_Mesh->getPolyRefBase(tile);
            for (int i = 0; i < tile->header->polyCount; ++i)
                if (tile->polys[i].flags & filter.getIncludeFlags()) nearest.Try(base | i);
        }
    }
    return nearest.best.polygon ? nearest.best : Place();
}

int NavWorld::AreaOf(dtPolyRef polygon) const {
    uint8_t area = 0;
    return dtStatusSucceed(m_Mesh->getPolyArea(polygon, &area)) ? area : -1;
}

// Fills the path and returns false if there is none. If the goal cannot be reached, Detour leads
// to the polygon nearest to it. The static buffers here and in Straighten allow one search at a
// time.
bool NavWorld::FindPath(const Place& from, const Place& to, const dtQueryFilter& filter, NavPath& path) const {
    path.Clear();
    path.m_AgentType = m_AgentType;
    if (!from.polygon || !to.polygon) return false;
    static std::array<dtPolyRef, MaxPath> polygons;
    int count = 0;
    if (dtStatusFailed(m_Query->findPath(from.polygon, to.polygon, &from.position.x, &to.position.x, &filter,
                                         polygons.data(), &count, MaxPath)) ||
        count == 0)
        return false;
    Straighten(from.position, to.position, {polygons.data(), size_t(count)}, to.polygon, path);
    return true;
}

// Turns a corridor, which must not be empty, into corners. If it does not end at the last polygon,
// the path is partial and its end is moved onto the polygon that was reached.
void NavWorld::Straighten(Vector3 from, Vector3 to, std::span<const dtPolyRef> polygons, dtPolyRef last,
                          NavPath& path) const {
    path.m_AgentType = m_AgentType;
    path.m_Polygons.assign(polygons.begin(), polygons.end());
    path.m_Status = polygons.back() == last ? NavStatus::Complete : NavStatus::Partial;
    if (path.m_Status == NavStatus::Partial) m_Query->closestPointOnPoly(polygons.back(), &to.x, &to.x, nullptr);
    static std::array<Vector3, MaxPath> corners;
    int count = 0;
    m_Query->findStraightPath(&from.x, &to.x, polygons.data(), int(polygons.size()), &corners[0].x, nullptr, nullptr,
                              &count, MaxPath);
    path.m_Corners.Resize(count);
    std::copy_n(corners.begin(), count, path.m_Corners.Span().begin());
}

}
