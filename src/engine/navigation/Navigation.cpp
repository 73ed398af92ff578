/*
 * Answers navigation queries through static functions over two pieces of shared state: the table
 * of agent types and areas, and the list of meshes in use. Changing either calls
 * NavWorld::MeshChanged, so the tiles are synchronized before the next query. A query picks the
 * world of the filter's agent type, turns the filter into Detour's form, snaps its points to
 * polygons and converts the outcome back. A point that finds no polygon is reported through the
 * result, not as an error.
 */
#include "engine/navigation/Navigation.h"
#include "engine/assets/Assets.h"
#include "engine/loop/Loop.h"
#include "engine/navigation/NavCrowd.h"
#include "engine/navigation/NavMesh.h"
#include "engine/navigation/NavWorld.h"

namespace engine {

namespace {

NavSettings& Settings() {
    // Allocated once and not destroyed, so references to the table stay usable while other statics
    // are torn down at exit.
    static auto& settings = *new NavSettings;
    return settings;
}

// Incremented before use: the first mesh gets 1, and a default handle, which holds 0, matches
// none.
int s_LastId = 0;

constexpr const char* SettingsAddress = "Assets/Settings/Navigation.asset";

const AtStartUp s_Load("navigation settings", 0, [] {
    // Without the asset the defaults of NavSettings stay in force: one agent type and one area.
    if (const Held<NavSettings> settings =
            Assets::Exists(SettingsAddress) ? Assets::Load<NavSettings>(SettingsAddress) : Held<NavSettings>())
        Navigation::Configure(*settings);
});

}

float NavPath::Length() const {
    float length = 0;
    for (int i = 1; i < m_Corners.Count(); ++i) length += Distance(m_Corners[i - 1], m_Corners[i]);
    return length;
}

void NavPath::Clear() {
    m_Status = NavStatus::Invalid;
    m_Corners.Clear();
    m_Polygons.clear();
}

void Navigation::Configure(const NavSettings& settings) {
    // Checked before anything is assigned, so a rejected table leaves the current one in place.
    // Areas are capped because TileGrid::Surface gives each its own bit in the 16-bit polygon
    // flags.
    if (settings.m_AgentTypes.IsEmpty() || settings.m_Areas.IsEmpty() || settings.m_Areas.Count() > NavFilter::MaxAreas)
        Raise("navigation needs at least one agent type and 1 to 16 areas");
    Settings().m_AgentTypes = settings.m_AgentTypes;
    Settings().m_Areas = settings.m_Areas;
    NavWorld::MeshChanged();
}

const NavAgentType& Navigation::AgentType(int index) { return Settings().m_AgentTypes[size_t(index)]; }
const List<NavArea>& Navigation::Areas() { return Settings().m_Areas; }

int Navigation::FindAgentType(std::string_view name) {
    const auto& types = Settings().m_AgentTypes;
    for (int i = 0; i < types.Count(); ++i)
        if (types[i].m_Name == name) return i;
    return 0;
}

int Navigation::FindArea(std::string_view name) {
    const auto& areas = Settings().m_Areas;
    for (int i = 0; i < areas.Count(); ++i)
        if (areas[i].m_Name == name) return i;
    return -1;
}

NavHandle Navigation::Add(const Held<NavMesh>& mesh) {
    AgentType(mesh->AgentType());
    int layer = 0;
    // Takes the lowest layer that no mesh of this agent type holds: with 0 and 2 taken, the new
    // mesh gets 1. A replacement added after its predecessor was removed gets the same layer back,
    // unless a lower one was free.
    while (std::ranges::any_of(MeshesInUse(), [&](const NavUse& use) {
        return use.layer == layer && use.mesh->AgentType() == mesh->AgentType();
    }))
        ++layer;
    NavHandle handle;
    handle.m_Id = ++s_LastId;
    MeshesInUse().push_back({handle.m_Id, mesh, layer});
    NavWorld::MeshChanged();
    return handle;
}

void Navigation::Remove(NavHandle handle) {
    // An unknown or already removed handle erases nothing, so it causes no synchronization.
    if (std::erase_if(MeshesInUse(), [&](const NavUse& use) { return use.id == handle.m_Id; })) NavWorld::MeshChanged();
}

bool Navigation::IsInUse(NavHandle handle) {
    return std::ranges::any_of(MeshesInUse(), [&](const NavUse& use) { return use.id == handle.m_Id; });
}

NavPoint Navigation::Nearest(Vector3 position, float radius, const NavFilter& filter) {
    const NavWorld& world = NavWorld::Of(filter.agentType);
    const NavWorld::Place place = world.Nearest(position, radius, NavWorld::Filter(filter));
    return place.polygon ? NavPoint{place.position, place.distance, world.AreaOf(place.polygon)} : NavPoint();
}

bool Navigation::FindPath(Vector3 from, Vector3 to, const NavFilter& filter, NavPath& path) {
    const NavWorld& world = NavWorld::Of(filter.agentType);
    // One reference serves both ends and the search, because another call of NavWorld::Filter may
    // invalidate it.
    const dtQueryFilter& made = NavWorld::Filter(filter);
    return world.FindPath(world.Ground(from, made), world.Ground(to, made), made, path);
}

NavHit Navigation::Ray(Vector3 from, Vector3 to, const NavFilter& filter) {
    const NavWorld& world = NavWorld::Of(filter.agentType);
    const dtQueryFilter& made = NavWorld::Filter(filter);
    const NavWorld::Place start = world.Ground(from, made);
    // The distance keeps its default, infinity, which tells a start off the mesh from a real hit.
    if (!start.polygon || !to.IsFinite()) return {true, from};
    float fraction = 0;
    Vector3 normal;
    std::array<dtPolyRef, 256> crossed;
    int count = 0;
    if (dtStatusFailed(world.Query().raycast(start.polygon, &start.position.x, &to.x, &made, &fraction, &normal.x,
                                             crossed.data(), &count, int(crossed.size()))))
        return {true, from};
    // Detour sets the fraction to a huge value when the ray reaches its end unhindered. A fraction
    // of 0.25 means an edge was hit a quarter of the way along.
    const bool isHit = fraction <= 1;
    Vector3 end = isHit ? start.position + (to - start.position) * fraction : to;
    // The ray ignores heights, so the end takes its height from the last polygon crossed.
    if (count > 0) world.Query().getPolyHeight(crossed[count - 1], &end.x, &end.y);
    return {isHit, end, normal, Distance(start.position, end)};
}

NavHit Navigation::Edge(Vector3 position, const NavFilter& filter) {
    const NavWorld& world = NavWorld::Of(filter.agentType);
    const dtQueryFilter& made = NavWorld::Filter(filter);
    const NavWorld::Place start = world.Ground(position, made);
    NavHit hit;
    // Off the mesh this is no hit, unlike in Ray.
    if (!start.polygon) return hit;
    constexpr float Furthest = 1000;
    if (dtStatusFailed(world.Query().findDistanceToWall(start.polygon, &start.position.x, Furthest, &made,
                                                        &hit.distance, &hit.position.x, &hit.normal.x)))
        return {};
    // Detour returns the search radius itself when it finds no wall within it.
    hit.isHit = hit.distance < Furthest;
    return hit;
}

void Navigation::FinishCarving() { NavWorld::Update(true); }

}

ENGINE_DESCRIBE(engine::NavAgentType) {
    using engine::NavAgentType;
    ENGINE_FIELD(m_Name);
    ENGINE_FIELD(m_Radius);
    ENGINE_FIELD(m_Height);
    ENGINE_FIELD(m_Step);
    ENGINE_FIELD(m_Slope);
    ENGINE_FIELD(m_CellSize);
}

ENGINE_DESCRIBE(engine::NavArea) {
    ENGINE_FIELD(m_Name);
    ENGINE_FIELD(m_Cost);
}

ENGINE_DESCRIBE(engine::NavSettings) {
    ENGINE_FIELD(m_AgentTypes);
    ENGINE_FIELD(m_Areas);
}
