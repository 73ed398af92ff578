/*
 * Stages a jackpot win. The win object sits beneath the jackpot controller, shows blinking copies
 * of the title and amount in place of the originals, switches the lamps and sets off the coin
 * fountains in turn. Destroying it brings the originals back. Jackpot types are numbered from 1,
 * so the lists are indexed by the type less one.
 */
#include "activities/slots/machine/JackPotController.h"
#include "activities/slots/SoundMaster.h"
#include "activities/slots/bonus/LampsController.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/math/Random.h"

ENGINE_DESCRIBE(App::Slots::CoinProcAnim) {
    ENGINE_FIELD(coinBlueprint);
    ENGINE_FIELD(coinsCount);
    ENGINE_FIELD(radius);
    ENGINE_FIELD(coinScale);
    ENGINE_FIELD(maxDelay);
    ENGINE_FIELD(lifeTime);
    ENGINE_FIELD(autoJumpdelay);
    ENGINE_FIELD(gravity);
    ENGINE_FIELD(V01);
    ENGINE_FIELD(V02);
    ENGINE_FIELD(autoJump);
}
ENGINE_DESCRIBE(App::Slots::JackPotController) {
    ENGINE_FIELD(jackPotTitle);
    ENGINE_FIELD(jackPotAmount);
    ENGINE_FIELD(winRenderers);
    ENGINE_FIELD(lamps);
    ENGINE_FIELD(coinsFountains);
}
ENGINE_DESCRIBE(App::Slots::JackPotWin) {
    ENGINE_FIELD(coinsClip);
    ENGINE_FIELD(m_Type);
}

namespace App::Slots {

using engine::Random;

void CoinProcAnim::OnFirstFrame() {
    if (autoJump) CallLater(autoJumpdelay, [this] { Jump(); });
}

void CoinProcAnim::Jump() {
    engine::Log::Info("jump");
    // The blueprints take turns: with two of them, coins 0, 2 and 4 use the first. An empty list
    // ends the loop before the remainder is taken.
    for (int i = 0; i < coinsCount && !coinBlueprint.IsEmpty(); ++i)
        StartRunlet(Fly(coinBlueprint[size_t(i) % coinBlueprint.size()]->Instantiate(Sceneling())));
}

// Each coin has a runlet of its own, which places it, waits a random time, flies it and destroys
// it.
Runlet CoinProcAnim::Fly(Node coin) {
    const Vector3 start{Random::Range(-radius, radius), Random::Range(-radius, radius), 0};
    const Vector3 velocity{Random::Range(V01.x, V02.x), Random::Range(V01.y, V02.y), Random::Range(V01.z, V02.z)};
    coin->SetLocalPose(start, engine::Quaternion::Euler({0, 0, Random::Range(-30.0f, 30.0f)}),
                       coin->LocalScale() * coinScale);
    co_await engine::Seconds(Random::Range(0.0f, maxDelay));
    co_await Animate(lifeTime, [&](float progress) {
        const float t = progress * lifeTime;
        // Worked out from the start and the time, not added up by frame, so the path does not
        // depend on the frame rate. With an upward speed of 10 and a gravity of 10, a coin is 5
        // above its start after 1 s.
        coin->SetLocalPosition(start + velocity * t - Vector3::Up * (gravity * t * t / 2));
    });
    coin->Destroy();
}

// The type must be at least 1, since 0 has no entry in the list.
void JackPotController::ShowAmount(JackPotType type, int coins) {
    SetTextString(jackPotAmount[size_t(type) - 1], FormatCoins(coins));
}

void JackPotWin::OnObjectCreated() {
    jpController = FindInParents<JackPotController>();
    const auto copy = [this](const List<Label>& labels) {
        const Node original = labels[size_t(m_Type) - 1]->Sceneling(), made = original->Clone(Sceneling());
        // The copy has a different parent, so it is put at the original's position explicitly.
        made->SetPosition(original->Position());
        return made->FindComponent<engine::Text>();
    };
    jackPotTitleTemp = copy(jpController->jackPotTitle);
    jackPotAmountTemp = copy(jpController->jackPotAmount);
    // Comes after the copying, so that the copies are made from labels that are still enabled.
    ShowWinning(true);
    StartRunlet(Fountains());
}

void JackPotWin::OnFrame(float deltaTime) {
    m_Time += deltaTime;
    // One blink a second: opaque at 0 s, invisible at 0.5 s and opaque again at 1 s.
    for (const Label& label : {jackPotTitleTemp, jackPotAmountTemp})
        label->SetAlpha(0.5f + 0.5f * std::cos(2 * std::numbers::pi_v<float> * m_Time));
}

// Switches the display on and back off. On the way back the lamps get NoneDisabled, not the
// pattern they had before the win.
void JackPotWin::ShowWinning(bool isWinning) {
    const size_t index = size_t(m_Type) - 1;
    for (const Label& label : {jpController->jackPotTitle[index], jpController->jackPotAmount[index]})
        if (label) label->SetEnabled(!isWinning);
    if (index < jpController->winRenderers.size()) SetShown(jpController->winRenderers[index], isWinning);
    for (const auto& row : jpController->lamps)
        if (row) row->lampFlash = isWinning ? LampsFlash::Sequence : LampsFlash::NoneDisabled;
}

void JackPotWin::OnObjectDestroyed() {
    // The controller may be gone already when both are torn down together.
    if (jpController) ShowWinning(false);
}

Runlet JackPotWin::Fountains() {
    for (;;) {
        for (const auto& burst : jpController->coinsFountains) {
            if (burst) burst->Jump();
            if (coinsClip) SlotSoundController::Instance->PlayClip(0.2f, coinsClip);
            co_await engine::Seconds(0.5);
        }
        // Three fountains make a round of 3.5 s. This pause also lets a frame pass when the list
        // is empty, where the loop would otherwise never yield.
        co_await engine::Seconds(2);
    }
}

}
