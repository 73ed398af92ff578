/*
 * Gives the vehicle spawners their shared tools: loading an instance through a callback that
 * answers later, giving it up again, and looking up catalogue settings by category or id.
 */
#include "world/population/vehicles/VehicleSpawnerBase.h"
#include "engine/core/Log.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::VehicleSpawnerBase) {}

namespace App {

using engine::Ref;

// Until initialisation there may be no director to ask for the settings, so the answer is then the
// cheaper one, true.
bool VehicleSpawnerBase::IsLowQuality() const {
    if (!IsInitialized()) return true;
    const auto& options = m_GameplayDirector->Saves()->settingsSave;
    return options.graphicQuality == 0 || !options.enableDestructionCars;
}

void VehicleSpawnerBase::LoadVehicle(const Ref<VehicleSettingsItem>& settings, engine::Vector3 position,
                                     engine::Quaternion rotation, OnSpawned onLoaded) {
    const auto load =
        engine::Blueprint::InstantiateAsync(settings->BlueprintReference().address, this, position, rotation);
    load.Then(this, [this, settings, onLoaded = std::move(onLoaded)](const Ref<engine::Sceneling>& object) {
        // Once gameplay has ended the director is empty and the hub is not looked up, so the next
        // line destroys an instance that arrives too late. The same line removes an instance that
        // has no hub.
        const auto vehicle = object && m_GameplayDirector ? object->FindComponent<VehicleComponents>() : nullptr;
        if (object && !vehicle) object->Destroy();
        if (!m_GameplayDirector) return;
        if (vehicle)
            vehicle->Blueprint = settings->BlueprintReference().Load();
        else
            engine::Log::Error("The template of '{0}' gives no vehicle", settings->ID());
        onLoaded(vehicle);
    });
}

// Deinitialize has to come first, while the object still exists. An empty reference is ignored.
void VehicleSpawnerBase::ReleaseInstance(const Ref<VehicleComponents>& vehicle) {
    if (!vehicle) return;
    vehicle->Deinitialize();
    vehicle->Sceneling()->Destroy();
}

const VehicleSpawnerBase::SettingsItems& VehicleSpawnerBase::GetCategoryItems(VehicleCategory category) {
    // Static, because a reference to it is returned and must outlive the call.
    static const SettingsItems none;
    const auto* items = SettingsManager::VehicleSettings()->VehicleMap().Find(category);
    return items ? *items : none;
}

Ref<VehicleSettingsItem> VehicleSpawnerBase::FindSettings(std::string_view vehicleID) {
    return SettingsManager::VehicleSettings()->GetSettings(vehicleID);
}

void VehicleSpawnerBase::DespawnAll(Vehicles& vehicles) {
    ForEachReverse(vehicles, [](const auto& vehicle) {
        if (vehicle) vehicle->Despawn();
    });
}

}
