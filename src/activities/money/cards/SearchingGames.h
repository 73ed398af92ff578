#pragma once
#include "activities/money/cards/PexaGameManagerBase.h"

namespace App {

class Dumpster;
class DumpsterItemSettings;
class SearchingNumberGameSettings;

struct SearchingTreasureGameContext final : engine::Object {
    engine::Ref<App::Dumpster> Dumpster;
    const DumpsterItemSettings* Settings = nullptr;
};

struct SearchingNumberGameContext final : engine::Object {
    const SearchingNumberGameSettings* Settings = nullptr;
    std::function<void(int money)> OnGainReward;
};

/// A dumpster's cards: money, poison, or a game of numbers.
class SearchingTreasureGameManager final : public PexaGameManagerBase {
    ENGINE_TYPE(SearchingTreasureGameManager)
public:
    void Initialize(const SearchingTreasureGameContext& context, const Cards& cards,
                    const engine::Ref<ViewsManager>& views, const engine::Ref<GameplayDirector>& director);
    /// Gives one turn back.
    void RemoveAttempts() { --m_CurrentAttempts; }

    int Damage = 0;                   ///< hit points, taken when the result closes
    bool IsAllowedDataRelease = true; ///< false while the number game lies over it

private:
    void OnUpdate() override;
    bool CanTouchOnCard() const override { return !m_InnerGameTimer.Running(); }
    void ShuffleCards() override;
    void ResolveCard(const Card& card) override;
    void StopGame() override;
    /// Pays and counts in one step: whoever ended the game in between would be paid without end.
    void Collect(int multiplier);

    engine::Ref<Dumpster> m_Dumpster;
    const DumpsterItemSettings* m_DumpsterSettings = nullptr;
    DurationTimer m_InnerGameTimer{TimeType::Unscaled};
};

/// One of the numbered cards wins; each miss tells whether it is higher or lower.
class SearchingNumberGameManager final : public PexaGameManagerBase {
    ENGINE_TYPE(SearchingNumberGameManager)
public:
    void Initialize(const SearchingNumberGameContext& context, const Cards& cards,
                    const engine::Ref<ViewsManager>& views, const engine::Ref<GameplayDirector>& director);

    std::string TextHelp;
    int TargetNumber = 0;

private:
    bool IsGameOver() const override { return PexaGameManagerBase::IsGameOver() || m_IsFound || TargetNumber == 0; }
    void ShuffleCards() override;
    void ResolveCard(const Card& card) override;
    void OnGameOver() override;
    void StopGame() override;

    std::function<void(int)> m_OnGainReward;
    bool m_IsFound = false;
};

}
