/*
 * Animates the wheel and presents the win; which sector wins is decided by the caller. StartSpin
 * turns the target into an index, and RotateWheel chains three turns: a short pull back, the main
 * spin past the target, and a settling turn back onto it. Each turn starts the next from its
 * completion callback. The last one stores the new position, ends the spin and calls ShowResult,
 * which plays the effects and then reports through OnWinResult.
 */
#include "activities/casino/wheel/LuckyWheelController.h"

#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/core/Describe.h"
#include "foundation/gui/controls/GuiEffects.h"
#include "foundation/gui/controls/UIEffects.h"
#include "foundation/settings/catalogues/VendorProduct.h"

ENGINE_DESCRIBE_ENUM(App::SpinDir) { type.values = {{"Counter", 0}, {"ClockWise", 1}}; }
ENGINE_DESCRIBE(App::WheelSector) { ENGINE_FIELD(m_SpriteRenderer); }
ENGINE_DESCRIBE(App::LuckyWheelController) {
    ENGINE_FIELD(Reel);
    ENGINE_FIELD(pointerAnimator);
    ENGINE_FIELD(lampsController);
    ENGINE_FIELD(winSectorBlueprint);
    ENGINE_FIELD(winSectorParent);
    ENGINE_FIELD(inRotTime);
    ENGINE_FIELD(inRotAngle);
    ENGINE_FIELD(mainRotTime);
    ENGINE_FIELD(mainRotEase);
    ENGINE_FIELD(outRotTime);
    ENGINE_FIELD(outRotAngle);
    ENGINE_FIELD(spinStartDelay);
    ENGINE_FIELD(spinSpeedMultiplier);
    ENGINE_FIELD(spinDir);
    ENGINE_FIELD(m_WinItemPreviewGO);
    ENGINE_FIELD(m_SpriteRendererWinItem);
    ENGINE_FIELD(m_CoinProcAnim);
    ENGINE_FIELD(lampsFlashAtStart);
    ENGINE_FIELD(lampsFlashDuringSpin);
    ENGINE_FIELD(lampsFlashEnd);
    ENGINE_FIELD(spinSound);
    ENGINE_FIELD(m_AudioClipCommonWin);
    ENGINE_FIELD(m_AudioClipLegendaryWin);
    ENGINE_FIELD(m_CommonWin);
    ENGINE_FIELD(m_LegendaryWin);
}

