#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/Font.h"
#include "foundation/app/scene/IGameService.h"
#include "foundation/services/ads/AdItemState.h"

namespace engine {
class Button;
class Image;
class Text;
}

namespace App {

class AdsInGameSaveEntity;
class IAdvertisementProvider;
class RewardedAdsInGameSettingsItem;

/// Which time the next recording stamps.
enum class AdSaveState : int32_t { NotSet = 0, NoRestriction = 1, DelayReward = 2, DailyReward = 3, FreeReward = 4 };
/// How the watch-advert image of a button is switched on.
enum class PropertiesSetType : int32_t { None = 0, SetEnabled = 1, SetActive = 2 };

/// The state of one offer, kept by the owner of its button.
struct AdvertisimentResult {
    AdvertisimentResult() = default;
    explicit AdvertisimentResult(std::string id) : ID(std::move(id)) {}

    std::string ID; ///< of the settings item
    App::AdItemState AdItemState = App::AdItemState::Disabled;
    App::AdSaveState AdSaveState = App::AdSaveState::NotSet;
    std::string Message;     ///< not used
    int64_t WaitingTick = 0; ///< ticks left while `Waiting`
};

/// Decides whether an offer has an advert, waits, is free or is unavailable, and records what was watched. It never
/// shows an advert itself; `RewardedAdOffer` does the whole round for a button.
class AdvertisimentManager final : public engine::Component, public IGameService {
    ENGINE_TYPE(AdvertisimentManager)
public:
    using Item = engine::Ref<RewardedAdsInGameSettingsItem>;
    using Element = engine::Ref<engine::Sceneling>;

    static engine::Ref<AdvertisimentManager> Instance() { return m_Instance; }
    void Initialize(const engine::Ref<IDataProvider>& dataProvider) override;
    void Deinitialize() override {}

    void UpdateAdvertisimentResult(const Item& settingsItem, AdvertisimentResult& result);
    /// Recomputes the result and dresses the button. Everything after `text` may be missing.
    void UpdateControls(const Item& settingsItem, AdvertisimentResult& result,
                        const engine::Ref<engine::Button>& buyButton, const engine::Ref<engine::Text>& text,
                        const Element& descriptionControl = {}, const Element& textAdsNotAvaiable = {},
                        const engine::Ref<engine::Image>& imageWatchAd = {},
                        PropertiesSetType imagePropertiesSetType = PropertiesSetType::None,
                        const Element& adControl = {}, bool canHideBuyButton = false);
    /// Records a watched advert or a free reward.
    void SaveData(AdvertisimentResult& result);
    void SaveData(const std::string& adInGameSettingsItemID);
    /// Also while it waits.
    static bool IsAdsAvailable(const AdvertisimentResult* result);
    /// Asking may start a load.
    bool IsAdReady() const;
    bool CanShowAdReward() const { return IsAdReady(); }
    static std::string GetRewardText(const Item& settingsItem);
    static std::string GetRewardText(const std::string& adInGameSettingsItemID);

    const engine::Ref<IAdvertisementProvider>& AdvertisementProvider() const { return m_AdvertisementProvider; }

private:
    void OnObjectCreated() override;
    /// Clears the counters of days that are over.
    void RestartDailyAds();
    AdsInGameSaveEntity& SaveEntity() const;

    static engine::Ref<AdvertisimentManager> m_Instance;
    engine::Held<engine::Font> m_FontText;    ///< goes onto every button text, when set
    engine::Held<engine::Font> m_FontNumeric; ///< not used
    engine::Ref<IAdvertisementProvider> m_AdvertisementProvider;
    engine::Ref<GameData> m_GameData;
};

}
