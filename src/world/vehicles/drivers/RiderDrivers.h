/*
 * Gives five kinds of rider one common course: walk to the vehicle, get on, ride, get off, or
 * first throw somebody out. The base class owns that course and runs one step of it in each frame,
 * while subclasses supply the animator states and may replace the handles and some of the steps.
 * What each kind must answer in the same form is declared through a macro, so the class bodies
 * show mainly where a rider departs from the common course. SetVehicled and OnFrame are overridden
 * again in some subclasses, so a change to the base versions has to be checked against those too.
 */
#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

namespace App {

// Declared with its underlying type so that it can be passed by value here without its header. The
// type must match the definition, and code that names a state needs the full enum.
enum class UnicycleState : int32_t;

/// Walks a character to a small vehicle, onto it and off it again, following his animator's states.
class RiderDriver : public AbstractVehicleDriver {
    ENGINE_TYPE(RiderDriver)
protected:
    using Object = engine::Ref<engine::Sceneling>;

    // Without a default, as there is no clip that fits all riders. The macro below declares the
    // override in each subclass.
    virtual const AnimatorState& GetOnState() const = 0;
    virtual const AnimatorState& GetOffState() const = 0;
    /// Reported at the first ride; null for none.
    virtual const char* Achievement() const { return nullptr; }
    // The handles have defaults, so a subclass overrides one only if its vehicle is mounted or
    // left elsewhere.
    virtual Object EntryHandle() const;
    virtual Object ExitHandle() const;
    virtual bool IsThrowingOut() const;

    // One of these runs in each frame
    virtual void UpdateThrowOut();
    // Not virtual, like UpdateGetOff: riders vary these two steps through the handles, the states
    // and OnReachedHandle, not by replacing them.
    void UpdateWalk();
    virtual void UpdateGetOn();
    virtual void UpdateRide();
    void UpdateGetOff();
    void StepOff();

    // Empty here, so a rider with nothing to prepare at the handle can leave it out.
    virtual void OnReachedHandle() {}
    /// Takes the controls away from the vehicle and holds it upright.
    virtual void HoldVehicle();
    void OnFrame(float) override;
    void SetVehicled(bool vehicled, engine::Ref<VehicleComponents> vehicle, bool fixRotation, bool) override;
    /// Moves and turns the rider towards the target; true when he is there.
    bool Approach(const Object& target);
    /// The current clip has come far enough for the rider to leave the ground or the seat.
    bool IsPastTakeOff() const;
    void AnnounceEnter();
    void AnnounceLeave();
    void HoldHandlebar() const;

private:
    bool exitMessageTriggered = false;
};

// Kind must be an enumerator of both VehicleType and CharacterMode: Bicycle yields
// VehicleType::Bicycle and CharacterMode::Bicycle. The other members are only declared, so each
// class that uses the macro has to define them in a source file. It ends in a private section, and
// whatever follows it in the class is private too unless another access specifier comes first.
#define APP_RIDER_BINDINGS(Kind)                                                                    \
public:                                                                                             \
    engine::List<HintDefinition>& GetControlHints() const override;                                 \
                                                                                                    \
private:                                                                                            \
    VehicleType GetVehicleType() const override { return VehicleType::Kind; }                       \
    App::CharacterMode CharacterMode_Internal() const override { return App::CharacterMode::Kind; } \
    const AnimatorState* GetSittingState() const override;                                          \
    const AnimatorState* GetThrowOutDriverState() const override;                                   \
    const AnimatorState& GetOnState() const override;                                               \
    const AnimatorState& GetOffState() const override;                                              \
    bool GetUseVehicleParameter() const override;                                                   \
    void SetUseVehicleParameter(bool useVehicle) override;

class BicycleDriver final : public RiderDriver {
    ENGINE_TYPE(BicycleDriver)
    APP_RIDER_BINDINGS(Bicycle)
    const char* Achievement() const override { return "steal_bicycles"; }
    // Only the way in is special; he leaves by the base class's ExitHandle.
    Object EntryHandle() const override;
    bool SittingIn() const override;
    void OnInitialize(const engine::Ref<Agent>& agent) override;
    void OnDeinitialize() override;
    void OnFrame(float deltaTime) override;
    void OnInverseKinematics(int layer) override;
    void OnReachedHandle() override;
    void UpdateGetOn() override;
    void SetVehicled(bool vehicled, engine::Ref<VehicleComponents> vehicle, bool fixRotation, bool) override;
    void KickedOut(const engine::Ref<VehicleComponents>& vehicle);
};

class BikeDriver final : public RiderDriver {
    ENGINE_TYPE(BikeDriver)
public:
    /// When the left side is blocked, starts to leave on the right and answers false.
    bool CanStop() const override;
    void Stop() override;

    APP_RIDER_BINDINGS(Bike)
    const char* Achievement() const override { return "steal_motorbikes"; }
    Object EntryHandle() const override;
    // The handle is chosen anew at the time of leaving, so a change to the choice in EntryHandle
    // moves the place to get off as well.
    Object ExitHandle() const override { return EntryHandle(); }
    bool SittingIn() const override;
    bool IsThrowingOut() const override;
    void OnFrame(float deltaTime) override;
    void HoldVehicle() override;
    // This is the only rider here with its own throw-out and ride steps; the others run those of
    // the base class.
    void UpdateThrowOut() override;
    void UpdateGetOn() override;
    void UpdateRide() override;
    void LoadThrowOutAnimations() override;
    void RunDirectlySitting_Internal(const engine::Ref<VehicleComponents>& vehicle) override;
    void SetVehicled(bool vehicled, engine::Ref<VehicleComponents> vehicle, bool fixRotation, bool) override;
};

class SkateboardDriver final : public RiderDriver {
    ENGINE_TYPE(SkateboardDriver)
    APP_RIDER_BINDINGS(Skateboard)
    const char* Achievement() const override { return "steal_skateboards"; }
    bool SittingIn() const override;
    void OnSpawned() override;
    void OnRootMotion() override;
    void OnReachedHandle() override;
    void UpdateGetOn() override;

    DurationTimer startSkateboardTimer;
};

// Walking, getting on, riding and getting off all come from the base class; only the inverse
// kinematics are its own. Achievement is not overridden, so it stays null and the first ride
// reports none.
class GyroboardDriver final : public RiderDriver {
    ENGINE_TYPE(GyroboardDriver)
    APP_RIDER_BINDINGS(Gyroboard)
    void OnInverseKinematics(int layer) override;
};

class UnicycleDriver final : public RiderDriver {
    ENGINE_TYPE(UnicycleDriver)
public:
    // Stands before the macro with its own public section, because the macro leaves the class
    // private.
    void Stop() override;

    APP_RIDER_BINDINGS(Unicycle)
    bool SittingIn() const override;
    void OnFrame(float deltaTime) override;
    void OnInverseKinematics(int layer) override;
    void OnReachedHandle() override;
    void UpdateGetOn() override;
    void SetVehicled(bool vehicled, engine::Ref<VehicleComponents> vehicle, bool fixRotation, bool) override;
    void SetMoving();
    void SetUnicycleVehicleAnimation(UnicycleState state) const;
};

#undef APP_RIDER_BINDINGS

}
