/*
 * Runs the countdown between an officer's call to stop and the arrest. Begin resets the time,
 * decides whether a warning applies and lets the officer speak. After it returns true, Advance is
 * to be called with each time step until it returns true as well.
 */
#include "world/crime/ArrestWarning.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Speech.h"
#include "world/crime/CrimeManager.h"
#include "world/jobs/MissionManager.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

/// Who tips out a bin or waits for a customer was told not to move.
static bool IsHeldByWork(const PlayerAgent& hero) {
    constexpr float Reach = 18; // metres from where the job takes place
    const auto missions = hero.GameplayDirector()->GetManager<MissionManager>();
    // On foot there is no place, so work only excuses a hero in a vehicle.
    const auto place = missions && hero.GetVehicle() ? missions->MarkedTarget() : nullptr;
    return place && missions->ActiveMissionKey() > 0 && missions->Mission().Type != MissionJobType::Police &&
           Distance(place->Position(), hero.Position()) < Reach;
}

bool ArrestWarning::IsOnThePedals(const PlayerAgent& hero) {
    const auto input = ServiceLocator::GetInput();
    // Forward and reverse count alike, but only beyond half of the axis.
    return hero.GetVehicle() && input && std::abs(input->VehicleVertical.GetAxis()) > 0.5f;
}

bool ArrestWarning::Begin(const engine::Ref<engine::Sceneling>& officer, const PlayerAgent& hero) {
    constexpr std::array Driver{70768, 70769, 70770, 70771, 71320, 71321, 71322, 71323, 71324, 71325, 71326, 71327};
    constexpr std::array Walker{71344, 71345, 71346, 71347, 71348};
    constexpr int First = 71328, Count = 2; // he waits until the work is done
    m_Passed = 0;
    const auto crimes = hero.GameplayDirector()->GetManager<CrimeManager>();
    if (!crimes || crimes->StarCount() == 0 || crimes->Busted()) return false;
    if (IsHeldByWork(hero)) {
        // The officer speaks here too, yet no countdown starts, so the caller can try again later.
        Speech::SayNext(officer, First, Count, 60);
        return false;
    }
    if (hero.GetVehicle())
        Speech::SayNext(officer, Driver, 0);
    else
        Speech::SayNext(officer, Walker, 0);
    return true;
}

bool ArrestWarning::Advance(const PlayerAgent& hero, float deltaTime) {
    constexpr float Duration = 4.5f, Pinned = 0.4f; // seconds; how fast it fills then
    // Standing still fills the time in 4.5 s; on the pedals it takes 4.5 / 0.4 = 11.25 s.
    m_Passed += IsOnThePedals(hero) ? Pinned * deltaTime : deltaTime;
    if (const auto crimes = hero.GameplayDirector()->GetManager<CrimeManager>())
        crimes->ShowArrest(engine::Clamp01(m_Passed / Duration));
    return m_Passed >= Duration;
}

}
