#pragma once
#include "activities/farming/painting/PaintableTexture.h"
#include "engine/core/Payload.h"
#include "engine/scene/Layers.h"
#include "foundation/records/FieldState.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/VehicleComponent.h"

namespace engine {
class Particles;
class Renderer;
}

namespace App {

/// Casts a ray between two points of a vehicle and hands the hit to the painters below it.
class DabroBetweenRaycastFarming final : public VehicleComponent {
    ENGINE_TYPE(DabroBetweenRaycastFarming)
public:
    bool canBeUsed() const;

private:
    void OnInitialize() override { Sceneling()->FindAllInChildren(hitHandlers, true); }
    void OnDeinitialize() override { hitHandlers.Clear(); }
    void OnLateFrame(float deltaTime) override;

    engine::Ref<engine::Sceneling> pointA, pointB;
    engine::LayerMask layers{~4u};
    float offset = 0;    ///< metres along the hit's normal
    float delay = 0.05f; ///< seconds of use before the first paint
    bool useHitNormal = false, preview = false, useOnlyOnField = true;
    bool checkDistance = true;                   ///< paints only while it moves
    engine::List<FieldState> usableOnlyInStates; ///< empty: all
    engine::List<engine::Ref<IPaintHitHandler>> hitHandlers;
    float current = 0; ///< seconds of use
    engine::Vector3 prevPosition;
};

/// A stream of cut crop. Its phase follows `targetFall`: an even one is stopped, an odd one flows.
class CropStream : public UpdatableVehicleComponent {
    ENGINE_TYPE(CropStream)
public:
    float Strength() const; ///< 0..1

protected:
    void OnInitialize() override;
    void OnUpdate(float deltaTime) override;
    void SetFlowing(bool isFlowing);

private:
    engine::Ref<engine::Renderer> WheatFallRenderer; ///< may be missing
    float wheatFall = 0, targetFall = 0;
    float maxRadius = 0, maxXscale = 0, maxParticlesEmmision = 0;
    bool m_IsFlowing = false;
    engine::Ref<PaintSphere> paintSphere;
    engine::Ref<engine::Particles> fallParticles;
};

/// The straw behind a harvester: it flows while the harvest of the active field advances.
class TintworkWheatFallController final : public CropStream {
    ENGINE_TYPE(TintworkWheatFallController)
public:
    bool IsUsed() const;

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnUpdate(float deltaTime) override;
    void OnFieldProgress(const engine::Payload& sender, const engine::Payload&);

    float CheckInterval = 1;                               ///< seconds without progress until it stops
    engine::List<engine::Ref<engine::Sceneling>> rotators; ///< spin about their x axis while the player drives
    DurationTimer checkerTimer;
};

/// The grain from the unloading arm.
class TintworkTrailerFillerController final : public CropStream {
    ENGINE_TYPE(TintworkTrailerFillerController)
public:
    void SetActive(bool isActive) { SetFlowing(isActive); }
};

/// The dust, spray and sound of an implement, by its speed while it paints.
class TintworkParticlesController final : public UpdatableVehicleComponent, public IPaintHitHandler {
    ENGINE_TYPE(TintworkParticlesController)
public:
    void HandleHit(engine::Vector3, engine::Vector3, bool, float) override { painting = true; }

private:
    void OnInitialize() override;
    void OnUpdate(float) override;
    void OnFieldProgress(const engine::Payload& sender, const engine::Payload&);

    float CheckInterval = 0.2f;                 ///< seconds
    float EmissionRatio = 80, VolumeRatio = 20; ///< for each metre moved between two checks
    int MaxEmission = 50;                       ///< particles a second
    bool OnlyMovementControlled = false;
    engine::List<engine::Ref<engine::Particles>> ParticleSystems; ///< empty: all below it
    DurationTimer checkerTimer;
    engine::Vector3 memPos;
    bool painting = false;
};

}
