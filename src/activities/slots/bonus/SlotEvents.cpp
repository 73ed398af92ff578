/*
 * Turns the operation names that come with a win into bonuses: a fortune wheel, a chest popup or
 * level progress. Run() sends each name to the scene's SlotEvents, where the operations described
 * below answer to it. Wheel winnings return through SpinResultEvent to Pay().
 */
#include "activities/slots/bonus/SlotEvents.h"
#include "activities/slots/SlotPlayer.h"
#include "activities/slots/SoundMaster.h"
#include "activities/slots/popups/GuiController.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::Slots::SlotEvents) {
    ENGINE_FIELD(chestsBlueprint);
    ENGINE_FIELD(Instantiator);
    ENGINE_FIELD(autoStartMiniGame);
    type.Operation("ShowFortuneWheel", &App::Slots::SlotEvents::ShowFortuneWheel);
    type.Operation("ShowChestMiniGame", &App::Slots::SlotEvents::ShowChestMiniGame);
    type.Operation("AddLevelProgress_100", &App::Slots::SlotEvents::AddLevelProgress_100);
    type.Operation("AddLevelProgress_50", &App::Slots::SlotEvents::AddLevelProgress_50);
}

namespace App::Slots {

void SlotEvents::Run(const WinEventList& operations) {
    for (const std::string& operation : operations)
        if (Instance) Instance->Sceneling()->Send(operation);
}

void SlotEvents::ShowFortuneWheel() {
    SlotSoundController::Instance->SoundPlayBonusGame(0);
    Instantiator->Create(autoStartMiniGame);
    // Create() leaves the wheel blocked; this frees it when the player is to spin by hand.
    if (MiniGameStarted()) Instantiator->MiniGame()->SetBlocked(autoStartMiniGame, autoStartMiniGame);
    // The instantiator outlives its wheels, so a plain Add on each showing would pay a win several
    // times.
    Instantiator->SpinResultEvent.AddUnique(this, &SlotEvents::Pay);
}

void SlotEvents::Pay(int coins) { SlotPlayer::Instance->AddCoins(coins); }

void SlotEvents::ShowChestMiniGame() { SlotGuiController::Instance->ShowPopUp(chestsBlueprint); }

void SlotEvents::AddLevelProgress(float progress) {
    SlotPlayer::Instance->AddLevelProgress(progress);
    SlotSoundController::Instance->SoundPlayWinCoins(0);
}

}
