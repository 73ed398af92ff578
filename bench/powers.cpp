/*
 * Measures what the hero's powers cost in the city: the steady load of a tornado over a crowd, and
 * the worst frame while each active power is cast. Both start from Casting, which empties the city
 * so that only people placed here add to the load. Slot equips a power and PutCitizen sets its
 * victims. Set-up and settling time are stepped outside the measured part.
 */
#include "Side.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "journey/Tour.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/EnergyScript.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/weapons/VirtualTarget.h"

namespace {

/// The hero in an empty city, with any power at hand.
struct Casting : Tour {
    Casting() {
        // Spawning stops before the despawn, or the city could fill up again during the second
        // that follows.
        director->GetManager<App::HumanSpawner>()->SetCanSpawn(false);
        director->GetManager<App::HumanSpawner>()->DespawnAll();
        director->GetManager<App::VehicleSpawner>()->SetCanSpawn(false);
        director->GetManager<App::VehicleSpawner>()->ReleaseAllVehicles();
        support::StepSeconds(1);
    }

    void PutCitizen(engine::Vector3 place) const {
        const auto people = director->GetManager<App::HumanSpawner>();
        people->SpawnHuman(people->CreateEnemy(App::SettingsManager::EnemySettings()->Find("Civil.Ben")), place, {},
                           false);
    }

    // Puts the power in slot 0, in place of the one before. The result can be empty, and firstCast
    // skips such a power.
    engine::Ref<App::Ability> Slot(const std::string& id) const {
        hero->AbilityManager()->SetAbility(id, 0, false);
        hero->EnergyManager()->Spawned();
        return hero->AbilityManager()->Primary();
    }
};

const CityFigure tornado("a tornado over 40 people, share of real time", 0.33, [] {
    constexpr float Seconds = 6;
    const Casting game;
    const engine::Vector3 eye = game.hero->Position() + game.hero->Sceneling()->Forward() * 15;
    // Five rows of eight, 1 m apart and centred on the eye along the world's axes: citizen 19
    // stands at x -0.5, z 0 from it.
    for (int i = 0; i < 40; ++i) game.PutCitizen(eye + engine::Vector3{float(i % 8) - 3.5f, 0, float(i / 8) - 2});
    game.Slot("Ability.Tornado")->Activate(eye);
    // The tornado's start is left out; only the six seconds after it count.
    support::StepSeconds(1.5f);
    // Processor time of this thread per second of play: 2 s spent on the 6 s would give 0.33.
    return ProcessorSeconds([] { support::StepSeconds(Seconds); }) / Seconds;
});

const CityFigure firstCast("worst frame of any power's first cast, ms", PhoneFrame / 2, [] {
    return FindWorstFrame([](PlayedFrames& frames) {
               const Casting game;
               PlayAsShipped();
               game.director->GetManager<App::CrimePolicePursuitManager>()->SetPursuitEnabled(false);
               const engine::Vector3 start = game.hero->Position();
               // Tilts the view step by step until the aim point lies within 12 m of the hero. The
               // target is read again only after frames have passed, since it has to follow the
               // mouse.
               while (Distance(game.director->VirtualTarget()->Sceneling()->Position(), start) >
                      12) { // most powers need ground to aim at
                   engine::Input::SimulateMouseMovement({0, -1});
                   support::StepFrames();
               }
               for (const App::AbilitySettingsItem& settings : App::SettingsManager::AbilitySettings()->Items()) {
                   // The passive check comes first, so passive powers never enter the slot.
                   if (settings.IsPassive() || !game.Slot(settings.ID())) continue;
                   // People, crime, wounds and the hero's place are reset, so that no power is
                   // measured amid the remains of the one before. The second of settling is not
                   // recorded.
                   game.director->GetManager<App::HumanSpawner>()->DespawnAll();
                   game.director->GetManager<App::CrimeManager>()->SetCrime(0);
                   game.hero->Health()->HealToMaximum();
                   game.hero->SetPosition(start);
                   support::StepSeconds(1);
                   // One victim stands at the aim point and one 1.2 m ahead of the hero, so both
                   // distant and close powers find somebody.
                   game.PutCitizen(game.director->VirtualTarget()->Sceneling()->Position());
                   game.PutCitizen(game.hero->Position() + game.hero->Sceneling()->Forward() * 1.2f);
                   // The key stays down for all 120 recorded frames and is released only after the
                   // last.
                   support::Hold(engine::KeyCode::Digit1);
                   for (int frame = 0; frame < 120; ++frame) frames.Step(settings.ID());
                   support::Hold(engine::KeyCode::Digit1, false);
               }
           })
        .milliseconds;
});

}
