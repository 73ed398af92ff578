#pragma once
#include "activities/slots/bonus/GlobalTimer.h"
#include "activities/slots/popups/GuiController.h"

namespace App::Slots {

struct GameReward {
    ENGINE_RECORD(GameReward)
    int coins = 0;
    SpriteAsset icon, iconOld; ///< the latter for past days
};

/// A streak of daily gifts, which starts over after an absence of more than two periods: with one, who comes a little
/// later each day would never get a second gift.
class DailyRewardController final : public engine::Component, public OnePerScene<DailyRewardController> {
    ENGINE_TYPE(DailyRewardController)
public:
    const List<GameReward>& Rewards() const { return rewards; }
    bool RepeatingReward() const { return repeatingRewards; }
    const GameReward& RewardOf(int day) const;
    int RewardDay() const { return m_RewardDay; } ///< whose gift waits; -1 for none
    /// Pays the gift that waits.
    void ApplyReward();

    int NextRewardDay() const { return m_NextRewardDay; }
    void SetNextRewardDay(int day);
    void IncNextRewardDay() { SetNextRewardDay(m_NextRewardDay + 1); }
    void LoadNextRewardDay();
    void ResetNextRewardDay();
    void ResetData();

    /// The timer is running.
    bool IsWork() const { return gTimer && !gTimer->IsTimePassed(); }
    ClockTime RestTime() const { return gTimer ? gTimer->RestTime() : ClockTime{}; }

    Event<> TimePassEvent;

private:
    void OnObjectCreated() override { Claim(this); }
    void OnFirstFrame() override;
    void OnFrame(float) override;
    engine::TimeSpan Period() const { return engine::TimeSpan::FromMinutes(60 * hours + minutes); }
    void StartTimer(bool isNew);
    void OnTimePassed();
    void MakeNextDayDue();
    void SetRewardDay(int day);

    List<GameReward> rewards; ///< not empty
    bool startFromZeroDayReward = false, repeatingRewards = true;
    int hours = 24, minutes = 0;
    std::string timerName = "dailyrewardmodern", nextRewardDayKey = "nextrewarddaymodern";
    bool debug = false; ///< logs what happens to the streak

    std::shared_ptr<GlobalTimer> gTimer;
    int m_RewardDay = -1, m_NextRewardDay = 0;
};

/// Opens the popup when a gift waits and nothing else is going on.
class DailyRewardGUIController final : public engine::Component {
    ENGINE_TYPE(DailyRewardGUIController)
    void OnFirstFrame() override;

    Held<Blueprint> dailyRewardPUBlueprint;
};

/// One day of the week strip.
class DailyRewardLine final : public engine::Component {
    ENGINE_TYPE(DailyRewardLine)
public:
    static constexpr int DaysShown = 7;

    void Fill(int day, int firstDay, int today, const GameReward& reward);

private:
    Label coinsText, dayText;
    Picture rewardImage, plateImage, glowImage;
    SpriteAsset activePlateFirstSprite, activePlateSprite, activePlateLastSprite; ///< today's
    SpriteAsset notActivePlateFirstSprite, notActivePlateSprite, notActivePlateLastSprite;
    Held<engine::Font> normalFont, highLightFont, highLightCoinsFont; ///< the first for past days; missing: the default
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
