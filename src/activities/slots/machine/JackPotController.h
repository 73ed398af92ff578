#pragma once
#include "activities/slots/machine/PayLine.h"

namespace App::Slots {

class LampsController;

/// A burst of coins that fly up and fall.
class CoinProcAnim final : public engine::Component {
    ENGINE_TYPE(CoinProcAnim)
public:
    void Jump();

private:
    void OnFirstFrame() override;
    Runlet Fly(Node coin);

    List<Held<Blueprint>> coinBlueprint;
    int coinsCount = 5;
    float radius = 1, coinScale = 1;
    float maxDelay = 1, lifeTime = 4, autoJumpdelay = 0; ///< seconds
    float gravity = 9.8f;                                ///< units per second squared
    Vector3 V01{1, 2, 0}, V02{1, 2, 0};                  ///< corners of the box of start velocities
    bool autoJump = false;
};

/// The display of the three jackpots.
class JackPotController final : public engine::Component {
    ENGINE_TYPE(JackPotController)
public:
    void ShowAmount(JackPotType type, int coins);

    List<Label> jackPotTitle, jackPotAmount; ///< mini, maxi, mega
    List<Picture> winRenderers;              ///< the same; lit while that jackpot is won
    List<Ref<LampsController>> lamps;
    List<Ref<CoinProcAnim>> coinsFountains;
};

/// Below the display, while it exists: running lamps, a pulsing amount and fountains of coins.
class JackPotWin final : public engine::Component {
    ENGINE_TYPE(JackPotWin)
public:
    void ShowAmount(int coins) { SetTextString(jackPotAmountTemp, FormatCoins(coins)); }

private:
    void OnObjectCreated() override;
    void OnFrame(float deltaTime) override;
    void OnObjectDestroyed() override;
    void ShowWinning(bool isWinning);
    Runlet Fountains();

    ClipAsset coinsClip;
    JackPotType m_Type = JackPotType::Mini;
    Ref<JackPotController> jpController;
    Label jackPotTitleTemp, jackPotAmountTemp; ///< copies, as the jackpot itself has started over
    float m_Time = 0;                          ///< seconds
};

}
