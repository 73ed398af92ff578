/*
 * Turns investment reward records into items that can be collected without an object in the world.
 * The provider returns the first factory that accepts a record, and the currency factory accepts
 * it when its loot item exists and belongs to a currency category. Create then builds the item and
 * initialises it, and during that step the sum is worked out and stored.
 */
#include "activities/loot/CollectableLootItemSettings.h"
#include "foundation/settings/SettingsManager.h"
#include "world/player/progression/SkillBonusProvider.h"

namespace App {

using engine::Ref;

void CollectableLootItemSettingsBase::Initialize_Internal(const Ref<LootItemSettingsItem>& lootItem,
                                                          const AmountSettings* amountSettings,
                                                          AttributeType attributeType) {
    m_LootItemSettingsItem = lootItem;
    // Only the address is kept, so the amount settings have to outlive this item.
    m_AmountSettings = amountSettings;
    m_AttributeType = attributeType;
}

// An amount setting takes precedence over the loot item, and only then can an attribute add its
// skill bonus. Without one, a range is rolled anew on each call, or the fixed amount is returned.
int CollectableLootItemSettingsBase::GetAmount() const {
    if (m_AmountSettings) {
        const int amount = m_AmountSettings->Amount();
        return m_AttributeType == AttributeType::None
                   ? amount
                   : SkillBonusProvider::GetResultWithSkillBonus(amount, m_AttributeType, false);
    }
    const LootItemSettingsItem& item = *m_LootItemSettingsItem;
    return item.hasRange ? int(IntRange{item.min, item.max}.GetRandomValue()) : item.amount;
}

void CollectableLootItemSettingsCurrency::Initialize_Internal(const Ref<LootItemSettingsItem>& lootItem,
                                                              const AmountSettings* amountSettings,
                                                              AttributeType attributeType) {
    // Has to come first, because GetAmount below reads the fields that the base stores.
    CollectableLootItemSettingsBase::Initialize_Internal(lootItem, amountSettings, attributeType);
    m_RewardBaseData = {};
    // Rolled once and kept, so RewardBaseData() stays the same however often it is read, while
    // Amount() works the number out again. A category that is no currency leaves the reward at its
    // default.
    if (const auto currency = ToCurrency(lootItem->category)) m_RewardBaseData.Initialize(GetAmount(), *currency);
}

static Ref<LootItemSettingsItem> LootItem(const InvestmentRewardItem& reward) {
    return SettingsManager::LootItemsSettings()->Find(reward.m_LootItemID);
}

bool CollectableCurrencySettingsFactory::CanCreate_Internal(const InvestmentRewardItem& reward) const {
    const auto item = LootItem(reward);
    return item && IsCurrency(item->category);
}

CollectableLootItemSettingsFactoryBase::Item
CollectableCurrencySettingsFactory::Create_Internal(const InvestmentRewardItem& reward) const {
    const auto item = std::make_shared<CollectableLootItemSettingsCurrency>();
    // The loot item is not checked again, so CanCreate must have accepted the same record before.
    // The new item points at the amount settings inside the record, which must therefore stay
    // alive as long as the item.
    item->Initialize(LootItem(reward), &reward.m_AmountSettings, AttributeType::None);
    return item;
}

const CollectableLootItemSettingsFactoryBase*
CollectableLootItemSettingsFactoryProvider::FindFactory(const InvestmentRewardItem& reward) const {
    const auto* found = m_Factories.Find([&](const auto& factory) { return factory->CanCreate(reward); });
    // The provider still owns the factory; the caller gets a plain pointer that is valid while the
    // provider lives.
    return found ? found->get() : nullptr;
}

}
