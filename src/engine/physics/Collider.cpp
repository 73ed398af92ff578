/*
 * Ties colliders to the physics world: enabling one creates a proxy and adds it, disabling removes
 * and frees it. The setters store the value and report a change only while a proxy exists, so that
 * properties can be set beforehand. Bounds and closest points go through Settled, which lets the
 * world catch up with pending changes first. The subclasses build Bullet shapes from their fields
 * and the object's scale, and give null where a mesh or terrain has too little data.
 */
#include "engine/core/Describe.h"
#include "engine/physics/MeshShape.h"
#include "engine/physics/Queries.h"
#include "engine/physics/World.h"

ENGINE_DESCRIBE(engine::Surface) {
    ENGINE_FIELD(friction);
    ENGINE_FIELD(bounciness);
}
ENGINE_DESCRIBE_ENUM(engine::Sight) { type.values = {{"Blocks", 0}, {"Fades", 1}, {"Ignored", 2}}; }
ENGINE_DESCRIBE(engine::Collider) {
    ENGINE_FIELD(m_Center);
    ENGINE_FIELD(m_Surface);
    ENGINE_FIELD(m_Sight);
    ENGINE_FIELD(m_IsTrigger);
}
ENGINE_DESCRIBE(engine::BoxCollider) {
    ENGINE_FIELD(m_Size);
    ENGINE_FIELD(m_Bevel);
}
ENGINE_DESCRIBE(engine::SphereCollider) { ENGINE_FIELD(m_Radius); }
ENGINE_DESCRIBE(engine::CapsuleCollider) {
    ENGINE_FIELD(m_Radius);
    ENGINE_FIELD(m_Height);
    ENGINE_FIELD(m_Axis);
}
ENGINE_DESCRIBE(engine::MeshCollider) {
    ENGINE_FIELD(m_Mesh);
    ENGINE_FIELD(m_IsConvex);
}
ENGINE_DESCRIBE(engine::TerrainCollider) {
    ENGINE_FIELD(m_Columns);
    ENGINE_FIELD(m_Rows);
    ENGINE_FIELD(m_Spacing);
    ENGINE_FIELD(m_Heights);
}

namespace engine {
namespace {

uint32_t s_LastNumber = 0;

constexpr float Thinnest = 1e-4f; ///< the solver divides by sizes

// Mirrored objects have negative scales, hence the absolute value; a size of 0 becomes 0.0001.
float Solid1(float size) { return std::max(std::abs(size), Thinnest); }

}

Collider::Collider() : m_Number(++s_LastNumber) {}
Collider::~Collider() = default;

void Collider::OnObjectEnabled() {
    m_Proxy = std::make_unique<ColliderProxy>(*this, m_Number);
    m_Proxy->isWheel = IsWheel();
    World::Get().Add(*m_Proxy);
}

void Collider::OnObjectDisabled() {
    m_Ignored.clear();
    // The world must let go of the proxy before it is freed.
    OnMarkedDestroyed();
    m_Proxy.reset();
}

void Collider::OnMarkedDestroyed() {
    if (m_Proxy) World::Get().Remove(*m_Proxy);
}

void Collider::ShapeChanged() {
    if (m_Proxy) World::Get().Changed(*m_Proxy);
}

const ColliderProxy* Collider::Settled() const {
    // An unsettled proxy may still hold the shape and box from before a change.
    if (m_Proxy && !m_Proxy->IsSettled()) World::Get().Sync();
    return m_Proxy.get();
}

void Collider::SetTrigger(bool isTrigger) {
    if (std::exchange(m_IsTrigger, isTrigger) != isTrigger) ShapeChanged();
}

void Collider::SetSurface(const engine::Surface& surface) {
    if (m_Surface == surface) return;
    m_Surface = surface;
    // Friction and bounce do not alter the shape, so they have a report of their own.
    if (m_Proxy) World::Get().SurfaceChanged(*m_Proxy);
}

void Collider::SetCenter(Vector3 center) {
    if (m_Center == center) return;
    m_Center = center;
    ShapeChanged();
}

Ref<Body> Collider::Body() const {
    if (!m_Proxy) return {};
    // Who has only moved still has the same one.
    const BodyProxy* solid = m_Proxy->IsSettled() ? m_Proxy->solid : World::Get().SolidAbove(m_Proxy->object);
    return solid ? &solid->body : nullptr;
}

Ref<Sceneling> Collider::Owner() const {
    const Ref<engine::Body> body = Body();
    return body ? body->Sceneling() : Sceneling();
}

Bounds Collider::WorldBounds() const {
    const ColliderProxy* proxy = Settled();
    if (!proxy || !proxy->shape) return {};
    return {FromBullet(proxy->boxMin), FromBullet(proxy->boxMax)};
}

Vector3 Collider::ClosestPoint(Vector3 point) const {
    const ColliderProxy* proxy = Settled();
    if (!proxy || !proxy->shape) return point;
    btSphereShape dot(0);
    // A sphere of radius 0 stands for the point. A distance of 0 or less means that it is inside,
    // and one near the search limit of 1e18 that nothing was found; both give the point back.
    const ClosestPoints gap = Measure(dot, btTransform(btQuaternion::getIdentity(), ToBullet(point)), *proxy, 1e18f);
    return gap.distance > 0 && gap.distance < 1e17f ? FromBullet(gap.point) : point;
}

void Collider::SetIgnored(const Ref<Collider>& other, bool isIgnored) {
    // Each side stores the number of the other, and erasing first keeps repeated calls from piling
    // up entries.
    for (auto [one, number] : {std::pair(this, other->m_Number), std::pair(other.Get(), m_Number)}) {
        if (!one) continue;
        std::erase(one->m_Ignored, number);
        if (isIgnored) one->m_Ignored.push_back(number);
        if (one->m_Proxy) World::Get().FilterChanged(*one->m_Proxy);
    }
}

bool ColliderProxy::Meets(const ColliderProxy& other) const {
    if (!Layers::Touch(layer, other.layer) || !Collides() || !other.Collides()) return false;
    // Each must name the other: switching one off forgets its side.
    const auto ignores = [](const ColliderProxy& one, uint32_t number) {
        const auto& ignored = one.collider.m_Ignored;
        return !ignored.empty() && std::ranges::find(ignored, number) != ignored.end();
    };
    // Say 3 and 7 ignore each other. Once 3 is disabled its list is empty, and although 7 still
    // names 3, they meet again.
    return !ignores(*this, other.number) || !ignores(other, number);
}

// --- Shapes

void BoxCollider::SetSize(Vector3 size) {
    if (m_Size == size) return;
    m_Size = size;
    ShapeChanged();
}

std::unique_ptr<btCollisionShape> BoxCollider::MakeShape(Vector3 scale, bool) const {
    const Vector3 size = m_Size * scale;
    const btVector3 half = btVector3(Solid1(size.x), Solid1(size.y), Solid1(size.z)) / 2;
    if (m_Bevel != Vector2()) return MakeBevelledBox(half, m_Bevel * Vector2{std::abs(scale.x), std::abs(scale.z)});
    // Half sizes of 1, 1 and 0.02 give a margin of 0.016, below Bullet's usual 0.04.
    auto shape = std::make_unique<btBoxShape>(half);
    // The solver finds the right way out only of what has sunk in by less than the margin. It would give a thin box
    // next to none, and so let it fall through the ground.
    shape->setMargin(std::min(float(CONVEX_DISTANCE_MARGIN), 0.8f * half[half.minAxis()]));
    return shape;
}

void SphereCollider::SetRadius(float radius) {
    if (std::exchange(m_Radius, radius) != radius) ShapeChanged();
}

std::unique_ptr<btCollisionShape> SphereCollider::MakeShape(Vector3 scale, bool) const {
    // A sphere cannot be stretched, so the largest scale counts: a radius of 0.5 under (1, 2, 3)
    // becomes 1.5.
    const float widest = std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)});
    return std::make_unique<btSphereShape>(Solid1(m_Radius * widest));
}

