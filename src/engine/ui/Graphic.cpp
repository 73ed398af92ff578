/*
 * Registers the fields and operations of a graphic and looks up its rectangle through CanvasTree.
 */
#include "engine/ui/Graphic.h"
#include "engine/core/Describe.h"
#include "engine/render/Material.h"
#include "engine/ui/CanvasTree.h"

ENGINE_DESCRIBE(engine::Graphic) {
    ENGINE_FIELD(m_Color);
    ENGINE_FIELD(m_Material);
    ENGINE_FIELD(m_IsHitTarget);
    type.Operation("SetColor", &Graphic::SetColor);
    type.Operation("SetAlpha", &Graphic::SetAlpha);
}

namespace engine {

void Graphic::SetMaterial(const Held<Material>& material) { m_Material = material; }

// Raises with the object's path when there is no rectangle, so drawing code can use the result
// unchecked.
const RectTransform& Graphic::Rectangle() const {
    const RectTransform* rect = CanvasTree::RectOf(*CanvasTree::ObjectOf(*this));
    if (!rect) Raise("'" + Path() + "' has no rectangle");
    return *rect;
}

// Unlike Rectangle, gives null without one.
Ref<RectTransform> Graphic::Frame() const {
    return const_cast<RectTransform*>(CanvasTree::RectOf(*CanvasTree::ObjectOf(*this)));
}

}
