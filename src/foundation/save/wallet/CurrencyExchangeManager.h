#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Component.h"
#include "foundation/app/scene/IGameService.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/settings/catalogues/CurrencyExchangeSettings.h"

namespace App {

class CameraSounds;
class CurrencyData;
class PlayerSaveEntity;
class SaveEntities;

/// A currency's rate with what the player has of it.
class CurrencyInfo final : public engine::Object {
public:
    CurrencyInfo(const CurrencyExchangeRateSettings* settings, std::shared_ptr<CurrencyData> data) {
        Initialize(settings, std::move(data));
    }
    void Initialize(const CurrencyExchangeRateSettings* settings, std::shared_ptr<CurrencyData> data) {
        CurrentCurrencySettings = settings;
        CurrentCurrencyData = std::move(data);
    }

    const CurrencyExchangeRateSettings* CurrentCurrencySettings; ///< nothing for a currency that is not exchanged
    std::shared_ptr<CurrencyData> CurrentCurrencyData;
};

/// What the exchange screen shows.
class CurrencyExchangeDataContext final : public engine::Object {
public:
    explicit CurrencyExchangeDataContext(App::CurrencyType currencyType) : CurrencyType(currencyType) {}
    void Initialize(std::shared_ptr<App::CurrencyInfo> currencyInfo) { CurrencyInfo = std::move(currencyInfo); }

    const App::CurrencyType CurrencyType;
    std::shared_ptr<App::CurrencyInfo> CurrencyInfo; ///< from the manager
};

/// Whether the screen's controls can be used.
class CurrencyExchangeStateDataContext final : public engine::Object {
public:
    explicit CurrencyExchangeStateDataContext(bool isActive) : m_IsActive(isActive) {}
    bool IsActive() const { return m_IsActive; }
    void SetIsActive(bool isActive) { m_IsActive = isActive; }

private:
    bool m_IsActive;
};

/// Turns game money into chips and back, and keeps the chips of the casino's games. Every change is saved at once.
class CurrencyExchangeManager final : public engine::Component, public IGameService {
    ENGINE_TYPE(CurrencyExchangeManager)
public:
    void Initialize(const engine::Ref<IDataProvider>& dataProvider) override;
    void Deinitialize() override {}

    std::shared_ptr<CurrencyInfo> operator[](CurrencyType currencyType) { return Initialize_Internal(currencyType); }
    /// Buys chips for game money. Without enough, shows a notice and leads to the shop.
    bool Buy(CurrencyType currencyType, int quantity, bool isShowBuyMessage);
    /// For this much game money. The caller must check that there are enough chips.
    bool Sell(CurrencyType currencyType, int moneyQuantity, bool isShowBuyMessage);
    /// For a watched advert.
    bool AdsReward(CurrencyType currencyType);
    void Add(CurrencyType currencyType, int quantity);
    void Remove(CurrencyType currencyType, int quantity) { Add(currencyType, -quantity); }
    bool CanRemove(CurrencyType currencyType, int quantity);
    /// In game money, rounded down.
    int GetPrice(CurrencyType currencyType, int quantity);
    int GetMaxBuyQuantity(CurrencyType currencyType);
    void InitializeByData(CurrencyExchangeDataContext& dataContext) {
        dataContext.Initialize(Initialize_Internal(dataContext.CurrencyType));
    }
    /// The currency was asked about before.
    bool IsInitialized(CurrencyType currencyType) const { return Find(currencyType) != nullptr; }

    engine::Ref<App::PlayerSaveEntity> PlayerSaveEntity() const { return playerSave; }
    int Score() const;

private:
    using Info = std::shared_ptr<CurrencyInfo>;
    const Info* Find(CurrencyType currencyType) const;
    Info Initialize_Internal(CurrencyType currencyType);
    /// Chips for one unit of game money. Raises an error for a currency that is not exchanged.
    const CurrencyExchangeRateSettings& Rate(CurrencyType currencyType);
    void ShowAddText(int quantity, CurrencyType currencyType);
    void PlaySound(const engine::Held<engine::AudioClip>& clip);

    engine::Held<CurrencyExchangeManagerSettings> currencyExchangeManagerSettings;
    int maxQuantity = 9'999'900; ///< chips in one purchase
    engine::Ref<App::PlayerSaveEntity> playerSave;
    engine::Ref<CameraSounds> cameraSounds;
    engine::Ref<SaveEntities> saveEntities;
    engine::List<Info> usedCurrencyInfos; ///< in the order in which they were asked about
    bool isInitialized = false;
};

}
