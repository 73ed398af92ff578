/*
 * Looks for the worst frame in two played scenes: a fast drive while vehicles come and go, and a
 * crash followed by an explosion. Drive switches the police pursuit off and seats the hero in a
 * fresh car. Each scene then steps its frames and names them, so that a slow one can be traced to
 * what happened in it.
 */
#include "Side.h"
#include "journey/Tour.h"
#include "support/Chauffeur.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/drivers/CarDriver.h"

namespace {

using Vehicle = engine::Ref<App::VehicleComponents>;

/// The city without police.
struct Drive : Tour {
    Drive() { director->GetManager<App::CrimePolicePursuitManager>()->SetPursuitEnabled(false); }

    // Moves the hero above the spot, requests the vehicle and steps frames until the callback has
    // delivered it. The callback writes to the local `car`, which works because the method does
    // not return before that.
    Vehicle TakeCar(const char* id, engine::Vector3 position, float yaw) const {
        Vehicle car;
        hero->SetPosition(position + engine::Vector3::Up * 4);
        spawner->SpawnVehicle(id, position, engine::Quaternion::Euler(0, yaw, 0),
                              [&](const Vehicle& one) { car = one; });
        while (!car) support::StepFrames();
        hero->FindComponent<App::CarDriver>()->RunDirectlySitting(car, false);
        support::StepSeconds(6); // the streets around fill up
        return car;
    }

    // Can use `director` here because the base class Tour is constructed before this member.
    engine::Ref<App::VehicleSpawner> spawner = director->GetManager<App::VehicleSpawner>();
};

const CityFigure spawning("worst frame in which vehicles come or go at full speed, ms", PhoneFrame, [] {
    return FindWorstFrame([](PlayedFrames& frames) {
               const Drive drive;
               PlayAsShipped();
               support::Chauffeur chauffeur({200, 20, 300}, {1060, 20, 1000});
               chauffeur.FindRoom();
               const Vehicle car = drive.TakeCar("Vehicle.CarC", chauffeur.Position(), chauffeur.Yaw());
               // The object id tells two vehicles of the same kind apart; the vehicle id is there
               // for the frame's name.
               const auto census = [&] {
                   engine::List<Vehicle> vehicles;
                   drive.spawner->GetSpawnedVehicles(vehicles);
                   std::set<std::pair<uint64_t, std::string>> present;
                   for (const Vehicle& one : vehicles) present.emplace(one->Sceneling()->Id(), one->vehicleID);
                   return present;
               };
               auto before = census();
               // Ends on arrival, or after 90 * 60 = 5,400 frames at the latest.
               for (int frame = 0; frame < 90 * 60 && !chauffeur.HasArrived(); ++frame) {
                   chauffeur.Drive(*car, 35);
                   frames.Step();
                   const auto now = census();
                   std::string event;
                   // If a van replaces a car, the name reads " +Vehicle.Van -Vehicle.Car"; if
                   // nothing changes, it stays empty.
                   for (const auto& one : now) event += before.contains(one) ? "" : " +" + one.second;
                   for (const auto& one : before) event += now.contains(one) ? "" : " -" + one.second;
                   frames.Name(event);
                   // Moves the baseline on, so that a change is named in one frame only.
                   before = now;
               }
           })
        .milliseconds;
});

const CityFigure crash("worst frame of a crash and of an explosion, ms", PhoneFrame, [] {
    return FindWorstFrame([](PlayedFrames& frames) {
               const Drive drive;
               const Vehicle car = drive.TakeCar("Vehicle.Car", {358.25f, 20, 330}, 180);
               for (int frame = 0; frame < 300; ++frame) frames.Step();
               PlayAsShipped();
               Vehicle victim;
               // The van stands 8 units along the car's own z axis, at yaw 90 against the car's
               // 180, so it is hit side-on. At a speed of 25 the gap closes in about 0.3 seconds.
               drive.spawner->SpawnVehicle("Vehicle.Van", car->Sceneling()->PointToWorld({0, 0, 8}),
                                           engine::Quaternion::Euler(0, 90, 0),
                                           [&](const Vehicle& one) { victim = one; });
               while (!victim) support::StepFrames();
               car->Rigidbody()->SetVelocity(car->Sceneling()->Forward() * 25);
               for (int frame = 0; frame < 90; ++frame) frames.Step("crash, frame " + std::to_string(frame));
               victim->Kill();
               for (int frame = 0; frame < 90; ++frame) frames.Step("explosion, frame " + std::to_string(frame));
           })
        .milliseconds;
});

}
