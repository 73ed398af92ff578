#pragma once
#include "engine/assets/Asset.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

class btCollisionShape;

namespace engine {

class Body;
struct ColliderProxy;

/// Friction and restitution. Two surfaces combine by the geometric mean, so a slippery one always slips.
struct Surface {
    ENGINE_RECORD(Surface)
    float friction = 0.6f;
    float bounciness = 0; ///< 0..1

    friend bool operator==(const Surface&, const Surface&) = default;
};

/// What a collider does to a camera's sight of whatever lies beyond it.
enum class Sight {
    Blocks,  ///< a camera stays before it, unless it is loose: then it will have gone by the time the camera has moved
    Fades,   ///< a camera passes it, and sees through it
    Ignored, ///< a camera passes it, and it stays as it is
};

/// A collision shape, or a trigger volume with `IsTrigger`. It belongs to the nearest body above it and takes its
/// object's scale. All properties may change at any time.
class Collider : public Builtin {
    ENGINE_TYPE(Collider)
public:
    Collider();
    ~Collider() override;

    bool IsTrigger() const { return m_IsTrigger; }
    void SetTrigger(bool isTrigger);
    const engine::Surface& Surface() const { return m_Surface; }
    void SetSurface(const engine::Surface& surface);
    engine::Sight Sight() const { return m_Sight; }
    void SetSight(engine::Sight sight) { m_Sight = sight; }
    Vector3 Center() const { return m_Center; } ///< in the object's space
    void SetCenter(Vector3 center);

    Ref<engine::Body> Body() const; ///< null for static colliders
    /// The body's object, or its own where there is no body: what hits and contacts name.
    Ref<engine::Sceneling> Owner() const;
    Bounds WorldBounds() const; ///< empty while it is deactivated
    /// The point itself when it lies inside.
    Vector3 ClosestPoint(Vector3 point) const;
    /// Makes these two ignore each other, triggers included, until this collider is enabled again.
    void SetIgnored(const Ref<Collider>& other, bool isIgnored);

protected:
    friend class World;
    friend struct ColliderProxy;
    /// Null for an empty shape. Dynamic bodies need convex shapes.
    virtual std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale, bool mustBeConvex) const = 0;
    virtual bool IsWheel() const { return false; }
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnMarkedDestroyed() override;
    void ShapeChanged();
    const ColliderProxy* Settled() const;

    std::unique_ptr<ColliderProxy> m_Proxy; ///< while it is in the world

private:
    Vector3 m_Center;
    engine::Surface m_Surface;
    engine::Sight m_Sight = engine::Sight::Blocks;
    bool m_IsTrigger = false;
    uint32_t m_Number;               ///< grows with creation
    std::vector<uint32_t> m_Ignored; ///< numbers of others
};

class BoxCollider final : public Collider {
    ENGINE_TYPE(BoxCollider)
public:
    Vector3 Size() const { return m_Size; }
    void SetSize(Vector3 size);

private:
    std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale, bool) const override;
    Vector3 m_Size = Vector3::One;
    Vector2 m_Bevel; ///< cut off its upright edges, across and along it: what clips such an edge slides off
};

class SphereCollider final : public Collider {
    ENGINE_TYPE(SphereCollider)
public:
    float Radius() const { return m_Radius; }
    void SetRadius(float radius);

private:
    std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale, bool) const override;
    float m_Radius = 0.5f;
};

class CapsuleCollider final : public Collider {
    ENGINE_TYPE(CapsuleCollider)
public:
    float Radius() const { return m_Radius; }
    void SetRadius(float radius);
    float Height() const { return m_Height; }
    void SetHeight(float height);
    int Axis() const { return m_Axis; }
    void SetAxis(int axis);

private:
    std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale, bool) const override;
    float m_Radius = 0.5f;
    float m_Height = 2; ///< including both caps
    int m_Axis = 1;     ///< along x, y or z
};

/// A triangle mesh or its convex hull. Dynamic bodies and triggers always use the hull.
class MeshCollider final : public Collider {
    ENGINE_TYPE(MeshCollider)
public:
    const Held<engine::Mesh>& Mesh() const { return m_Mesh; }
    /// Also call it after the mesh's vertices have changed.
    void SetMesh(Held<engine::Mesh> mesh);
    bool IsConvex() const { return m_IsConvex; }
    void SetConvex(bool isConvex);

private:
    std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale, bool mustBeConvex) const override;
    Held<engine::Mesh> m_Mesh;
    bool m_IsConvex = false;
};

/// A heightfield; the first sample lies at the object's position, and rows run forward.
class TerrainCollider final : public Collider {
    ENGINE_TYPE(TerrainCollider)
public:
    void SetHeights(int columns, int rows, float spacing, List<float> heights);
    int Columns() const { return m_Columns; }
    int Rows() const { return m_Rows; }
    float Spacing() const { return m_Spacing; }
    const List<float>& Heights() const { return m_Heights; }

private:
    std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale, bool) const override;
    int m_Columns = 0, m_Rows = 0;
    float m_Spacing = 1;   ///< metres between neighbours
    List<float> m_Heights; ///< row by row
};

}
