/*
 * Connects the casino games' scenes to the messages that close them or open the currency exchange.
 * The base class subscribes on initialising, remembers whether the exchange is open, and passes
 * the change on to a hook. Table games use that hook to hide their canvases, and check in each
 * frame whether the overlay may take input. Roulette instead clears its results when its scene
 * starts.
 */
#include "activities/casino/CasinoManagers.h"

#include "activities/casino/roulette/RouletteTable.h"
#include "engine/core/Describe.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/save/wallet/CurrencyExchangeManager.h"

ENGINE_DESCRIBE(App::CasinoMiniGameManagerBase) { ENGINE_FIELD(m_SceneID); }
ENGINE_DESCRIBE(App::RouletteManager) { ENGINE_FIELD(chipStackBlueprint); }
ENGINE_DESCRIBE(App::CasinoTableManager) {
    ENGINE_FIELD(worldCanvas);
    ENGINE_FIELD(overlayCanvas);
}
ENGINE_DESCRIBE(App::BlackJackManager) {}
ENGINE_DESCRIBE(App::HorsesRaceManager) {}
ENGINE_DESCRIBE(App::CasinoManager) {}
ENGINE_DESCRIBE(App::PayChip) {}

namespace App {

void CasinoMiniGameManagerBase::OnInitialize() {
    GameplayManager::OnInitialize();
    ServiceLocator::SubscribeMessage(MessageID::CasinoMiniGames::Exit, this, &CasinoMiniGameManagerBase::Exit);
    ServiceLocator::SubscribeMessage(MessageID::CurrencyExchange::ExchangeMoney, this,
                                     &CasinoMiniGameManagerBase::OnCurrencyExchangeChangeActiveState);
}

void CasinoMiniGameManagerBase::OnDeinitialize() {
    GameplayManager::OnDeinitialize();
    // Must mirror the subscriptions in OnInitialize; a subscription added there needs its
    // counterpart here.
    ServiceLocator::UnsubscribeMessage(MessageID::CasinoMiniGames::Exit, this, &CasinoMiniGameManagerBase::Exit);
    ServiceLocator::UnsubscribeMessage(MessageID::CurrencyExchange::ExchangeMoney, this,
                                       &CasinoMiniGameManagerBase::OnCurrencyExchangeChangeActiveState);
}

void CasinoMiniGameManagerBase::Exit(const engine::Payload&, const engine::Payload&) {
    ServiceLocator::Get<SceneLoadManager>()->LoadScene(DefaultReturnPortalData(*m_GameplayDirector), true);
}

void CasinoMiniGameManagerBase::OnCurrencyExchangeChangeActiveState(const engine::Payload&,
                                                                    const engine::Payload& data) {
    const auto context = data.As<CurrencyExchangeStateDataContext>();
    // A payload of another type counts as closed and does not reach the hook. The flag is set
    // first, so an override already sees the new state.
    m_IsCurrencyExchangeViewActive = context && context->IsActive();
    if (context) OnCurrencyExchangeChangeActiveState_Internal(*context);
}

void RouletteManager::OnInitialize() {
    CasinoMiniGameManagerBase::OnInitialize();
    // The results are reached statically rather than through this object, so they are reset
    // explicitly for each new session.
    RouletteGame::ResultManager::Reset();
}

void CasinoTableManager::OnFrame(float) {
    const auto views = IsInitialized() ? ServiceLocator::Get<ViewsManager>() : nullptr;
    const auto view = views ? views->GetActiveView() : nullptr;
    const auto group = overlayCanvas->FindComponent<engine::CanvasGroup>();
    // Before initialisation, or with no active view, this is false and the overlay takes no input.
    const bool isPlayed = view && view->IsGameplayView(); // not while the next scene loads
    if (group && group->IsInteractable() != isPlayed) group->SetInteractable(isPlayed);
}

void CasinoTableManager::OnCurrencyExchangeChangeActiveState_Internal(const CurrencyExchangeStateDataContext& context) {
    // Both canvases are the inverse of the exchange screen, so closing it brings them back
    // together.
    worldCanvas->SetActive(!context.IsActive());
    overlayCanvas->SetActive(!context.IsActive());
}

}
