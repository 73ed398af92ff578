/*
 * Defines the clothes list's entry by filling in two hooks of the preview entry base: one asks the
 * clothes manager whether the item belongs to a quest, the other places the model by the item's
 * own transform settings.
 */
#include "activities/quests/QuestManager.h"
#include "activities/shop/lists/PreviewEntryControl.h"
#include "engine/core/Describe.h"
#include "world/clothes/ClothesManagerBase.h"
#include "world/population/KeyloadsSpawnData.h"

namespace App {

/// An entry of the clothes shop's list.
class ClothingBatchableItemControl final : public PreviewEntryControl<CharacterClothingItemSettingsItem> {
    ENGINE_TYPE(ClothingBatchableItemControl)
private:
    bool IsQuestItem_Internal() const override {
        return ClothesManagerBase::GetIsQuestItem(Settings(), m_QuestManager);
    }
    void PlaceModel(engine::Sceneling& model) const override {
        ShopModel::Place(model, Settings()->PreviewTransformSettings(), true);
    }
};

}

// The class declares none of these four itself. They are inherited, so a field renamed in a base
// must be renamed here too.
ENGINE_DESCRIBE(App::ClothingBatchableItemControl) {
    ENGINE_FIELD(m_SpawnPosition);
    ENGINE_FIELD(m_TextLoading);
    ENGINE_FIELD(m_Image);
    ENGINE_FIELD(m_ImageSelected);
}
