/*
 * Answers whether a point is in water by testing it against two lists of oriented boxes, bodies
 * and blockers. A volume measures itself from the box collider beside it and then registers, a
 * body in its first frame and a blocker when its object is enabled. The list stores the box as it
 * was at that moment, so a volume that moves later counts at its old place until it registers
 * again.
 */
#include "world/rendering/water/WaterSystem.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"

ENGINE_DESCRIBE(Zt::Water::WaterVolume) {
    ENGINE_FIELD(position);
    ENGINE_FIELD(size);
}
ENGINE_DESCRIBE(Zt::Water::WaterBody) {}
ENGINE_DESCRIBE(Zt::Water::WaterBlocker) {}

namespace Zt::Water {

using engine::Vector3;

namespace {

constexpr float ColliderMargin = 0.18f; ///< metres added to each edge

class BoxList {
public:
    void Register(WaterVolume& volume) {
        // Entries of destroyed volumes go too, which keeps the list from growing as scenes come
        // and go.
        std::erase_if(m_Entries, [&](const Entry& entry) { return !entry.volume || entry.volume.Get() == &volume; });
        m_Entries.push_back({&volume, volume.Box()});
    }
    bool Contains(Vector3 point) const {
        return std::ranges::any_of(m_Entries,
                                   [&](const Entry& entry) { return entry.volume && entry.box.IsInside(point); });
    }
    void Clear() { m_Entries.clear(); }

private:
    struct Entry {
        engine::Ref<WaterVolume> volume;
        WaterOBB box;
    };
    std::vector<Entry> m_Entries;
};

BoxList s_Bodies, s_Blocks;

}

bool WaterOBB::IsInside(Vector3 point) const {
    // Brings the point into the box's own axes, where each one can be compared with its half size.
    const Vector3 local = rotation.Inverse() * (point - position);
    return std::abs(local.x) <= halfSize.x && std::abs(local.y) <= halfSize.y && std::abs(local.z) <= halfSize.z;
}

void WaterVolume::Measure() {
    const auto object = Sceneling();
    position = object->Position();
    const auto collider = FindComponent<engine::BoxCollider>();
    // Without a collider the authored size stays, around the object's position.
    if (!collider) return;
    position += object->Rotation() * (collider->Center() * object->LocalScale());
    // The margin goes on the whole edge, so each face moves out by half: 10 m becomes 10.18, with
    // a half size of 5.09. It is computed from the collider each time, so measuring again does not
    // add it twice.
    size = collider->Size() * object->LocalScale() + Vector3::One * ColliderMargin;
}

void WaterBody::OnFirstFrame() {
    Measure();
    WaterSystem::RegisterBody(*this);
}

void WaterBlocker::OnObjectEnabled() {
    Measure();
    WaterSystem::RegisterBlocker(*this);
}

// A blocker wins over every body it overlaps.
bool WaterSystem::WaterCheck(Vector3 point) { return !s_Blocks.Contains(point) && s_Bodies.Contains(point); }
void WaterSystem::RegisterBody(WaterBody& body) { s_Bodies.Register(body); }
void WaterSystem::RegisterBlocker(WaterBlocker& blocker) { s_Blocks.Register(blocker); }

void WaterSystem::Dispose() {
    s_Bodies.Clear();
    s_Blocks.Clear();
}

}
