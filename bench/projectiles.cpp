/*
 * Measures the cost of projectiles and explosions in the city. The flight test plays the same
 * number of frames with and without 500 bullets, takes the difference as their cost and divides it
 * by the cost of the sphere casts alone. The chain test relates processor time to the time played.
 * Both count the calling thread only, through ProcessorSeconds.
 */
#include "Side.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "journey/Tour.h"
#include "world/characters/damage/HitData.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/projectiles/ExplosionManager.h"
#include "world/projectiles/Projectile.h"
#include "world/projectiles/ProjectileManager.h"

namespace {

using engine::Vector3;

const CityFigure s_Flight("500 bullets in flight over their bare sweeps", 2, [] {
    constexpr int Bullets = 500, Frames = 120;
    const Tour tour;
    tour.director->GetManager<App::HumanSpawner>()->SetCanSpawn(false);
    tour.director->GetManager<App::HumanSpawner>()->DespawnAll();
    tour.director->GetManager<App::VehicleSpawner>()->SetCanSpawn(false);
    tour.director->GetManager<App::VehicleSpawner>()->ReleaseAllVehicles();
    const auto play = [] { return ProcessorSeconds([] { support::StepFrames(Frames); }); };
    // The first run only warms up and is thrown away; the lesser of the next two is the cost of
    // the city without bullets.
    play();
    const double without = std::min(play(), play());

    // Along a street, at the height of a head and above
    App::WeaponSettingsItem weapon;
    weapon.m_ProjectileSpeed = 10;
    // Rows of 20, five across and four high, with 2 m between rows. Bullet 237 starts at x 300, y
    // 23.2, z 272.
    const auto start = [](int i) {
        return Vector3{298 + float(i % 5), 22 + float(i / 5 % 4) * 0.4f, 250 + float(i / 20) * 2};
    };
    engine::List<engine::Ref<App::Projectile>> bullets;
    for (int i = 0; i < Bullets; ++i) {
        bullets
            .Add(tour.director->ProjectileManager()->GetProjectile(
                {"Assets/templates/projectiles/bullet.blueprint.json"}))
            ->Spawn(start(i), Vector3::Forward, 100, tour.hero->Sceneling(), true, &weapon,
                    App::LayerMasks::TargetsOfProjectiles);
    }
    const double flying = play() - without;
    // A bullet that has hit something or ended early would make the flight look cheaper, so the
    // run is void. Main reports a value that is not finite as not measured and fails.
    if (!std::ranges::all_of(bullets, [](const auto& bullet) { return bullet->IsSpawned(); })) return double(INFINITY);

    const double sweeps = ProcessorSeconds([&] {
        constexpr float Step = 0.02f;
        std::array<engine::RayHit, 20> hits;
        // At 10 m/s a step of 0.02 s covers 0.2 m.
        const float move = weapon.m_ProjectileSpeed * Step;
        // The steps cover the same time as the frames played. Each sweep begins where the last one
        // ended, so step 3 starts 0.6 m from the bullet's start.
        for (int step = 0; step < int(Frames * Tour::Frame / Step); ++step)
            for (int i = 0; i < Bullets; ++i)
                engine::Physics::CastSphere(hits, start(i) + Vector3::Forward * (move * float(step)), 0.04f,
                                            Vector3::Forward, move,
                                            {.layers = App::LayerMasks::TargetsOfProjectiles, .hitsTriggers = false});
    });
    std::printf("    %.2f ms a frame, of which sweeps %.2f\n", flying / Frames * 1000, sweeps / Frames * 1000);
    // A ratio of 2 means that bullets cost twice their bare sweeps.
    return flying / sweeps;
});

const CityFigure s_Chain("a chain of 20 explosions in the city, share of real time", 0.33, [] {
    const Tour tour;
    const auto weapon = App::SettingsManager::WeaponSettings()->Find("Weapon.Grenade");
    support::StepSeconds(2);
    // Twenty explosions 0.2 s apart take 4 s of play, hence the division by 4; it has to change
    // along with either number.
    return ProcessorSeconds([&] {
               for (int i = 0; i < 20; ++i) {
                   // They move away from the hero along the world's z axis, from 10 m for the
                   // first to 86 m for the last.
                   const Vector3 place = tour.hero->Position() + Vector3{0, 0.5f, 10 + 4.0f * float(i)};
                   tour.director->ExplosionManager()
                       ->GetInstance({"Assets/templates/explosions/medium.blueprint.json"})
                       ->Explode(App::HitData::GetHitData({}, weapon, tour.hero->Sceneling(), true, place, Vector3::Up,
                                                          Vector3::Up),
                                 App::LayerMasks::TargetsOfProjectiles);
                   support::StepSeconds(0.2f);
               }
           }) /
           4;
});

}
