#include "activities/slots/bonus/WheelController.h"
#include "activities/slots/SoundMaster.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"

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
    ENGINE_FIELD(m_Pointer);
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
    ENGINE_FIELD(pointerHit);
    type.Operation("StartSpin", &App::Slots::WheelController::StartSpin);
}
ENGINE_DESCRIBE(App::Slots::FortuneWheelInstantiator) {
    ENGINE_FIELD(fortuneWheelBlueprint);
    ENGINE_FIELD(ease);
    ENGINE_FIELD(autoClose);
    ENGINE_FIELD(autoCloseTime);
}

namespace App::Slots {

void Sector::PlayHit(const Node& where) {
    for (const auto& effect : hitBlueprints)
        if (effect) effect->Instantiate(where)->Destroy(destroyTime);
    if (hitSound) SlotSoundController::Instance->PlayClip(0, hitSound);
    hitEvent.Raise();
}

void ArrowBeviour::Show(int count, float delay) {
    if (showArrow && IsActiveAndEnabled() && !m_Blinking) m_Blinking = StartRunlet(Blink(count, delay));
}

void ArrowBeviour::CancelTween() {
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

void WheelController::OnObjectCreated() {
    sectors = AllBelow<Sector>(Sceneling());
    SetLamps(lampsFlashAtStart);
}

void WheelController::SetBlocked(bool blockSpin, bool blockBkgButton) {
    if (std::exchange(blocked, blockSpin) && !blockSpin && arrowBeviour) arrowBeviour->Show(arrowBlinkCount, 0.1f);
    if (spinButton) spinButton->SetInteractable(!blockSpin);
    if (backGroundButton) backGroundButton->SetInteractable(!blockBkgButton);
}

float WheelController::GetAngleToNextSector(int next) const {
    const float sector = 360.0f / float(sectors.Count());
    return sector * Direction() * float(next - currSector) + (currSector < next ? 0 : 360);
}

void WheelController::StartSpin() {
    if (arrowBeviour) arrowBeviour->CancelTween();
    if (tS) return;
    if (sectors.IsEmpty()) return SpinResultEvent.Raise(0, false);
    SetBlocked(true, true);
    lightTS.Stop();
    if (sectorLight) sectorLight->SetAlpha(0);
    tS = StartRunlet(
        RotateWheel(simulate ? std::clamp(simPos, 0, sectors.Count() - 1) : engine::Random::Range(0, sectors.Count())));
}

void WheelController::ShowTurned(float angle) {
    const float sector = 360.0f / float(sectors.Count()), total = float(currSector) * sector + Direction() * angle;
    Reel->SetLocalEulerAngles({0, 0, total});
    // A peg between every two sectors pushes the pointer aside.
    const float pegs = Direction() * total / sector + 0.5f, sincePeg = pegs - std::floor(pegs);
    if (m_Pointer) m_Pointer->SetLocalEulerAngles({0, 0, -Direction() * 25 * engine::Clamp01(1 - 4 * sincePeg)});
    if (const int passed = int(std::floor(pegs)); std::exchange(m_PassedPegs, passed) != passed && pointerHit)
        SlotSoundController::Instance->PlayClip(0, pointerHit);
}

Runlet WheelController::RotateWheel(int next) {
    const float windBack = std::clamp(inRotAngle, 0.0f, 10.0f), overshoot = std::clamp(outRotAngle, 0.0f, 10.0f);
    const float angle = GetAngleToNextSector(next) + 360 * float(std::max(spinSpeedMultiplier, 1));
    SetLamps(lampsFlashDuringSpin);
    SlotSoundController::Instance->PlayLoopClip(0, spinSound);
    co_await engine::Seconds(spinStartDelay);
    co_await Animate(engine::Clamp01(inRotTime), [&](float t) { ShowTurned(-windBack * t); });
    co_await Animate(
        std::max(mainRotTime, 0.1f), [&](float t) { ShowTurned((windBack + angle + overshoot) * t - windBack); },
        mainRotEase);
    SetLamps(lampsFlashEnd);
    co_await Animate(engine::Clamp01(outRotTime), [&](float t) { ShowTurned(angle + overshoot * (1 - t)); });

    currSector = next;
    SlotSoundController::Instance->StopLoopClip();
    const auto sector = sectors[size_t(next)];
    sector->PlayHit(Sceneling());
    if (sectorLight) lightTS = StartRunlet(BlinkSector());
    SpinResultEvent.Raise(sector->Coins(), sector->BigWin());
}

Runlet WheelController::BlinkSector() {
    for (int fade = 0; fade < 2 * lightBlinkCount; ++fade) {
        co_await engine::Seconds(0.2);
        co_await Animate(0.2f, [&](float t) { sectorLight->SetAlpha(fade % 2 ? 1 - t : t); }, Ease::InOutSine);
    }
}

void FortuneWheelInstantiator::Create(bool autoStart) {
    if (!fortuneWheelBlueprint) return;
    StopAllRunlets();
    if (m_MiniGame) m_MiniGame->Sceneling()->Destroy();
    m_MiniGame = fortuneWheelBlueprint->Instantiate(Sceneling())->FindComponent<WheelController>();
    m_MiniGame->SpinResultEvent.Add(this, [this](int coins, bool isBigWin) {
        SpinResultEvent.Raise(coins, isBigWin);
        if (autoClose) CloseLater();
    });
    m_MiniGame->SetBlocked(true, true);
    StartRunlet(Grow(autoStart));
}

Runlet FortuneWheelInstantiator::Grow(bool autoStart) {
    co_await Animate(0.25f, [this](float t) { m_MiniGame->Sceneling()->SetLocalScale({t, t, 1}); }, ease);
    CreateEvent.Raise();
    co_await engine::Seconds(0.25);
    if (autoStart && m_MiniGame) m_MiniGame->StartSpin();
}

void FortuneWheelInstantiator::Close(float delay) {
    if (!m_MiniGame) return;
    m_MiniGame->SetBlocked(true, true);
    m_Closing.Stop();
    m_Closing = StartRunlet(Shrink(delay));
}

Runlet FortuneWheelInstantiator::Shrink(float delay) {
    co_await engine::Seconds(delay);
    co_await Animate(0.25f, [this](float t) { m_MiniGame->Sceneling()->SetLocalScale({1 - t, 1 - t, 1}); });
    m_MiniGame->Sceneling()->Destroy();
    CloseEvent.Raise();
}

}
