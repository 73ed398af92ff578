/*
 * Spins a prize wheel to a sector picked before it moves, then reports that sector's coins.
 * StartSpin blocks input and starts the RotateWheel runlet, which draws each step through
 * ShowTurned and ends in CheckResult, where SpinResultEvent is raised. Angles are measured from
 * currSector, so RotateWheel moves it on only after the rotation. FortuneWheelInstantiator creates
 * a wheel from a blueprint, grows it, forwards its result and shrinks it away again, while
 * WheelStarter runs one without an instantiator and pays its wins itself.
 */
#include "activities/slots/bonus/WheelController.h"
#include "activities/slots/SlotPlayer.h"
#include "activities/slots/SoundMaster.h"
#include "activities/slots/bonus/GlobalTimer.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/math/Random.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

ENGINE_DESCRIBE_ENUM(App::Slots::RotDir) { type.values = {{"Counter", 0}, {"ClockWise", 1}}; }
ENGINE_DESCRIBE(App::Slots::Sector) {
    ENGINE_FIELD(coins);
    ENGINE_FIELD(bigWin);
    ENGINE_FIELD(hitBlueprints);
    ENGINE_FIELD(destroyTime);
    ENGINE_FIELD(hitSound);
    ENGINE_FIELD(textMesh);
    type.Event("hitEvent", &App::Slots::Sector::hitEvent);
}
ENGINE_DESCRIBE(App::Slots::ArrowBeviour) {
    ENGINE_FIELD(showArrow);
    ENGINE_FIELD(ease);
    ENGINE_FIELD(fadeTime);
    ENGINE_FIELD(stayTime);
}
ENGINE_DESCRIBE(App::Slots::WheelController) {
    ENGINE_FIELD(simulate);
    ENGINE_FIELD(simPos);
    ENGINE_FIELD(timerText);
    ENGINE_FIELD(Reel);
    ENGINE_FIELD(pointerAnimator);
    ENGINE_FIELD(lampsController);
    ENGINE_FIELD(spinButton);
    ENGINE_FIELD(backGroundButton);
    ENGINE_FIELD(arrowBeviour);
    ENGINE_FIELD(sectorLight);
    ENGINE_FIELD(inRotTime);
    ENGINE_FIELD(mainRotTime);
    ENGINE_FIELD(outRotTime);
    ENGINE_FIELD(spinStartDelay);
    ENGINE_FIELD(inRotAngle);
    ENGINE_FIELD(outRotAngle);
    ENGINE_FIELD(mainRotEase);
    ENGINE_FIELD(spinSpeedMultiplier);
    ENGINE_FIELD(rotDir);
    ENGINE_FIELD(lampsFlashAtStart);
    ENGINE_FIELD(lampsFlashDuringSpin);
    ENGINE_FIELD(lampsFlashEnd);
    ENGINE_FIELD(lightBlinkCount);
    ENGINE_FIELD(arrowBlinkCount);
    ENGINE_FIELD(spinSound);
    ENGINE_FIELD(debug);
    type.Operation("StartSpin",
                   static_cast<void (App::Slots::WheelController::*)()>(&App::Slots::WheelController::StartSpin));
}
ENGINE_DESCRIBE(App::Slots::SpinButton) { type.Event("clickEvent", &App::Slots::SpinButton::clickEvent); }
ENGINE_DESCRIBE(App::Slots::PointerBehavior) { ENGINE_FIELD(pointerHit); }
ENGINE_DESCRIBE(App::Slots::WheelStarter) { ENGINE_FIELD(wheelController); }
ENGINE_DESCRIBE(App::Slots::FortuneWheelInstantiator) {
    ENGINE_FIELD(fortuneWheelBlueprint);
    ENGINE_FIELD(ease);
    ENGINE_FIELD(autoClose);
    ENGINE_FIELD(autoCloseTime);
}

