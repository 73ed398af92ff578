#pragma once
#include "engine/scene/Blueprint.h"
#include "world/interaction/InteractiveObject.h"

namespace App {

class FurnitureSpawnPoint;
class GameplayEffect;
class IFurnitureShoppingContext;
struct ShopViewContext;

/// A spot where something is bought. It shows a marker while the player is near enough to see it.
class InteractiveShoppingZone : public InteractiveObject, public IUpdatableComponent {
    ENGINE_TYPE(InteractiveShoppingZone)
public:
    bool CanUpdate() const override { return m_IsZoneInitialized && Sceneling()->IsActive(); }
    void Update(float deltaTime) override;
    /// Shows or hides the marker by the player's distance.
    void UpdateEffect();

protected:
    void OnInitialized() override { m_IsZoneInitialized = true; }
    void OnDeinitialized() override;
    void OnObjectDisabled() override { HideEffect(); }
    void ShowEffect();
    void HideEffect();

private:
    engine::Held<engine::Blueprint> effectBlueprint; ///< a `GameplayEffect`; may be missing
    float effectDistance = 100;                      ///< metres
    float checkTimer = 0;                            ///< seconds to the next distance check
    engine::Ref<GameplayEffect> effect;
    bool m_IsZoneInitialized = false;
};

/// Opens the city shop on its airplanes.
class AirplaneShoppingZone final : public InteractiveShoppingZone {
    ENGINE_TYPE(AirplaneShoppingZone)
public:
    std::shared_ptr<App::ShopViewContext> ShopViewContext; ///< from its initialisation on

private:
    void OnInitialized() override;
};

class HouseShoppingZone final : public InteractiveShoppingZone {
    ENGINE_TYPE(HouseShoppingZone)
public:
    using InteractiveShoppingZone::Initialize;
    void Initialize(const engine::Ref<engine::Object>& context, const engine::Ref<GameplayDirectorBase>& director);
    const engine::Ref<engine::Object>& Context() const { return m_Context; } ///< the house

private:
    App::LockableType GetLockableType() const override { return App::LockableType::House; }

    engine::Ref<engine::Object> m_Context;
};

class HouseRoomShoppingZone final : public InteractiveShoppingZone {
    ENGINE_TYPE(HouseRoomShoppingZone)
public:
    using InteractiveShoppingZone::Initialize;
    void Initialize(const engine::Ref<engine::Component>& room, const engine::Ref<GameplayDirectorBase>& director);

    engine::Ref<engine::Component> Room; ///< null: the zone opens nothing

private:
    void OnInitialized() override;
};

class FurnitureShoppingZone final : public InteractiveShoppingZone {
    ENGINE_TYPE(FurnitureShoppingZone)
public:
    using InteractiveShoppingZone::Initialize;
    void Initialize(const engine::Ref<IFurnitureShoppingContext>& context,
                    const engine::Ref<FurnitureSpawnPoint>& spawnPoint,
                    const engine::Ref<GameplayDirectorBase>& director);
    const engine::Ref<FurnitureSpawnPoint>& SpawnPoint() const { return m_SpawnPoint; }
    bool BuyFurniture();
    int GetPrice() const;

private:
    void OnInitialized() override;
    void OnDeinitialized() override;

    engine::Ref<IFurnitureShoppingContext> m_Context;
    engine::Ref<FurnitureSpawnPoint> m_SpawnPoint;
};

/// A house, for its furniture places.
class IFurnitureShoppingContext {
public:
    virtual ~IFurnitureShoppingContext() = default;
    virtual bool BuyFurniture(const engine::Ref<FurnitureSpawnPoint>& spawnPoint) = 0;
    virtual int GetPrice(const engine::Ref<FurnitureSpawnPoint>& spawnPoint) const = 0;
};

class DogInteractiveShoppingZone final : public InteractiveShoppingZone {
    ENGINE_TYPE(DogInteractiveShoppingZone)
private:
    App::LockableType GetLockableType() const override { return App::LockableType::DogShop; }
};

/// The door of the showroom.
class VehicleShoppingZone final : public InteractiveShoppingZone {
    ENGINE_TYPE(VehicleShoppingZone)
    void OnExecuteAction(const InteractiveAction&) override;
};

}
