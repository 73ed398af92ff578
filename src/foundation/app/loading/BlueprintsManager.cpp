/*
 * Hands out shared handles for the templates of settings entries, kept in one list for each type.
 * Requests by vehicle, path or asset reference meet in GetOrLoad, which looks for the entry's
 * handle and starts a load only when there is none. OnInitialize creates the lists and has to run
 * before such requests. The category queries filter the vehicle list by the settings inside the
 * handles, so they see what was requested or fetched, whether its load has ended or not.
 */
#include "foundation/app/loading/BlueprintsManager.h"
#include "engine/core/Log.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/HouseSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"

ENGINE_DESCRIBE(App::BlueprintsManager) { ENGINE_FIELD(loadAllVehicles); }

namespace App {

using engine::Ref;

namespace {

Ref<VehicleSettingsItem> VehicleOf(const std::shared_ptr<BlueprintHandle>& handle) {
    return handle ? handle->Settings.As<VehicleSettingsItem>() : Ref<VehicleSettingsItem>();
}

}

void BlueprintsManager::OnInitialize() {
    GameplayManager::OnInitialize();
    // The lists must exist before PreLoadAllVehicles below, because GetOrLoad adds to the list
    // that map.Get returns.
    for (const BlueprintType type : {BlueprintType::Vehicle, BlueprintType::Furniture}) map.Set(type, {}).Reserve(128);
    vehicleSettings = SettingsManager::VehicleSettings();
    furnitureSettings = SettingsManager::FurnitureSettings();
    ServiceLocator::SubscribeMessage(MessageID::Game::LowMemoryWarning, this, &BlueprintsManager::OnLowMemory);
    m_Saves = GameplayDirector() ? GameplayDirector()->Saves() : Ref<SaveEntities>();
    if (loadAllVehicles) PreLoadAllVehicles();
}

void BlueprintsManager::OnDeinitialize() {
    GameplayManager::OnDeinitialize();
    ServiceLocator::UnsubscribeMessage(MessageID::Game::LowMemoryWarning, this, &BlueprintsManager::OnLowMemory);
}

bool BlueprintsManager::IsLowQuality() const {
    // Without saves the quality counts as low. With them, a graphicQuality of 0 is low and 1 is
    // not, unless a memory warning came, which outweighs the setting.
    return !m_Saves || isLowMemoryWarning || m_Saves->settingsSave.graphicQuality < 1;
}

BlueprintsManager::Handle BlueprintsManager::Find(BlueprintType type, const Item& item) const {
    // An empty item matches nothing, not even a handle without settings.
    const auto* found =
        item ? map.Get(type).Find([&](const Handle& handle) { return handle && handle->Settings == item; }) : nullptr;
    return found ? *found : nullptr;
}

template <class Source>
BlueprintsManager::Handle BlueprintsManager::GetOrLoad(BlueprintType type, const Item& item, const Source& source) {
    if (const Handle found = Find(type, item)) return found;
    // The handle is listed with its settings before the load starts, so a second request during
    // the load gets the same handle, and its own source is ignored. A handle whose load failed is
    // found as well: another attempt needs UnloadData first.
    const Handle handle = map.Get(type).Add(std::make_shared<BlueprintHandle>());
    handle->Settings = item;
    handle->LoadAssetAsync(source);
    return handle;
}

BlueprintsManager::Handle BlueprintsManager::GetOrLoadBlueprintAsync(const Vehicle& item) {
    // The asset reference takes precedence over the built-in path. The item must be set here;
    // GetVehicleBlueprintHandle tests that for its callers.
    if (item->BlueprintReference().IsSet()) return GetOrLoad(BlueprintType::Vehicle, item, item->BlueprintReference());
    return GetOrLoad(BlueprintType::Vehicle, item, item->DeformableBlueprint());
}

BlueprintsManager::Handle BlueprintsManager::GetOrLoadBlueprintAsync(BlueprintType type, const Item& item,
                                                                     const std::string& blueprintPath) {
    return GetOrLoad(type, item, blueprintPath);
}

BlueprintsManager::Handle BlueprintsManager::GetOrLoadBlueprintAsync(BlueprintType type, const Item& item,
                                                                     const Reference& reference) {
    return GetOrLoad(type, item, reference);
}

engine::Held<engine::Blueprint> BlueprintsManager::GetOrLoadBlueprint(BlueprintType type, const Item& item,
                                                                      const std::string& blueprintPath) {
    // Wait ends whatever load the handle has, even one that an earlier request started from
    // another source.
    return GetOrLoad(type, item, blueprintPath)->Wait();
}

engine::Held<engine::Blueprint> BlueprintsManager::GetVehicle(VehicleCategory category, std::string_view id) {
    const Vehicle item = vehicleSettings->GetSettingsItem(category, id);
    return item ? GetOrLoadBlueprint(BlueprintType::Vehicle, item, GetVehicleBlueprintPath(item))
                : engine::Held<engine::Blueprint>();
}

std::string BlueprintsManager::GetVehicleBlueprintPath(const Vehicle& item) { return item->DeformableBlueprint(); }

BlueprintsManager::Handle BlueprintsManager::GetVehicleBlueprintHandle(const Vehicle& item) {
    return item ? GetOrLoadBlueprintAsync(item) : nullptr;
}

BlueprintsManager::Handle BlueprintsManager::GetVehicleBlueprintHandle(std::string_view vehicleID) {
    return vehicleID.empty() ? nullptr : GetVehicleBlueprintHandle(vehicleSettings->GetSettings(vehicleID));
}

void BlueprintsManager::PreLoadVehicle(const Vehicle& item) { GetVehicleBlueprintHandle(item); }

void BlueprintsManager::PreLoadAllVehicles() {
    for (const auto& [category, vehicles] : vehicleSettings->VehicleMap())
        for (const Vehicle& item : vehicles) PreLoadVehicle(item);
}

BlueprintsManager::Handle BlueprintsManager::GetRandomVehicleBlueprintHandle(VehicleCategory category) {
    const auto* vehicles = vehicleSettings->GetCategoryItems(category);
    if (!vehicles) return nullptr;
    BlueprintHandles available;
    GetAvailableVehiclesInCategory(category, available);
    // Handles still loading count as available. With 12 vehicles in the category and 3 handles,
    // the choice is among those 3; with no handles it is among all 12, and the chosen one starts
    // to load.
    return available.IsEmpty() ? GetVehicleBlueprintHandle(GetRandomElement(*vehicles)) : GetRandomElement(available);
}

void BlueprintsManager::GetAvailableVehiclesInCategory(VehicleCategory category, BlueprintHandles& results) const {
    const BlueprintHandles* vehicles = map.Find(BlueprintType::Vehicle);
    if (!vehicles) return engine::Log::Error("Items in VehicleMap are NULL!");
    for (const Handle& handle : *vehicles) {
        if (!handle)
            engine::Log::Error("Item in VehicleMap is NULL!");
        else if (const Vehicle vehicle = VehicleOf(handle); !vehicle)
            engine::Log::Error("VehicleMap contains item with NULL Settings!");
        else if (vehicle->Category() == category)
            results.Add(handle);
    }
}

void BlueprintsManager::GetLoadedVehicles(VehicleCategory category, BlueprintHandles& results) const {
    for (const Handle& handle : Vehicles())
        if (const Vehicle vehicle = VehicleOf(handle); vehicle && vehicle->Category() == category) results.Add(handle);
}

int BlueprintsManager::GetVehiclesCount(VehicleCategory category) const {
    BlueprintHandles loaded;
    GetLoadedVehicles(category, loaded);
    return loaded.Count();
}

// Shares the handles instead of loading again. If the list holds A and the source brings A, B and
// B, one B is added, because Contains already sees the first. Listeners then get the whole list, A
// and B, and are called even when nothing was new.
void BlueprintsManager::Fetch(BlueprintType type, const BlueprintHandles& source) {
    BlueprintHandles& handles = map.Get(type);
    for (const Handle& handle : source)
        if (handle && !Contains(type, handle->Settings)) handles.Add(handle);
    dataFetched.Raise(type, handles);
}

void BlueprintsManager::UnloadData(BlueprintType type, const Handle& handle) {
    const Handle unloaded = handle; // may lie in the list itself
    // Clears only a handle that was in this list. Everyone who shares it loses the template, and
    // callbacks still waiting are dropped without a call. The next request for the entry makes a
    // new handle.
    if (unloaded && map.Get(type).Remove(unloaded)) unloaded->Clear();
}

}
