/*
 * Holds the player's state for the slot scene and offers it through getters, setters and events.
 * The Add methods compute a new total and pass it to the matching setter, so clamping, saving and
 * events stay in one place; AddCoins goes through the provider first. Load events report the
 * values read at the start, Change events those that differ later.
 */
#pragma once
#include "activities/casino/CurrencyMoneyGameProvider.h"
#include "activities/slots/SlotKit.h"

namespace App::Slots {

/// The player's coins, which mirror his chips, the win on display and his level.
class SlotPlayer final : public engine::Component, public OnePerScene<SlotPlayer> {
    ENGINE_TYPE(SlotPlayer)
public:
    int Coins() const { return m_Coins; }
    /// Also pays into the chips, or takes from them.
    void AddCoins(int amount);
    void SetCoinsCount(int count, bool raise = true);
    // A bet of exactly the whole balance is allowed; nothing is taken here.
    bool HasMoneyForBet(int total) const { return m_Coins >= total; }
    /// A welcome gift, once per device.
    void AddFbCoins();

    int WinCoins() const { return m_WinCoins; }
    void SetWinCoinsCount(int count);
    void AddWinCoins(int amount) { SetWinCoinsCount(m_WinCoins + amount); }
    void TakeWin();
    // The limit itself counts: with minWin at 5000, a win of 5000 is big and 4999 is not.
    bool IsBigWin(int coins) const { return useBigWinCongratulation && coins >= minWin; }

    int Level() const { return m_Level; }
    void SetLevel(int level, bool raise = true);
    void AddLevel(int levels) { SetLevel(m_Level + levels); }
    float LevelProgress() const { return m_LevelProgress; } ///< percent
    void SetLevelProgress(float progress, bool raise = true);
    // Adding 30 to a progress of 80 makes 110, which becomes one level and a progress of 0.
    void AddLevelProgress(float progress) { SetLevelProgress(m_LevelProgress + progress); }
    void SetDefaultData();

    Event<int> ChangeCoinsEvent, LoadCoinsEvent, ChangeWinCoinsEvent, LoadLevelEvent;
    Event<float> ChangeLevelProgressEvent, LoadLevelProgressEvent;
    // SetLevel announces the reward without paying it.
    Event<int, int, bool> ChangeLevelEvent; ///< level, reward, whether it is offered

private:
    void OnObjectCreated() override { Claim(this); }
    void OnFirstFrame() override;
    void OnFrame(float) override;
    void LoadCoins();
    void LoadLevel();
    void LoadLevelProgress();

    int defCoinsCount = 500, defFBCoinsCount = 100;
    // saveData covers coins, level and progress, but not the mark of the welcome gift.
    bool useLevelUpReward = true, useBigWinCongratulation = true, saveData = false;
    int levelUpReward = 3000, minWin = 5000; ///< coins
    std::string saveCoinsKey = "zr_slot_coins", saveFbCoinsKey = "zr_slot_fbcoins", saveLevelKey = "zr_slot_level",
                saveLevelProgressKey = "zr_slot_level_progress";
    Ref<CurrencyMoneyGameProvider> currencyMoneyGameProvider;
    int m_Coins = 0, m_WinCoins = 0, m_Level = 0;
    float m_LevelProgress = 0;
};

}
