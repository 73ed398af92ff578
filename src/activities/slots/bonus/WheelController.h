#pragma once
#include "activities/slots/bonus/LampsController.h"
#include "engine/audio/AudioSource.h"

namespace App::Slots {

/// A prize of the wheel. Sector 0 lies under the pointer, the others follow clockwise.
class Sector final : public engine::Component {
    ENGINE_TYPE(Sector)
public:
    int Coins() const { return std::max(coins, 0); }
    bool BigWin() const { return bigWin; }
    void PlayHit(const Node& where);
    void RefreshText() { SetTextString(textMesh, FormatCoins(coins)); }

    Event<> hitEvent;
    ClipAsset hitSound; ///< may be missing

private:
    void OnFirstFrame() override { RefreshText(); }

    int coins = 0;
    bool bigWin = false;
    List<Held<Blueprint>> hitBlueprints;
    float destroyTime = 3; ///< seconds that the effects live
    Label textMesh;
};

/// The blinking arrow that invites a spin.
class ArrowBeviour final : public engine::Component {
    ENGINE_TYPE(ArrowBeviour)
public:
    void Show(int count, float delay);
    void CancelTween();

private:
    Runlet Blink(int count, float delay);

    bool showArrow = true;
    Ease ease = Ease::InElastic;
    float fadeTime = 0.25f, stayTime = 0.8f; ///< seconds
    RunletHandle m_Blinking;
};

/// A button of the wheel, on top of the canvas button beside it. Its image dims for a moment at a click.
class SpinButton final : public engine::Component {
    ENGINE_TYPE(SpinButton)
public:
    /// Does nothing while it is not interactable.
    void Click() { FindComponent<engine::Button>()->Click(); }
    void SetInteractable(bool isInteractable) { FindComponent<engine::Button>()->SetInteractable(isInteractable); }

    Event<> clickEvent;

private:
    void OnObjectCreated() override;
    void OnClicked();

    engine::Color m_Color; ///< of the image at rest
    engine::Tween m_Dimming;
};

/// The pointer at the top of the wheel: it is pushed aside by a peg between every two sectors, and ticks.
class PointerBehavior final : public engine::Component {
    ENGINE_TYPE(PointerBehavior)
public:
    /// `pegs` counts the pegs that have passed, with the way to the next as the fraction.
    void Flap(float pegs, float direction);
    void Rest() { Sceneling()->SetLocalRotation({}); }
    void Hithandler();

private:
    ClipAsset pointerHit; ///< played by the audio source beside it; may be missing
    std::optional<int> m_PassedPegs;
};

enum class RotDir { Counter, ClockWise };

/// A wheel of equally likely prizes.
class WheelController final : public engine::Component {
    ENGINE_TYPE(WheelController)
public:
    /// Ignored while it spins.
    void StartSpin(Callback completion);
    void StartSpin() { StartSpin({}); }
    void CancelSpin();
    void CancelLight();
    /// The prize under the pointer.
    int GetWin(bool& isBigWin) const;
    void SetTouchActivity(bool spinButtonActive, bool backgroundActive);
    void SetBlocked(bool blockSpin, bool blockBkgButton);
    /// Degrees.
    float GetAngleToNextSector(int next) const;
    const Ref<SpinButton>& BackGroundButton() const { return backGroundButton; }

    Event<int, bool> SpinResultEvent; ///< coins, big win
    bool simulate = false;            ///< always stop on `simPos`
    int simPos = 0;
    Label timerText; ///< may be missing

private:
    void OnObjectCreated() override;
    float Direction() const { return rotDir == RotDir::Counter ? 1 : -1; }
    void OnFirstFrame() override;
    void OnFrame(float) override { UpdateRand(); }
    void UpdateRand();
    void CheckResult();
    Runlet RotateWheel(Callback completion);
    Runlet BlinkSector();
    void ShowTurned(float angle);
    void SetLamps(LampsFlash pattern) {
        if (lampsController) lampsController->lampFlash = pattern;
    }

    Node Reel;
    Ref<PointerBehavior> pointerAnimator;
    Ref<LampsController> lampsController;
    Ref<SpinButton> spinButton, backGroundButton;
    Ref<ArrowBeviour> arrowBeviour;
    Picture sectorLight;
    float inRotTime = 0.2f, mainRotTime = 1, outRotTime = 0.2f, spinStartDelay = 0; ///< seconds
    float inRotAngle = 5, outRotAngle = 5;                                          ///< degrees, 0..10
    Ease mainRotEase = Ease::Linear;
    int spinSpeedMultiplier = 1; ///< extra turns
    RotDir rotDir = RotDir::Counter;
    LampsFlash lampsFlashAtStart = LampsFlash::Random, lampsFlashDuringSpin = LampsFlash::Sequence,
               lampsFlashEnd = LampsFlash::All;
    int lightBlinkCount = 4, arrowBlinkCount = 2;
    ClipAsset spinSound;
    bool debug = false; ///< logs the draw and the result

    List<Ref<Sector>> sectors;
    Ref<engine::AudioSource> audioSource; ///< may be missing
    float sectorAngleDeg = 0;
    int rand = 0; ///< the sector that a spin started now would stop on
    int currSector = 0, nextSector = 0;
    bool blocked = false;
    RunletHandle tS, lightTS;
};

/// Owns at most one wheel, and grows and shrinks it.
class FortuneWheelInstantiator final : public engine::Component {
    ENGINE_TYPE(FortuneWheelInstantiator)
public:
    void Create(bool autoStart);
    /// Without a wheel the completion is not called.
    void Close(float delay, Callback completion = {});
    void Close() { Close(autoCloseTime); }
    void ForceClose() { Close(0); }
    const Ref<WheelController>& MiniGame() const { return m_MiniGame; }

    Event<int, bool> SpinResultEvent;
    Event<const Ref<WheelController>&> CreateEvent;
    Event<> CloseEvent;

private:
    Runlet Grow(bool autoStart);
    Runlet Shrink(float delay, Callback completion);
    void ResultEventHandler(int coins, bool isBigWin);

    Held<Blueprint> fortuneWheelBlueprint;
    Ease ease = Ease::OutBack;
    bool autoClose = false;
    float autoCloseTime = 5; ///< seconds
    Ref<WheelController> m_MiniGame;
    RunletHandle m_Closing;
};

/// Lets a wheel that stands in a scene be spun again and again, and pays each result if there is a slot player.
class WheelStarter final : public engine::Component {
    ENGINE_TYPE(WheelStarter)
    void OnFirstFrame() override;

    Ref<WheelController> wheelController; ///< missing: the one on this object
};

}
