/*
 * Gives the hero the colour stored in the player's save. Changes go through the same setter, which
 * doesn't write to the save.
 */
#include "world/clothes/PlayerColorManager.h"
#include "engine/core/Describe.h"
#include "engine/render/SkinnedRenderer.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/SaveEntities.h"

ENGINE_DESCRIBE(App::PlayerColorManager) {
    ENGINE_FIELD(_renderer);
    ENGINE_FIELD(materials);
}

namespace App {

void PlayerColorManager::OnInitialize(const engine::Ref<Agent>&) {
    SetColorIndex(gameplayDirector->Saves()->playerSave.ColorIndex.Value());
}

void PlayerColorManager::SetColorIndex(int index) {
    // An empty list refuses every index, leaving both index and material alone.
    if (index < 0 || index >= materials.Count()) return;
    m_ColorIndex = index;
    _renderer->SetMaterial(materials[index]);
}

}