namespace App::Slots {

namespace {

/// By the slot scene's sound switch and volume, where there is such a scene.
void PlayWheelClip(const Ref<engine::AudioSource>& source, const ClipAsset& clip, bool loops) {
    if (!source) return;
    // Stopping comes before the checks, so a call with an empty clip or with sound off still ends
    // a looping spin sound.
    source->Stop();
    const auto sound = SlotSoundController::Instance;
    if (!clip || (sound && !sound->SoundOn())) return;
    source->SetVolume(sound ? sound->Volume() : 1);
    source->SetClip(clip);
    source->SetLooping(loops);
    source->Play();
}

}

void Sector::PlayHit(const Node& where) {
    for (const auto& effect : hitBlueprints)
        if (effect) effect->Instantiate(where)->Destroy(destroyTime);
    hitEvent.Raise();
}

void ArrowBeviour::Show(int count, float delay) {
    // A blink under way is left to finish rather than started over.
    if (showArrow && IsActiveAndEnabled() && !m_Blinking) m_Blinking = StartRunlet(Blink(count, delay));
}

void ArrowBeviour::CancelTween() {
    // Stopping may catch the arrow half faded, so its alpha is cleared too.
    m_Blinking.Stop();
    FindComponent<engine::Image>()->SetAlpha(0);
}

Runlet ArrowBeviour::Blink(int count, float delay) {
    const Picture arrow = FindComponent<engine::Image>();
    arrow->SetAlpha(0);
    for (int i = 0; i < count; ++i) {
        co_await engine::Seconds(delay);
        co_await Animate(fadeTime, [&](float t) { arrow->SetAlpha(engine::Clamp01(t)); }, ease);
        co_await engine::Seconds(stayTime);
        co_await Animate(fadeTime, [&](float t) { arrow->SetAlpha(engine::Clamp01(1 - t)); }, ease);
    }
}

void SpinButton::OnObjectCreated() {
    // The tint starts from this remembered colour each time, so repeated clicks don't darken the
    // button further.
    m_Color = FindComponent<engine::Image>()->GetColor();
    FindComponent<engine::Button>()->Clicked().Add(this, &SpinButton::OnClicked);
}

void SpinButton::OnClicked() {
    clickEvent.Raise();
    m_Dimming.Cancel();
    m_Dimming = engine::Tweens::Run(this, -0.2f, 0.2f, 0.3f, [this](float value) {
        // As value runs from -0.2 to 0.2, brightness goes from 1 down to 0.8 and back to 1.
        const float brightness = 0.8f + std::abs(value);
        FindComponent<engine::Image>()->SetColor(m_Color * engine::Color{brightness, brightness, brightness, 1});
    });
}

void PointerBehavior::Flap(float pegs, float direction) {
    constexpr float Deflection = 25; // degrees
    const int passed = int(std::floor(pegs));
    Sceneling()->SetLocalEulerAngles({0, 0, -direction * Deflection * engine::Clamp01(1 - 4 * (pegs - float(passed)))});
    // The first call has no earlier count to compare with, so it makes no sound.
    if (std::exchange(m_PassedPegs, passed).value_or(passed) != passed) Hithandler();
}

void PointerBehavior::Hithandler() {
    // A click still playing isn't cut off, so at high speed some borders pass without one.
    if (const auto source = FindComponent<engine::AudioSource>(); source && !source->IsPlaying())
        PlayWheelClip(source, pointerHit, false);
}

void WheelController::OnObjectCreated() {
    sectors = GetComponentsInChildrenSafe<Sector>(Sceneling(), true);
    if (debug) engine::Log::Info("sectorsCount: {0}", sectors.Count());
    // Without sectors the angle isn't computed, which avoids a division by zero.
    if (!sectors.IsEmpty()) sectorAngleDeg = 360.0f / float(sectors.Count());
    SetLamps(lampsFlashAtStart);
    UpdateRand();
    audioSource = FindComponent<engine::AudioSource>();
}

void WheelController::OnFirstFrame() {
    // Without a stored timer both reads give the same smallest date, so nothing starts.
    if (GlobalTimer::GetLastTick(DailySpinTimerName) > GlobalTimer::GetEndTick(DailySpinTimerName)) StartSpin();
}

void WheelController::UpdateRand() { rand = sectors.IsEmpty() ? 0 : engine::Random::Range(0, sectors.Count()); }

void WheelController::SetBlocked(bool blockSpin, bool blockBkgButton) {
    // The arrow invites a spin only when the wheel goes from blocked to free, not on repeated
    // calls.
    if (std::exchange(blocked, blockSpin) && !blockSpin && arrowBeviour) arrowBeviour->Show(arrowBlinkCount, 0.1f);
    SetTouchActivity(!blockSpin, !blockBkgButton);
}

void WheelController::SetTouchActivity(bool spinButtonActive, bool backgroundActive) {
    if (spinButton) spinButton->SetInteractable(spinButtonActive);
    if (backGroundButton) backGroundButton->SetInteractable(backgroundActive);
}

int WheelController::GetWin(bool& isBigWin) const {
    // A position outside the list wins nothing and is no big win.
    const bool exists = currSector >= 0 && currSector < sectors.Count();
    isBigWin = exists && sectors[size_t(currSector)]->BigWin();
    return exists ? sectors[size_t(currSector)]->Coins() : 0;
}

float WheelController::GetAngleToNextSector(int next) const {
    // The 360 keeps the turn going forward when the target isn't ahead. With 8 sectors of 45
    // degrees and Direction() at 1, going from 6 to 1 gives -225 + 360 = 135; the same sector
    // again gives a full 360.
    return sectorAngleDeg * Direction() * float(next - currSector) + (currSector < next ? 0 : 360);
}

void WheelController::StartSpin(Callback completion) {
    engine::Log::Info("Start spin");
    if (arrowBeviour) arrowBeviour->CancelTween();
    // Only one rotation may run at a time, as a second would turn the reel against the first.
    if (tS) return;
    if (debug) engine::Log::Info("rand: {0}", rand);
    // simPos is held within the list, so with 8 sectors a 12 lands on sector 7 and a negative
    // value on 0.
    nextSector = simulate ? std::max(std::min(simPos, sectors.Count() - 1), 0) : rand;
    SetBlocked(true, true);
    CancelLight();
    PlayWheelClip(audioSource, spinSound, true);
    tS = StartRunlet(RotateWheel(std::move(completion)));
}

// Breaks off without a result: neither SpinResultEvent nor the completion is reached, currSector
// keeps its old value, and input stays as it was.
void WheelController::CancelSpin() {
    CancelLight();
    tS.Stop();
    if (audioSource) audioSource->Stop();
    if (pointerAnimator) pointerAnimator->Rest();
}

void WheelController::CancelLight() {
    lightTS.Stop();
    if (sectorLight) sectorLight->SetAlpha(0);
}

void WheelController::ShowTurned(float angle) {
    const float total = float(currSector) * sectorAngleDeg + Direction() * angle;
    Reel->SetLocalEulerAngles({0, 0, total});
    // The half puts borders between sectors: a reel resting on a sector is midway between two
    // pegs, where the pointer hangs straight.
    if (pointerAnimator && sectorAngleDeg > 0)
        pointerAnimator->Flap(Direction() * total / sectorAngleDeg + 0.5f, Direction());
}

Runlet WheelController::RotateWheel(Callback completion) {
    const float windBack = std::clamp(inRotAngle, 0.0f, 10.0f), overshoot = std::clamp(outRotAngle, 0.0f, 10.0f);
    // At least one full turn is added, however near the target. With 135 degrees to go and a
    // multiplier of 3, the wheel turns 135 + 1080 = 1215.
    const float angleZ = GetAngleToNextSector(nextSector) + 360 * float(std::max(spinSpeedMultiplier, 1));
    if (debug) engine::Log::Info("next: {0} ;angle: {1}", nextSector, GetAngleToNextSector(nextSector));
    SetLamps(lampsFlashDuringSpin);
    co_await engine::Seconds(spinStartDelay);
    // The spin has three parts that join without a jump: back to -windBack, forward to angleZ +
    // overshoot, and back to angleZ. With 5 degrees for both and angleZ at 1215, that is 0 to -5,
    // then to 1220, then to 1215.
    co_await Animate(engine::Clamp01(inRotTime), [&](float t) { ShowTurned(-windBack * t); });
    co_await Animate(
        std::max(mainRotTime, 0.1f), [&](float t) { ShowTurned((windBack + angleZ + overshoot) * t - windBack); },
        mainRotEase);
    SetLamps(lampsFlashEnd);
    co_await Animate(engine::Clamp01(outRotTime), [&](float t) { ShowTurned(angleZ + overshoot * (1 - t)); });
    // ShowTurned adds its angle to currSector's, so this must wait for the last animation, yet
    // come before CheckResult, which reads the winning sector from it.
    currSector = nextSector;
    if (pointerAnimator) pointerAnimator->Rest();
    CheckResult();
    if (completion) completion();
}

void WheelController::CheckResult() {
    const auto sector = sectors.IsEmpty() ? Ref<Sector>() : sectors[size_t(currSector)];
    if (sector) sector->PlayHit(Sceneling());
    // Replaces the looping spin sound; without a hit sound, the call just silences it.
    PlayWheelClip(audioSource, sector ? sector->hitSound : ClipAsset(), false);
    if (sectorLight) lightTS = StartRunlet(BlinkSector());
    bool isBigWin = false;
    const int coins = GetWin(isBigWin);
    if (debug) engine::Log::Info("Coins: {0} ;IsBigWin: {1}", coins, isBigWin);
    SpinResultEvent.Raise(coins, isBigWin);
}

Runlet WheelController::BlinkSector() {
    // Even steps fade in and odd ones fade out, so the light ends dark: a count of 3 gives six
    // fades, the last one out.
    for (int fade = 0; fade < 2 * lightBlinkCount; ++fade) {
        co_await engine::Seconds(0.2);
        co_await Animate(0.2f, [&](float t) { sectorLight->SetAlpha(fade % 2 ? 1 - t : t); }, Ease::InOutSine);
    }
}

void FortuneWheelInstantiator::Create(bool autoStart) {
    if (!fortuneWheelBlueprint) return;
    // A Grow or Shrink still running works on m_MiniGame and would otherwise act on the new wheel.
    StopAllRunlets();
    if (m_MiniGame) m_MiniGame->Sceneling()->Destroy();
    m_MiniGame = fortuneWheelBlueprint->Instantiate(Sceneling())->FindComponent<WheelController>();
    m_MiniGame->SpinResultEvent.Add(this, &FortuneWheelInstantiator::ResultEventHandler);
    // No spin while the wheel grows; CreateEvent or the caller of Create() may free it.
    m_MiniGame->SetBlocked(true, true);
    StartRunlet(Grow(autoStart));
}

void FortuneWheelInstantiator::ResultEventHandler(int coins, bool isBigWin) {
    // Listeners get the result before closing begins, while the wheel is still there.
    SpinResultEvent.Raise(coins, isBigWin);
    if (autoClose) Close();
}

Runlet FortuneWheelInstantiator::Grow(bool autoStart) {
    co_await Animate(0.25f, [this](float t) { m_MiniGame->Sceneling()->SetLocalScale({t, t, 1}); }, ease);
    // Raised at full size and before any automatic start, so that listeners can still set the
    // wheel up.
    CreateEvent.Raise(m_MiniGame);
    co_await engine::Seconds(0.25);
    // The wheel may have gone during the wait, so it is checked again.
    if (autoStart && m_MiniGame) m_MiniGame->StartSpin();
}

void FortuneWheelInstantiator::Close(float delay, Callback completion) {
    if (!m_MiniGame) return;
    // Blocked at once, so that no spin can begin during the delay or while the wheel shrinks.
    m_MiniGame->SetBlocked(true, true);
    // A repeated call replaces the earlier closing, along with its delay and completion.
    m_Closing.Stop();
    m_Closing = StartRunlet(Shrink(delay, std::move(completion)));
}

Runlet FortuneWheelInstantiator::Shrink(float delay, Callback completion) {
    co_await engine::Seconds(delay);
    co_await Animate(0.25f, [this](float t) { m_MiniGame->Sceneling()->SetLocalScale({1 - t, 1 - t, 1}); });
    m_MiniGame->Sceneling()->Destroy();
    CloseEvent.Raise();
    if (completion) completion();
}

void WheelStarter::OnFirstFrame() {
    if (!wheelController) wheelController = FindComponent<WheelController>();
    if (!wheelController) return;
    wheelController->SetBlocked(false, true);
    // Drops earlier listeners, so that the handler below is the one that pays.
    wheelController->SpinResultEvent.Clear();
    wheelController->SpinResultEvent.Add(this, [this](int coins, bool) {
        // The wheel also works in a scene without a SlotPlayer; its coins then go nowhere.
        if (SlotPlayer::Instance) SlotPlayer::Instance->AddCoins(coins);
        // StartSpin blocked the button, so each result has to free it for the next spin.
        wheelController->SetBlocked(false, true);
    });
}

}