namespace App {

void WheelSector::Initialize(const App::InstantedItemHolder& holder, bool isTitleShown) {
    m_InstantedItemHolder = holder;
    m_SpriteRenderer->SetSprite(holder.Sprite);
    m_SpriteRenderer->Sceneling()->SetActive(bool(holder.Sprite));
    // An empty holder has no SettingsItem, so it has to come with isTitleShown false, as
    // Deinitialize does.
    Sector()->SetText(isTitleShown ? Feedback::Text(holder.SettingsItem->TitleID()) : "");
}

void LuckyWheelController::OnObjectCreated() {
    DeactiveWinItemPreview();
    // The order found here defines the sector indices, so it has to match the order in which the
    // sectors pass the pointer.
    Sceneling()->FindAllInChildren(m_Sectors, true);
    lampsController->lampFlash = lampsFlashAtStart;
}

// Brings the tuning values into range before each spin. At least one extra full turn is needed,
// because GetAngleToNextSector can return a negative angle that this turn has to outweigh.
void LuckyWheelController::Validate() {
    for (float* seconds : {&inRotTime, &outRotTime}) *seconds = std::clamp(*seconds, 0.0f, 1.0f);
    for (float* degrees : {&inRotAngle, &outRotAngle}) *degrees = std::clamp(*degrees, 0.0f, 10.0f);
    mainRotTime = std::max(mainRotTime, 0.1f);
    spinSpeedMultiplier = std::max(spinSpeedMultiplier, 1);
    spinStartDelay = std::max(spinStartDelay, 0.0f);
}

void LuckyWheelController::DeactiveWinItemPreview() {
    // The exchange empties m_WinLight, so a second call does not destroy the same light again.
    if (const Table::Node light = std::exchange(m_WinLight, {})) light->Destroy();
    m_WinItemPreviewGO->SetActive(false);
    m_SpriteRendererWinItem->SetSprite({});
}

void LuckyWheelController::StartSpin(const engine::Ref<WheelSector>& target) {
    DeactiveWinItemPreview();
    m_WheelWinSector = {};
    // A call during a spin stops here, but the preview and the last win sector have been cleared
    // by then.
    if (std::exchange(m_IsSpinning, true)) return;
    const auto source = FindComponent<engine::AudioSource>();
    source->Stop();
    source->SetClip(spinSound);
    source->SetLooping(true);
    if (spinSound) source->Play();
    // The target has to be one of m_Sectors, since its position there becomes the index that
    // ShowResult reads.
    RotateWheel(int(std::ranges::find(m_Sectors, target) - m_Sectors.begin()));
}

void LuckyWheelController::CancelSpin() {
    DeactiveWinItemPreview();
    engine::Tweens::CancelAll(this);
    // The flag is otherwise cleared only when a spin finishes, so without this line StartSpin
    // would ignore later calls.
    m_IsSpinning = false;
    pointerAnimator->Flap(0);
}

// Gives the angle along the spin direction, give or take full turns. With 12 sectors and Counter,
// going from 2 to 5 is 3 steps or 90 degrees, and from 5 to 2 is -3 + 12 = 9 steps or 270. With
// ClockWise, 2 to 5 gives -90, which the extra turn in RotateWheel makes 270. The same sector
// again gives a full 360.
float LuckyWheelController::GetAngleToNextSector(int nextSector) const {
    const int steps = Direction() * (nextSector - currSectorIDx) + (currSectorIDx < nextSector ? 0 : m_Sectors.Count());
    return float(steps) * 360 / float(m_Sectors.Count());
}

void LuckyWheelController::Turn(float degrees, float seconds, engine::Ease ease, float delay, bool flapsPointer,
                                std::function<void()> next) {
    const auto step = [this, flapsPointer, previous = 0.0f](float value) mutable {
        // The tween reports the total angle so far, while Rotate wants the change. Values of 10
        // and then 25 turn the reel by 10 and then 15.
        const float by = value - std::exchange(previous, value);
        Reel->Rotate({0, 0, float(Direction()) * by});
        pointerAnimator->Flap(flapsPointer ? std::abs(by) : 0);
    };
    engine::Tweens::Run(this, 0, degrees, seconds, step,
                        {.ease = ease, .delay = delay, .isUnscaled = true, .done = std::move(next)});
}

void LuckyWheelController::RotateWheel(int nextSector) {
    Validate();
    lampsController->lampFlash = lampsFlashDuringSpin;
    const auto finish = [this, nextSector] {
        currSectorIDx = nextSector;
        m_IsSpinning = false;
        ShowResult();
    };
    const auto settleBack = [this, finish] {
        lampsController->lampFlash = lampsFlashEnd;
        Turn(-outRotAngle, outRotTime, engine::Ease::Linear, 0, false, finish);
    };
    // The main turn makes up for both short ones, so the reel ends exactly on the sector. For a
    // sector 90 degrees away with one extra turn and 5 degrees at each end, the turns are -5, 460
    // and -5, which add up to 450, or 90 plus one full turn.
    const float total = GetAngleToNextSector(nextSector) + float(spinSpeedMultiplier) * 360 + inRotAngle + outRotAngle;
    Turn(-inRotAngle, inRotTime, engine::Ease::Linear, spinStartDelay, false,
         [=, this] { Turn(total, mainRotTime, mainRotEase, 0, true, settleBack); });
}

void LuckyWheelController::ShowResult() {
    m_WheelWinSector = m_Sectors[size_t(currSectorIDx)];
    const InstantedItemHolder& prize = m_WheelWinSector->InstantedItemHolder();
    // A lower threshold means a rarer prize: 0.05 gets the legendary effects, and 0.1 itself gets
    // the common ones.
    const bool isLegendary = prize.WinPropability < 0.1f;
    m_WheelWinSector->Sector()->PlayHit(Reel, isLegendary ? m_LegendaryWin : m_CommonWin);
    if (winSectorBlueprint && winSectorParent) m_WinLight = winSectorBlueprint->Instantiate(winSectorParent);
    const auto source = FindComponent<engine::AudioSource>();
    source->Stop();
    source->PlayOneShot(isLegendary ? m_AudioClipLegendaryWin : m_AudioClipCommonWin);
    m_WinItemPreviewGO->SetActive(true);
    m_SpriteRendererWinItem->SetSprite(prize.Sprite);
    if (const auto pulse = m_WinItemPreviewGO->FindComponent<UIScaleEffect>()) pulse->Activate(0, false, 0);
    if (m_CoinProcAnim) m_CoinProcAnim->Play();
    // Comes last, so the sounds and the preview are already running when the listener hands out
    // the prize.
    if (OnWinResult) OnWinResult(m_WheelWinSector);
}

}