void CapsuleCollider::SetRadius(float radius) {
    if (std::exchange(m_Radius, radius) != radius) ShapeChanged();
}
void CapsuleCollider::SetHeight(float height) {
    if (std::exchange(m_Height, height) != height) ShapeChanged();
}
void CapsuleCollider::SetAxis(int axis) {
    if (std::exchange(m_Axis, axis) != axis) ShapeChanged();
}

std::unique_ptr<btCollisionShape> CapsuleCollider::MakeShape(Vector3 scale, bool) const {
    const int axis = std::clamp(m_Axis, 0, 2);
    // The two other axes scale the radius: for axis 1 they are 2 and 0.
    const float radius = Solid1(m_Radius * std::max(std::abs(scale[(axis + 1) % 3]), std::abs(scale[(axis + 2) % 3])));
    // Bullet wants the length between the centres of the caps. A height of 2 with a radius of 0.5
    // leaves 1; a height at or below the diameter leaves almost a sphere.
    const float between = std::max(std::abs(m_Height * scale[axis]) - 2 * radius, Thinnest);
    if (axis == 0) return std::make_unique<btCapsuleShapeX>(radius, between);
    if (axis == 2) return std::make_unique<btCapsuleShapeZ>(radius, between);
    return std::make_unique<btCapsuleShape>(radius, between);
}

void MeshCollider::SetMesh(Held<engine::Mesh> mesh) {
    // Not compared with the old mesh, as the same one may come back with changed vertices.
    m_Mesh = std::move(mesh);
    ShapeChanged();
}

void MeshCollider::SetConvex(bool isConvex) {
    if (std::exchange(m_IsConvex, isConvex) != isConvex) ShapeChanged();
}

std::unique_ptr<btCollisionShape> MeshCollider::MakeShape(Vector3 scale, bool mustBeConvex) const {
    if (!m_Mesh) return nullptr;
    return m_IsConvex || mustBeConvex ? MakeHull(*m_Mesh, scale) : MakeTriangles(*m_Mesh, scale);
}

void TerrainCollider::SetHeights(int columns, int rows, float spacing, List<float> heights) {
    m_Columns = columns;
    m_Rows = rows;
    m_Spacing = spacing;
    m_Heights = std::move(heights);
    ShapeChanged();
}

std::unique_ptr<btCollisionShape> TerrainCollider::MakeShape(Vector3 scale, bool) const {
    // The product is taken in 64 bits: 50000 by 50000 samples would overflow an int. Too few
    // heights for the grid give no shape, surplus ones are allowed.
    if (m_Columns < 2 || m_Rows < 2 || m_Heights.Count() < int64_t(m_Columns) * m_Rows) return nullptr;
    // The step between samples is scaled by x and z, the heights by y alone.
    return MakeTerrain(m_Columns, m_Rows, Vector3{m_Spacing, 1, m_Spacing} * scale, m_Heights.Span());
}

}
