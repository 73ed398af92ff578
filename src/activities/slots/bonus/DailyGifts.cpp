/*
 * Gives the player a gift of coins for each period of a named timer, with a row of days that
 * starts over after too long an absence. The controller keeps two numbers in the preferences: the
 * day on offer, negative if there is none, and the day that comes next. A tick of the timer moves
 * the next day onto offer, the GUI controller sees this on its regular check and opens the window,
 * and the window's button has the reward paid and the offer cleared.
 */
#include "activities/slots/bonus/DailyGifts.h"
#include "activities/slots/QvSuitsSlotController.h"
#include "activities/slots/SlotPlayer.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/storage/Preferences.h"
#include "foundation/app/localization/LocalizationManager.h"

ENGINE_DESCRIBE(App::Slots::GameReward) {
    ENGINE_FIELD(coins);
    ENGINE_FIELD(icon);
    ENGINE_FIELD(iconOld);
}
ENGINE_DESCRIBE(App::Slots::DailyRewardController) {
    ENGINE_FIELD(rewards);
    ENGINE_FIELD(startFromZeroDayReward);
    ENGINE_FIELD(repeatingRewards);
    ENGINE_FIELD(hours);
    ENGINE_FIELD(minutes);
    ENGINE_FIELD(timerName);
    ENGINE_FIELD(nextRewardDayKey);
    ENGINE_FIELD(debug);
    type.Event("TimePassEvent", &App::Slots::DailyRewardController::TimePassEvent);
}
ENGINE_DESCRIBE(App::Slots::DailyRewardGUIController) { ENGINE_FIELD(dailyRewardPUBlueprint); }
ENGINE_DESCRIBE(App::Slots::DailyRewardLine) {
    ENGINE_FIELD(coinsText);
    ENGINE_FIELD(dayText);
    ENGINE_FIELD(rewardImage);
    ENGINE_FIELD(plateImage);
    ENGINE_FIELD(glowImage);
    ENGINE_FIELD(activePlateFirstSprite);
    ENGINE_FIELD(activePlateSprite);
    ENGINE_FIELD(activePlateLastSprite);
    ENGINE_FIELD(notActivePlateFirstSprite);
    ENGINE_FIELD(notActivePlateSprite);
    ENGINE_FIELD(notActivePlateLastSprite);
    ENGINE_FIELD(normalFont);
    ENGINE_FIELD(highLightFont);
    ENGINE_FIELD(highLightCoinsFont);
}
ENGINE_DESCRIBE(App::Slots::DailyRewardPopUp) {
    ENGINE_FIELD(dailyRewardLineBlueprint);
    ENGINE_FIELD(rewardsParent);
    type.Operation("Apply_Click", &App::Slots::DailyRewardPopUp::Apply_Click);
}

