#pragma once
#include "foundation/app/scene/SceneObject.h"

namespace App {

class AdvertisementProvider;

/// Asks for the player's consent to personalised adverts where it is needed, then starts the advert services.
class UMPService final : public SceneObject {
    ENGINE_TYPE(UMPService)
public:
    static inline bool IsAdsInitialized = false; ///< this flow has started the advert services

    static void ShowPrivacyOptionsForm();
    static bool IsRequiredPrivacyAdsButton();
    static bool IsGrantedConsent();

private:
    int GetOrder() const override { return InitOrder::Managers; }
    void OnRun() override;
    static engine::Runlet InitializeAds(engine::Ref<AdvertisementProvider> provider);
    void StartAdvertServices();

    engine::Ref<AdvertisementProvider> m_AdvertisementProvider;
};

}
