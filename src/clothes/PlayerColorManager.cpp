/*
 * Shows a chosen colour by putting the material of that index on the renderer.
 */
#include "clothes/PlayerColorManager.h"
#include "engine/core/Describe.h"
#include "engine/render/SkinnedRenderer.h"

ENGINE_DESCRIBE(App::PlayerColorManager) {
    ENGINE_FIELD(_renderer);
    ENGINE_FIELD(materials);
}

namespace App {

void PlayerColorManager::SetColorIndex(int index) {
    // With three materials, -1 and 3 change nothing.
    if (index < 0 || index >= materials.Count()) return;
    m_ColorIndex = index;
    _renderer->SetMaterial(materials[index]);
}

}
