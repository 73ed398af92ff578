/*
 * Describes the panel types to the engine in two steps: `APP_PANEL_TYPES` is expanded into names
 * and numbers, then the panels listed below receive the text ids of their titles.
 */
#include "foundation/gui/PanelType.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::PanelType) {
// Turns an entry of the list into its name as text and its number, so both come from one place.
#define APP_VALUE(name, number) {#name, number},
    type.values = {APP_PANEL_TYPES(APP_VALUE)};
#undef APP_VALUE
    // Their titles. The others say themselves what they are.
    using enum App::PanelType;
    // Values are matched by number, not by position. Panels may share a title: `ShopView` and
    // `CityShop` both get 42024.
    for (const auto& [panel, textId] :
         std::initializer_list<std::pair<App::PanelType, int>>{{Pause, 40013},
                                                               {Dead, 40030},
                                                               {Busted, 40031},
                                                               {Map, 40014},
                                                               {Options, 40011},
                                                               {Skills, 42053},
                                                               {VehicleShopView, 42051},
                                                               {WeaponSelection, 42031},
                                                               {ShopView, 42024},
                                                               {CityShop, 42024},
                                                               {HotMenuView, 42057},
                                                               {HotFarmingMenuView, 42057}})
        for (auto& value : type.values)
            if (value.number == int64_t(panel)) value.textId = textId;
}
