/*
 * Measures shooting in a city cleared of people, cars and trains. The constructor of Gunfight arms
 * the hero and leaves the fire button down, so he attacks whenever Run moves time on. Run also
 * restores his health, so that no fight ends early. The figures differ in what they add: thirty
 * policemen, a long burst at the ground, or each weapon in turn with a victim in front.
 */
#include "Side.h"
#include "activities/loot/CollectServices.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "journey/Tour.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/Health.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/crime/CrimeManager.h"
#include "world/hits/Hits.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/trains/SplinoTrainManager.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponsComponent.h"

namespace {

/// The hero in the empty city, firing his SMG without a pause.
struct Gunfight : Tour {
    Gunfight() {
        // Spawning stops before the removal, or new people could take the place of those removed;
        // the same goes for the vehicles.
        director->GetManager<App::HumanSpawner>()->SetCanSpawn(false);
        director->GetManager<App::HumanSpawner>()->DespawnAll();
        director->GetManager<App::VehicleSpawner>()->SetCanSpawn(false);
        director->GetManager<App::VehicleSpawner>()->ReleaseAllVehicles();
        // Trains do not belong to the vehicle spawner, so they are looked up and switched off by
        // themselves.
        engine::List<engine::Ref<App::SplinoTrainManager>> trains;
        engine::Scenes::FindAll(trains);
        for (const auto& train : trains) train->Sceneling()->SetActive(false);
        support::StepSeconds(1);
        const auto gun = App::SettingsManager::WeaponSettings()->Find("Weapon.MP5");
        director->GetManager<App::CollectServices>()->Collect(gun, true, false);
        hero->WeaponInventory()->SwitchWeapon(gun);
        // The switch gets a second to finish before CurrentWeapon is asked for the gun.
        support::StepSeconds(1);
        hero->FindComponent<App::WeaponsComponent>()->CurrentWeapon().As<App::IWeapon>()->SetAmmoReserve(100'000);
        // Stays down after the constructor; who wants a first attack has to let go first.
        support::Hold(engine::KeyCode::MouseLeft);
    }

    engine::Ref<App::EnemyAgent> PutSomebodyAhead(float distance) const {
        const auto people = director->GetManager<App::HumanSpawner>();
        const auto person = people->CreateEnemy(App::SettingsManager::EnemySettings()->Find("Civil.Ben"));
        // Placed along the hero's view, so that an attack straight ahead meets the person.
        people->SpawnHuman(person, hero->Position() + hero->Sceneling()->Forward() * distance, {}, false);
        return person;
    }

    // Steps whole frames until the time is reached, so any length above zero and up to Frame gives
    // exactly one.
    void Run(float seconds, bool isWanted = false) const {
        for (double time = 0; time < seconds; time += Frame) {
            hero->Health()->HealToMaximum();
            // Keeps the police out of it; the fight passes isWanted and lets the crime level
            // stand.
            if (!isWanted) director->GetManager<App::CrimeManager>()->SetCrime(0);
            engine::Loop::Step(Frame);
        }
    }
};

const CityFigure fight("a fight with 30 policemen, share of real time", 0.33, [] {
    constexpr float Seconds = 20;
    const Gunfight game;
    const auto people = game.director->GetManager<App::HumanSpawner>();
    const auto officer = App::SettingsManager::EnemySettings()->Find("Police.Officer");
    for (int i = 0; i < 30; ++i) {
        const auto enemy = people->CreateEnemy(officer);
        // Three columns at x -9, -7 and -5 and ten rows from z 4 to 22, along the world's axes and
        // not the hero's view.
        people->SpawnHuman(
            enemy, game.hero->Position() + engine::Vector3{float(i % 3) * 2 - 9, 0, float(i / 3) * 2 + 4}, {}, false);
        App::Provoke(enemy, game.hero, App::DamageTypes::Shot);
    }
    // Two seconds for the fight to get going, outside the timing.
    game.Run(2, true);
    return ProcessorSeconds([&] { game.Run(Seconds, true); }) / Seconds;
});

// The shots allocate nothing; saving the ammunition every few seconds builds a few keys.
const CityFigure fire("allocations in 5 seconds of sustained fire", 10, [] {
    const Gunfight game;
    engine::Input::SimulateMouseMovement({0, -40}); // at the pavement, which shows every impact
    // Twenty seconds of fire come first, so that what is built for the first shots and impacts is
    // not counted.
    game.Run(20);
    const size_t before = Allocations();
    game.Run(5);
    return double(Allocations() - before);
});

const CityFigure firstShots("worst frame of any weapon's first attack, ms", PhoneFrame / 2, [] {
    return FindWorstFrame([](PlayedFrames& frames) {
               const Gunfight game;
               PlayAsShipped();
               for (App::WeaponSettingsItem& item : App::SettingsManager::WeaponSettings()->Items()) {
                   const bool isGun = IsGun(item.m_GunType);
                   if (!isGun && !IsMelee(item.m_GunType)) continue;
                   // The button is let go before the change, so that the first attack falls into
                   // the measured frames and not into the second of switching.
                   support::Hold(engine::KeyCode::MouseLeft, false);
                   game.director->GetManager<App::CollectServices>()->Collect(&item, true, false);
                   game.hero->WeaponInventory()->SwitchWeapon(&item);
                   game.Run(1);
                   const auto weapon = game.hero->FindComponent<App::WeaponsComponent>()->CurrentWeapon();
                   // Stops the play, rather than timing another weapon under this name.
                   if (!weapon || weapon->Settings().Get() != &item) engine::Raise(item.ID() + " is not in his hands");
                   if (isGun) weapon.As<App::IWeapon>()->SetAmmo(100);
                   // A gun gets a target at 12, a melee weapon one within reach.
                   const auto victim = game.PutSomebodyAhead(isGun ? 12 : 1.2f);
                   support::Hold(engine::KeyCode::MouseLeft);
                   // All sixty share a name but keep their own times, so the worst single frame
                   // counts. Run is asked for less than a frame and steps one.
                   for (int frame = 0; frame < 60; ++frame) frames.Step(item.ID(), [&] { game.Run(0.001f); });
                   // The victim may already be gone; one still standing would be in the way of the
                   // next weapon.
                   if (victim->IsSpawned()) victim->Despawn();
               }
           })
        .milliseconds;
});

}
