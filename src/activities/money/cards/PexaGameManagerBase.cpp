/*
 * Holds the course common to the card games. TryCard counts a turn and passes the card to the
 * derived ResolveCard, then CheckIsStopGame looks for the end and starts m_StopTimer; once that is
 * done, OnFrame closes the game through StopGame. Initialize deals the cards itself by calling
 * ShuffleCards, so a derived class must store what its ShuffleCards reads before it calls the base
 * version.
 */
#include "activities/money/cards/PexaGameManagerBase.h"

#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/ui/Sprite.h"
#include "foundation/settings/catalogues/MinigameSettings.h"

ENGINE_DESCRIBE(App::PexaGameManagerBase) {}

namespace App {

using engine::Assets, engine::Random, engine::Ref;

void PexaGameManagerBase::Initialize(const PexeGameSettingsBase& settings, const Cards& cards,
                                     const Ref<ViewsManager>& views, const Ref<GameplayDirector>& director) {
    m_GameSettings = &settings;
    m_Cards = cards;
    m_ViewsManager = views;
    m_GameplayDirector = director;
    Money = m_CurrentAttempts = 0;
    m_OverallAttempts = settings.TurnCardAttemptsCount();
    for (const PexaGameGUIDataItem& item : settings.GUIGameDataItems()) {
        LoadedGUIGameDataItem& loaded = m_LoadedGUIGameDataItems[item.ActionCardType()];
        if (const auto& picture = item.AssetReferenceSprite().address; !picture.empty())
            loaded.Sprite = Assets::Load<engine::Sprite>(picture);
        if (const auto& sound = item.AssetReferenceAudioClip().address; !sound.empty())
            loaded.AudioClip = Assets::Load<engine::AudioClip>(sound);
    }
    // The picture of the Default kind serves as the back of the cards, so this has to follow the
    // loading loop.
    for (const Card& card : m_Cards) card->SetToDefaultState(m_LoadedGUIGameDataItems[ActionCardType::Default].Sprite);
    ShuffleCards();
    m_StopTimer.Stop();
    m_IsGameOver = false;
    m_IsInitialized = true;
}

void PexaGameManagerBase::Hide() {
    m_LoadedGUIGameDataItems.Clear();
    m_StopTimer.Stop();
    m_IsInitialized = false;
}

int PexaGameManagerBase::GetCardReward(ActionCardType type) const {
    constexpr int Harm = 20; // hit points
    if (type != ActionCardType::Win) return type == ActionCardType::Malicious ? Harm : 0;
    // Range leaves out its upper bound, hence the + 1: a step of 10 with multipliers 1 to 3 gives
    // 10, 20 or 30.
    return m_GameSettings->StepReward() *
           Random::Range(m_GameSettings->MinMultiplicatorReward(), m_GameSettings->MaxMultiplicatorReward() + 1);
}

void PexaGameManagerBase::AddActionCards(int count, ActionCardType type) {
    // A copy of the list, so removing entries leaves m_Cards whole, while the references still
    // reach the real cards. Kinds dealt first get first pick.
    Cards free = m_Cards;
    free.RemoveAll([](const Card& card) { return card->CardInfo.Type != ActionCardType::Default; });
    for (; count > 0 && !free.IsEmpty(); --count) {
        const size_t index = size_t(Random::Range(0, free.Count()));
        free[index]->InitializeCardInfo(type, GetCardReward(type));
        free.RemoveAt(index);
    }
}

void PexaGameManagerBase::Reveal(const Card& card) {
    const LoadedGUIGameDataItem& look = m_LoadedGUIGameDataItems[card->CardInfo.Type];
    card->Interactable = false;
    card->SetCardResolved(true);
    card->StartTurningCard(look.Sprite);
    Feedback::Play(look.AudioClip);
}

void PexaGameManagerBase::TryCard(const Card& card) {
    if (CheckIsStopGame() || !CanTouchOnCard()) return;
    // Counted before ResolveCard, which may give the turn back, and before the check that compares
    // the count with the limit.
    ++m_CurrentAttempts;
    ResolveCard(card);
    CheckIsStopGame();
}

bool PexaGameManagerBase::CheckIsStopGame() {
    // Once over, the game stays over: later calls return true without restarting the timer or
    // repeating OnGameOver.
    if (m_IsGameOver || !IsGameOver()) return m_IsGameOver;
    m_IsGameOver = true;
    m_StopTimer.Run(m_StopGameDelay);
    OnGameOver();
    return true;
}

void PexaGameManagerBase::Close() {
    // Without this, closing by hand during the delay would be followed by a second close from
    // OnFrame.
    m_StopTimer.Stop();
    StopGame();
}

void PexaGameManagerBase::OnFrame(float) {
    if (!m_IsInitialized) return;
    OnUpdate();
    if (m_StopTimer.Done()) Close();
}

}
