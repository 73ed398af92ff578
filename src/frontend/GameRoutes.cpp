/*
 * Registers the handlers that turn messages, input buttons and world interactions into screens.
 * Three tables go into ScreenRoutes during static initialization, in the order messages, buttons,
 * interactions; the handlers run later, with the MvcApp they are given. A typical handler picks a
 * PanelType and a context from the sender or the data, then has the app's ViewsManager show it
 * plainly, nested, or in place of a covered view. The InteractiveObject message links two of the
 * tables: it hands its sender to Routes::Interact, and the interaction answers tell such objects
 * apart by type.
 */
#include "activities/farming/FieldsManager.h"
#include "activities/hairsalon/Customer.h"
#include "activities/loot/events/ChristmasTreeTriggerZone.h"
#include "activities/money/atm/ATMContexts.h"
#include "activities/money/garage/GarageManager.h"
#include "activities/money/garage/VehicleShopScene.h"
#include "activities/quests/QuestManager.h"
#include "activities/quests/TutorialServiceManager.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/PanelTypeHelper.h"
#include "foundation/gui/ScreenRoutes.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/AchievementsLoadingViewContext.h"
#include "foundation/gui/contexts/DialogContextBase.h"
#include "foundation/gui/contexts/IConfirmViewContext.h"
#include "foundation/gui/contexts/ScreenContexts.h"
#include "foundation/gui/controls/GamePromoControl.h"
#include "foundation/input/InputActions.h"
#include "foundation/records/SelectableClothesKindButton.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/cloud/ICloudDataSynchronizer.h"
#include "foundation/services/AchievementService.h"
#include "foundation/services/GamePlayService.h"
#include "foundation/services/RateAppService.h"
#include "foundation/services/ads/UMPService.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/dogs/IDogReviveContext.h"
#include "world/interaction/InteractiveShoppingZone.h"
#include "world/interaction/RestPlaceInteractiveObject.h"
#include "world/interaction/WorldInteractions.h"
#include "world/player/SwimController.h"
#include "world/player/camera/CameraManager.h"
#include "world/population/teleports/Teleports.h"
#include "world/vehicles/VehicleComponents.h"

// Which message, button or thing in the world opens which screen.

