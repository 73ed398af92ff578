#pragma once
#include "activities/slots/bonus/GlobalTimer.h"
#include "activities/slots/bonus/WheelController.h"
#include "activities/slots/popups/GuiController.h"

namespace App::Slots {

/// A free spin of the prize wheel once a period.
class DailySpinController final : public engine::Component, public OnePerScene<DailySpinController> {
    ENGINE_TYPE(DailySpinController)
public:
    void OpenSpinGame() { fwInstantiator->Create(false); }
    void CloseSpinGame() { fwInstantiator->CloseLater(); }
    bool HaveDailySpin() const;
    /// "07:59:30"; empty while a spin is due.
    std::string RestText() const;
    void ResetData() { GlobalTimer::RemoveTimerPrefs(timerName); }

    Event<> TimePassEvent;

private:
    void OnObjectCreated() override { Claim(this); }
    void OnFirstFrame() override;
    void OnFrame(float) override;
    void OnWheelCreated();
    void OnResult(int coins);
    void SetDue(bool isDue);

    Ref<FortuneWheelInstantiator> fwInstantiator;
    int hours = 8, minutes = 0;
    std::string timerName = "dailySpinTimer";
    std::optional<GlobalTimer> gTimer;
};

class DailySpinCountDown final : public engine::Component {
    ENGINE_TYPE(DailySpinCountDown)
    void OnFrame(float) override { SetTextString(countDownText, DailySpinController::Instance->RestText()); }

    Label countDownText;
};

struct GameReward {
    ENGINE_RECORD(GameReward)
    int coins = 0;
    SpriteAsset icon, iconOld; ///< the latter for past days
};

/// A streak of daily gifts, which starts over after an absence of more than one period.
class DailyRewardController final : public engine::Component, public OnePerScene<DailyRewardController> {
    ENGINE_TYPE(DailyRewardController)
public:
    const GameReward& RewardOf(int day) const;
    int RewardDay() const { return m_RewardDay; } ///< whose gift waits; -1 for none
    int NextRewardDay() const;
    void SetNextRewardDay(int day);
    /// Pays the gift that waits.
    void ApplyReward();
    void ResetData();

    Event<> TimePassEvent;

private:
    void OnObjectCreated() override { Claim(this); }
    void OnFirstFrame() override;
    void OnFrame(float) override;
    engine::TimeSpan Period() const { return engine::TimeSpan::FromMinutes(60 * hours + minutes); }
    void MakeNextDayDue();

    List<GameReward> rewards; ///< not empty
    bool startFromZeroDayReward = false, repeatingRewards = true;
    int hours = 24, minutes = 0;
    std::string timerName = "dailyrewardmodern", nextRewardDayKey = "nextrewarddaymodern";
    std::optional<GlobalTimer> gTimer;
    int m_RewardDay = -1;
};

/// Opens the popup shortly after the scene starts, when a gift waits.
class DailyRewardGUIController final : public engine::Component {
    ENGINE_TYPE(DailyRewardGUIController)
    void OnFirstFrame() override;

    Held<Blueprint> dailyRewardPUBlueprint;
};

class DailyRewardLine final : public engine::Component {
    ENGINE_TYPE(DailyRewardLine)
public:
    void Fill(int day, int today, const GameReward& reward);

private:
    Label coinsText, dayText;
    Picture rewardImage, glowImage;
};

/// A week of gifts around today's.
class DailyRewardPopUp final : public PopUpsController {
    ENGINE_TYPE(DailyRewardPopUp)
    void RefreshWindow() override;
    void Apply_Click();
    void Dismiss() override { Apply_Click(); }

    Held<Blueprint> dailyRewardLineBlueprint;
    Node rewardsParent;
};

}
