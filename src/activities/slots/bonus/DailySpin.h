#pragma once
#include "activities/slots/bonus/GlobalTimer.h"
#include "activities/slots/bonus/WheelController.h"
#include "activities/slots/popups/GuiController.h"

namespace App::Slots {

/// A free spin of the prize wheel once a period.
class DailySpinController final : public engine::Component, public OnePerScene<DailySpinController> {
    ENGINE_TYPE(DailySpinController)
public:
    void OpenSpinGame();
    void CloseSpinGame();
    bool HaveDailySpin() const;
    /// The timer is running.
    bool IsWork() const { return gTimer && !gTimer->IsTimePassed(); }
    ClockTime RestTime() const { return gTimer ? gTimer->RestTime() : ClockTime{}; }
    void ResetData() { GlobalTimer::RemoveTimerPrefs(timerName); }

    Event<> TimePassEvent;

private:
    void OnObjectCreated() override { Claim(this); }
    void OnFirstFrame() override;
    void OnFrame(float) override;
    void StartTimer(bool isNew);
    void ShowRestTime();
    void OnTimePassed();
    void OnWheelCreated(const Ref<WheelController>& wheel);
    void OnWheelClosed();
    void OnResult(int coins);
    std::string DueKey() const { return timerName + "_due"; }

    Held<Blueprint> screenBlueprint; ///< a popup behind the open wheel; may be missing
    Ref<FortuneWheelInstantiator> fwInstantiator;
    int hours = 8, minutes = 0;
    std::string timerName = DailySpinTimerName;
    bool debug = false; ///< logs what happens to the timer

    std::shared_ptr<GlobalTimer> gTimer;
    Ref<PopUpsController> screen;
};

/// Shows the time to the next daily spin, as it is stored.
class DailySpinCountDown final : public engine::Component {
    ENGINE_TYPE(DailySpinCountDown)
    void OnFirstFrame() override;

    Label countDownText;
};

}
