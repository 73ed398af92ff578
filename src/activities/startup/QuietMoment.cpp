#include "activities/startup/QuietMoment.h"
#include "engine/input/Input.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/IRunningQuest.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ITutorialDialog.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/ai/BossManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/crime/CrimeManager.h"
#include "world/interaction/InteractiveObjectSensor.h"
#include "world/player/CharacterControl.h"
#include "world/player/PlayerController.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleSensor.h"
#include "world/vehicles/VehiclesManager.h"

namespace App {

/// He has called it here to drive it, and would not find it again after a visit to another scene.
static bool HasVehicleWaiting(const GameplayDirector& director, const PlayerAgent& hero) {
    constexpr float Around = 40; // metres
    const auto vehicles = director.GetManager<VehiclesManager>();
    VehiclesManager::Vehicles spawned;
    if (vehicles) vehicles->GetAllSpawnedVehiles(spawned);
    return std::ranges::any_of(spawned, [&](const engine::Ref<VehicleComponents>& vehicle) {
        return vehicle && vehicle->IsPlayerOwner && Distance(vehicle->Position(), hero.Position()) < Around;
    });
}

bool QuietMoment::IsQuiet(const engine::Ref<GameplayDirector>& director) {
    constexpr float PeaceAfterHit = 15; // seconds
    const auto views = ServiceLocator::Get<ViewsManager>(false);
    const auto tips = ServiceLocator::Get<ITutorialDialog>(false);
    const auto hero = director ? director->Player() : nullptr;
    if (engine::Input::AnyWentDown() || !engine::Input::Touches().IsEmpty()) return false; // he wants something else
    const bool hasOtherScreen = // in the city; the menu has no such screen
        views && views->GetView(PanelType::Game) && !views->CompareActiveViewType(PanelType::Game);
    if (!hero || hero->GetVehicle() || hasOtherScreen || (tips && tips->IsDialogVisible())) return false;
    const auto quest = director->GetManager<IRunningQuest>();
    const auto bosses = director->GetManager<BossManager>();
    const auto police = director->GetManager<CrimeManager>();
    if ((quest && quest->HasQuest()) || (bosses && bosses->Boss()) || (police && police->CriminalityValue() > 0))
        return false;
    const auto input = ServiceLocator::GetInput();
    const auto body = hero->CharacterControl();
    const auto control = hero->PlayerController();
    const auto fists = hero->FightController();
    const auto health = hero->Health();
    const auto sensor = hero->InteractiveObjectSensor();
    const auto powers = hero->AbilityManager();
    const auto car = hero->VehicleSensor();
    const auto isInUse = [](const engine::Ref<Ability>& power) {
        return power && (power->IsRunning() || power->IsCooldown());
    };
    if (powers && std::ranges::any_of(powers->ActiveAbilities(), isInUse)) return false;
    return !(body && !body->Grounded()) &&
           !(control && (control->IsAimingShooting() || control->MoveVector().Length() > 0.1f)) &&
           !(input && (input->Attack.GetButton() || input->ScreenPadOrStick.Touched())) &&
           !(fists && fists->Running()) && !(health && (health->Dead() || health->AttackedRecently(PeaceAfterHit))) &&
           !(sensor && !sensor->AvailableInteractions().IsEmpty()) && !(car && car->Triggered()) && // about to use it
           !HasVehicleWaiting(*director, *hero);
}

}
