#pragma once
#include "activities/slots/SlotKit.h"

namespace App::Slots {

/// Draws a tile's symbol on a grid that gets narrower and flatter away from the middle of its reel. It replaces the
/// image on its object.
class IconSpriteDeformerMesh final : public engine::Graphic {
    ENGINE_TYPE(IconSpriteDeformerMesh)
public:
    void SetTexture(const SpriteAsset& sprite) { m_Sprite = sprite; }
    void Draw(engine::CanvasPainter& painter) const override;

private:
    void OnObjectCreated() override;

    float effect = 400;        ///< canvas units from the reel's middle at which the squeeze is strongest
    int width = 1, height = 4; ///< grid cells
    Node cent;                 ///< the reel
    SpriteAsset m_Sprite;
};

}
