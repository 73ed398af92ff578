/*
 * Runs the free daily spin: a GlobalTimer counts down the period, a stored flag under DueKey()
 * records that a spin is due, and the wheel made by fwInstantiator is blocked or unblocked to
 * match. When the timer passes, OnTimePassed sets the flag and frees an open wheel. The wheel's
 * result comes back through OnResult, which pays the coins, clears the flag and starts the next
 * period. So either the timer runs or a spin waits, and unused spins don't pile up.
 * DailySpinCountDown shows the remaining time from the stored dates alone, without the controller.
 */
#include "activities/slots/bonus/DailySpin.h"
#include "activities/slots/SlotPlayer.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/storage/Preferences.h"

ENGINE_DESCRIBE(App::Slots::DailySpinController) {
    ENGINE_FIELD(screenBlueprint);
    ENGINE_FIELD(fwInstantiator);
    ENGINE_FIELD(hours);
    ENGINE_FIELD(minutes);
    ENGINE_FIELD(timerName);
    ENGINE_FIELD(debug);
    type.Operation("OpenSpinGame", &App::Slots::DailySpinController::OpenSpinGame);
    type.Operation("CloseSpinGame", &App::Slots::DailySpinController::CloseSpinGame);
    type.Event("TimePassEvent", &App::Slots::DailySpinController::TimePassEvent);
}
ENGINE_DESCRIBE(App::Slots::DailySpinCountDown) { ENGINE_FIELD(countDownText); }

namespace App::Slots {

// Stored, because the timer deletes itself when it passes: a due spin would not survive a restart.
bool DailySpinController::HaveDailySpin() const { return engine::Preferences::Shared().GetInt(DueKey()) != 0; }

void DailySpinController::OnFirstFrame() {
    fwInstantiator->CreateEvent.Add(this, &DailySpinController::OnWheelCreated);
    fwInstantiator->SpinResultEvent.Add(this, &DailySpinController::OnResult);
    fwInstantiator->CloseEvent.Add(this, &DailySpinController::OnWheelClosed);
    // A waiting spin needs no timer, as OnResult starts the next one. The wheel's events are
    // hooked up before this return, so that a spin left over from an earlier session can still be
    // played and paid.
    if (HaveDailySpin()) return;
    const bool exists = GlobalTimer::Exist(timerName);
    if (debug && !exists) engine::Log::Info("timer not exist: {0}", timerName);
    StartTimer(!exists);
}

void DailySpinController::StartTimer(bool isNew) {
    if (debug) engine::Log::Info(isNew ? "start new daily spin timer" : "start existing daily spin timer");
    // A continued timer keeps its stored end; a changed period takes effect only with the next new
    // timer.
    gTimer = isNew ? GlobalTimer::Start(timerName, engine::TimeSpan::FromMinutes(60 * hours + minutes))
                   : std::make_shared<GlobalTimer>(timerName);
    gTimer->TickRestDaysHourMinSecEvent.Add(this, &DailySpinController::ShowRestTime);
    gTimer->TimePassedEvent.Add(this, &DailySpinController::OnTimePassed);
    ShowRestTime();
}

void DailySpinController::OnFrame(float) {
    // The local copy keeps the timer alive through Update(), even if a listener of its events
    // replaces gTimer.
    if (const auto timer = gTimer) timer->Update();
}

void DailySpinController::ShowRestTime() {
    if (const auto wheel = fwInstantiator->MiniGame())
        SetTextString(wheel->timerText, IsWork() ? RestTime().ToText() : "");
}

void DailySpinController::OnTimePassed() {
    engine::Log::Info("time passed daily spin");
    // Stored before the wheel is freed and TimePassEvent is raised, so that HaveDailySpin() is
    // already true for listeners.
    engine::Preferences::Shared().SetInt(DueKey(), 1);
    ShowRestTime();
    if (const auto wheel = fwInstantiator->MiniGame()) {
        engine::Log::Info("time passed daily spin - > start mini game");
        wheel->SetBlocked(false, false);
    }
    if (debug) engine::Log::Info("daily spin timer time passed, have daily spin");
    TimePassEvent.Raise();
}

void DailySpinController::OpenSpinGame() {
    engine::Log::Info("OpenSpinGame");
    fwInstantiator->Create(false);
    if (const auto wheel = fwInstantiator->MiniGame(); wheel && wheel->BackGroundButton())
        wheel->BackGroundButton()->clickEvent.Add(fwInstantiator.Get(), &FortuneWheelInstantiator::ForceClose);
    ShowRestTime();
}

void DailySpinController::CloseSpinGame() {
    engine::Log::Info("CloseSpinGame");
    fwInstantiator->Close();
}

void DailySpinController::OnWheelCreated(const Ref<WheelController>& wheel) {
    if (!screen) screen = SlotGuiController::Instance->ShowPopUp(screenBlueprint);
    // The background button stays active even without a due spin, so that the player can leave.
    wheel->SetBlocked(!HaveDailySpin(), false);
}

void DailySpinController::OnWheelClosed() {
    // The member is emptied before the window closes, so the next wheel opens a fresh screen.
    if (screen) std::exchange(screen, {})->CloseWindow();
}

void DailySpinController::OnResult(int coins) {
    SlotPlayer::Instance->AddCoins(coins);
    engine::Preferences::Shared().SetInt(DueKey(), 0);
    StartTimer(true);
    if (const auto wheel = fwInstantiator->MiniGame()) wheel->SetBlocked(true, true);
}

void DailySpinCountDown::OnFirstFrame() {
    CallRepeating(1, 1, [this] {
        const std::string name = DailySpinTimerName;
        const ClockTime rest = ClockTime::Of(GlobalTimer::GetEndTick(name) - GlobalTimer::GetLastTick(name));
        SetTextString(countDownText, GlobalTimer::Exist(name) ? rest.ToText() : "");
    });
}

}
