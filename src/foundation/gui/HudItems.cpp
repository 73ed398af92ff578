/*
 * Decides which shared HUD items a gameplay screen starts with. A table leads from the screen's
 * type to a list of small functions, each of which picks one item out of the SharedGui it is
 * given. The table therefore holds no objects and can serve the interface of any scene. Showing
 * only walks through the entry of one screen; hiding for a wheel uses a fixed list of its own.
 */
#include "foundation/gui/HudItems.h"
#include "foundation/input/InputModeProvider.h"

namespace App {

void SetActive(std::initializer_list<AbstractGuiItem*> items, bool isActive) {
    for (AbstractGuiItem* item : items) item->SetActive(isActive);
}

namespace {

using Item = AbstractGuiItem* (*)(SharedGui&);
using Items = std::vector<Item>;

// Makes a function for each shared item, under the item's own name, so that the lists below read
// like lists of members. Not all of them are used in the table, hence maybe_unused.
#define APP_ITEM(name) \
    [[maybe_unused]] constexpr Item name = [](SharedGui& shared) -> AbstractGuiItem* { return &shared.name; };
APP_SHARED_ITEMS(APP_ITEM, APP_ITEM)
#undef APP_ITEM
constexpr Item stats = [](SharedGui& shared) -> AbstractGuiItem* { return &shared.PlayerStatsSnippet(); };
// Written by hand, like stats, because these two are reached through a method and not a member.
constexpr Item weapon = [](SharedGui& shared) -> AbstractGuiItem* { return &shared.WeaponSnippet(); };

// The left list is taken by value and extended, so shared ones such as status stay as they are.
Items operator+(Items items, const Items& more) {
    items.insert(items.end(), more.begin(), more.end());
    return items;
}

// Built at the first call and then kept. The lists build on one another, so each has to stand
// below those it uses: status before hero, walker before rider.
const std::map<PanelType, Items>& Table() {
    static const Items status{stats, scoreSnippet, crimeMeterSnippet, miniMap, fastMissionSnippet};
    static const Items hero = status + Items{crosshair, flyButton, farmingFieldSnippet, oxygenSnippet};
    static const Items driver = status + Items{vehicleButton, vehicleControlButtons};
    // Not based on status, because some screens that use it, such as Mech, go without the stats.
    // Rider adds them again.
    static const Items walker{scoreSnippet, crimeMeterSnippet, miniMap,       fastMissionSnippet,
                              crosshair,    leftJoystick,      vehicleButton, questInfo};
    static const Items rider = walker + Items{stats, weapon, playerLevelSnippet};
    static const Items grenades{grenadeBarSnippet, stickyRocketSnippet, grenadeButton};
    static const Items drone = status + Items{pauseButton};

    using enum PanelType;
    static const std::map<PanelType, Items> table{
        {Game, hero + Items{weapon, playerLevelSnippet, vehicleShopButton}},
        {Flying, hero + grenades + Items{leftJoystick, laserButton}},
        {Swiming, hero + Items{leftJoystick, laserButton}},
        {Resting, {stats, scoreSnippet, crimeMeterSnippet, miniMap}},
        {Vehicle, driver + Items{farmingFieldSnippet, oxygenSnippet}},
        {Bicycle, driver},
        {Skate, driver},
        {Gyroboard, driver},
        {Tank, driver + Items{crosshair}},
        {Helicopter, status + Items{leftJoystick, crosshair}},
        {Airplane, {miniMap, leftJoystick, crosshair, vehicleButton, questInfo}},
        {Glider, rider + grenades},
        {Mount, rider},
        {Mech, walker},
        {Transformer, walker + Items{stats}},
        {Animal, walker + Items{stats}},
        {Drone, drone + Items{leftJoystick, rightJoystick, vehicleButton}},
        {DroneCameraMode, drone},
    };
    return table;
}

}

// Items outside the screen's entry are not touched, so whatever an earlier screen left on has to
// be switched off elsewhere. A screen without an entry changes nothing.
void ShowHudItems(PanelType screen, SharedGui& shared) {
    const auto entry = Table().find(screen);
    if (entry == Table().end()) return;
    // Functions are compared here, not items. Where the platform is not mobile the score is
    // actively switched off: Resting then shows stats, crime meter and map.
    for (const Item item : entry->second)
        item(shared)->SetActive(item != scoreSnippet ||
                                InputModeProvider::IsMobilePlatform()); // else part of the stats
}

void HideHudItemsForWheel(SharedGui& shared) {
    // Items not named here, such as vehicleButton or the grenade bar, keep their state. Nothing is
    // remembered for switching these on again.
    SetActive({&shared.PlayerStatsSnippet(), &shared.crimeMeterSnippet, &shared.WeaponSnippet(), &shared.miniMap,
               &shared.fastMissionSnippet, &shared.flyButton, &shared.interactiveMenuControl,
               &shared.playersGuideButton, &shared.scoreSnippet, &shared.crosshair, &shared.leftJoystick,
               &shared.pauseButton},
              false);
}

}
