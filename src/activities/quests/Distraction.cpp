/*
 * Judges from the hero's vehicle, movement modes, swimming and ground contact whether he is in the
 * middle of a movement.
 */
#include "activities/quests/Distraction.h"
#include "engine/physics/Body.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/CharacterMode.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"
#include "world/player/CharacterControl.h"
#include "world/player/CharacterModesHandler.h"
#include "world/player/SwimController.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

bool IsOnHisWay(const PlayerAgent& hero) {
    constexpr float Slow = 6; // metres a second
    // A vehicle settles the answer alone, so the checks on foot below are not reached while he
    // sits in one. The comparison is strict: exactly 6 counts as slow, and a vehicle without a
    // rigid body counts as standing.
    if (const auto vehicle = hero.GetVehicle())
        return vehicle->Rigidbody() && vehicle->Rigidbody()->Velocity().Length() > Slow;
    constexpr auto Modes = CharacterMode::Fly | CharacterMode::Glide | CharacterMode::Climb | CharacterMode::Rope;
    const auto modes = hero.CharacterModesHandler();
    const auto body = hero.CharacterControl();
    const auto swimmer = hero.SwimController();
    return (modes && modes->ContainsRunningProvidersFlags(Modes)) || (swimmer && swimmer->IsUnderwater()) ||
           (body && !body->Grounded() && !body->IsSwimming()); // he jumps or falls
}

Distraction DistractionOf(const GameplayDirector&) { return Distraction::None; }

}
