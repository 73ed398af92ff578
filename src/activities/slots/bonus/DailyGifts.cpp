#include "activities/slots/bonus/DailyGifts.h"
#include "activities/slots/SlotPlayer.h"
#include "app/localization/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/storage/Preferences.h"

ENGINE_DESCRIBE(App::Slots::DailySpinController) {
    ENGINE_FIELD(fwInstantiator);
    ENGINE_FIELD(hours);
    ENGINE_FIELD(minutes);
    ENGINE_FIELD(timerName);
    type.Operation("OpenSpinGame", &App::Slots::DailySpinController::OpenSpinGame);
    type.Operation("CloseSpinGame", &App::Slots::DailySpinController::CloseSpinGame);
    type.Event("TimePassEvent", &App::Slots::DailySpinController::TimePassEvent);
}
ENGINE_DESCRIBE(App::Slots::DailySpinCountDown) { ENGINE_FIELD(countDownText); }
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
    type.Event("TimePassEvent", &App::Slots::DailyRewardController::TimePassEvent);
}
ENGINE_DESCRIBE(App::Slots::DailyRewardGUIController) { ENGINE_FIELD(dailyRewardPUBlueprint); }
ENGINE_DESCRIBE(App::Slots::DailyRewardLine) {
    ENGINE_FIELD(coinsText);
    ENGINE_FIELD(dayText);
    ENGINE_FIELD(rewardImage);
    ENGINE_FIELD(glowImage);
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

bool DailySpinController::HaveDailySpin() const { return Preferences::Shared().GetInt(timerName + "_due") != 0; }

// Stored, because the timer deletes itself when it passes: a due spin would not survive a restart.
void DailySpinController::SetDue(bool isDue) {
    Preferences::Shared().SetInt(timerName + "_due", isDue);
    if (!isDue) gTimer.emplace(timerName, engine::TimeSpan::FromMinutes(60 * hours + minutes));
}

void DailySpinController::OnFirstFrame() {
    fwInstantiator->CreateEvent.Add(this, &DailySpinController::OnWheelCreated);
    fwInstantiator->SpinResultEvent.Add(this, &DailySpinController::OnResult);
    if (HaveDailySpin()) return;
    if (GlobalTimer::Exist(timerName))
        gTimer.emplace(timerName);
    else
        SetDue(false);
}

void DailySpinController::OnFrame(float) {
    const auto wheel = fwInstantiator->MiniGame();
    if (gTimer && gTimer->Update()) {
        SetDue(true);
        if (wheel) wheel->SetBlocked(false, false);
        TimePassEvent.Raise();
    }
    if (wheel) SetTextString(wheel->timerText, RestText());
}

std::string DailySpinController::RestText() const {
    if (!gTimer || gTimer->IsTimePassed()) return {};
    const engine::TimeSpan rest = gTimer->RestTime();
    return engine::Format("{0:00}:{1:00}:{2:00}", rest.Hours(), rest.Minutes(), rest.Seconds());
}

void DailySpinController::OnWheelCreated() {
    const auto wheel = fwInstantiator->MiniGame();
    wheel->BackGroundButton()->Clicked().Add(fwInstantiator.Get(), &FortuneWheelInstantiator::ForceClose);
    wheel->SetBlocked(!HaveDailySpin(), false);
}

void DailySpinController::OnResult(int coins) {
    SlotPlayer::Instance->AddCoins(coins);
    SetDue(false);
}

const GameReward& DailyRewardController::RewardOf(int day) const {
    const int count = std::max(rewards.Count(), 1);
    return rewards[size_t(repeatingRewards ? std::max(day, 0) % count : std::clamp(day, 0, count - 1))];
}

int DailyRewardController::NextRewardDay() const { return Preferences::Shared().GetInt(nextRewardDayKey); }

void DailyRewardController::SetNextRewardDay(int day) { Preferences::Shared().SetInt(nextRewardDayKey, day); }

void DailyRewardController::OnFirstFrame() {
    const bool exists = GlobalTimer::Exist(timerName);
    if (exists && engine::DateTime::Now() - GlobalTimer::GetLastTick(timerName) <= Period()) {
        gTimer.emplace(timerName);
        return;
    }
    gTimer.emplace(timerName, Period());
    if (exists || startFromZeroDayReward) SetNextRewardDay(0);
    if (!exists && startFromZeroDayReward) MakeNextDayDue();
}

void DailyRewardController::MakeNextDayDue() {
    m_RewardDay = NextRewardDay();
    SetNextRewardDay(m_RewardDay + 1);
}

void DailyRewardController::OnFrame(float) {
    if (!gTimer->Update()) return;
    MakeNextDayDue();
    TimePassEvent.Raise();
    gTimer.emplace(timerName, Period());
}

void DailyRewardController::ApplyReward() {
    if (m_RewardDay >= 0) SlotPlayer::Instance->AddCoins(RewardOf(std::exchange(m_RewardDay, -1)).coins);
}

void DailyRewardController::ResetData() {
    SetNextRewardDay(0);
    GlobalTimer::RemoveTimerPrefs(timerName);
}

// Watches for the whole visit: a gift falls due with a tick of the timer, and is lost unless it is offered.
void DailyRewardGUIController::OnFirstFrame() {
    CallRepeating(1.5f, 1.5f, [this] {
        if (DailyRewardController::Instance->RewardDay() >= 0 && SlotGuiController::Instance->HasNoPopUp())
            SlotGuiController::Instance->ShowPopUp(dailyRewardPUBlueprint);
    });
}

void DailyRewardLine::Fill(int day, int today, const GameReward& reward) {
    SetTextString(coinsText, FormatCoins(reward.coins));
    SetTextString(
        dayText,
        engine::Format(LocalizationManager::GetLocalizedText(day == today ? GetGiftTextID : GiftDayTextID), day + 1));
    SetImageSprite(rewardImage, day < today ? reward.iconOld : reward.icon);
    SetShown(glowImage, day == today);
    Sceneling()->FindOrAdd<engine::CanvasGroup>()->SetAlpha(day < today ? 0.5f : 1);
}

void DailyRewardPopUp::RefreshWindow() {
    const auto gifts = DailyRewardController::Instance;
    const int first = std::max(gifts->RewardDay() - 2, 0);
    for (int day = first; day < first + 7; ++day)
        dailyRewardLineBlueprint->Instantiate(rewardsParent)
            ->FindComponent<DailyRewardLine>()
            ->Fill(day, gifts->RewardDay(), gifts->RewardOf(day));
}

void DailyRewardPopUp::Apply_Click() {
    DailyRewardController::Instance->ApplyReward();
    CloseWindow();
}

}
