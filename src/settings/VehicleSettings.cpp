/*
 * Describes the vehicle catalogue and turns its per-category lists into the map that look-ups
 * search. The manager builds that map right after the first successful load, and an id is then
 * sought category by category. Map entries point at items inside the lists, so a change to a list
 * calls for a fresh Initialize.
 */
#include "settings/VehicleSettings.h"
#include "engine/core/Log.h"
#include "settings/SettingsManager.h"

ENGINE_DESCRIBE_ENUM(App::VehicleCategory) {
    type.values = {{"Unknown", 0},
#define APP_VEHICLE_CATEGORY(name, number, list) {#name, number},
        APP_VEHICLE_CATEGORIES(APP_VEHICLE_CATEGORY)
#undef APP_VEHICLE_CATEGORY
    };
}
ENGINE_DESCRIBE(App::VehicleSettingsItem) {
    type.Field("deformableBlueprint", &VehicleSettingsItem::deformableBlueprint);
    type.Field("blueprintReference", &VehicleSettingsItem::blueprintReference);
}
ENGINE_DESCRIBE(App::VehicleSettings) {
#define APP_VEHICLE_CATEGORY(name, number, list) type.Field(#list, &VehicleSettings::list);
    APP_VEHICLE_CATEGORIES(APP_VEHICLE_CATEGORY)
#undef APP_VEHICLE_CATEGORY
}

namespace App {

using engine::Ref;

Ref<VehicleSettings> SettingsManager::GetVehicleSettings() {
    // The slot is allocated and never freed, so no static destructor touches it at exit.
    static auto& slot = *new engine::Held<App::VehicleSettings>;
    // Has to be read before GetSettings, which can fill the slot.
    const bool isNew = !slot;
    const auto settings = GetSettings(slot, VehicleSettingsPath);
    if (isNew && settings) settings->Initialize(false);
    return settings;
}

void VehicleSettings::Initialize(bool isAllowedDisableItem) {
    vehicleMap.Clear();
    const auto add = [&](VehicleCategory category, engine::List<VehicleSettingsItem>& list) {
        // An empty list gets no map entry, so GetCategoryItems returns null for it. A list whose
        // items are all skipped as disabled still gets an entry, with nothing in it.
        if (list.IsEmpty()) return;
        Vehicles& vehicles = vehicleMap.Add(category, {});
        for (VehicleSettingsItem& item : list) {
            if (item.IsDisabled() && !isAllowedDisableItem) continue;
            item.SetCategory(category);
            vehicles.Add(&item);
        }
    };
#define APP_VEHICLE_CATEGORY(name, number, list) add(VehicleCategory::name, list);
    APP_VEHICLE_CATEGORIES(APP_VEHICLE_CATEGORY)
#undef APP_VEHICLE_CATEGORY
}

Ref<VehicleSettingsItem> VehicleSettings::GetSettings(std::string_view id) const {
    // If two categories hold the same id, the first one in map order wins.
    for (const auto& [category, vehicles] : vehicleMap)
        if (const auto found = GetSettingsItem(category, id)) return found;
    return {};
}

const VehicleSettings::Vehicles* VehicleSettings::GetCategoryItems(VehicleCategory category) const {
    const Vehicles* found = vehicleMap.Find(category);
    // Unknown has no list and so never enters the map; asking for it is a quiet miss, while a real
    // category without items is logged.
    if (!found && category != VehicleCategory::Unknown) engine::Log::Error("No items found for Vehicle Category {0}", engine::EnumText(category));
    return found;
}

Ref<VehicleSettingsItem> VehicleSettings::GetSettingsItem(VehicleCategory category, std::string_view id) const {
    const Vehicles* vehicles = GetCategoryItems(category);
    const auto* found = vehicles ? vehicles->Find([&](const Ref<VehicleSettingsItem>& item) { return item->ID() == id; }) : nullptr;
    return found ? *found : Ref<VehicleSettingsItem>();
}

void VehicleSettings::GetSettings(engine::List<Ref<SettingsItem>>& into) {
    // The rebuild also drops disabled items that an earlier Initialize(true) let in.
    Initialize(false);
    for (const auto& [category, vehicles] : vehicleMap)
        for (const Ref<VehicleSettingsItem>& item : vehicles) into.Add(item);
}

}
