#include "foundation/gui/HudItems.h"
#include "foundation/input/InputModeProvider.h"

namespace App {

void SetActive(std::initializer_list<AbstractGuiItem*> items, bool isActive) {
    for (AbstractGuiItem* item : items) item->SetActive(isActive);
}

void ShowHeroHudItems(SharedGui& shared) {
    shared.scoreSnippet.SetActive(InputModeProvider::IsMobilePlatform());
    SetActive({&shared.PlayerStatsSnippet(), &shared.crimeMeterSnippet, &shared.miniMap, &shared.crosshair,
               &shared.fastMissionSnippet, &shared.flyButton, &shared.farmingFieldSnippet, &shared.oxygenSnippet},
              true);
    shared.pauseButton.SetActive(false);
}

void HideHudItemsForWheel(SharedGui& shared) {
    SetActive({&shared.PlayerStatsSnippet(), &shared.crimeMeterSnippet, &shared.WeaponSnippet(), &shared.miniMap,
               &shared.fastMissionSnippet, &shared.flyButton, &shared.interactiveMenuControl,
               &shared.playersGuideButton, &shared.scoreSnippet, &shared.crosshair, &shared.leftJoystick,
               &shared.pauseButton},
              false);
}

}
