/*
 * Runs the card game of a dumpster and the number game that can open on top of it.
 * DumpsterInteractiveObject opens the first only while the saved attempts are below the allowed
 * count. The treasure game gathers Money and Damage, and settles them in Collect after the result
 * view, where the attempt is recorded too. A SearchingNumber card opens the nested game after a
 * short wait, and that game hands its winnings back through OnGainReward before returning to the
 * view below.
 */
#include "activities/money/cards/SearchingGames.h"

#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/ResultWithRewardAdsViewContext.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/activities/BlockableActivitySaves.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/MinigameSettings.h"
#include "foundation/settings/catalogues/RewardsSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/interaction/ActivityContexts.h"
#include "world/props/StreetObjects.h"

ENGINE_DESCRIBE(App::DumpsterInteractiveObject) { ENGINE_FIELD(m_Dumpster); }
ENGINE_DESCRIBE(App::SearchingTreasureGameManager) {}
ENGINE_DESCRIBE(App::SearchingNumberGameManager) {}

namespace App {

using engine::Ref;

void DumpsterInteractiveObject::ExecuteAction() {
    constexpr int BlockedTextID = 4181;
    if (!m_Dumpster) m_Dumpster = Sceneling()->FindInParents<Dumpster>();
    const auto* settings = SettingsManager::RewardsSettings()->DumpsterSettings()[m_Dumpster->DumpsterSettingsID()];
    if (!settings) return engine::Log::Error("Missing Settings for ID {0}", m_Dumpster->DumpsterSettingsID());
    const auto rules = settings->SearchingTreasureGameSettingsItem();
    const auto views = ServiceLocator::Get<ViewsManager>();
    const auto saves = ServiceLocator::Get<DumpsterSaveDataManager>();
    const auto record = saves->Load(settings->ID());
    SearchingTreasureGameSaveData& games = record->m_SearchingTreasureGameSaveData;
    saves->IsTimeToReset(games, rules->ResetDuration());

    if (games.m_Attempts >= rules->AllowedAttemptsCount()) {
        const std::string left = TickProvider::GetFormatText(
            saves->GetRemainingTicks(games), rules->ResetDuration().ReuseSetting().DurationTextFormat());
        // The offer replaces the game view. Its callback captures the record that was checked
        // above, so a shortened block applies to the same dumpster.
        return Feedback::ShowBlockedOffer(
            views, engine::Format(Feedback::Text(BlockedTextID), left), rules->ResetDuration().RewardSetting(),
            rules->ReduceBlockTimeAdInGameSettingsItemID(), [saves, record](const DurationSettings& by) {
                saves->Reduce(record->m_SearchingTreasureGameSaveData, by);
            });
    }
    const auto context = std::make_shared<SearchingTreasureGameContext>();
    context->Dumpster = m_Dumpster;
    context->Settings = settings;
    views->ShowView(PanelType::SearchingTreasureGame, context);
}

// --- Treasure

void SearchingTreasureGameManager::Initialize(const SearchingTreasureGameContext& context, const Cards& cards,
                                              const Ref<ViewsManager>& views, const Ref<GameplayDirector>& director) {
    m_Dumpster = context.Dumpster;
    m_DumpsterSettings = context.Settings;
    Damage = 0;
    IsAllowedDataRelease = true;
    m_InnerGameTimer.Stop();
    PexaGameManagerBase::Initialize(*m_DumpsterSettings->SearchingTreasureGameSettingsItem(), cards, views, director);
}

void SearchingTreasureGameManager::ShuffleCards() {
    const auto rules = m_DumpsterSettings->SearchingTreasureGameSettingsItem();
    AddActionCards(rules->WinCardsCount(), ActionCardType::Win);
    AddActionCards(rules->MaliciousCardsCount(), ActionCardType::Malicious);
    AddActionCards(rules->SearchingNumberGameCardsCount(), ActionCardType::SearchingNumber);
    // Asks for as many as there are cards, and AddActionCards stops when none is free, so this
    // fills the rest. Of 12 cards with 4 Win, 2 Malicious and 1 SearchingNumber, 5 become Empty.
    // It must stay last, or the other kinds would find no free card.
    AddActionCards(m_Cards.Count(), ActionCardType::Empty);
}

void SearchingTreasureGameManager::ResolveCard(const Card& card) {
    Reveal(card);
    const CardInfo& info = card->CardInfo;
    if (info.Type == ActionCardType::Win) Money += info.Reward;
    if (info.Type == ActionCardType::Malicious) Damage += info.Reward;
    if (info.Type != ActionCardType::SearchingNumber) return;
    // With 5 turns allowed and 4 used, TryCard has just raised the count to 5; this makes it 4
    // again, so the check after ResolveCard finds the game still open.
    RemoveAttempts(); // until the inner game is over, so that this one cannot end before it
    // Leaves a second for the card to turn over. CanTouchOnCard refuses other cards while this
    // runs, so no further turn slips in before the nested game opens.
    m_InnerGameTimer.Run(1);
}

void SearchingTreasureGameManager::OnUpdate() {
    if (!m_InnerGameTimer.Done()) return;
    // Stopped before the view is shown, so that the next frame does not open another one.
    m_InnerGameTimer.Stop();
    IsAllowedDataRelease = false;
    const auto inner = std::make_shared<SearchingNumberGameContext>();
    inner->Settings = &m_DumpsterSettings->SearchingTreasureGameSettingsItem()->SearchingNumberGameSettings();
    // Takes back the turn that ResolveCard returned, along with the money won. It does not look
    // for the end of the game itself; that waits for the next call of CheckIsStopGame.
    inner->OnGainReward = [self = Ref(this)](int money) { self->Money += money, ++self->m_CurrentAttempts; };
    m_ViewsManager->ShowNestedView(PanelType::SearchingNumberGame, inner);
}

void SearchingTreasureGameManager::StopGame() {
    using Result = ResultWithRewardAdsViewContext;
    const auto result = std::make_shared<Result>();
    result->TitleText = Feedback::Text(6006);
    result->RewardLabelText = Feedback::Text(4034);
    result->RewardText = Feedback::Money(Money);
    // Without money there is nothing to double, so the chained assignment turns off both the ad
    // and the plain reward.
    result->IsAllowedAd = result->IsRewardWithoutAd = Money != 0;
    result->CloseButtonText = Feedback::Text(Money != 0 ? 4165 : Feedback::CloseTextID);
    result->AdInGameID = m_DumpsterSettings->SearchingTreasureGameSettingsItem()->DoubleRewardAdInGameSettingsItemID();
    // Nothing has been paid up to here. Closing the view pays once the sum, a completed ad twice,
    // so 150 becomes 150 or 300; an ad that ends in another way still pays the single sum.
    result->OnClose = {this, [this](const Result&) { Collect(1); }};
    result->OnAdCompleted = {
        this, [this](AdsShowResultType ad, const Result&) { Collect(ad == AdsShowResultType::Completed ? 2 : 1); }};
    m_ViewsManager->ShowView(PanelType::ResultWithRewardAds, result);
}

void SearchingTreasureGameManager::Collect(int multiplier) {
    if (Money != 0)
        CurrencyManager::Add(m_GameplayDirector->Saves()->playerSave, multiplier * Money, CurrencyType::GameMoney);
    const auto saves = ServiceLocator::Get<DumpsterSaveDataManager>();
    saves->Load(m_DumpsterSettings->ID())->m_SearchingTreasureGameSaveData.AddAttemps(1);
    saves->Save();
    // The harm comes after the money and the attempt are dealt with, so those count whatever the
    // damage does to the player.
    if (Damage < 1) return;
    // Damage is emptied as it is applied, so the same poison does not hurt twice.
    m_GameplayDirector->Player()->Health()->ApplyDamage(float(std::exchange(Damage, 0)), DamageTypes::Shot, {}, {}, 0);
    if (m_Dumpster) m_Dumpster->PlayDumpsterToxicGas();
}

// --- Numbers

void SearchingNumberGameManager::Initialize(const SearchingNumberGameContext& context, const Cards& cards,
                                            const Ref<ViewsManager>& views, const Ref<GameplayDirector>& director) {
    m_OnGainReward = context.OnGainReward;
    m_StopGameDelay = 2;
    m_IsFound = false;
    TextHelp = Feedback::Text(4185);
    PexaGameManagerBase::Initialize(*context.Settings, cards, views, director);
}

void SearchingNumberGameManager::ShuffleCards() {
    // At most one card wins, however many the settings ask for, because the hints need a single
    // target.
    AddActionCards(std::min(m_GameSettings->WinCardsCount(), 1), ActionCardType::Win);
    AddActionCards(m_Cards.Count(), ActionCardType::Empty);
    const Card* target = m_Cards.Find([](const Card& card) { return card->CardInfo.Type == ActionCardType::Win; });
    // Card numbers start from 1, so 0 means there is no target, and IsGameOver then ends the game
    // at the first check.
    TargetNumber = target ? (*target)->CardInfo.ID : 0;
}

void SearchingNumberGameManager::ResolveCard(const Card& card) {
    constexpr int SmallerTextID = 4186, GreaterTextID = 4187, FoundTextID = 4188;
    Reveal(card);
    const int number = card->CardInfo.ID;
    // Cards other than the winning one were dealt a reward of 0, so no test of the kind is needed.
    Money += card->CardInfo.Reward;
    m_IsFound = number == TargetNumber;
    const int hint = m_IsFound ? FoundTextID : TargetNumber > number ? GreaterTextID : SmallerTextID;
    TextHelp =
        Feedback::Colored(engine::Format(Feedback::Text(hint), number), m_IsFound ? Feedback::Green : Feedback::Red);
    // A negative product means the card lies on the other side of the guess from the target. With
    // target 7 and guess 4, card 2 gives -2 * 3 = -6 and is disabled, while card 5 gives 1 * 3 = 3
    // and stays. After a hit the second factor is 0, so this loop disables nothing.
    for (const Card& other : m_Cards)
        if ((other->CardInfo.ID - number) * (TargetNumber - number) < 0) other.Cast<CardNumberControl>()->DisableCard();
}

void SearchingNumberGameManager::OnGameOver() {
    // After a hit the help text from ResolveCard stays; otherwise it now gives the number away.
    // With a target of 0 no card matches below, and all of them are hidden.
    if (!m_IsFound) TextHelp = Feedback::Colored(engine::Format(Feedback::Text(4189), TargetNumber), Feedback::Red);
    for (const Card& card : m_Cards)
        if (card->CardInfo.ID == TargetNumber)
            card.Cast<CardNumberControl>()->HightlightCard();
        else
            card.Cast<CardNumberControl>()->HideCard();
}

void SearchingNumberGameManager::StopGame() {
    // The callback is taken out before it is called, so a repeated StopGame cannot pay the reward
    // or count the turn in the outer game again.
    if (const auto reward = std::exchange(m_OnGainReward, {})) reward(Money);
    if (!m_ViewsManager->BackNestedView()) m_ViewsManager->ShowLastGameplayView();
}

}
