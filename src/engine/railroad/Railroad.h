#pragma once
// The driver's side of a train: levers, doors and station stops. The game moves the cars.
#include "engine/scene/Component.h"

namespace engine {

class AudioSource;
class Locomotive;

/// What turns a locomotive's levers into motion.
class ITrain {
public:
    virtual ~ITrain() = default;
    virtual float Speed() const = 0;           ///< metres per second
    virtual float BrakingDistance() const = 0; ///< metres to a halt with the brake at 1
    virtual void ReverseDirection() = 0;
    /// Whether this locomotive travels towards its own -z.
    virtual bool IsPushing(const Ref<Locomotive>& locomotive) const = 0;
};

class ITrainCar {
public:
    virtual ~ITrainCar() = default;
    /// The solid hull is switched off while the doors are open.
    virtual void SetMainCollidersActivity(bool isEnabled) = 0;
};

/// One leaf of a sliding door.
class WagonDoor final : public Component {
    ENGINE_TYPE(WagonDoor)
public:
    void SetOpen(bool isOpen) { m_IsOpen = isOpen; }

private:
    void OnObjectCreated() override { m_Closed = Sceneling()->LocalPosition(); }
    void OnFrame(float deltaTime) override;

    Vector3 m_Slide;   ///< from closed to open, in the parent's space
    float m_Speed = 1; ///< metres per second
    Vector3 m_Closed;
    bool m_IsOpen = false;
};

/// Works the doors below it. That of a locomotive also works those of its wagons.
class TrainDoorsController final : public Component {
    ENGINE_TYPE(TrainDoorsController)
public:
    void Bind(const Ref<ITrainCar>& car) { m_Car = car; }
    /// After the locomotive's wagons have changed.
    void RefreshWagons();
    void SetOpen(bool isOpen);
    bool IsOpen() const { return m_IsOpen; }

private:
    Ref<ITrainCar> m_Car;
    List<Ref<TrainDoorsController>> m_Wagons;
    bool m_IsOpen = false;
};

/// A car's link to its train. It rumbles with the speed.
class TrainWagon : public Component {
    ENGINE_TYPE(TrainWagon)
public:
    void Initialize(const Ref<ITrain>& train) { m_Train = train; }

protected:
    void OnFrame(float) override;

private:
    Ref<ITrain> m_Train;
    Ref<AudioSource> m_RollingSound; ///< may be missing
    float m_LoudestSpeed = 15;       ///< metres per second
};

class Locomotive final : public TrainWagon {
    ENGINE_TYPE(Locomotive)
public:
    /// 0..1; 0 while the engines are off.
    float Throttle() const { return m_AreEnginesOn ? m_Throttle : 0; }
    void SetThrottle(float throttle) { m_Throttle = throttle; }
    float Brake() const { return m_Brake; } ///< 0..1
    void SetBrake(float brake) { m_Brake = Clamp01(brake); }
    void SetEnginesOn(bool areOn) { m_AreEnginesOn = areOn; }
    List<Ref<TrainWagon>>& Wagons() { return m_Wagons; }

private:
    List<Ref<TrainWagon>> m_Wagons;
    float m_Throttle = 1, m_Brake = 0;
    bool m_AreEnginesOn = false;
};

/// Where a locomotive stops. The track before it must be straight for a braking distance.
class TrainStation final : public Component {
    ENGINE_TYPE(TrainStation)
public:
    float m_StopSeconds = 12;
    bool m_IsTerminus = false; ///< sends the train back
};

/// Beside a locomotive: brakes for stations, opens the doors there and drives on.
class TrainStationController final : public Component {
    ENGINE_TYPE(TrainStationController)
public:
    void Initialize(const Ref<ITrain>& train);

private:
    void OnFrame(float deltaTime) override;
    Ref<TrainStation> StationToBrakeFor() const;

    Ref<ITrain> m_Train;
    List<Ref<TrainStation>> m_Stations;
    Ref<TrainStation> m_Stop, m_LastStop;
    float m_Waited = 0; ///< seconds at rest
};

}
