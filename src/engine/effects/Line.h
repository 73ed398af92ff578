#pragma once
#include "engine/effects/EffectMaterial.h"
#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "engine/render/Renderer.h"

namespace engine {

/// A ribbon that faces the camera unless it is given side vectors.
class Band : public Renderer {
    ENGINE_TYPE(Band)
public:
    Band() {
        SetFollowsBones();
        SetCastsShadows(false);
    }

    float m_Width = 0.1f; ///< metres
    Curve m_WidthAlong;   ///< factor over 0..1 of the length; 1 when empty
    Color m_Color = Color::White;
    Gradient m_ColorAlong;
    EffectLook m_Look{EffectShape::Full};

    Bounds LocalBounds() const override { return {}; }

protected:
    /// `places` are world positions; `sides`, if any, are the side vectors at each.
    void Draw(DrawList& list, const View& view, std::span<const Vector3> places, bool isClosed = false,
              std::span<const Vector3> sides = {}) const;
    Bounds Around(std::span<const Vector3> places) const;
};

/// A line through points.
class Line final : public Band {
    ENGINE_TYPE(Line)
public:
    List<Vector3> m_Points;
    bool m_IsLocal = false; ///< the points lie in the object's space
    bool m_IsClosed = false;

    void SetPointCount(int count) { m_Points.Resize(count); }
    void SetPoint(int index, Vector3 point) { m_Points[index] = point; }

    Bounds WorldBounds() const override { return Around(Places()); }
    void Collect(DrawList& list, const View& view) override { Draw(list, view, Places(), m_IsClosed); }

private:
    std::span<const Vector3> Places() const;
};

/// A trail behind its object; position 0 along it is at the object.
class Trail final : public Band {
    ENGINE_TYPE(Trail)
public:
    ~Trail() override;
    float m_Time = 0.5f;     ///< lifetime of a point, seconds
    float m_Distance = 0.1f; ///< metres between points
    bool m_IsDrawing = true; ///< adds new places
    bool m_IsFlat = false;   ///< its width lies along the object's x axis: blade swings, tracks

    void Clear() {
        m_Places.clear();
        m_Ages.clear();
        m_Sides.clear();
    }
    int Count() const { return int(m_Places.size()); }

    Bounds WorldBounds() const override { return Around(m_Places); }
    void Collect(DrawList& list, const View& view) override {
        Draw(list, view, m_Places, false, m_IsFlat ? m_Sides : std::span<Vector3>());
    }
    static void StepAll(float seconds);

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnMarkedDestroyed() override;
    void Step(float seconds);

    std::vector<Vector3> m_Places; ///< the newest first
    std::vector<float> m_Ages;
    std::vector<Vector3> m_Sides;
    bool m_IsIn = false;
};

}
