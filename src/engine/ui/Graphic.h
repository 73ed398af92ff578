#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"
#include "engine/ui/RectTransform.h"

namespace engine {

class CanvasPainter;
class Material;

/// Something visible on a canvas. Objects are drawn in their order in the tree, children over their parents.
class Graphic : public Builtin {
    ENGINE_TYPE(Graphic)
public:
    bool RunsOnDisplay() const override { return true; }

    Color GetColor() const { return m_Color; }
    void SetColor(Color color) { m_Color = color; }
    float Alpha() const { return m_Color.a; }
    void SetAlpha(float alpha) { m_Color.a = alpha; }
    /// What widgets multiply the colour with to show their state.
    Color Tint() const { return m_Tint; }
    void SetTint(Color tint) { m_Tint = tint; }
    /// A custom material; null restores the canvas's own.
    const Held<Material>& GetMaterial() const { return m_Material; }
    void SetMaterial(const Held<Material>& material);

    /// Receives pointer hits; otherwise they pass through.
    bool IsHitTarget() const { return m_IsHitTarget; }
    void SetHitTarget(bool isTarget) { m_IsHitTarget = isTarget; }
    /// Whether a point inside the rectangle (from the pivot) belongs to it: classes with other shapes override this.
    virtual bool IsHit(Vector2) const { return true; }

    Ref<RectTransform> Frame() const;
    virtual void Draw(CanvasPainter& painter) const = 0;

protected:
    Color DrawnColor() const { return m_Color * m_Tint; }
    const RectTransform& Rectangle() const; ///< throws without one
    const Material* DrawnMaterial() const { return m_Material.Get(); }

private:
    Color m_Color = Color::White, m_Tint = Color::White;
    Held<Material> m_Material;
    bool m_IsHitTarget = true;
};

}
