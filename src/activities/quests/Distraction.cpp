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
    if (const auto vehicle = hero.GetVehicle())
        return vehicle->Rigidbody() && vehicle->Rigidbody()->Velocity().Length() > Slow;
    constexpr auto Modes = CharacterMode::Fly | CharacterMode::Glide | CharacterMode::Climb | CharacterMode::Rope;
    const auto modes = hero.CharacterModesHandler();
    const auto body = hero.CharacterControl();
    const auto swimmer = hero.SwimController();
    return (modes && modes->ContainsRunningProvidersFlags(Modes)) || (swimmer && swimmer->IsUnderwater()) ||
           (body && !body->Grounded() && !body->IsSwimming()); // he jumps or falls
}

static bool UsesPower(const PlayerAgent& hero) {
    const auto powers = hero.AbilityManager();
    return powers && std::ranges::any_of(powers->ActiveAbilities(),
                                         [](const engine::Ref<Ability>& power) { return power && power->IsRunning(); });
}

Distraction DistractionOf(const GameplayDirector& director) {
    constexpr float Breath = 2.5f; // seconds
    const auto hero = director.Player();
    if (!hero || !hero->IsAlive()) return Distraction::None;
    const auto police = director.GetManager<CrimeManager>();
    const bool isAttacked = hero->Health() && hero->Health()->AttackedRecently(Breath);
    if (isAttacked || (police && police->StarCount() > 0)) return Distraction::Fight;
    const auto modes = hero->CharacterModesHandler();
    if (modes && modes->ContainsRunningProvidersFlags(CharacterMode::Fly | CharacterMode::Glide))
        return Distraction::Flight;
    return IsOnHisWay(*hero) || UsesPower(*hero) ? Distraction::Way : Distraction::None;
}

}
