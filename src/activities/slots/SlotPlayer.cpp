/*
 * Keeps the slot scene's coins, win and level, stores them if asked to and tells listeners about
 * changes. The chips held by CurrencyMoneyGameProvider are the real balance: AddCoins pays into or
 * out of them and reads the result back, and OnFrame copies them once the provider is initialized.
 * The setters clamp at 0 and stay silent when nothing changes. OnFirstFrame has to run before
 * AddCoins, which uses the provider fetched there.
 */
#include "activities/slots/SlotPlayer.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/storage/Preferences.h"
#include "foundation/app/messaging/ServiceLocator.h"

ENGINE_DESCRIBE(App::Slots::SlotPlayer) {
    ENGINE_FIELD(defCoinsCount);
    ENGINE_FIELD(defFBCoinsCount);
    ENGINE_FIELD(useLevelUpReward);
    ENGINE_FIELD(useBigWinCongratulation);
    ENGINE_FIELD(saveData);
    ENGINE_FIELD(levelUpReward);
    ENGINE_FIELD(minWin);
    ENGINE_FIELD(saveCoinsKey);
    ENGINE_FIELD(saveFbCoinsKey);
    ENGINE_FIELD(saveLevelKey);
    ENGINE_FIELD(saveLevelProgressKey);
}

namespace App::Slots {

using engine::Preferences;

void SlotPlayer::OnFirstFrame() {
    currencyMoneyGameProvider = ServiceLocator::Get<CurrencyMoneyGameProvider>();
    LoadCoins();
    LoadLevel();
    LoadLevelProgress();
}

void SlotPlayer::LoadCoins() {
    SetCoinsCount(saveData ? Preferences::Shared().GetInt(saveCoinsKey, defCoinsCount) : defCoinsCount, false);
    LoadCoinsEvent.Raise(m_Coins);
}

void SlotPlayer::LoadLevel() {
    // Loading passes raise as false because ChangeLevelEvent carries a reward: going from 0 to a
    // stored level 3 would otherwise announce 3 * 3000 = 9000 coins.
    SetLevel(saveData ? Preferences::Shared().GetInt(saveLevelKey) : 0, false);
    LoadLevelEvent.Raise(m_Level);
}

void SlotPlayer::LoadLevelProgress() {
    SetLevelProgress(saveData ? Preferences::Shared().GetFloat(saveLevelProgressKey) : 0, false);
    LoadLevelProgressEvent.Raise(m_LevelProgress);
}

// The exchange screen buys and sells chips while a game is open.
void SlotPlayer::OnFrame(float) {
    if (currencyMoneyGameProvider->GetIsInitialized()) SetCoinsCount(currencyMoneyGameProvider->CurrencyQuantity());
}

void SlotPlayer::AddCoins(int amount) {
    engine::Log::Info("AddCoins {0}", amount);
    if (amount >= 1)
        currencyMoneyGameProvider->Win(amount);
    else
        currencyMoneyGameProvider->Bet(-amount);
    SetCoinsCount(currencyMoneyGameProvider->CurrencyQuantity());
}

// Changes the mirrored number but not the chips, so OnFrame replaces a differing count once the
// provider is initialized.
void SlotPlayer::SetCoinsCount(int count, bool raise) {
    count = std::max(count, 0);
    if (std::exchange(m_Coins, count) == count) return;
    if (saveData) Preferences::Shared().SetInt(saveCoinsKey, count);
    if (raise) ChangeCoinsEvent.Raise(count);
}

void SlotPlayer::AddFbCoins() {
    if (Preferences::Shared().GetInt(saveFbCoinsKey) != 0) return;
    // The flag is stored whatever saveData says, and before the gift is paid, so a second call
    // returns early.
    Preferences::Shared().SetInt(saveFbCoinsKey, 1);
    AddCoins(std::max(defFBCoinsCount, 0));
}

void SlotPlayer::SetWinCoinsCount(int count) {
    count = std::max(count, 0);
    if (std::exchange(m_WinCoins, count) != count) ChangeWinCoinsEvent.Raise(count);
}

void SlotPlayer::TakeWin() {
    // The win has to be paid before it is reset, since the reset clears the amount that AddCoins
    // reads.
    AddCoins(m_WinCoins);
    SetWinCoinsCount(0);
}

void SlotPlayer::SetLevel(int level, bool raise) {
    level = std::max(level, 0);
    // The exchange returns the old level, so gained is negative on a fall; the reward is then
    // clamped to 0.
    const int gained = level - std::exchange(m_Level, level);
    if (gained == 0) return;
    if (saveData) Preferences::Shared().SetInt(saveLevelKey, level);
    if (raise) ChangeLevelEvent.Raise(level, std::max(std::max(levelUpReward, 0) * gained, 0), useLevelUpReward);
}

void SlotPlayer::SetLevelProgress(float progress, bool raise) {
    // A progress of 250 gives 2 levels and starts again at 0; 99.5 gives none and is kept.
    const int levels = progress >= 100 ? int(progress) / 100 : 0;
    progress = levels ? 0 : std::max(progress, 0.0f);
    const bool hasChanged = std::exchange(m_LevelProgress, progress) != progress;
    // The new progress is already in place here, so a listener of ChangeLevelEvent that asks for
    // LevelProgress gets the new value.
    SetLevel(m_Level + levels, raise);
    if (hasChanged && saveData) Preferences::Shared().SetFloat(saveLevelProgressKey, progress);
    if (hasChanged && raise) ChangeLevelProgressEvent.Raise(progress);
}

void SlotPlayer::SetDefaultData() {
    SetCoinsCount(defCoinsCount);
    // Clearing the flag lets AddFbCoins pay its gift again.
    Preferences::Shared().SetInt(saveFbCoinsKey, 0);
    SetLevel(0);
    SetLevelProgress(0);
}

}
