#pragma once
#include "engine/scene/Layers.h"
#include "engine/splines/Spline.h"
#include "foundation/app/BaseBehaviour.h"
#include "foundation/settings/catalogues/VehicleSettings.h"

namespace App {

class AirplaneAIController;
class GameplayDirector;

/// A box that must be clear before its route is used.
class BoundsValidator final : public engine::Component {
    ENGINE_TYPE(BoundsValidator)
public:
    bool Validate(engine::LayerMask layerMask) const;

private:
    BoxSettings bounds; ///< its centre is not turned with the object
};

/// The route of a scenery airplane: a spline below this object.
class AirTraffic : public BaseBehaviour {
    ENGINE_TYPE(AirTraffic)
public:
    using Callback = std::function<void(const engine::Ref<AirTraffic>&)>;

    /// `onFinished` is called when an airplane has flown the route and has been removed.
    void Initalize(const engine::Ref<GameplayDirector>& director, Callback onFinished);
    void Run(const engine::Ref<AirplaneAIController>& newAirplane);
    /// With force the airplane is removed at once.
    void Stop(bool force);
    bool Validate() const;
    bool IsReady() const { return !IsRunning && !airplane && Validate(); }
    const engine::Ref<AirplaneAIController>& Airplane() const { return airplane; }
    virtual bool IsFallback() const { return false; }
    virtual bool IsLoop() const { return false; }

    engine::Ref<engine::Spline> Spline;
    bool IsRunning = false;

protected:
    virtual void OnInitialize() {}
    virtual void OnRun() {}
    virtual void OnStop() {}
    virtual void OnUpdate(float) {}
    virtual void OnAirplanePathFinished();
    virtual void TryDespawnAirplane();
    /// Metres from the airplane; infinite without a player.
    float PlayerDistance() const;

    engine::Ref<AirplaneAIController> airplane;
    engine::Ref<GameplayDirector> gameplayDirector;

private:
    void OnFrame(float deltaTime) override;

    float airplaneDespawnDistance = 200; ///< metres from the player
    bool isInitialized = false;
    engine::LayerMask layerMask;
    engine::List<engine::Ref<BoundsValidator>> validators;
    Callback finished;
};

/// Flown when no other route is ready.
class FlybyAirTraffic final : public AirTraffic {
    ENGINE_TYPE(FlybyAirTraffic)
public:
    bool IsFallback() const override { return true; }
};

}
