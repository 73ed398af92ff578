#pragma once
#include "engine/math/Math.h"
#include "engine/scene/Component.h"

namespace engine {

/// A 2D shape in the object's xy plane, for hit tests only: buttons and wheels made of sprites.
class FlatCollider final : public Builtin {
    ENGINE_TYPE(FlatCollider)
public:
    Vector2 Size() const { return m_Size; }
    void SetSize(Vector2 size) { m_Size = size; }
    void SetCenter(Vector2 center) { m_Center = center; }
    void SetRound(bool isRound) { m_IsRound = isRound; }

    /// Seen along the world's z axis.
    bool Covers(Vector2 point) const;
    /// The distance along a ray that crosses it from either side.
    std::optional<float> Hit(const Ray& ray) const;

    /// All that cover a point, the nearest along z first; returns the count in the buffer.
    static int FindAt(std::span<Ref<FlatCollider>> into, Vector2 point);
    /// The first that a ray meets, or null.
    static Ref<FlatCollider> Find(const Ray& ray, float& distance);

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnMarkedDestroyed() override { OnObjectDisabled(); }
    bool Contains(Vector3 local) const;

    Vector2 m_Center, m_Size{1, 1}; ///< in the object's space
    bool m_IsRound = false;         ///< the ellipse that fills the size
};

}
