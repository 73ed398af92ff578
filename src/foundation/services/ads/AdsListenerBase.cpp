/*
 * Finds loaded adverts, passes load requests on to the network's own methods and runs the
 * countdown to a retry. The search for a ready advert, LoadAds and LoadBanner do nothing until the
 * network is initialized, while the search by ID works at any time. Results are written into
 * members and returned by reference.
 */
#include "foundation/services/ads/AdsListenerBase.h"

namespace App {

AdsListenerBase::Info AdsListenerBase::FindFirstReadyAdItemLoadingInfoByType(AdType adType) const {
    return IsInitialized() ? FindFirstReadyAdItemLoadingInfoByType_Internal(adType) : nullptr;
}

AdsListenerBase::Info AdsListenerBase::FindFirstReadyAdItemLoadingInfoByType_Internal(AdType adType) const {
    // The first match in list order wins, so the order of the items is their priority.
    const Info* found = LoadingInfoItems.Find(
        [&](const Info& info) { return (adType == AdType::Test || info->AdItem.m_AdType == adType) && IsReady(info); });
    return found ? *found : nullptr;
}

AdsListenerBase::Info AdsListenerBase::FindAdItemLoadingInfoByID(std::string_view id) const {
    const Info* found = LoadingInfoItems.Find([&](const Info& info) { return info->AdItem.m_ID == id; });
    return found ? *found : nullptr;
}

void AdsListenerBase::LoadAds() {
    if (IsInitialized()) LoadAds_Internal();
}

void AdsListenerBase::LoadBanner() {
    if (IsInitialized()) LoadBanners_Internal();
}

void AdsListenerBase::Update(float deltaTime) {
    // Zero means that no retry is planned, which is why the countdown must end on exactly 0 and
    // not below it.
    if (Timer == 0) return;
    Timer -= deltaTime;
    if (Timer > 0) return;
    // Cleared before loading: a load that fails at once may call SetLoadAdAttempt, and clearing
    // afterwards would wipe out that new retry.
    Timer = 0;
    LoadAds();
    LoadBanners_Internal();
}

const AdsShowResult& AdsListenerBase::CreateOrInitializeResult(AdsShowResultType type, AdType adType,
                                                               std::string message) {
    // As the object is polymorphic, typeid gives the derived listener's type, not this base.
    AdsShowResult.Initialize(type, typeid(*this), std::move(message));
    AdsShowResult.AdType = adType;
    return AdsShowResult;
}

const AdsInitializeResult& AdsListenerBase::CreateOrInitializeResult(AdsInitializeResultType type,
                                                                     std::string message) {
    AdsInitializeResult.Initialize(type, typeid(*this), std::move(message));
    return AdsInitializeResult;
}

const AdsLoadResult& AdsListenerBase::CreateOrInitializeResult(AdsLoadResultType type, std::string message) {
    AdsLoadResult.Initialize(type, typeid(*this), std::move(message));
    return AdsLoadResult;
}

}