namespace App {
namespace {

using engine::Payload;
using engine::Ref;
using Routes = ScreenRoutes;

// Gives an empty reference while the app has no gameplay director, so callers must test the result
// before using it.
Ref<PlayerAgent> PlayerOf(const MvcApp& app) {
    return app.GameplayDirector() ? app.GameplayDirector()->Player() : Ref<PlayerAgent>();
}

// Empty when there is no player or he has no SwimController. Both users, IsSwimming and the ship
// shop button, test for that first.
Ref<SwimController> SwimOf(const MvcApp& app) {
    const Ref<PlayerAgent> player = PlayerOf(app);
    return player ? player->FindComponent<SwimController>() : Ref<SwimController>();
}

// Answers false when no RateAppService is found, so callers need no test of their own.
bool TryReview(bool isNested) {
    const auto service = DontDestroyOnLoadManager::GetComponent<RateAppService>();
    return service && service->TryReview(isNested);
}

/// Not yet while his feet only reach into the shallows: if he comes to stand there, nothing would end that screen.
bool IsSwimming(const MvcApp& app) {
    const auto swim = SwimOf(app);
    // A missing controller counts as not swimming, which leaves the callers with the plain on-foot
    // screen.
    return swim && swim->Runnable() && swim->Running();
}

/// On foot again: on land or in the water.
void ShowOnFoot(MvcApp& app) {
    app.ViewsManager()->ShowView(PanelTypeHelper::GetOnFootView(app.GetSceneType()));
    // This comes second so that Swiming is the last screen asked for. In the other order the
    // on-foot screen would take its place while he is still in the water.
    if (IsSwimming(app)) app.ViewsManager()->ShowView(PanelType::Swiming);
}

// An open promo takes the click first: if it could be closed, the screen below stays as it is.
// Only without a promo, or when TryClose refuses, does the click lead back to the last gameplay
// view.
void OnResume(MvcApp& app, const Payload&, const Payload&) {
    const auto promo = DontDestroyOnLoadManager::GetComponent<GamePromoControl>();
    if (!promo || !promo->TryClose()) app.ViewsManager()->ShowLastGameplayView();
}

void OnClothesShop(MvcApp& app, const Payload& sender, const Payload& data) {
    const bool isSelector = app.CharacterSelectorType() == CharacterSelectorType::CharacterSelector;
    // The context is the same for both screens. An app set to the CharacterSelector type never
    // gets the ClothesShop screen from this message.
    app.ViewsManager()->ShowView(isSelector ? PanelType::CharacterSelector : PanelType::ClothesShop,
                                 Routes::Sender<IClothesShoppingContext>(sender, data));
}

// The slide sound plays before the screen is chosen, so it is heard on either way out. It needs a
// director of the concrete GameplayDirector type that has a camera manager; otherwise the change
// is silent.
void OnMainView(MvcApp& app, const Payload&, const Payload&) {
    const auto director = app.GameplayDirector().As<GameplayDirector>();
    if (director && director->CameraManager()) director->CameraManager()->PlaySlideSound();
    const auto views = app.ViewsManager();
    // From the character selector the first try is to step back to the view it was nested in. If
    // BackNestedView finds none and returns false, the default view of the scene type is shown as
    // from anywhere else.
    if (views->CompareActiveViewType(PanelType::CharacterSelector) && views->BackNestedView()) return;
    views->ShowView(PanelTypeHelper::GetDefaultView(app.GetSceneType()));
}

// Does nothing without a player or without a WeaponInventory on him, so the button may be pressed
// in scenes that have neither.
void OnNextWeapon(MvcApp& app, const Payload&, const Payload&) {
    const Ref<PlayerAgent> player = PlayerOf(app);
    if (const auto inventory = player ? player->FindComponent<WeaponInventory>() : nullptr) inventory->SwitchGun();
}

void OnPurchaseScreen(MvcApp& app, const Payload&, const Payload& data) {
    const auto views = app.ViewsManager();
    // Data sent with the message goes to the shop unchanged. Only when there is none is a new
    // context made here, with the view manager in it.
    views->ShowNestedView(PanelType::ShopView,
                          data.IsNothing() ? Payload(std::make_shared<ShopViewContext>("", views)) : data);
}

void OnCharacterSelector(MvcApp& app, const Payload& sender, const Payload& data) {
    const auto views = app.ViewsManager();
    const Payload context = Routes::Sender<IClothesShoppingContext>(sender, data);
    // Nested only when both hold: the clothes shop is active and one of its kind buttons sent the
    // message. That keeps the shop underneath, and OnMainView can go back to it with
    // BackNestedView. From any other place the selector is shown as a view of its own.
    if (views->CompareActiveViewType(PanelType::ClothesShop) && sender.Is<SelectableClothesKindButton>())
        views->ShowNestedView(PanelType::CharacterSelector, context);
    else
        views->ShowView(PanelType::CharacterSelector, context);
}

// Chooses the screen by the type of the vehicle the player is in when the message arrives; the
// message's own sender and data are not used.
void OnVehicleEnter(MvcApp& app, const Payload&, const Payload&) {
    const Ref<PlayerAgent> player = PlayerOf(app);
    const auto vehicle = player ? player->GetVehicle() : nullptr;
    PanelType screen = PanelType::Vehicle;
    // Without a player or a vehicle the type is taken as Car. Car has no case, so it ends in
    // default and keeps the Vehicle screen set above, as does every other type not listed. A
    // Skateboard, for example, gives Skate. A new vehicle type needs a case here only if it has a
    // screen of its own.
    switch (vehicle ? vehicle->type : VehicleType::Car) {
    case VehicleType::Helicopter: screen = PanelType::Helicopter; break;
    case VehicleType::Bicycle: screen = PanelType::Bicycle; break;
    case VehicleType::Gyroboard: screen = PanelType::Gyroboard; break;
    case VehicleType::Tank: screen = PanelType::Tank; break;
    case VehicleType::Skateboard: screen = PanelType::Skate; break;
    case VehicleType::Mech: screen = PanelType::Mech; break;
    case VehicleType::Airplane: screen = PanelType::Airplane; break;
    case VehicleType::Glider: screen = PanelType::Glider; break;
    case VehicleType::Mount: screen = PanelType::Mount; break;
    case VehicleType::Transformer: screen = PanelType::Transformer; break;
    case VehicleType::Animal: screen = PanelType::Animal; break;
    case VehicleType::Drone: screen = PanelType::Drone; break;
    default: break;
    }
    app.ViewsManager()->ShowView(screen);
}

// Flying may end while another view, such as the map, lies over the flying screen. Then the view
// on top stays, and only the covered Flying entry is exchanged, so that closing the top view does
// not lead back to a flight that is over.
void OnFlyingEnded(MvcApp& app, const Payload&, const Payload&) {
    if (app.ViewsManager()->CompareActiveViewType(PanelType::Flying)) return ShowOnFoot(app);
    const PanelType onFoot = PanelTypeHelper::GetOnFootView(app.GetSceneType());
    // One covered entry can be replaced by one view only, so swimming decides between the two
    // here, where ShowOnFoot would show both in turn.
    app.ViewsManager()->ReplaceCoveredView(PanelType::Flying, IsSwimming(app) ? PanelType::Swiming : onFoot);
}

// Has the same two cases as the end of flying: an active Swiming screen gives way to Game at once,
// a covered one is exchanged below whatever is on top.
void OnSwimmingEnded(MvcApp& app, const Payload&, const Payload&) {
    if (app.ViewsManager()->CompareActiveViewType(PanelType::Swiming))
        app.ViewsManager()->ShowView(PanelType::Game);
    else
        app.ViewsManager()->ReplaceCoveredView(PanelType::Swiming, PanelType::Game);
}

// Respawn is shown first, so a Dead or Busted screen that was active is no longer on top when the
// loop looks for it among the covered views. Replacing both with the on-foot view keeps the player
// from coming back to the screen of a death or an arrest that is over.
void OnRespawned(MvcApp& app, const Payload&, const Payload&) {
    app.ViewsManager()->ShowView(PanelType::Respawn);
    for (const PanelType ended : {PanelType::Dead, PanelType::Busted})
        app.ViewsManager()->ReplaceCoveredView(ended, PanelTypeHelper::GetOnFootView(app.GetSceneType()));
}

/// With the sender or the data, whichever is an ATM's context.
template <PanelType Type>
void OnATM(MvcApp& app, const Payload& sender, const Payload& data) {
    // The sender is tried first and wins if both are ATM contexts. The return ends the loop at the
    // first match, so one message opens one screen at most; if neither fits, nothing opens.
    for (const Payload& context : {sender, data})
        if (context.Is<IATMContext>()) return void(app.ViewsManager()->ShowView(Type, context));
}

/// Only with such a sender.
template <PanelType Type, class Context>
void OnlyWith(MvcApp& app, const Payload& sender, const Payload&) {
    // A sender of another type, or none, is passed over in silence, unlike in OnDogRevive, which
    // raises an error.
    if (sender.Is<Context>()) app.ViewsManager()->ShowView(Type, sender);
}

void OnQuestCompleted(MvcApp& app, const Payload& sender, const Payload& data) {
    // Every completion message adds one to the "quests" progress, whatever becomes of the screen,
    // so the message must be sent once for each quest.
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, &app, "quests", 1);
    app.ViewsManager()->ShowView(PanelType::QuestCompleted, Routes::Sender<IQuestManager>(sender, data));
}

void OnDogRevive(MvcApp& app, const Payload& sender, const Payload&) {
    // An absent sender is accepted and the screen opens without a context. A sender that is there
    // but of the wrong type is a programming error and is raised before any screen is touched.
    if (!sender.IsNothing() && !sender.Is<IDogReviveContext>())
        engine::Raise("A dog's revival was offered by something else");
    app.ViewsManager()->ShowView(PanelType::DogRevive, sender);
}

// Data that is not a YesNoViewContext is ignored. The dialog's answer is turned into another
// message, so whoever asks needs no handler on the context, only a SendMessageID.
void OnDialog(MvcApp& app, const Payload&, const Payload& data) {
    const auto context = data.As<YesNoViewContext>();
    if (!context) return;
    // The listener is added before the view is shown, so an answer cannot come too early.
    // AddUnique with the app as owner keeps a context that is shown again from sending its message
    // twice.
    if (!context->SendMessageID.empty())
        context->OnViewResult.AddUnique(&app, [&app](const Ref<YesNoViewContext>& answered) {
            // The listener goes away with the first answer, whether Yes or not, so a reused
            // context starts afresh when OnDialog sees it next.
            answered->OnViewResult.RemoveAll(&app);
            if (answered->Result == DialogResult::Yes) app.Send(answered->SendMessageID);
        });
    // Nested leaves the current screen beneath the question; otherwise the question is shown as a
    // view in its own right. The context decides.
    if (context->IsShowAsNestedView)
        app.ViewsManager()->ShowNestedView(PanelType::YesNoView, data);
    else
        app.ViewsManager()->ShowView(PanelType::YesNoView, data);
}

// Has the form of a button action and takes the app only for that reason. Without a
// VehicleShopSceneManager in the scene nothing happens.
void ShowGarage(MvcApp&) {
    if (const auto shop = ServiceLocator::Get<VehicleShopSceneManager>()) shop->ShowGarage();
}

// Gives ShowGarage the form of a message handler, so the message and the button share one way in.
void OnShowGarage(MvcApp& app, const Payload&, const Payload&) { ShowGarage(app); }

// Reached from a message and from a button; the test sits here so that neither can open the skills
// in the main menu.
void ShowSkills(MvcApp& app) {
    if (app.GetSceneType() != SceneType::Menu) app.ViewsManager()->ShowView(PanelType::Skills);
}

// The water must not be empty, since its context is used without a test. The button checks this
// before calling.
void ShowShipShop(MvcApp& app, const Ref<Water>& water) {
    const auto context = water->ShopViewContext();
    // The context belongs to the water, so both values are set anew at each opening, and before
    // the shop is shown and reads them.
    context->UsedWater = water;
    context->SetFromView(app.ViewsManager());
    app.ViewsManager()->ShowNestedView(PanelType::CityShop, context);
}

// The notice is dropped, not put off, when it would come at a bad moment: with no active view, or
// with one of the busy ones.
void OnAdsInfo(MvcApp& app, const Payload&, const Payload& data) {
    // AdsInfoView is in its own list, so a second notice does not nest over the first. A new
    // screen that must not be interrupted by ad notices belongs in here.
    static constexpr PanelType busy[] = {PanelType::ShopView,
                                         PanelType::CityShop,
                                         PanelType::AdsInfoView,
                                         PanelType::Respawn,
                                         PanelType::RewardSelection,
                                         PanelType::ResultWithRewardAds,
                                         PanelType::SearchingTreasureGame,
                                         PanelType::SearchingNumberGame};
    const auto views = app.ViewsManager();
    if (!views || !views->GetActiveView() || std::ranges::count(busy, views->GetActiveView()->GetViewType())) return;
    const auto context = std::make_shared<AdsViewInfoContext>();
    // Data that holds no string gives an empty message instead of an error.
    context->SetMessage(data.ValueOr<std::string>({}));
    // The active view is taken before the notice is nested over it; afterwards GetActiveView could
    // answer with the notice itself.
    context->SetShowViewAfterClosing(views->GetActiveView(), false);
    views->ShowNestedView(PanelType::AdsInfoView, context);
}

// Takes the answer of the cloud loading view. OK with saves at hand goes on to resolving the data
// and ends there. Every other result, or an app or scene that is gone, falls through to the lines
// below.
void OnCloudSynchronizeResult(const Ref<MvcApp>& app, const Ref<CloudSaveLoadingViewContext>& context) {
    const auto saves = app && app->Scene() ? app->Scene()->Saves() : nullptr;
    if (saves && context->Result == DialogResult::OK) return saves->ResolveCloudData();
    // Synchronizing was not confirmed, so the synchronizer is shut down, if there is one, before
    // the chance is used to ask for a review.
    if (saves && saves->CloudDataSynchronizer()) saves->CloudDataSynchronizer()->Deinitialize();
    TryReview(true);
}

void OnTrySynchronize(MvcApp& app, const Payload&, const Payload& data) {
    // Without a bool in the data the context is made with false.
    const auto context = std::make_shared<CloudSaveLoadingViewContext>(data.ValueOr(false));
    // The answer may come much later, so the callback holds a Ref, which OnCloudSynchronizeResult
    // tests, and not the bare reference to the app.
    context->OnViewResult.Add(&app, [app = Ref(&app)](Ref<CloudSaveLoadingViewContext> answered) {
        OnCloudSynchronizeResult(app, answered);
    });
    app.ViewsManager()->ShowNestedView(PanelType::CloudSaveLoading, context);
}

// Returns true only if the view was shown. OnCloudResolved needs that to know whether the review
// request has been handed over to the view or is still to be made.
bool TryShowAchievementLoadingView(MvcApp& app, bool isShowReview) {
    // Both must hold: the play service offers achievements and they can be synchronized now.
    // Otherwise no context is made and no view changes.
    if (!GamePlayService::IsAchievemtsAvailable() || !AchievementService::CanSynchronize()) return false;
    const auto context = std::make_shared<AchievementsLoadingViewContext>();
    context->IsTryRateReview = isShowReview;
    // The review waits until the achievements view closes, so the two do not compete for the
    // screen. Without isShowReview the callback stays unset.
    if (isShowReview) context->OnCloseView = [](const AchievementsLoadingViewContext&) { TryReview(false); };
    app.ViewsManager()->ShowView(PanelType::AchievementsLoading, context);
    return true;
}

void OnCloudResolved(MvcApp& app, const Payload&, const Payload& data) {
    // False leads to the tutorial check and then to the achievements, with no review asked for.
    // True asks for one: when the achievements view closes, or at once if that view could not be
    // shown.
    if (data.Value<bool>() == false) {
        TutorialServiceManager::CheckTutorialState(app.GameplayDirector());
        TryShowAchievementLoadingView(app, false);
    } else if (!TryShowAchievementLoadingView(app, true)) {
        // Reached only when no achievements view was shown, so one message makes one review
        // request, never two.
        TryReview(true);
    }
}

// Takes the inputs from the view below while the promo is open, so that a button does not act on
// both. OnPromoClosed gives them back to whichever view is active then.
void OnPromoOpened(MvcApp& app, const Payload&, const Payload&) {
    if (const auto& view = app.ViewsManager()->GetActiveView()) view->UnregisterInputs(true);
}

void OnPromoClosed(MvcApp& app, const Payload&, const Payload&) {
    if (const auto& view = app.ViewsManager()->GetActiveView()) view->RegisterInputs();
}

// After this the app shows neither the Dead nor the Respawn screen for these two messages. Busted
// is not dropped and still opens its screen.
void OnUnsubscribeRespawn(MvcApp& app, const Payload&, const Payload&) {
    app.Forget(MessageID::Player::Respawned);
    app.Forget(MessageID::Player::DiedLate);
}

// Short names for the table below. Show and Nested build a handler from a panel type and a
// function that picks the context out of sender and data.
constexpr auto Show = &Routes::Show;
constexpr auto Nested = &Routes::ShowNested;
// The null picker, for screens that are opened without a context.
constexpr Routes::ContextOf None = nullptr;
using Input = MessageID::InputSignal;
using Player = MessageID::Player;
using Quests = MessageID::Quest;
using GUI = MessageID::GUI;

// The bool exists for the sake of its initializer, which runs during static initialization. The
// entries may therefore only build handlers; the app and its services are first reached when a
// message arrives.
const bool hasMessages = [] {
    // The vector makes the entries writable, so that each can be moved into the routes. The
    // elements of a bare braced list are const and would be copied.
    for (Routes::Message& route : std::vector<Routes::Message>{
             {Input::MenuSceneClicked,
              [](MvcApp& app, const Payload&, const Payload&) { app.SceneLoadManager()->LoadMainMenu(); }},
             {Input::GameSceneClicked, Show(PanelType::CitySelection, None)},
             {Input::OptionsClicked, Show(PanelType::Options, None)},
             {Input::ResumeClicked, OnResume},
             {Input::GunShopClicked, Show(PanelType::GunShop, Routes::Sender<IShoppingZoneContextData>)},
             {Input::PromoCodeClicked, Show(PanelType::PromoCode, None)},
             {Input::ClothesShopClicked, OnClothesShop},
             {Input::SkateShopClicked, Show(PanelType::SkateShop, Routes::Sender<IShoppingZoneContextData>)},
             {Input::ShowMainViewClicked, OnMainView},
             {Input::NextWeaponClicked, OnNextWeapon},
             {Input::DogShopClicked, Show(PanelType::DogShop, None)},
             {Input::PurchaseScreenOpenClicked, OnPurchaseScreen},
             {Input::CharacterSelectorClicked, OnCharacterSelector},
             {Input::ChangeAdsConsent,
              [](MvcApp&, const Payload&, const Payload&) { UMPService::ShowPrivacyOptionsForm(); }},
             {Input::ResetMenuClicked, Show(PanelType::SaveResetMenu, None)},
             {MessageID::Vehicle::Enter, OnVehicleEnter},
             {MessageID::Vehicle::Leave, [](MvcApp& app, const Payload&, const Payload&) { ShowOnFoot(app); }},
             {Player::FlyingStarted, Show(PanelType::Flying, None)},
             {Player::FlyingStopped, OnFlyingEnded},
             {Player::SwimingStarted, Show(PanelType::Swiming, None)},
             {Player::SwimingStopped, OnSwimmingEnded},
             {Player::DiedLate, Show(PanelType::Dead, None)},
             {Player::Respawned, OnRespawned},
             {Player::Busted, Show(PanelType::Busted, None)},
             {Player::RestStarted, Show(PanelType::Resting, Routes::Sender<IRestContext>)},
             {Player::RestEnded, Show(PanelType::Game, None)},
             {MessageID::InteractiveObject::Interaction,
              [](MvcApp& app, const Payload& sender, const Payload&) { Routes::Interact(app, sender); }},
             {MessageID::ATM::OfferView, OnATM<PanelType::ATMOffer>},
             {MessageID::ATM::HackingTypeOfferView, OnATM<PanelType::ATMHackingTypeOffer>},
             {MessageID::ATM::InvestmentTypesOfferView, OnATM<PanelType::InvestmentTypesOffer>},
             {Quests::Offer, OnlyWith<PanelType::QuestOffer, IQuestProvider>},
             {Quests::Notification, Show(PanelType::QuestNotification, Routes::Sender<IQuestManager>)},
             {Quests::Failed, Show(PanelType::QuestFailed, Routes::Sender<IQuestManager>)},
             {Quests::Completed, OnQuestCompleted},
             {MessageID::ProgressTracker::ShowProgressTrackerView, Nested(PanelType::ProgressTracker, None)},
             {MessageID::Minigame::StartHackingTerminal,
              OnlyWith<PanelType::HackingScreen, IHackingTerminalMinigameContext>},
             {MessageID::Minigame::StartHackingCreditCard,
              OnlyWith<PanelType::HackingCreditCard, IHackingCreditCardMinigameContext>},
             {MessageID::Dog::ReviveOffer, OnDogRevive},
             {MessageID::Garage::GarageOffer, Show(PanelType::GarageOffer, Routes::DataAs<IGarageManagerContext>)},
             {MessageID::Game::SceneLoadingStarted,
              Show(PanelType::LoadingScreen, Routes::DataAs<ISceneLoadingContext>)},
             {MessageID::Game::Message, Nested(PanelType::Message, Routes::Data)},
             {MessageID::Game::ShowPlayersGuide, Show(PanelType::PlayersGuide, Routes::Sender<IPlayersGuideContext>)},
             {MessageID::Cloud::ActivationRequest,
              Nested(PanelType::ConfirmDialog, Routes::Sender<IConfirmViewContext>)},
             {MessageID::Investments::ShowStockMarket, Show(PanelType::StockExchangeMarket, None)},
             {MessageID::Investments::ShowBussinessInvestment, Show(PanelType::Investments, None)},
             {MessageID::Investments::BuyTransaction, Show(PanelType::StockExchangeBuyTransaction, Routes::Data)},
             {MessageID::Investments::SellTransaction, Show(PanelType::StockExchageSellTransaction, Routes::Data)},
             {MessageID::HairDressing::GameCompleted, Show(PanelType::HairDressingCompletedGameResult, Routes::Data)},
             {MessageID::AerialMinigames::ShowAerialMinigamesView, Show(PanelType::AerialMinigamesSelection, None)},
             {MessageID::AirTracks::ShowAirTracksView, Nested(PanelType::AirTracksMinigame, None)},
             {MessageID::AirTracks::ShowAirTracksSelectionView, Nested(PanelType::AirTracksSelection, None)},
             {MessageID::DialogView::ShowDialogView, OnDialog},
             {MessageID::VehiclesShop::Show, Show(PanelType::VehicleShopView, Routes::Sender<IVehicleShopContext>)},
             {Input::EnterVehicleShopClicked, OnShowGarage},
             {MessageID::PrisonFightClub::UnsubscribeRespawn, OnUnsubscribeRespawn},
             {GUI::ShowFastFoodDeliveryUpgrades, Show(PanelType::FastFoodDeliveryUpgrades, Routes::Data)},
             {MessageID::Wingsuit::ShowWingsuitView, Show(PanelType::WingsuitMinigame, None)},
             {MessageID::Wingsuit::ShowWingsuitSelectionView, Nested(PanelType::WingsuitSelection, None)},
             {MessageID::Wingsuit::ShowWingsuitResultView, Nested(PanelType::WingsuitResults, None)},
             {GUI::ShowTrailersShop, Show(PanelType::TrailerShopView, None)},
             {MessageID::Reward::ShowAdsInfoView, OnAdsInfo},
             {MessageID::Lockpicking::Completed, Show(PanelType::Game, None)},
             {GUI::ShowDroneStation, Show(PanelType::DroneStation, Routes::Data)},
             {MessageID::Cloud::ShowCloudResolveView, Nested(PanelType::CloudSaveResolver, Routes::Data)},
             {MessageID::Cloud::TrySynchronize, OnTrySynchronize},
             {GUI::ShowSkills, [](MvcApp& app, const Payload&, const Payload&) { ShowSkills(app); }},
             {MessageID::Cloud::ResolveDataCompleted, OnCloudResolved},
             {GUI::GamePromoOpened, OnPromoOpened},
             {GUI::GamePromoClosed, OnPromoClosed},
         })
        Routes::Add(std::move(route));
    return true;
}();

// Filled in like the messages, but the actions get only the app: a button has no sender and no
// data.
const bool hasButtons = [] {
    // The first entry names its type because a braced list needs one element from which the type
    // can be deduced; the others follow it.
    for (const Routes::Button& route : {
             Routes::Button{&InputActions::Pause, [](MvcApp& app) { app.OnPauseClicked(); }},
             {&InputActions::Map,
              [](MvcApp& app) {
                  const SceneType scene = app.GetSceneType(); // two that have no map
                  if (scene != SceneType::PrisonFightClub && scene != SceneType::AerialMinigames)
                      app.ViewsManager()->ShowView(PanelType::Map);
              }},
             {&InputActions::StartShopping,
              [](MvcApp& app) { app.ViewsManager()->ShowNestedView(PanelType::ShopView); }},
             {&InputActions::VehicleShop, ShowGarage},
             {&InputActions::ShowSkills, ShowSkills},
             {&InputActions::SwitchWeapon,
              [](MvcApp& app) {
                  // In scenes of any other type the button does nothing.
                  if (app.GetSceneType() == SceneType::Game) app.ViewsManager()->ShowView(PanelType::WeaponSelection);
              }},
             {&InputActions::ShipShop,
              [](MvcApp& app) {
                  // The water is tested before ShowShipShop uses it. Having used some water is not
                  // enough: he must also be walking in it now.
                  if (const auto swim = SwimOf(app); swim && swim->usedWater && swim->WalkingInWater())
                      ShowShipShop(app, swim->usedWater);
              }},
             {&InputActions::HotMenu,
              [](MvcApp& app) {
                  // Many scenes may have no fields, so an empty result is expected here and gives
                  // the ordinary hot menu.
                  const auto fields = ServiceLocator::Get<FieldsManager>(false);
                  app.ViewsManager()->ShowView(fields && fields->PlayerIsInFarmlands() ? PanelType::HotFarmingMenuView
                                                                                       : PanelType::HotMenuView);
              }},
         })
        Routes::Add(route);
    return true;
}();

/// Opens a screen for things of one kind, with the thing itself.
template <class T, PanelType Type>
bool ShowFor(MvcApp& app, const Payload& object) {
    // False leaves the object to other answers and changes no view; true says that it has been
    // dealt with.
    if (!object.Is<T>()) return false;
    app.ViewsManager()->ShowView(Type, object);
    return true;
}

// Each answer tests the object's type for itself and returns true if it takes the object as its
// own. Place an answer for a special type before one for a more general type or interface that it
// also fits.
const bool hasInteractions = [] {
    for (const Routes::Interaction& answer : std::vector<Routes::Interaction>{
             ShowFor<IATMContext, PanelType::ATMOffer>,
             [](MvcApp& app, const Payload& object) {
                 const auto zone = object.As<AirplaneShoppingZone>();
                 if (!zone) return false;
                 // The shop's context learns where it was opened from before it is shown.
                 zone->ShopViewContext->SetFromView(app.ViewsManager());
                 app.ViewsManager()->ShowNestedView(PanelType::CityShop, zone->ShopViewContext);
                 return true;
             },
             [](MvcApp& app, const Payload& object) {
                 const auto zone = object.As<HouseShoppingZone>();
                 if (zone) app.ViewsManager()->ShowView(PanelType::HouseShop, zone->Context());
                 // Here true also means that the shop was shown, as both depend on the zone alone.
                 return bool(zone);
             },
             ShowFor<FurnitureShoppingZone, PanelType::FurnitureShop>,
             ShowFor<RestPlaceInteractiveObject, PanelType::RestOffer>,
             [](MvcApp& app, const Payload& object) {
                 const auto zone = object.As<HouseRoomShoppingZone>();
                 // A zone without a room opens nothing but is still claimed by the return below,
                 // so the object is not offered as something else.
                 if (zone && zone->Room) app.ViewsManager()->ShowView(PanelType::HouseRoomShop, zone->Room);
                 return bool(zone);
             },
             ShowFor<HairDresser::Customer, PanelType::HairDressingShop>,
             [](MvcApp&, const Payload& object) {
                 const auto zone = object.As<ActionInteractiveZoneBase>();
                 if (zone) zone->ExecuteAction();
                 return bool(zone);
             },
             [](MvcApp& app, const Payload& object) {
                 // The gifts are checked as a side effect. The answer is false even for the tree,
                 // so the object is not claimed and can still match a later entry.
                 if (object.Is<ChristmasTreeTriggerZone>())
                     ServiceLocator::SendMessage(MessageID::Gifts::CheckGifts, &app);
                 return false;
             },
             ShowFor<IInvestmentContext, PanelType::Investments>,
             [](MvcApp& app, const Payload& object) {
                 const auto teleport = object.As<TeleportInteractiveObject>();
                 // The teleport gets the scene loader because entering it may mean loading another
                 // scene; no view is shown from here.
                 if (teleport) teleport->Enter(app.SceneLoadManager());
                 return bool(teleport);
             },
             ShowFor<ICityTeleportContext, PanelType::CitySelection>,
             [](MvcApp& app, const Payload& object) {
                 // Dumpsters and water shop triggers are acted on, yet not claimed: unless the
                 // object is also a dog shopping zone, the next test returns false.
                 if (const auto dumpster = object.As<DumpsterInteractiveObject>()) dumpster->ExecuteAction();
                 if (const auto trigger = object.As<WaterShopTrigger>()) ShowShipShop(app, trigger->AssignedWater);
                 if (!object.Is<DogInteractiveShoppingZone>()) return false;
                 const auto context = std::make_shared<DogShopViewContext>();
                 // Set only on this way in. The DogShopClicked message opens the same panel
                 // without a context.
                 context->IsSpawnOnGUI = true;
                 app.ViewsManager()->ShowView(PanelType::DogShop, context);
                 return true;
             },
         })
        Routes::Add(answer);
    return true;
}();

}
}
