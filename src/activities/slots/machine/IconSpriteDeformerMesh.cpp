/*
 * Takes the sprite from the image on its object and draws it as a grid whose corners are pulled in
 * with their distance from the reel's middle. The grid is worked out anew at each drawing, so the
 * shape follows the tile as it moves.
 */
#include "activities/slots/machine/IconSpriteDeformerMesh.h"
#include "activities/slots/machine/SlotGroupBehavior.h"
#include "engine/core/Describe.h"
#include "engine/ui/CanvasPainter.h"

ENGINE_DESCRIBE(App::Slots::IconSpriteDeformerMesh) {
    ENGINE_FIELD(effect);
    ENGINE_FIELD(width);
    ENGINE_FIELD(height);
}

namespace App::Slots {

void IconSpriteDeformerMesh::OnObjectCreated() {
    SetHitTarget(false);
    if (const auto reel = FindInParents<SlotGroupBehavior>(true)) cent = reel->Sceneling();
    if (const Picture image = FindComponent<engine::Image>()) {
        // The sprite has to be taken before the image is destroyed. Without an image, nothing is
        // drawn until SetTexture supplies one.
        m_Sprite = image->GetSprite();
        image->Destroy();
    }
}

void IconSpriteDeformerMesh::Draw(engine::CanvasPainter& painter) const {
    const engine::Rect rect = Rectangle().LocalRect();
    if (!m_Sprite || !m_Sprite->Texture() || painter.IsHidden(rect)) return;
    const auto source = m_Sprite->SourceFor(rect.width / m_Sprite->Part().width * painter.PixelsPerUnit());
    painter.Use(*source.texture, DrawnMaterial());

    // The reel's middle in the tile's own coordinates. Without a reel, the tile's origin stands in
    // for it.
    const float middle = cent ? Sceneling()->PointToLocal(cent->Position()).y : 0;
    constexpr Vector2 CellCorners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    for (int cell = 0; cell < width * height; ++cell) {
        Vector2 corners[4], uvs[4];
        for (size_t i = 0; i < 4; ++i) {
            const float u = (float(cell % width) + CellCorners[i].x) / float(width);
            const float v = (float(cell / width) + CellCorners[i].y) / float(height);
            const Vector2 flat{rect.x + rect.width * u, rect.y + rect.height * v};
            // With an effect of 400, a corner 200 away gets 0.5, which scales x by 0.9 and y by
            // 0.85. From 400 on it stays at 1, for 0.8 and 0.7. The lower bound of 1 prevents a
            // division by zero.
            const float squeeze = std::min(std::abs(middle - flat.y) / std::max(effect, 1.0f), 1.0f);
            corners[i] = {flat.x * (1 - 0.2f * squeeze), flat.y * (1 - 0.3f * squeeze)};
            uvs[i] = {source.uv.x + source.uv.width * u, source.uv.y + source.uv.height * v};
        }
        painter.Polygon(corners, uvs, DrawnColor());
    }
}

}
