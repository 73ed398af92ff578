#pragma once
#include "engine/core/List.h"
#include "engine/math/Shapes.h"
#include "engine/physics/Buoyancy.h"

namespace engine {
class Body;
}

namespace App {

class CustomWaterUpforce;
class WaterSplashesDetector;
struct ShipShopViewContext;

/// Tells ships the height of the water that they are in.
class FlatWaterDataProvider final : public engine::WaterSource {
    ENGINE_TYPE(FlatWaterDataProvider)
public:
    std::optional<float> SurfaceAt(engine::Vector3 point) const override;

    float WaterHeight = 0;
};

/// A body of water: the box around the trigger beside it, its surface on top. What floats is pushed up and slowed down,
/// enemies drown at once.
class Water final : public engine::Component {
    ENGINE_TYPE(Water)
public:
    /// Once, by the waters manager; its collider must not move any more.
    void Initialize();
    /// In each physics step. `processed` holds the bodies that other waters have pushed in this one.
    void UpdateState(float deltaTime, engine::List<engine::Ref<engine::Body>>& processed);

    // Not in the dry rooms below the surface
    bool IsInsideWater(engine::Vector3 point) const;
    bool IsInsideWater(const engine::Ref<engine::Collider>& collider) const;
    bool PointInsideWater(engine::Vector3 point) const { return IsInsideWater(point); }
    bool ColliderInsideWater(const engine::Ref<engine::Collider>& collider) const { return IsInsideWater(collider); }

    /// `force` 0..1, from a drop to the largest splash.
    void ManualSplash(engine::Vector3 position, float force);
    void Add(const engine::Ref<engine::Collider>& collider, const engine::Ref<engine::Body>& body,
             const engine::Ref<CustomWaterUpforce>& customUpforce);
    void Remove(const engine::Ref<engine::Collider>& collider);

    /// Height of its surface.
    float WaterSurfaceYpos() const { return thisColliderBounds.max.y; }
    const engine::Bounds& Bounds() const { return thisColliderBounds; }
    const engine::Ref<engine::Collider>& Collider() const { return thisCollider; }
    const std::shared_ptr<ShipShopViewContext>& ShopViewContext() const { return m_ShopViewContext; }
    const engine::Ref<FlatWaterDataProvider>& WaterDataProvider() const { return m_WaterDataProvider; }

    bool canSpawnLargeShip = true;
    engine::Ref<engine::Sceneling> mapCenter; ///< new ships turn towards it, where one of the next two is set
    bool useDirectionFromMap = false;
    bool forceShipDirection = false;

private:
    struct WaterTarget {
        engine::Ref<engine::Body> rigidbody;
        engine::Ref<CustomWaterUpforce> customUpforce; ///< may be missing
    };

    void OnTriggerEnter(const engine::Ref<engine::Collider>& collider) override { TryAdd(collider); }
    void OnTriggerExit(const engine::Ref<engine::Collider>& collider) override {
        Remove(collider);
        m_DryColliders.Remove(collider);
    }
    bool TryAdd(const engine::Ref<engine::Collider>& collider);
    void ApplyWaterForce(const WaterTarget& target) const;

    float refreshFrequency = 0.15f; ///< seconds between two checks for exits
    float waterUpForce = 2;         ///< for bodies without a force of their own
    float WaterDensity = 1.065f;    ///< divides the velocity in each step
    float bouncyDamp = 0.05f;
    engine::Ref<FlatWaterDataProvider> m_WaterDataProvider;
    std::shared_ptr<ShipShopViewContext> m_ShopViewContext;
    engine::List<engine::Ref<engine::Collider>> affectedCols;
    engine::List<WaterTarget> affectedTargets;                  ///< of the colliders, one each
    engine::List<engine::Ref<engine::Collider>> m_DryColliders; ///< in its dry rooms; no trigger tells when they leave
    float timer = 0;
    engine::Ref<engine::Collider> thisCollider;
    engine::Bounds thisColliderBounds; ///< nothing is inside before it is initialised
    engine::Ref<WaterSplashesDetector> splashDetector;
    bool initialized = false;
};

}
