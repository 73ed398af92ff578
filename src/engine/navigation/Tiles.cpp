/*
 * Turns triangles into Detour tile data in two stages, so that obstacles can be carved later
 * without the geometry. Plots assigns triangles to tiles and hashes what each tile is made from;
 * Build shares old tiles whose place and hash still match and makes the others in parallel jobs.
 * For a new tile, Measure voxelizes the ground and Pack writes it to bytes, which are kept
 * compressed. Surface unpacks them, removes the cuts and builds the polygons. Measure and Surface
 * must lay out the same grid, since the packed columns carry no coordinates.
 */
#include "engine/navigation/Tiles.h"
#include "engine/core/Compression.h"
#include "engine/core/Jobs.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavGeometry.h"
#include "engine/navigation/Navigation.h"
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/Recast.h>

namespace engine {

namespace {

// Lets a unique_ptr release Recast and Detour objects with their own free functions, also on the
// many early returns below.
template <class T, void (*Free)(T*)>
struct Freed {
    void operator()(T* made) const { Free(made); }
};
template <class T, void (*Free)(T*)>
using Made = std::unique_ptr<T, Freed<T, Free>>;

/// Before the columns of measured ground.
struct GroundHeader {
    float bottom; ///< height 0 of the spans
    // The plot's box, kept with the ground so that Clip can apply it when the geometry is no
    // longer at hand.
    float boxMin[3], boxMax[3];
};

constexpr uint8_t SameAsBefore = 255; ///< instead of a number of spans: the last column again, n times

// Xors in one byte at a time and multiplies, so order matters. Passing the previous result as the
// start chains several pieces of data into one hash.
uint64_t Hash(uint64_t hash, const void* data, size_t size) {
    for (const auto* byte = static_cast<const uint8_t*>(data); size--; ++byte) hash = (hash ^ *byte) * 0x100000001B3ull;
    return hash;
}

// After the header, each column is a span count followed by five bytes a span: bottom and top, low
// byte first, then the area. Runs of equal columns become pairs: 300 repeats of an empty column
// are written as 0, then 255 255, then 255 45.
std::vector<uint8_t> Pack(const rcHeightfield& field, const GroundHeader& header) {
    std::vector<uint8_t> bytes(sizeof(header));
    std::memcpy(bytes.data(), &header, sizeof(header));
    std::vector<uint8_t> last, column;
    int repeats = 0;
    const auto flush = [&] {
        for (; repeats > 0; repeats -= std::min(repeats, 255))
            bytes.insert(bytes.end(), {SameAsBefore, uint8_t(std::min(repeats, 255))});
    };
    for (int i = 0; i < field.width * field.height; ++i) {
        column.assign(1, 0);
        // The first byte counts along as spans are appended. It stops at 254 because 255 marks a
        // repeat; spans above that are dropped.
        for (const rcSpan* span = field.spans[i]; span && column[0] < SameAsBefore - 1; span = span->next, ++column[0])
            column.insert(column.end(), {uint8_t(span->smin), uint8_t(span->smin >> 8), uint8_t(span->smax),
                                         uint8_t(span->smax >> 8), uint8_t(span->area)});
        if (i > 0 && column == last) {
            ++repeats;
            continue;
        }
        // Pending repeats refer to the previous column, so they must be written before the new
        // one.
        flush();
        bytes.insert(bytes.end(), column.begin(), column.end());
        last.swap(column);
    }
    // The field may end in the middle of a run.
    flush();
    return bytes;
}

void Unpack(std::span<const uint8_t> bytes, rcContext& context, rcHeightfield& field) {
    // The reading position, and the start of the last column that was written out, which repeats
    // read again.
    size_t at = sizeof(GroundHeader), last = at;
    const auto read = [&](size_t i) {
        if (i >= bytes.size()) Raise("damaged navigation tile");
        return bytes[i];
    };
    for (int i = 0, count = field.width * field.height; i < count;) {
        int repeats = 1;
        size_t column = at;
        if (read(at) == SameAsBefore) {
            repeats = read(at + 1);
            column = last;
            at += 2;
        } else {
            last = at;
            at += 1 + 5 * size_t(read(at));
        }
        // A run that would go past the last column is cut off there.
        for (; repeats > 0 && i < count; --repeats, ++i)
            for (int span = 0; span < read(column); ++span) {
                const size_t s = column + 1 + 5 * span;
                // Checks the last of the span's five bytes, so the direct accesses below stay
                // within the data.
                read(s + 4);
                rcAddSpan(&context, field, i % field.width, i / field.width, bytes[s] | bytes[s + 1] << 8,
                          bytes[s + 2] | bytes[s + 3] << 8, bytes[s + 4], 0);
            }
    }
}

/// The heights between which the upright line through x, z lies inside the cut; false when it misses.
bool Inside(const NavCut& cut, float x, float z, float& low, float& high) {
    const Vector3 half = cut.size * 0.5f;
    // A round cut is treated as an upright cylinder: its radius is half the size along x, its
    // heights are those of its bounds.
    if (cut.isRound) {
        const Vector3 middle = cut.bounds.Center();
        const float dx = x - middle.x, dz = z - middle.z;
        low = cut.bounds.min.y;
        high = cut.bounds.max.y;
        return dx * dx + dz * dz <= half.x * half.x;
    }
    // The upright line in the cut's own space: origin is its point at world height 0 and up the
    // change per metre. The values computed below are therefore world heights. For an unrotated
    // box 2 m high around height 5, origin.y is -5 and the line is inside from 4 to 6.
    const Vector3 origin = cut.fromWorld.Point({x, 0, z}), up = cut.fromWorld.Direction(Vector3::Up);
    low = -1e30f, high = 1e30f;
    for (int axis = 0; axis < 3; ++axis) {
        // The line runs parallel to this pair of faces: it either misses the box altogether or is
        // not limited by them. This also avoids dividing by almost zero.
        if (std::abs(up[axis]) < 1e-6f) {
            if (std::abs(origin[axis]) > half[axis]) return false;
            continue;
        }
        const float a = (-half[axis] - origin[axis]) / up[axis], b = (half[axis] - origin[axis]) / up[axis];
        low = std::max(low, std::min(a, b));
        high = std::min(high, std::max(a, b));
    }
    // Each axis narrows the range; when nothing is left, the line passes by the box.
    return low <= high;
}

// Makes floors unwalkable where the cut takes up room an agent would need. It does not widen the
// cut by the agent's radius; the erosion that follows in Surface does that.
void Cut(rcCompactHeightfield& field, const NavCut& cut, float agentHeight) {
    const auto cell = [&](float at, float origin, int count) {
        return std::clamp(int((at - origin) / field.cs), 0, count);
    };
    // One cell is added because the ends are exclusive. With cells of 0.2 m, a cut that reaches
    // 1.05 m into the field ends at 6, so cell 5 is still visited.
    const int x1 = cell(cut.bounds.max.x + field.cs, field.bmin[0], field.width),
              z1 = cell(cut.bounds.max.z + field.cs, field.bmin[2], field.height);
    for (int z = cell(cut.bounds.min.z, field.bmin[2], field.height); z < z1; ++z)
        for (int x = cell(cut.bounds.min.x, field.bmin[0], field.width); x < x1; ++x) {
            float low, high;
            if (!Inside(cut, field.bmin[0] + (x + 0.5f) * field.cs, field.bmin[2] + (z + 0.5f) * field.cs, low, high))
                continue;
            const rcCompactCell& column = field.cells[x + z * field.width];
            for (unsigned i = column.index; i < column.index + column.count; ++i) {
                const float floor = field.bmin[1] + field.spans[i].y * field.ch;
                // The cut must overlap the space from the floor to the agent's height. For an
                // agent of 1.8 m, a cut starting 1.5 m above the floor blocks it and one starting
                // at 2 m does not; nor does one that ends exactly at the floor.
                if (low < floor + agentHeight && high > floor) field.areas[i] = RC_NULL_AREA;
            }
        }
}

/// The mesh ends at the requested box.
void Clip(rcCompactHeightfield& field, const GroundHeader& header) {
    for (int z = 0; z < field.height; ++z)
        for (int x = 0; x < field.width; ++x) {
            const float cx = field.bmin[0] + (x + 0.5f) * field.cs, cz = field.bmin[2] + (z + 0.5f) * field.cs;
            const bool isOutside =
                cx < header.boxMin[0] || cx > header.boxMax[0] || cz < header.boxMin[2] || cz > header.boxMax[2];
            const rcCompactCell& column = field.cells[x + z * field.width];
            for (unsigned i = column.index; i < column.index + column.count; ++i) {
                const float floor = field.bmin[1] + field.spans[i].y * field.ch;
                // Floors are rounded to whole cell heights, so one cell of tolerance keeps ground
                // that lies right at the box's bottom or top.
                if (isOutside || floor < header.boxMin[1] - field.ch || floor > header.boxMax[1] + field.ch)
                    field.areas[i] = RC_NULL_AREA;
            }
        }
}

}

// Identifies a set of cuts, so that Surface can recognize a carving it already has. Hashes are
// summed, which makes the order of the cuts irrelevant; no cuts give 0.
uint64_t Fingerprint(std::span<const NavCut> cuts) {
    uint64_t sum = 0;
    for (const NavCut& cut : cuts) {
        uint64_t hash = Hash(0xCBF29CE484222325ull, &cut.isRound, 1);
        const auto add = [&](const auto& floats) {
            for (const float value : std::bit_cast<std::array<float, sizeof(floats) / sizeof(float)>>(floats)) {
                // Rounding to thousandths hides tiny differences: 1.2341 and 1.2344 both count as
                // 1234.
                const int64_t thousandths = std::llround(value * 1000);
                hash = Hash(hash, &thousandths, sizeof(thousandths));
            }
        };
        add(cut.fromWorld), add(cut.size), add(cut.bounds);
        sum += hash;
    }
    return sum;
}

// Converts the agent's dimensions into whole cells. With a radius and step of 0.4 m and a height
// of 1.8 m, cells are 0.2 m wide and 0.05 m high, the agent is 36 high, steps 8 and has radius 2,
// and the border is 5. Taking off 0.01 before rounding up keeps float noise from adding a cell.
// The counts are computed from m_CellSize and m_CellHeight, so those must be declared before them.
TileGrid::TileGrid(const NavAgentType& type)
    : m_CellSize(std::max(0.02f, type.m_CellSize > 0 ? type.m_CellSize : type.m_Radius / 2)),
      m_CellHeight(Clamp(type.m_Step / 8, 0.02f, 0.25f)),
      m_AgentHeight(type.m_Height),
      m_AgentRadius(type.m_Radius),
      m_AgentStep(type.m_Step),
      m_Slope(type.m_Slope),
      m_Height(std::max(3, int(std::ceil(type.m_Height / m_CellHeight - 0.01f)))),
      m_Step(RoundToInt(type.m_Step / m_CellHeight)),
      m_Radius(int(std::ceil(type.m_Radius / m_CellSize - 0.01f))),
      m_Border(m_Radius + 3) {}

// Finds the tiles where geometry and box overlap and lists for each the triangles that can affect
// it. Tiles that no triangle reaches get no plot.
std::vector<NavPlot> TileGrid::Plots(const NavGeometry& geometry, const Bounds& box) const {
    const Bounds whole = geometry.Box();
    const int x0 = Index(std::max(whole.min.x, box.min.x)), x1 = Index(std::min(whole.max.x, box.max.x));
    const int z0 = Index(std::max(whole.min.z, box.min.z)), z1 = Index(std::min(whole.max.z, box.max.z));
    if (x1 < x0 || z1 < z0) return {};
    // Counts the whole rectangle, including tiles that would stay empty. The 1.0 makes the product
    // a double, so it cannot overflow an int.
    if ((x1 - x0 + 1.0) * (z1 - z0 + 1.0) > 1 << TileBits)
        Raise("this navigation mesh would get too many tiles: make its box smaller or its cells larger");

    std::map<std::pair<int, int>, std::vector<int>> grounds; // triangles of each tile
    for (int triangle = 0; triangle < int(geometry.areas.size()); ++triangle) {
        Bounds around;
        for (int i = 0; i < 3; ++i) around.Add(geometry.points[geometry.corners[triangle * 3 + i]]);
        if (geometry.solids[triangle] >= 0)
            around.min.y = std::min(around.min.y, box.min.y),
            around.max.y = std::max(around.max.y, box.max.y); // tops close what is inside
        if (!around.Touches(box)) continue;
        // Tiles are measured with a border around them, so a triangle near an edge also goes to
        // the neighbour whose border it reaches.
        around.Grow(Margin());
        for (int z = std::max(z0, Index(around.min.z)); z <= std::min(z1, Index(around.max.z)); ++z)
            for (int x = std::max(x0, Index(around.min.x)); x <= std::min(x1, Index(around.max.x)); ++x)
                grounds[{z, x}].push_back(triangle);
    }
    std::vector<NavPlot> plots;
    // The map is sorted by z, then x, so the plots come in a fixed order. Each list keeps its
    // triangles in ascending order.
    for (auto& [place, triangles] : grounds) plots.push_back({place.second, place.first, std::move(triangles)});
    Jobs::RunParallel(plots.size(), 1, [&](int index) {
        NavPlot& plot = plots[index];
        const Vector3 low{plot.x * TileSize() - Margin(), 0, plot.z * TileSize() - Margin()};
        const Vector3 high = low + Vector3{1, 0, 1} * (TileSize() + 2 * Margin());
        // Of the box only what lies within this tile counts, so a box that grows leaves tiles in its middle alone.
        plot.box = {{std::max(low.x, box.min.x), box.min.y, std::max(low.z, box.min.z)},
                    {std::min(high.x, box.max.x), box.max.y, std::min(high.z, box.max.z)}};
        // Starting from the grid's own bytes gives tiles new hashes when the cell size or the
        // agent's dimensions change.
        uint64_t hash = Hash(0xCBF29CE484222325ull, this, sizeof(*this));
        hash = Hash(hash, &plot.box, sizeof(plot.box));
        for (int triangle : plot.triangles) {
            for (int i = 0; i < 3; ++i)
                hash = Hash(hash, &geometry.points[geometry.corners[triangle * 3 + i]], sizeof(Vector3));
            hash = Hash(hash, &geometry.areas[triangle], 1);
        }
        plot.source = hash;
    }).Complete();
    return plots;
}

std::vector<std::shared_ptr<const NavTile>> TileGrid::Build(const NavGeometry& geometry, const Bounds& box,
                                                            std::span<const std::shared_ptr<const NavTile>> old) const {
    const std::vector<NavPlot> plots = Plots(geometry, box);
    std::vector<std::shared_ptr<const NavTile>> tiles(plots.size());
    // Each job writes only its own element, so no lock is needed. The jobs refer to locals, hence
    // the wait before returning.
    Jobs::RunParallel(plots.size(), 1, [&](int index) {
        const NavPlot& plot = plots[index];
        // The place is compared as well as the hash. A match is shared, not copied, and skips both
        // measuring and meshing.
        const auto same = std::ranges::find_if(old, [&](const auto& other) {
            return other->x == plot.x && other->z == plot.z && other->source == plot.source;
        });
        if (same != old.end()) {
            tiles[index] = *same;
            return;
        }
        auto tile = std::make_shared<NavTile>(NavTile{plot.x, plot.z, plot.source, {}, {}});
        const std::vector<uint8_t> ground = Measure(plot, geometry);
        tile->ground = Compress({reinterpret_cast<const char*>(ground.data()), ground.size()});
        // The surface without obstacles. A tile where it comes out empty stays in the list, so the
        // next Build can match it instead of measuring again.
        tile->surface = Surface(*tile, {});
        tiles[index] = std::move(tile);
    }).Complete();
    std::erase(tiles, nullptr);
    return tiles;
}

std::vector<uint8_t> TileGrid::Measure(const NavPlot& plot, const NavGeometry& geometry) const {
    const auto& [x, z, triangles, box, source] = plot;
    Bounds around;
    for (int triangle : triangles)
        for (int i = 0; i < 3; ++i) around.Add(geometry.points[geometry.corners[triangle * 3 + i]]);
    // The bottom is a multiple of the cell height, so heights in neighbouring tiles fall on the
    // same steps. The spare cell leaves room for the sinking below: with cells of 0.05 m, ground
    // at 1.23 m gives 24 - 1 = 23 steps, or 1.15 m.
    GroundHeader header{(std::floor(std::max(around.min.y, box.min.y - m_AgentHeight) / m_CellHeight) - 1) *
                            m_CellHeight,
                        {box.min.x, box.min.y, box.min.z},
                        {box.max.x, box.max.y, box.max.z}};

    rcContext context(false);
    Made<rcHeightfield, rcFreeHeightField> field(rcAllocHeightfield());
    const int cells = Cells + 2 * m_Border;
    const float min[]{x * TileSize() - Margin(), header.bottom, z * TileSize() - Margin()};
    // Geometry up to two agent heights above the box is still measured, as it can take headroom
    // from floors just below the box's top.
    const float max[]{min[0] + cells * m_CellSize,
                      std::max(header.bottom + 1, std::min(around.max.y, box.max.y) + 2 * m_AgentHeight),
                      min[2] + cells * m_CellSize};
    if (!rcCreateHeightfield(&context, *field, cells, cells, min, max, m_CellSize, m_CellHeight))
        Raise("out of memory while measuring ground");

    const float steepest = std::cos(m_Slope * ToRadians);
    const auto rasterize = [&](int triangle, rcHeightfield& into) {
        const int* corners = &geometry.corners[triangle * 3];
        const Vector3 sunk{0, 0.4f * m_CellHeight, 0}; // heights are rounded up: this way feet neither float nor sink
        const Vector3 a = geometry.points[corners[0]] - sunk, b = geometry.points[corners[1]] - sunk,
                      c = geometry.points[corners[2]] - sunk;
        const int area = geometry.areas[triangle];
        // Areas are stored one higher because 0 is Recast's null area; Surface subtracts it again.
        // Triangles that are too steep, face down or have no valid area are still rasterized, as
        // obstacles. At a slope of 45 degrees the normal's y must exceed about 0.71.
        const bool isWalkable = area >= 0 && area < NavFilter::MaxAreas && Cross(b - a, c - a).Unit().y > steepest;
        rcRasterizeTriangle(&context, &a.x, &b.x, &c.x, isWalkable ? area + 1 : RC_NULL_AREA, into, m_Step);
    };
    for (size_t i = 0; i < triangles.size();) {
        const int solid = geometry.solids[triangles[i]];
        if (solid < 0) {
            rasterize(triangles[i++], *field);
            continue;
        }
        size_t end = i;
        Bounds body;
        // Collects a run of neighbouring triangles with the same solid number. The run is filled
        // as one body, so a solid whose triangles were scattered through the list would be filled
        // in pieces.
        for (; end < triangles.size() && geometry.solids[triangles[end]] == solid; ++end)
            for (int corner = 0; corner < 3; ++corner)
                body.Add(geometry.points[geometry.corners[triangles[end] * 3 + corner]]);
        // Rasterizes the surface separately, then fills each column from bottom to top.
        const auto cell = [&](float at, float origin) {
            return std::clamp(int(std::floor((at - origin) / m_CellSize)), 0, cells - 1);
        };
        const int x0 = cell(body.min.x, min[0]), z0 = cell(body.min.z, min[2]),
                  width = cell(body.max.x, min[0]) - x0 + 1, depth = cell(body.max.z, min[2]) - z0 + 1;
        // Up to its own top, also above the box: without that a tall house would be hollow, with a floor inside.
        const float ceiling = std::max(max[1], body.max.y + m_CellHeight);
        // The small field starts on a cell boundary and at the same bottom as the tile's, so its
        // columns and heights carry over with just the offsets x0 and z0.
        const float low[]{min[0] + x0 * m_CellSize, min[1], min[2] + z0 * m_CellSize},
            high[]{low[0] + width * m_CellSize, ceiling, low[2] + depth * m_CellSize};
        Made<rcHeightfield, rcFreeHeightField> skin(rcAllocHeightfield());
        if (!rcCreateHeightfield(&context, *skin, width, depth, low, high, m_CellSize, m_CellHeight))
            Raise("out of memory while measuring ground");
        for (; i < end; ++i) rasterize(triangles[i], *skin);
        for (int column = 0; column < width * depth; ++column) {
            const rcSpan* top = skin->spans[column];
            if (!top) continue;
            const unsigned bottom = top->smin;
            while (top->next) top = top->next;
            // One span from the lowest surface to the highest, with the area of the highest. Gaps
            // between are closed too, such as the opening under an arch.
            rcAddSpan(&context, *field, x0 + column % width, z0 + column / width, uint16_t(bottom), uint16_t(top->smax),
                      uint8_t(top->area), m_Step);
        }
    }
    // The first filter can make spans walkable, such as kerbs an agent steps onto; the other two
    // only take away. In this order, what the first one opens is still checked for ledges and
    // headroom.
    rcFilterLowHangingWalkableObstacles(&context, m_Step, *field);
    rcFilterLedgeSpans(&context, m_Height, m_Step, *field);
    rcFilterWalkableLowHeightSpans(&context, m_Height, *field);
    return Pack(*field, header);
}

// Returns the bytes of a Detour tile, or nothing when no walkable ground is left or a building
// step fails.
std::vector<uint8_t> TileGrid::Surface(const NavTile& tile, std::span<const NavCut> cuts) const {
    // A stored carving is used only if it was made for the same cuts. If it cannot be
    // decompressed, the surface is built afresh.
    if (!tile.carved.empty() && tile.carvedFor == Fingerprint(cuts))
        if (const auto known = Decompress(tile.carved)) return {known->begin(), known->end()};
    const std::string ground = Decompress(tile.ground).value_or("");
    // Ground that could not be decompressed arrives here as an empty string and gives an empty
    // surface.
    if (ground.size() < sizeof(GroundHeader)) return {};
    GroundHeader header;
    std::memcpy(&header, ground.data(), sizeof(header));

    rcContext context(false);
    Made<rcHeightfield, rcFreeHeightField> solid(rcAllocHeightfield());
    // Size and origin must equal those in Measure, or Unpack would put the columns in the wrong
    // places.
    const int cells = Cells + 2 * m_Border;
    const float min[]{tile.x * TileSize() - Margin(), header.bottom, tile.z * TileSize() - Margin()};
    // The header does not hold the measured top, so the field allows the greatest height a span
    // can have.
    const float max[]{min[0] + cells * m_CellSize, header.bottom + RC_SPAN_MAX_HEIGHT * m_CellHeight,
                      min[2] + cells * m_CellSize};
    if (!rcCreateHeightfield(&context, *solid, cells, cells, min, max, m_CellSize, m_CellHeight))
        Raise("out of memory in a navigation tile");
    Unpack({reinterpret_cast<const uint8_t*>(ground.data()), ground.size()}, context, *solid);

    Made<rcCompactHeightfield, rcFreeCompactHeightfield> open(rcAllocCompactHeightfield());
    if (!rcBuildCompactHeightfield(&context, m_Height, m_Step, *solid, *open) || open->spanCount == 0) return {};
    for (const NavCut& cut : cuts) Cut(*open, cut, m_AgentHeight);
    // Erosion comes after the cuts, so agents keep their radius away from obstacles, and before
    // the clipping, so the mesh runs right up to the box's edge instead of stopping a radius
    // short.
    rcErodeWalkableArea(&context, m_Radius, *open);
    Clip(*open, header);
    if (std::all_of(open->areas, open->areas + open->spanCount, [](uint8_t area) { return area == RC_NULL_AREA; }))
        return {};

    // The regions are grown from the distance field, so that comes first. The border only supplies
    // surroundings and gets no polygons, which lets neighbouring tiles meet at their shared edge.
    if (!rcBuildDistanceField(&context, *open) || !rcBuildRegions(&context, *open, m_Border, SmallestIsland, 400))
        return {};
    Made<rcPolyMesh, rcFreePolyMesh> polygons;
    float error = 1.3f; // cells that an edge may lie off; coarser when the tile would get too many polygons
    do {
        Made<rcContourSet, rcFreeContourSet> contours(rcAllocContourSet());
        polygons.reset(rcAllocPolyMesh());
        if (!rcBuildContours(&context, *open, error, int(12 / m_CellSize), *contours) || contours->nconts == 0)
            return {};
        if (!rcBuildPolyMesh(&context, *contours, DT_VERTS_PER_POLYGON, *polygons) || polygons->npolys == 0) return {};
        // Doubling takes the error from 1.3 through 2.6, 5.2, 10.4 and 20.8 to 41.6, so there are
        // at most six attempts.
        error *= 2;
    } while (polygons->npolys >= 1 << PolygonBits && error < 50);
    if (polygons->npolys >= 1 << PolygonBits) Raise("too many polygons in one navigation tile");

    Made<rcPolyMeshDetail, rcFreePolyMeshDetail> heights(rcAllocPolyMeshDetail());
    if (!rcBuildPolyMeshDetail(&context, *polygons, *open, 6 * m_CellSize, m_CellHeight, *heights)) return {};
    for (int i = 0; i < polygons->npolys; ++i) {
        // Back to area indices, undoing the one added in Measure. Each area sets its own flag bit:
        // area 3 gives flag 8.
        polygons->areas[i] -= 1;
        polygons->flags[i] = uint16_t(1 << polygons->areas[i]);
    }

    dtNavMeshCreateParams params{};
    params.verts = polygons->verts, params.vertCount = polygons->nverts;
    params.polys = polygons->polys, params.polyAreas = polygons->areas, params.polyFlags = polygons->flags;
    params.polyCount = polygons->npolys, params.nvp = polygons->nvp;
    params.detailMeshes = heights->meshes, params.detailVerts = heights->verts,
    params.detailVertsCount = heights->nverts;
    params.detailTris = heights->tris, params.detailTriCount = heights->ntris;
    params.walkableHeight = m_AgentHeight, params.walkableRadius = m_AgentRadius, params.walkableClimb = m_AgentStep;
    // Detour's tile y is the world's z.
    params.tileX = tile.x, params.tileY = tile.z;
    std::copy_n(polygons->bmin, 3, params.bmin);
    std::copy_n(polygons->bmax, 3, params.bmax);
    // The mesh inherits the very high top of the field above. The box is lowered to the highest
    // detail vertex plus a step, so height checks against the tile stay meaningful.
    params.bmax[1] = params.bmin[1];
    for (int i = 0; i < heights->nverts; ++i)
        params.bmax[1] = std::max(params.bmax[1], heights->verts[i * 3 + 1] + m_AgentStep);
    params.cs = m_CellSize, params.ch = m_CellHeight;
    params.buildBvTree = true;
    unsigned char* data = nullptr;
    int size = 0;
    if (!dtCreateNavMeshData(&params, &data, &size)) return {};
    // Detour allocated the data, so dtFree must release it; the owner does so after the bytes are
    // copied into the result.
    const std::unique_ptr<unsigned char, Freed<void, dtFree>> owner(data);
    return {data, data + size};
}

}
