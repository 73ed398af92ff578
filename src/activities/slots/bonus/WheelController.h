#pragma once
#include "activities/slots/bonus/LampsController.h"

namespace App::Slots {

/// A prize of the wheel. Sector 0 lies under the pointer, the others follow clockwise.
class Sector final : public engine::Component {
    ENGINE_TYPE(Sector)
public:
    int Coins() const { return std::max(coins, 0); }
    bool BigWin() const { return bigWin; }
    void PlayHit(const Node& where);

    Event<> hitEvent;

private:
    void OnFirstFrame() override { SetTextString(textMesh, FormatCoins(coins)); }

    int coins = 0;
    bool bigWin = false;
    List<Held<Blueprint>> hitBlueprints;
    float destroyTime = 3; ///< seconds that the effects live
    ClipAsset hitSound;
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

enum class RotDir { Counter, ClockWise };

/// A wheel of equally likely prizes.
class WheelController final : public engine::Component {
    ENGINE_TYPE(WheelController)
public:
    /// Ignored while it spins.
    void StartSpin();
    void SetBlocked(bool blockSpin, bool blockBkgButton);
    /// Degrees.
    float GetAngleToNextSector(int next) const;
    const Ref<engine::Button>& BackGroundButton() const { return backGroundButton; }

    Event<int, bool> SpinResultEvent; ///< coins, big win
    bool simulate = false;            ///< always stop on `simPos`
    int simPos = 0;
    Label timerText; ///< may be missing

private:
    void OnObjectCreated() override;
    float Direction() const { return rotDir == RotDir::Counter ? 1 : -1; }
    Runlet RotateWheel(int next);
    Runlet BlinkSector();
    void ShowTurned(float angle);
    void SetLamps(LampsFlash pattern) {
        if (lampsController) lampsController->lampFlash = pattern;
    }

    Node Reel, m_Pointer;
    Ref<LampsController> lampsController;
    Ref<engine::Button> spinButton, backGroundButton;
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
    ClipAsset spinSound, pointerHit;

    List<Ref<Sector>> sectors;
    int currSector = 0, m_PassedPegs = 0;
    bool blocked = false;
    RunletHandle tS, lightTS;
};

/// Owns at most one wheel, and grows and shrinks it.
class FortuneWheelInstantiator final : public engine::Component {
    ENGINE_TYPE(FortuneWheelInstantiator)
public:
    void Create(bool autoStart);
    void Close(float delay);
    void CloseLater() { Close(autoCloseTime); }
    void ForceClose() { Close(0); }
    const Ref<WheelController>& MiniGame() const { return m_MiniGame; }

    Event<int, bool> SpinResultEvent;
    Event<> CreateEvent, CloseEvent;

private:
    Runlet Grow(bool autoStart);
    Runlet Shrink(float delay);

    Held<Blueprint> fortuneWheelBlueprint;
    Ease ease = Ease::OutBack;
    bool autoClose = false;
    float autoCloseTime = 5; ///< seconds
    Ref<WheelController> m_MiniGame;
    RunletHandle m_Closing;
};

}
