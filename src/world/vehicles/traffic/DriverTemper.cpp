/*
 * Twice a second, goes through the spawned vehicles near the hero and lets AI drivers honk or
 * speak at him. Each look first drops the waiting drivers who have been freed, then sends pursuers
 * to Call and held-up drivers to Wait, which counts their time across looks. Collisions arrive
 * separately through OnBumped. Speech from these paths passes through Call and its one silence
 * timer, while Honk is held back only by a horn that is still playing.
 */
#include "world/vehicles/traffic/DriverTemper.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Speech.h"
#include "world/characters/damage/Health.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/cars/CarAudio.h"
#include "world/vehicles/traffic/AIVehicleModesHandler.h"
#include "world/vehicles/traffic/RoadSeeker.h"

ENGINE_DESCRIBE(App::DriverTemper) {}

namespace App {

using engine::Ref;

// Wait adds this same amount for each look, so the counted seconds keep pace with the timer only
// while both use this constant.
constexpr float LookInterval = 0.5f; ///< seconds

// A vehicle without a modes handler or health counts as not driven, so callers need no checks of
// their own for these.
static bool IsDrivenByAI(const VehicleComponents& vehicle) {
    return vehicle.driver && vehicle.vehicleModesHandler && vehicle.vehicleModesHandler->Mode() == VehicleMode::AI &&
           vehicle.health && !vehicle.health->Dead();
}

static bool IsInPursuit(const VehicleComponents& vehicle) {
    return vehicle.policeCarAI && vehicle.AIVehicleModesHandler &&
           vehicle.AIVehicleModesHandler->mode == AIVehicleMode::Navmesh;
}

void DriverTemper::OnFrame(float) {
    constexpr float Earshot = 16; // metres
    // Each of these texts is in ToDriver too; the four that ToDriver adds are used only while the
    // hero has a vehicle.
    constexpr std::array ToRunner{70920, 70921, 70923, 71330, 71332, 71333, 71334, 71335};
    constexpr std::array ToDriver{70920, 70921, 70922, 70923, 71330, 71331, 71332, 71333, 71334, 71335, 71336, 71337};
    if (m_LookTimer.InProgress()) return;
    m_LookTimer.Run(LookInterval);
    const auto hero = m_GameplayDirector ? m_GameplayDirector->Player() : nullptr;
    // Without a hero the spawner stays null as well, so the one check below covers both, and
    // IsHeldUpByHero may use the hero unchecked.
    const auto spawner = hero ? m_GameplayDirector->GetManager<VehicleSpawner>() : nullptr;
    if (!spawner) return;
    m_Vehicles.Clear();
    spawner->GetSpawnedVehicles(m_Vehicles);
    // Dropping the entry forgets its seconds and honks: a driver who is held up again starts with
    // full patience.
    m_Waiting.RemoveAll([&](const Waiting& one) { return !one.vehicle || !IsHeldUpByHero(*one.vehicle); });
    for (const auto& vehicle : m_Vehicles) {
        if (!vehicle || Distance(vehicle->Position(), hero->Position()) > Earshot || !IsDrivenByAI(*vehicle)) continue;
        // Pursuit is tested first, so a police car that stands behind the hero calls to him and
        // does not honk as a waiting driver.
        if (IsInPursuit(*vehicle))
            Call(*vehicle, hero->GetVehicle() ? std::span<const int>(ToDriver) : ToRunner);
        else if (IsHeldUpByHero(*vehicle))
            Wait(vehicle);
    }
}

static bool IsHeldUpBy(const VehicleComponents& vehicle, engine::Vector3 obstacle) {
    constexpr float Standing = 1, Ahead = 12, Aside = 1.6f; // metres a second, metres
    if (!IsDrivenByAI(vehicle) || vehicle.Rigidbody()->Velocity().Length() > Standing) return false;
    // In the vehicle's own frame z points ahead and x sideways: an obstacle 5 m ahead and 1 m
    // aside blocks it, one 2 m aside does not.
    const engine::Vector3 place = vehicle.Sceneling()->PointToLocal(obstacle);
    return place.z > 0 && place.z < Ahead && std::abs(place.x) < Aside;
}

/// At the end of its lane.
static bool MustWait(const VehicleComponents& vehicle) {
    const auto seeker = vehicle.roadSeeker;
    const auto next = seeker && seeker->IsOnLastSegment() ? seeker->NextRoute() : nullptr;
    return next && !next->CanEnter();
}

/// He stands in its lane, with or without a vehicle of his own.
bool DriverTemper::IsHeldUpByHero(const VehicleComponents& vehicle) const {
    constexpr float Standing = 1; // metres a second
    const auto hero = m_GameplayDirector->Player();
    const auto ride = hero->GetVehicle();
    const auto body = ride ? ride->Rigidbody() : hero->Rigidbody();
    // A hero without a body counts as standing. If he has a vehicle, drivers who could not enter
    // their next route anyway do not blame him; on foot he gets no such excuse.
    return (!body || body->Velocity().Length() < Standing) && IsHeldUpBy(vehicle, hero->Position()) &&
           !(ride && MustWait(vehicle));
}

void DriverTemper::Wait(const Ref<VehicleComponents>& vehicle) {
    constexpr float Patience = 2.5f, Between = 4; // seconds
    Waiting* one = m_Waiting.Find([&](const Waiting& each) { return each.vehicle == vehicle; });
    if (!one) one = &m_Waiting.Add({vehicle});
    one->seconds += LookInterval;
    // Each honk puts the next one off by 4 seconds: the fifth look reaches 2.5 s and honks, the
    // next honks come at 6.5 s and 10.5 s. Words join in from the second honk.
    if (one->seconds < Patience + Between * float(one->honks)) return;
    Honk(*vehicle);
    constexpr std::array Impatient{70900, 70901, 70902, 70903, 70904};
    if (++one->honks >= 2) Call(*vehicle, Impatient);
}

void DriverTemper::OnBumped(const Ref<VehicleComponents>& vehicle) {
    if (!vehicle || !IsDrivenByAI(*vehicle)) return;
    constexpr std::array Officers{70930, 70931, 70932, 71390, 71391, 71392};
    constexpr std::array Others{70910, 70911, 70912, 70913, 70914};
    const bool isPolice = bool(vehicle->policeCarAI);
    // Police answer a bump with words alone, other drivers honk as well. The honk comes even when
    // Call keeps quiet.
    if (!isPolice) Honk(*vehicle);
    Call(*vehicle, isPolice ? std::span<const int>(Officers) : Others);
}

void DriverTemper::Call(const VehicleComponents& vehicle, std::span<const int> texts) {
    constexpr float Silence = 7; // seconds
    // The timer is shared by all vehicles. Pursuers ask at each look, so this is what thins their
    // calls to one in 7 seconds, and one driver's words silence the others for that time.
    if (m_SilenceTimer.InProgress()) return;
    m_SilenceTimer.Run(Silence);
    constexpr double Memory = 60; // seconds
    Speech::SayNext(vehicle.driver, texts, Memory);
}

void DriverTemper::Honk(const VehicleComponents& vehicle) {
    const auto sounds = vehicle.FindInChildren<CarSounds>();
    // A horn that already sounds is left to finish instead of being started afresh.
    if (sounds && sounds->horn && !sounds->horn->IsPlaying()) sounds->horn->Play();
}

}
