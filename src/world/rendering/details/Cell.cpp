/*
 * Fills one cube of the grid with instances by casting rays at the surfaces around its fields. A
 * worker lays out the rays and sets `areRaysReady`; `Generate` then casts them and hands the hits
 * to a second job, which filters, spaces and places them. Both jobs point to the cell and the
 * shared lists, which must stay in place until they end. Instances are appended to `result`, so a
 * cell goes through this once.
 */
#include "world/rendering/details/Cell.h"

namespace Zt::DetailsRenderingSystem {

using engine::Quaternion, engine::Vector3;

namespace {

constexpr float GoldenAngle = 2.3999631f; ///< radians

uint32_t PcgHash(uint32_t input) {
    const uint32_t state = input * 747796405u + 2891336453u;
    const uint32_t word = ((state >> ((state >> 28) + 4)) ^ state) * 277803737u;
    return (word >> 22) ^ word;
}

/// Accepted points in buckets about as wide as the spacing.
class SpacingGrid {
public:
    // Rounding the bucket count down keeps a bucket at least as wide as the spacing, so only
    // adjacent buckets can hold a conflict: a cell size of 10 and a spacing of 3 give 3 buckets of
    // 3.33. A spacing above the cell size gives 0, which puts all points into one bucket.
    explicit SpacingGrid(const GenerationSettings& settings)
        : m_CellSize(settings.cellSize),
          m_Buckets(std::trunc(settings.cellSize / settings.spacing)),
          m_Spacing(settings.spacing) {}

