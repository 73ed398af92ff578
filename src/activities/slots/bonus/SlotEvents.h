/*
 * Declares the scene's single receiver of win operations, reached through the static Run() by
 * name, with the wheel and chest popup it opens.
 */
#pragma once
#include "activities/slots/bonus/WheelController.h"
#include "activities/slots/machine/PayLine.h"

namespace App::Slots {

/// The bonuses that pay lines and scatters can start.
class SlotEvents final : public engine::Component, public OnePerScene<SlotEvents> {
    ENGINE_TYPE(SlotEvents)
public:
    static void Run(const WinEventList& operations);
    void ShowFortuneWheel();
    void ShowChestMiniGame();
    void AddLevelProgress_100() { AddLevelProgress(100); }
    void AddLevelProgress_50() { AddLevelProgress(50); }
    bool MiniGameStarted() const { return Instantiator && Instantiator->MiniGame(); }

private:
    void OnObjectCreated() override { Claim(this); }
    void Pay(int coins);
    void AddLevelProgress(float progress);

    Held<Blueprint> chestsBlueprint;
    Ref<FortuneWheelInstantiator> Instantiator;
    // When set, the wheel spins by itself and the player's buttons stay blocked; otherwise the
    // player starts it.
    bool autoStartMiniGame = true;
};

}
