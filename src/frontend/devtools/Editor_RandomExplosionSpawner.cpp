/*
 * Runs a repeating timer: whenever it ends, a random spot ahead of the main camera is chosen, a
 * projectile is spawned there, and living vehicles near the spot are killed. OnObjectCreated
 * fetches the services and starts the first wait; after that OnFrame does FindPlace, Explode and
 * WaitAgain in that order. Nothing happens until a main camera has been found, since the direction
 * of each spot comes from it, while the distance is measured from the player.
 */
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "foundation/app/NavMeshAreas.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/ArrayExtensions.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/population/VehicleSpawner.h"
#include "world/projectiles/Projectile.h"
#include "world/projectiles/ProjectileManager.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::Quaternion, engine::Random, engine::Ref, engine::Vector3;

/// For developers: keeps dropping projectiles around the player and blows up the vehicles there.
class Editor_RandomExplosionSpawner final : public engine::Component {
    ENGINE_TYPE(Editor_RandomExplosionSpawner)
private:
    void OnObjectCreated() override {
        m_ProjectileManager = ServiceLocator::Get<ProjectileManager>();
        m_GameplayDirector = ServiceLocator::Get<GameplayDirector>();
        m_vehicleSpawner = ServiceLocator::Get<VehicleSpawner>();
        // Registers the same list that Explode draws from, so a projectile asked for there has
        // been registered beforehand.
        for (const auto& blueprint : projectileBlueprints) m_ProjectileManager->Register(blueprint, 100);
        m_NavmeshFilter.agentType = NavMeshAgents::Humanoid();
        m_spawnedVehicles.Reserve(32);
        WaitAgain();
    }
    void OnFrame(float) override {
        // The camera may appear later than this object, so the search is repeated each frame until
        // it succeeds and is then kept.
        if (!m_mainCamera)
            if (const auto camera = engine::Camera::Main()) m_mainCamera = camera->Sceneling();
        if (!m_mainCamera || !m_ExplosionTimer.Done()) return;
        Explode(FindPlace());
        WaitAgain();
    }
    void WaitAgain() { m_ExplosionTimer.Run(Random::Range(randomDelayMin, randomDelayMax)); }

    /// In front of the camera, on the ground where people walk.
    Vector3 FindPlace() const {
        // The turn about the vertical is applied first, then the tilt about the world's right
        // axis, not the camera's own. A view along world forward is thus tilted by up to 30
        // degrees, while one along world right is not tilted at all.
        const Vector3 direction =
            Quaternion::AngleAxis(Random::Range(-30.0f, 30.0f), Vector3::Right) *
            (Quaternion::AngleAxis(Random::Range(-60.0f, 60.0f), Vector3::Up) * m_mainCamera->Forward());
        const Vector3 place = m_GameplayDirector->Player()->Position() +
                              direction * Random::Range(minDistanceFromPlayer, maxDistanceFromPlayer);
        // The tilt can put the place high in the air or below the ground; the huge search distance
        // still brings it to the mesh. The distance limits therefore hold for the place before
        // this step.
        const engine::NavPoint ground = engine::Navigation::Nearest(place, 99999, m_NavmeshFilter);
        return ground ? ground.position : place;
    }
    void Explode(Vector3 place) {
        const auto projectile = m_ProjectileManager->GetProjectile(GetRandom(projectileBlueprints));
        // The grenade's settings are used whichever blueprint was drawn.
        projectile->Spawn(place, -Vector3::Up, -1, m_GameplayDirector->Player()->Sceneling(), false,
                          SettingsManager::WeaponSettings()->Find("Weapon.Grenade"), LayerMasks::TargetsOfProjectiles);
        // One list serves all explosions, so it is emptied to keep vehicles of the last round out.
        m_spawnedVehicles.Clear();
        m_vehicleSpawner->GetSpawnedVehicles(m_spawnedVehicles);
        // Vehicles die by this direct call, whatever the projectile does. Ones already dead are
        // passed over, so none is killed twice.
        for (const auto& vehicle : m_spawnedVehicles)
            if (vehicle && Distance(vehicle->Position(), place) < 6 && !vehicle->health->Dead())
                vehicle->health->Kill(nullptr, DamageTypes::None, 0);
    }

    engine::List<engine::AssetLink<engine::Blueprint>> projectileBlueprints; ///< at least one
    // The defaults give roughly five to ten explosions a second, and at most one a frame.
    float randomDelayMin = 0.1f, randomDelayMax = 0.2f;                      ///< seconds
    float minDistanceFromPlayer = 10, maxDistanceFromPlayer = 100;           ///< metres
    Ref<ProjectileManager> m_ProjectileManager;
    DurationTimer m_ExplosionTimer;
    engine::NavFilter m_NavmeshFilter;
    Ref<GameplayDirector> m_GameplayDirector;
    Ref<VehicleSpawner> m_vehicleSpawner;
    Ref<engine::Sceneling> m_mainCamera;
    engine::List<Ref<VehicleComponents>> m_spawnedVehicles;
};

}

ENGINE_DESCRIBE(App::Editor_RandomExplosionSpawner) {
    ENGINE_FIELD(projectileBlueprints);
    ENGINE_FIELD(randomDelayMin);
    ENGINE_FIELD(randomDelayMax);
    ENGINE_FIELD(minDistanceFromPlayer);
    ENGINE_FIELD(maxDistanceFromPlayer);
}
