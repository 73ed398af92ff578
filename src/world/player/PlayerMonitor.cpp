/*
 * Answers questions about the hero's vehicles from the list of drivers found below his scene
 * object at creation. Questions about sitting go through that whole list, while those about
 * special cars look for a control component on the vehicle of the car driver alone. Nothing is
 * cached beyond the drivers, so each answer reflects the present state.
 */
#include "world/player/PlayerMonitor.h"
#include "engine/core/Describe.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/cars/PlayerCarControls.h"

ENGINE_DESCRIBE(App::PlayerMonitor) {}
ENGINE_DESCRIBE(App::PlayerLoader) {}

namespace App {

using engine::Ref;

// The result is dropped on purpose: the lookup itself is all that is wanted.
void PlayerLoader::OnFirstFrame() { GetComponentSafe<WeaponInventory>(Sceneling()); }

void PlayerMonitor::OnObjectCreated() {
    Sceneling()->FindAllInChildren(drivers, true);
    // GetDriver searches the list, so this has to follow the line that fills it.
    carDriver = GetDriver<CarDriver>();
}

float PlayerMonitor::GetDistance(engine::Vector3 from) const { return Distance(Sceneling()->Position(), from); }

bool PlayerMonitor::IsSittingInAnyVehicle() const {
    return drivers.Find([](const auto& driver) { return driver->SittingInVehicle(); });
}
bool PlayerMonitor::IsSittingInOpenableVehicle() const {
    return drivers.Find(
        [](const auto& driver) { return driver->SittingInVehicle() && driver->Vehicle()->IsOpenable(); });
}

Ref<VehicleComponents> PlayerMonitor::GetVehicle() const {
    // A vehicle he sits in goes before one that a driver merely refers to. If the first driver is
    // still entering a car and the second sits on a bike, the bike is returned.
    for (const auto& driver : drivers)
        if (driver->SittingInVehicle()) return driver->Vehicle();
    for (const auto& driver : drivers)
        if (const auto vehicle = driver->Vehicle()) return vehicle;
    return {};
}

template <class T>
Ref<T> PlayerMonitor::Control() const {
    // Without a car driver, a car or the component the result is null, which callers turn into
    // false.
    const auto car = carDriver ? carDriver->Vehicle() : Ref<VehicleComponents>();
    return car ? car->FindComponent<T>() : Ref<T>();
}

bool PlayerMonitor::UsingClownCar() const { return bool(Control<PlayerClownCarControl>()); }
bool PlayerMonitor::UsingFiretruck() const { return bool(Control<PlayerFiretruckControl>()); }
// Unlike the two above, this also requires him to sit in an openable vehicle, so having the truck
// assigned isn't enough.
bool PlayerMonitor::UsingGarbageTruck() const {
    return IsSittingInOpenableVehicle() && Control<PlayerGarbageTruckControl>();
}

// Each query first checks that the control exists, so a car of another kind answers false.
#define APP_CAN(query, Control_, question)        \
    bool PlayerMonitor::query() const {           \
        const auto control = Control<Control_>(); \
        return control && control->question();    \
    }
APP_CAN(canPitchforkUp, PlayerGarbageTruckControl, CanPitchforkUp)
APP_CAN(canPitchforkDown, PlayerGarbageTruckControl, CanPitchforkDown)
APP_CAN(canStartDump, PlayerGarbageTruckControl, CanDumpStart)
APP_CAN(canEndDump, PlayerGarbageTruckControl, CanDumpEnd)
APP_CAN(canCollectContainer, PlayerGarbageTruckControl, CanLift)
APP_CAN(canConnectTrailer, PlayerTrailerCarControl, CanConnect)
APP_CAN(canDisconnectTrailer, PlayerTrailerCarControl, CanDisconnect)
#undef APP_CAN

}
