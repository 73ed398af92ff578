/*
 * Hit-tests flat rectangles and ellipses by crossing a ray with the object's plane and checking
 * the crossing point in local space. Enabled colliders register themselves in one shared list,
 * which the two static searches scan in full. Covers is the same ray test along z, and FindAt
 * builds on it.
 */
#include "engine/physics/FlatCollider.h"
#include "engine/core/Describe.h"
#include "engine/scene/Sceneling.h"

ENGINE_DESCRIBE(engine::FlatCollider) {
    ENGINE_FIELD(m_Center);
    ENGINE_FIELD(m_Size);
    ENGINE_FIELD(m_IsRound);
}

namespace engine {
namespace {

std::vector<FlatCollider*> s_All;

}

void FlatCollider::OnObjectEnabled() { s_All.push_back(this); }
// Marking as destroyed runs this too; a second call finds nothing to erase.
void FlatCollider::OnObjectDisabled() { std::erase(s_All, this); }

bool FlatCollider::Contains(Vector3 local) const {
    const Vector2 away{local.x - m_Center.x, local.y - m_Center.y};
    if (!m_IsRound) return std::abs(away.x) <= m_Size.x / 2 && std::abs(away.y) <= m_Size.y / 2;
    // Dividing by the full size makes the radius 0.5, hence 0.25 squared. For size 4 by 2, the
    // point (1, 0.5) gives 0.125 and is inside, while the corner (2, 1) gives 0.5.
    return m_Size.x > 0 && m_Size.y > 0 && Vector2{away.x / m_Size.x, away.y / m_Size.y}.LengthSquared() <= 0.25f;
}

bool FlatCollider::Covers(Vector2 point) const {
    const std::optional<float> distance = Hit({{point.x, point.y, Sceneling()->Position().z - 1000}, Vector3::Forward});
    return distance.has_value();
}

std::optional<float> FlatCollider::Hit(const Ray& ray) const {
    const engine::Sceneling& object = *Sceneling();
    const float towards = Dot(ray.direction, object.Forward());
    // The ray runs parallel to the plane, and the division below would blow up.
    if (std::abs(towards) < 1e-6f) return {};
    const float distance = Dot(object.Position() - ray.origin, object.Forward()) / towards;
    if (distance < 0 || !Contains(object.PointToLocal(ray.At(distance)))) return {};
    return distance;
}

int FlatCollider::FindAt(std::span<Ref<FlatCollider>> into, Vector2 point) {
    size_t count = 0;
    const auto depth = [](const Ref<FlatCollider>& one) { return one->Sceneling()->Position().z; };
    for (FlatCollider* candidate : s_All) {
        if (!candidate->Covers(point)) continue;
        const auto place = std::upper_bound(into.begin(), into.begin() + count, depth(candidate),
                                            [&](float z, const auto& other) { return z < depth(other); });
        // The buffer is full of nearer ones, or has no room at all.
        if (place == into.end()) continue;
        count = std::min(count + 1, into.size());
        // In a full buffer this drops the farthest: depths 1 and 3 with a new 2 become 1 and 2.
        std::move_backward(place, into.begin() + count - 1, into.begin() + count);
        *place = candidate;
    }
    return int(count);
}

Ref<FlatCollider> FlatCollider::Find(const Ray& ray, float& distance) {
    FlatCollider* nearest = nullptr;
    // The distance passed in is ignored until something is hit, and stays untouched if nothing is.
    for (FlatCollider* candidate : s_All)
        if (const auto hit = candidate->Hit(ray); hit && (!nearest || *hit < distance)) {
            nearest = candidate;
            distance = *hit;
        }
    return nearest;
}

}
