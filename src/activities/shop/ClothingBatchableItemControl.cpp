#include "activities/quests/QuestManager.h"
#include "activities/shop/lists/PreviewEntryControl.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/TextColors.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/save/SaveEntities.h"
#include "world/clothes/ClothesManagerBase.h"
#include "world/population/KeyloadsSpawnData.h"

namespace App {

/// An entry of the clothes shop's list: the piece's picture, or without one its model, and what it costs until he owns
/// it.
class ClothingBatchableItemControl final : public PreviewEntryControl<CharacterClothingItemSettingsItem> {
    ENGINE_TYPE(ClothingBatchableItemControl)
private:
    void OnObjectEnabled() override {
        ServiceLocator::SubscribeMessage(MessageID::Shop::ItemEquiped, this, &ClothingBatchableItemControl::OnBought);
    }
    void OnObjectDisabled() override {
        ServiceLocator::UnsubscribeMessage(MessageID::Shop::ItemEquiped, this, &ClothingBatchableItemControl::OnBought);
    }
    void Initialize_Internal() override {
        PreviewEntryControl::Initialize_Internal();
        ShowPrice();
    }
    /// Also what else he can pay now.
    void OnBought(const engine::Payload&, const engine::Payload&) {
        if (SettingsItem()) ShowPrice();
    }
    void ShowPrice() {
        const auto director = ServiceLocator::Get<GameplayDirector>();
        const PlayerSaveEntity& save = director->Saves()->playerSave;
        const bool isOwned = save.BuyedClothes.Contains(Settings()->ID()) || IsQuestItem();
        const int price = isOwned ? 0 : ClothesManagerBase::GetFinalClothesPrice(Settings()->price, director);
        if (!m_PriceColor) m_PriceColor = m_TextPrice->GetColor();
        m_TextPrice->SetText(price > 0 ? GetFormatWithSymbol(CurrencyType::GameMoney, price) : "");
        m_TextPrice->SetColor(price > save.Score.Value() ? TextColors::Refusal : *m_PriceColor);
    }

    bool IsQuestItem_Internal() const override {
        return ClothesManagerBase::GetIsQuestItem(Settings(), m_QuestManager);
    }
    void PlaceModel(engine::Sceneling& model) const override {
        ShopModel::Place(model, Settings()->PreviewTransformSettings(), true);
    }

    engine::Ref<engine::Text> m_TextPrice;
    std::optional<engine::Color> m_PriceColor; ///< of what he can pay
};

}

ENGINE_DESCRIBE(App::ClothingBatchableItemControl) {
    ENGINE_FIELD(m_SpawnPosition);
    ENGINE_FIELD(m_TextLoading);
    ENGINE_FIELD(m_Image);
    ENGINE_FIELD(m_ImageSelected);
    ENGINE_FIELD(m_TextPrice);
}
