#pragma once
#include "activities/money/cards/CardControls.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class AudioClip;
}

namespace App {

class GameplayDirector;
class PexeGameSettingsBase;
class ViewsManager;

/// A game of turning cards: deals their kinds, counts the turns and closes a moment after the last one.
class PexaGameManagerBase : public engine::Component {
    ENGINE_TYPE(PexaGameManagerBase)
public:
    using Card = engine::Ref<CardControlBase>;
    using Cards = engine::List<Card>;

    void TryCard(const Card& card);
    bool CheckIsStopGame();
    /// Ends it now.
    void Close();
    void Hide();
    bool IsInitialized() const { return m_IsInitialized; }
    int RemainAttempts() const { return m_OverallAttempts - m_CurrentAttempts; }

    int Money = 0; ///< found so far

protected:
    void Initialize(const PexeGameSettingsBase& settings, const Cards& cards, const engine::Ref<ViewsManager>& views,
                    const engine::Ref<GameplayDirector>& director);
    /// Deals `count` of the cards that have no kind yet, or as many as there are.
    void AddActionCards(int count, ActionCardType type);
    /// Turns it over with its kind's picture and sound.
    void Reveal(const Card& card);

    virtual void OnUpdate() {}
    virtual bool IsGameOver() const { return m_CurrentAttempts >= m_OverallAttempts; }
    virtual bool CanTouchOnCard() const { return true; }
    virtual void ShuffleCards() = 0;
    virtual void ResolveCard(const Card& card) = 0;
    virtual void OnGameOver() {}
    virtual void StopGame() = 0;

    const PexeGameSettingsBase* m_GameSettings = nullptr;
    Cards m_Cards; ///< owned by the screen
    engine::Ref<ViewsManager> m_ViewsManager;
    engine::Ref<GameplayDirector> m_GameplayDirector;
    int m_CurrentAttempts = 0, m_OverallAttempts = 0;
    float m_StopGameDelay = 1; ///< seconds of real time

private:
    struct LoadedGUIGameDataItem {
        engine::Held<engine::Sprite> Sprite;
        engine::Held<engine::AudioClip> AudioClip;
    };

    void OnFrame(float) override;
    int GetCardReward(ActionCardType type) const;

    engine::Map<ActionCardType, LoadedGUIGameDataItem> m_LoadedGUIGameDataItems;
    DurationTimer m_StopTimer{TimeType::Unscaled};
    bool m_IsGameOver = false, m_IsInitialized = false;
};

}
