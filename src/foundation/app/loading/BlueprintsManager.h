#pragma once
#include "engine/core/Map.h"
#include "engine/core/Payload.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/loading/BlueprintHandle.h"

namespace App {

enum class VehicleCategory : int32_t;
class FurnitureSettings;
class SaveEntities;
class VehicleSettings;
class VehicleSettingsItem;

using BlueprintHandles = engine::List<std::shared_ptr<BlueprintHandle>>;

/// Loads and keeps the templates of vehicles and furniture, one handle for each settings entry.
class BlueprintsManager final : public GameplayManager {
    ENGINE_TYPE(BlueprintsManager)
public:
    enum class BlueprintType : uint8_t { Vehicle, Furniture };
    using Handle = std::shared_ptr<BlueprintHandle>;
    using Vehicle = engine::Ref<VehicleSettingsItem>;
    using Item = engine::Ref<SettingsItem>;
    using Reference = engine::AssetLink<engine::Blueprint>;

    const BlueprintHandles& Vehicles() const { return map.Get(BlueprintType::Vehicle); }
    bool IsLowQuality() const;

    void PreLoadVehicle(const Vehicle& item);
    void PreLoadAllVehicles();
    /// Also while it is still loading.
    bool IsBlueprintLoaded(BlueprintType type, const Item& item) const { return bool(Find(type, item)); }
    bool Contains(BlueprintType type, const Item& item) const { return bool(Find(type, item)); }

    /// The entry's handle; the first request starts the load.
    Handle GetOrLoadBlueprintAsync(const Vehicle& item);
    Handle GetOrLoadBlueprintAsync(BlueprintType type, const Item& item, const std::string& blueprintPath);
    Handle GetOrLoadBlueprintAsync(BlueprintType type, const Item& item, const Reference& reference);
    /// Inside the call.
    engine::Held<engine::Blueprint> GetOrLoadBlueprint(BlueprintType type, const Item& item,
                                                       const std::string& blueprintPath);
    engine::Held<engine::Blueprint> GetVehicle(VehicleCategory category, std::string_view id);

    static std::string GetVehicleBlueprintPath(const Vehicle& item);
    Handle GetVehicleBlueprintHandle(const Vehicle& item);
    Handle GetVehicleBlueprintHandle(std::string_view vehicleID);
    /// One of those that are there, or else any of the category, whose load then starts.
    Handle GetRandomVehicleBlueprintHandle(VehicleCategory category);
    /// Adds to the list; so does the next, which is silent about faulty handles.
    void GetAvailableVehiclesInCategory(VehicleCategory category, BlueprintHandles& results) const;
    void GetLoadedVehicles(VehicleCategory category, BlueprintHandles& results) const;
    int GetVehiclesCount(VehicleCategory category) const;

    /// Takes over handles whose entries are new here.
    void Fetch(BlueprintType type, const BlueprintHandles& source);
    engine::Event<BlueprintType, const BlueprintHandles&>& DataFetched() { return dataFetched; }
    void UnloadData(BlueprintType type, const Handle& handle);
    /// Permanent: afterwards the manager has no lists.
    void Clear() { map.Clear(); }

protected:
    void OnInitialize() override;
    void OnDeinitialize() override;

private:
    Handle Find(BlueprintType type, const Item& item) const;
    template <class Source>
    Handle GetOrLoad(BlueprintType type, const Item& item, const Source& source);
    void OnLowMemory(const engine::Payload&, const engine::Payload&) { isLowMemoryWarning = true; }

    bool loadAllVehicles = false; ///< at once when the scene starts
    engine::Ref<VehicleSettings> vehicleSettings;
    engine::Ref<FurnitureSettings> furnitureSettings;
    engine::Ref<SaveEntities> m_Saves;
    bool isLowMemoryWarning = false; ///< until the scene ends
    engine::Map<BlueprintType, BlueprintHandles> map;
    engine::Event<BlueprintType, const BlueprintHandles&> dataFetched;
};

}
