#include "Side.h"
#include "agents/HitData.h"
#include "app/Layers.h"
#include "engine/physics/Physics.h"
#include "journey/Tour.h"
#include "projectiles/ExplosionManager.h"
#include "projectiles/Projectile.h"
#include "projectiles/ProjectileManager.h"
#include "settings/SettingsManager.h"
#include "settings/catalogues/WeaponSettings.h"
#include <ctime>

namespace {

using engine::Vector3;

/// Processor seconds of this thread.
double SecondsOf(const std::function<void()>& work) {
    const auto now = [] {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
    };
    const double start = now();
    work();
    return now() - start;
}

const Figure s_Flight("500 bullets in flight, milliseconds more for each frame", 2, [] {
    const Tour tour;
    App::WeaponSettingsItem weapon;
    weapon.m_ProjectileSpeed = 10;
    const auto play = [] { return SecondsOf([] { support::StepFrames(120); }); };
    play();
    const double without = play();
    for (int i = 0; i < 500; ++i) {
        const Vector3 direction = engine::Quaternion::Euler({-30, float(i), 0}) * Vector3::Forward;
        tour.director->ProjectileManager()
            ->GetProjectile({"Assets/templates/projectiles/bullet.blueprint.json"})
            ->Spawn(tour.hero->Position() + Vector3::Up * 5, direction, 100, tour.hero->Sceneling(), true, &weapon,
                    App::LayerMasks::TargetsOfProjectiles);
    }
    return (play() - without) / 120 * 1000;
});

const Figure s_Chain("a chain of 20 explosions in the city, share of real time", 0.33, [] {
    const Tour tour;
    const auto weapon = App::SettingsManager::WeaponSettings()->Find("Weapon.Grenade");
    support::StepSeconds(2);
    return SecondsOf([&] {
               for (int i = 0; i < 20; ++i) {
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
