#include "foundation/services/ads/UMPService.h"
#include "engine/core/Describe.h"
#include "engine/platform/Consent.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/services/ads/AdvertisementProvider.h"
#include "foundation/util/time/Runlets.h"

ENGINE_DESCRIBE(App::UMPService) {}

namespace App {

using engine::Consent;

bool UMPService::IsRequiredPrivacyAdsButton() { return Consent::NeedsPrivacyOptions(); }

void UMPService::ShowPrivacyOptionsForm() {
    Consent::ShowPrivacyOptions([](std::string) {});
}

bool UMPService::IsGrantedConsent() {
    return Consent::Current() == Consent::Status::NotRequired || Consent::Current() == Consent::Status::Obtained;
}

void UMPService::OnRun() {
    Consent::Update([self = engine::Ref(this)](std::string updateError) {
        if (!self) return;
        if (!updateError.empty()) return self->StartAdvertServices();
        Consent::ShowFormIfRequired([self](std::string formError) {
            if (self && (!formError.empty() || Consent::MayRequestAdverts())) self->StartAdvertServices();
        });
    });
}

void UMPService::StartAdvertServices() {
    if (!m_AdvertisementProvider) m_AdvertisementProvider = ServiceLocator::Get<AdvertisementProvider>();
    if (m_AdvertisementProvider) Runlets::Start(InitializeAds(m_AdvertisementProvider));
}

engine::Runlet UMPService::InitializeAds(engine::Ref<AdvertisementProvider> provider) {
    co_await provider->InitializeAds();
    IsAdsInitialized = true;
}

}
