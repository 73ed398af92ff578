/*
 * Describes rewards that are handed over directly, and the factories that make them from
 * investment records. A caller asks the provider for a factory, lets that factory create the item
 * and passes the item on as an ICollectableItem. The public methods of the items and factories are
 * thin and forward to virtual ones ending in _Internal, which is where a new kind puts its own
 * behaviour.
 */
#pragma once
#include "foundation/records/AttributeData.h"
#include "foundation/records/RewardBaseData.h"
#include "foundation/save/wallet/CollectableItems.h"
#include "foundation/settings/catalogues/InvestmentSettings.h"
#include "foundation/settings/catalogues/LootSettings.h"

namespace App {

/// A loot item that is given without lying in the world.
class CollectableLootItemSettingsBase : public engine::Object, public virtual ICollectableItem {
public:
    /// Without an amount setting the loot item says how much.
    void Initialize(const engine::Ref<LootItemSettingsItem>& lootItemSettingsItem, const AmountSettings* amountSettings,
                    AttributeType attributeType) {
        Initialize_Internal(lootItemSettingsItem, amountSettings, attributeType);
    }
    /// An amount range is rolled each time.
    int Amount() const { return GetAmount(); }

    std::string CollectResultMessage;

protected:
    // An override should call this version before anything else, as the currency class does, since
    // GetAmount depends on the fields set here.
    virtual void Initialize_Internal(const engine::Ref<LootItemSettingsItem>& lootItemSettingsItem,
                                     const AmountSettings* amountSettings, AttributeType attributeType);
    virtual int GetAmount() const;

    engine::Ref<LootItemSettingsItem> m_LootItemSettingsItem;
    // Not owned. Null means that the loot item decides the amount.
    const AmountSettings* m_AmountSettings = nullptr;
    // Takes effect only together with m_AmountSettings; an amount that comes from the loot item is
    // not raised.
    AttributeType m_AttributeType = AttributeType::None; ///< raises the amount
};

// Keeps a finished reward besides the settings, so the sum to be paid does not change between two
// reads.
class CollectableLootItemSettingsCurrency final : public CollectableLootItemSettingsBase, public ICollectableCurrency {
public:
    const App::RewardBaseData& RewardBaseData() const override { return m_RewardBaseData; }
    // Replaces the reward worked out at initialisation. Amount() does not look at it and goes on
    // using the settings.
    void SetRewardBaseData(const App::RewardBaseData& reward) { m_RewardBaseData = reward; }

private:
    void Initialize_Internal(const engine::Ref<LootItemSettingsItem>& lootItemSettingsItem,
                             const AmountSettings* amountSettings, AttributeType attributeType) override;
    App::RewardBaseData m_RewardBaseData;
};

// Ask CanCreate first and call Create only for a record that it accepted, because Create does not
// repeat the check.
class CollectableLootItemSettingsFactoryBase {
public:
    using Item = std::shared_ptr<CollectableLootItemSettingsBase>;
    virtual ~CollectableLootItemSettingsFactoryBase() = default;
    bool CanCreate(const InvestmentRewardItem& investmentRewardItem) const {
        return CanCreate_Internal(investmentRewardItem);
    }
    Item Create(const InvestmentRewardItem& investmentRewardItem) const {
        return Create_Internal(investmentRewardItem);
    }

protected:
    virtual bool CanCreate_Internal(const InvestmentRewardItem& investmentRewardItem) const = 0;
    virtual Item Create_Internal(const InvestmentRewardItem& investmentRewardItem) const = 0;
};

// The overrides are private and are reached through CanCreate and Create of the base.
class CollectableCurrencySettingsFactory final : public CollectableLootItemSettingsFactoryBase {
    bool CanCreate_Internal(const InvestmentRewardItem& investmentRewardItem) const override;
    Item Create_Internal(const InvestmentRewardItem& investmentRewardItem) const override;
};

/// Makes what businesses earn into things to collect.
class CollectableLootItemSettingsFactoryProvider {
public:
    /// Null if no factory makes it.
    const CollectableLootItemSettingsFactoryBase* FindFactory(const InvestmentRewardItem& investmentRewardItem) const;

private:
    // Asked from front to back, and the first that accepts a record wins. A new kind of reward
    // needs its factory added here, or FindFactory returns null for it.
    engine::List<std::shared_ptr<CollectableLootItemSettingsFactoryBase>> m_Factories{
        std::make_shared<CollectableCurrencySettingsFactory>()};
};

}