namespace App::Slots {

using engine::Preferences;

namespace {

constexpr int GetGiftTextID = 82000, GiftDayTextID = 82001;

}

// Finds the reward for a day past the end of the list. With seven rewards, day 9 gives index 2 if
// they repeat and index 6, the last, if not. Negative days count as day 0. The list must hold at
// least one reward.
const GameReward& DailyRewardController::RewardOf(int day) const {
    const int count = std::max(rewards.Count(), 1);
    return rewards[size_t(repeatingRewards ? std::max(day, 0) % count : std::clamp(day, 0, count - 1))];
}

// Stored one higher than it is, so that no gift (-1) becomes 0 and day 0 becomes 1. OnFirstFrame
// takes the one off again.
void DailyRewardController::SetRewardDay(int day) {
    Preferences::Shared().SetInt(nextRewardDayKey + "_due", 1 + (m_RewardDay = day));
}

void DailyRewardController::LoadNextRewardDay() { m_NextRewardDay = Preferences::Shared().GetInt(nextRewardDayKey); }

void DailyRewardController::SetNextRewardDay(int day) {
    Preferences::Shared().SetInt(nextRewardDayKey, m_NextRewardDay = day);
}

void DailyRewardController::ResetNextRewardDay() {
    if (debug) engine::Log::Info("reset reward day");
    SetNextRewardDay(0);
}

void DailyRewardController::OnFirstFrame() {
    LoadNextRewardDay();
    m_RewardDay = Preferences::Shared().GetInt(nextRewardDayKey + "_due") - 1; // offered, but not taken
    const bool exists = GlobalTimer::Exist(timerName);
    if (debug) engine::Log::Info(exists ? "timer exist: {0}" : "timer not exist: {0}", timerName);
    // Without a timer this is a first visit. The first gift is then either on offer at once or,
    // without startFromZeroDayReward, comes with the first tick.
    if (!exists) {
        StartTimer(true);
        if (!startFromZeroDayReward) return;
        ResetNextRewardDay();
        return MakeNextDayDue();
    }
    const engine::TimeSpan absence = engine::DateTime::Now() - GlobalTimer::GetLastTick(timerName);
    // One missed period is forgiven. With a period of 24 hours, 30 hours away keeps the row and 49
    // hours break it.
    const bool isBroken = absence > Period() + Period();
    if (debug)
        engine::Log::Info("daily reward {0}interrupted, timespan: {1}", isBroken ? "" : "not ", absence.TotalSeconds());
    StartTimer(isBroken);
    // Only the coming day goes back to 0. A gift that was on offer but not taken stays on offer.
    if (isBroken) ResetNextRewardDay();
}

void DailyRewardController::StartTimer(bool isNew) {
    if (debug && isNew) engine::Log::Info("start new");
    // A timer that is not new is picked up by its name instead of being started again. Either way
    // it is a new object, so the handler has to be added each time.
    gTimer = isNew ? GlobalTimer::Start(timerName, Period()) : std::make_shared<GlobalTimer>(timerName);
    gTimer->TimePassedEvent.Add(this, &DailyRewardController::OnTimePassed);
}

void DailyRewardController::MakeNextDayDue() {
    // Must come before the step to the next day, which changes the number read here. A gift still
    // waiting is replaced: if day 2 was not taken, the tick puts day 3 in its place.
    SetRewardDay(m_NextRewardDay);
    IncNextRewardDay();
}

void DailyRewardController::OnFrame(float) {
    // The local copy keeps the timer alive during Update. A tick leads to OnTimePassed, which puts
    // a new timer into gTimer and would otherwise destroy the one still running.
    if (const auto timer = gTimer) timer->Update();
}

void DailyRewardController::OnTimePassed() {
    if (debug) engine::Log::Info("time passed");
    MakeNextDayDue();
    // Raised once the new day is set, so listeners can already read it from RewardDay.
    TimePassEvent.Raise();
    StartTimer(true);
}

void DailyRewardController::ApplyReward() {
    if (m_RewardDay < 0) return;
    // Read first, because the next line clears the day it depends on. Clearing before paying means
    // that a second call finds nothing to pay.
    const int coins = RewardOf(m_RewardDay).coins;
    SetRewardDay(-1);
    if (debug) engine::Log::Info("add coins: {0}", coins);
    SlotPlayer::Instance->AddCoins(coins);
}

void DailyRewardController::ResetData() {
    ResetNextRewardDay();
    GlobalTimer::RemoveTimerPrefs(timerName);
}

// Watches for the whole visit: a gift falls due with a tick of the timer.
void DailyRewardGUIController::OnFirstFrame() {
    CallRepeating(1.5f, 1.5f, [this] {
        // While something else is on the screen the gift just waits, and the next check 1.5
        // seconds later tries again.
        const bool isBusy = QvSuitsSlotController::IsCovered() || QvSuitsSlotController::Instance->Overlay();
        if (DailyRewardController::Instance->RewardDay() >= 0 && !isBusy)
            SlotGuiController::Instance->ShowPopUp(dailyRewardPUBlueprint);
    });
}

// Days count from 0 but are shown from 1. Days before today get the old icon and the plain fonts,
// today and later ones the highlighted fonts, and only today has the glow and the active plate.
void DailyRewardLine::Fill(int day, int firstDay, int today, const GameReward& reward) {
    SetTextString(coinsText, FormatCoins(reward.coins));
    SetTextString(
        dayText,
        engine::Format(LocalizationManager::GetLocalizedText(day == today ? GetGiftTextID : GiftDayTextID), day + 1));
    SetImageSprite(rewardImage, day < today ? reward.iconOld : reward.icon);
    SetShown(glowImage, day == today);
    if (coinsText) coinsText->SetFont(day < today ? normalFont : highLightCoinsFont);
    if (dayText) dayText->SetFont(day < today ? normalFont : highLightFont);
    const auto plates = day == today
                            ? std::array{activePlateFirstSprite, activePlateSprite, activePlateLastSprite}
                            : std::array{notActivePlateFirstSprite, notActivePlateSprite, notActivePlateLastSprite};
    // Index 0 is the plate for the row's first line, 2 for its last and 1 for those between.
    SetImageSprite(plateImage, plates[day == firstDay ? 0 : day == firstDay + DaysShown - 1 ? 2 : 1]);
}

void DailyRewardPopUp::RefreshWindow() {
    const auto gifts = DailyRewardController::Instance;
    // Shows up to two past days before today's: for day 5 the row starts at 3, for day 1 at 0.
    // Days beyond the list are no problem, as RewardOf maps them back into it.
    const int first = std::max(gifts->RewardDay() - 2, 0);
    for (int day = first; day < first + DailyRewardLine::DaysShown; ++day)
        dailyRewardLineBlueprint->Instantiate(rewardsParent)
            ->FindComponent<DailyRewardLine>()
            ->Fill(day, first, gifts->RewardDay(), gifts->RewardOf(day));
}

void DailyRewardPopUp::Apply_Click() {
    DailyRewardController::Instance->ApplyReward();
    CloseWindow();
}

}
