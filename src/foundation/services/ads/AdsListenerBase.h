/*
 * Defines what a listener for one advert network must provide and how it reports back. Public
 * methods do the shared checks and then call protected virtual ones ending in _Internal, which a
 * network implements. Loading records are kept per item and hold the state that decides whether an
 * advert is ready. Outcomes are put into a reusable result object and raised through the
 * provider's events, for initializing, loading, the start of showing and its end.
 */
#pragma once
#include "foundation/services/ads/AdItemState.h"
#include "foundation/services/ads/AdsSettings.h"
#include "foundation/services/ads/AdsShowResultType.h"
#include "foundation/services/ads/SingleHandlerEvent.h"

namespace App {

struct DrassikAdItem : AdItem {};

enum class AdItemLoadState : int32_t { None = 0, Loading = 1, Failed = 2, Ready = 3 };

/// How far the next advert of one item has loaded.
class AdItemLoadingInfo {
public:
    // The App:: prefix is needed because the member has the same name as its type and hides it
    // inside the class.
    App::AdItem AdItem;
    App::AdsProviderType AdsProviderType{};
    AdItemLoadState AdItemLoadingState = AdItemLoadState::None;

    void SetLoadingState(AdItemLoadState state) { AdItemLoadingState = state; }
    // Back to None, so the item no longer counts as ready until a load succeeds again.
    void Reset() { AdItemLoadingState = AdItemLoadState::None; }
};

enum class AdsLoadResultType : int32_t { Failed = 1, Success = 2 };
enum class AdsInitializeResultType : int32_t { Failed = 1, Success = 2 };

// Shared by the three kinds of result below; T is the enum that says how it went.
template <class T>
struct ResultBase {
    // Zero until Initialize is called, which is not a value of the result enums here, as they
    // start at 1.
    T ResultType{};
    // Null until Initialize. Type information lives as long as the program, so the pointer does
    // not dangle.
    const std::type_info* ListenerType = nullptr;
    std::string Message; ///< the network's error text

    // Sets all three fields together, so nothing of an earlier result stays behind. A derived
    // field such as AdType has to be set separately.
    void Initialize(T resultType, const std::type_info& listenerType, std::string message) {
        ResultType = resultType;
        ListenerType = &listenerType;
        Message = std::move(message);
    }
};
struct AdsShowResult : ResultBase<AdsShowResultType> {
    App::AdType AdType{};
};
struct AdsLoadResult : ResultBase<AdsLoadResultType> {};
struct AdsInitializeResult : ResultBase<AdsInitializeResultType> {};

/// Where listeners report to.
class IAdsListenersProvider {
public:
    virtual ~IAdsListenersProvider() = default;

    SingleHandlerEvent<const AdsInitializeResult&> OnAdsInitialize;
    SingleHandlerEvent<const AdsLoadResult&> OnAdsLoad;
    // Two events with the same kind of argument: the first is for the outcome, the second for the
    // start.
    SingleHandlerEvent<const AdsShowResult&> OnAdsShow, OnAdsShowStart;

    void FireOnAdsShow(const AdsShowResult& result) const { OnAdsShow.Raise(result); }
    void FireOnAdsInitialize(const AdsInitializeResult& result) const { OnAdsInitialize.Raise(result); }
    void FireOnAdsLoad(const AdsLoadResult& result) const { OnAdsLoad.Raise(result); }
    void FireOnAdsShowStart(const AdsShowResult& result) const { OnAdsShowStart.Raise(result); }
};

/// The game's contact with one advert network: a loading record per item, and retries after a failed load.
class AdsListenerBase : public engine::Object {
public:
    using Info = std::shared_ptr<AdItemLoadingInfo>;
    // The provider is kept as a reference, so it must outlive the listener.
    explicit AdsListenerBase(IAdsListenersProvider& provider) : AdsListenersProvider(provider) {}

    virtual bool IsInitialized() const = 0;
    virtual bool IsShowing() const = 0;
    virtual App::AdsProviderType AdsProviderType() const = 0;

    float LoadAdAttemptDelay = 60; ///< seconds from a failed load to the next attempt
    float Timer = 0;               ///< seconds until then; 0 when none is planned

    // The record is dereferenced without a check, so pass one that a search has returned and that
    // is not null.
    void Show(const Info& info) { Show_Internal(*info); }
    /// `Test` matches every type.
    Info FindFirstReadyAdItemLoadingInfoByType(AdType adType) const;
    Info FindAdItemLoadingInfoByID(std::string_view id) const;
    void LoadAds();
    void LoadBanner();
    // A null record counts as not ready, so the result of a failed search can be passed in
    // directly.
    bool IsReady(const Info& info) const { return info && IsReady_Internal(*info); }
    void InitializeConsent() { InitializeConsent_Internal(); }
    // Calling it again starts the full delay anew: after 40 of 60 seconds, the wait is 60 again. A
    // delay of 0 would plan no retry, as Update takes 0 for idle.
    void SetLoadAdAttempt() { Timer = LoadAdAttemptDelay; }
    void Update(float deltaTime);

protected:
    virtual Info FindFirstReadyAdItemLoadingInfoByType_Internal(AdType adType) const;
    // The default trusts the recorded state; a network that can tell for itself may override it.
    virtual bool IsReady_Internal(const AdItemLoadingInfo& info) const {
        return info.AdItemLoadingState == AdItemLoadState::Ready;
    }
    virtual void Show_Internal(const AdItemLoadingInfo& info) = 0;
    virtual void LoadAds_Internal() = 0;
    virtual void LoadBanners_Internal() = 0;
    virtual void InitializeConsent_Internal() = 0;

    // Each result overwrites the previous one of its kind.
    const App::AdsShowResult& CreateOrInitializeResult(AdsShowResultType type, AdType adType, std::string message);
    // The reference points to a member, so copy the result if it is needed after the next one of
    // this kind.
    const App::AdsInitializeResult& CreateOrInitializeResult(AdsInitializeResultType type, std::string message);
    const App::AdsLoadResult& CreateOrInitializeResult(AdsLoadResultType type, std::string message);

    IAdsListenersProvider& AdsListenersProvider;
    // Records are shared pointers, so one handed out for showing stays valid even if the list
    // changes.
    engine::List<Info> LoadingInfoItems;
    App::AdsInitializeResult AdsInitializeResult;
    App::AdsShowResult AdsShowResult;
    App::AdsLoadResult AdsLoadResult;
};

}