    /// False when it lies too near to an accepted point.
    bool TryAdd(Vector3 point) {
        CellPosition own;
        for (int axis = 0; axis < 3; ++axis) own[axis] = int(point[axis] / m_CellSize * m_Buckets);
        for (int i = 0; i < 27; ++i) {
            const auto [first, last] =
                m_Points.equal_range({own[0] + i % 3 - 1, own[1] + i / 3 % 3 - 1, own[2] + i / 9 - 1});
            for (auto other = first; other != last; ++other)
                if ((other->second - point).LengthSquared() < m_Spacing * m_Spacing) return false;
        }
        m_Points.emplace(own, point);
        return true;
    }

private:
    float m_CellSize, m_Buckets, m_Spacing;
    std::multimap<CellPosition, Vector3> m_Points;
};

}

// Cells are centred on multiples of the size: with a size of 10, 14 falls into cell 1 and 16 into
// cell 2.
CellPosition CellOf(Vector3 point, float cellSize) {
    CellPosition cell;
    for (int axis = 0; axis < 3; ++axis) cell[axis] = int32_t(std::nearbyint(point[axis] / cellSize));
    return cell;
}

void CellBaseGenerationData::Clear() {
    commands.clear();
    rays.clear();
    GeneratingCell.reset();
}

void Cell::Schedule(CellBaseGenerationData& lists, const GenerationSettings& settings,
                    std::span<const ProceduralGenerationField> fields,
                    std::span<const NativeDetailInstanceData> kinds) {
    lists.GeneratingCell = index;
    IsGenerating = true;
    m_Settings = settings;
    m_Kinds = kinds;
    m_Handle = engine::Jobs::Run([this, &lists, fields] {
        if (m_Settings.spacing > 0 && !m_Kinds.empty()) PrepareRays(lists, fields);
        // Set even without rays, so that the second phase still runs and the cell ends as
        // generated, with no instances.
        lists.areRaysReady = true;
    });
}

void Cell::PrepareRays(CellBaseGenerationData& lists, std::span<const ProceduralGenerationField> fields) const {
    const float spacing = m_Settings.spacing;
    const Vector3 center = Vector3{float(Position[0]), float(Position[1]), float(Position[2])} * m_Settings.cellSize;
    const auto box = engine::Bounds::Around(center, Vector3::One * (m_Settings.cellSize + 0.01f));
    uint32_t rayIndex = 0;
    for (const int id : m_FieldIDs) {
        if (size_t(id) >= fields.size()) continue;
        const ProceduralGenerationField& field = fields[id];
        // A spiral spreads the rays evenly, about one for each square of the spacing. A size of
        // 2.5 and a spacing of 1 give a radius of 2 and 12 rays. A radius no larger than the
        // spacing gives a single ray at the centre.
        const float radius = field.size - spacing / 2;
        const int count = radius > spacing ? std::max(1, int(engine::Pi * radius * radius / (spacing * spacing))) : 1;
        const Quaternion tilt = Quaternion::FromTo(Vector3::Up, field.normal);
        // The index advances for skipped rays too, so leaving one out doesn't change the look of
        // the others.
        for (int i = 0; i < count; ++i, ++rayIndex) {
            const float away = radius / std::sqrt(float(count)) * std::sqrt(float(i));
            const double angle = float(i) * GoldenAngle;
            const Vector3 offset{away * float(std::cos(angle)), 0, away * float(std::sin(angle))};
            const engine::RayTask ray{field.position + tilt * offset + field.normal, -field.normal.Unit(), field.size};
            engine::Bounds reach;
            reach.Add(ray.origin);
            reach.Add(ray.origin + ray.direction * ray.distance);
            if (!reach.Touches(box)) continue; // its hit would be dropped anyway
            lists.commands.push_back(ray);
            lists.rays.push_back({rayIndex, field.normal});
        }
    }
}

void Cell::Generate(CellBaseGenerationData& lists) {
    m_Handle.Complete();
    // Physics queries belong to the main thread.
    std::vector<engine::RayHit> hits(lists.commands.size());
    engine::Physics::CastRays(lists.commands, hits, {.layers = m_Settings.layerMask});
    for (size_t i = 0; i < hits.size(); ++i) {
        lists.rays[i].point = hits[i].point;
        lists.rays[i].normal = hits[i].normal;
        lists.rays[i].distance = hits[i].distance;
    }
    m_Handle = engine::Jobs::Run([this, &lists] {
        MakeInstances(lists);
        result.finishedGenerating = true;
    });
}

// A miss has a zero point. Neighbouring cells can share a field, and the cell test lets just the
// one that contains a hit keep it. Both limits are lower bounds: with unit normals, a
// `maxNormalDiff` of 0.5 accepts a tilt of up to 60 degrees.
bool Cell::IsKept(const CellBaseGenerationData::Ray& ray) const {
    return ray.point != Vector3::Zero && CellOf(ray.point, m_Settings.cellSize) == Position &&
           Dot(ray.fieldNormal, ray.normal) >= m_Settings.maxNormalDiff &&
           ray.distance >= m_Settings.maxNormalDistanceDiff;
}

void Cell::MakeInstances(const CellBaseGenerationData& lists) {
    SpacingGrid accepted(m_Settings);
    for (const auto& ray : lists.rays) {
        if (result.matrices.size() == MaxInstances) break;
        if (!IsKept(ray) || !accepted.TryAdd(ray.point)) continue;
        const uint32_t hash = PcgHash(ray.index);
        const NativeDetailInstanceData& kind = m_Kinds[m_Kinds.size() == 1 ? 0 : hash % (m_Kinds.size() - 1)];
        // Size and turn come from the same hash, so they repeat for the same ray index: a hash of
        // 123456 gives a share of 0.3456 and a turn of 336 degrees.
        const float share = float(hash % 10000) / 10000;
        const Vector3 scale = m_Settings.meshSizeMin + (m_Settings.meshSizeMax - m_Settings.meshSizeMin) * share;
        const Quaternion rotation =
            Quaternion::FromTo(Vector3::Up, ray.normal) * Quaternion::AngleAxis(float(hash % 360), Vector3::Up);
        result.indirection.push_back(uint16_t(result.matrices.size()));
        result.matrices.emplace_back(ray.point + ray.normal * m_Settings.normalOffset, rotation, scale * kind.scale);
        result.datas.emplace_back(kind.instanceData, 0.0f);
        result.ups.push_back(ray.normal);
    }
}

void Cell::Complete() {
    m_Handle.Complete();
    IsGenerating = false;
}

}
