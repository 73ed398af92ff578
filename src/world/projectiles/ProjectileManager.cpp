/*
 * Keeps a list of instances for each template and lends out those that aren't spawned. Register
 * counts users and orders instances ahead of time, GetProjectile takes a parked one or makes one
 * at once, and Unregister empties the list when the last user goes. New instances from both routes
 * pass through InitializeProjectile, which gives them a callback to ReturnToCache. A lent
 * projectile stays in the list, so its own spawned state is what marks it as busy.
 */
#include "world/projectiles/ProjectileManager.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/projectiles/Projectile.h"

ENGINE_DESCRIBE(App::ProjectileManager) {}

namespace App {

using engine::Blueprint, engine::Ref;

ProjectileManager::Data* ProjectileManager::FindData(const Reference& reference) {
    return m_ProjectileData.Find([&](const Data& data) { return data.BlueprintRef == reference; });
}

ProjectileManager::Data& ProjectileManager::GetData(const Reference& reference) {
    Data* known = FindData(reference);
    return known ? *known : m_ProjectileData.Add({reference});
}

void ProjectileManager::Register(const Reference& reference, int preCacheAmount) {
    if (!reference.IsSet()) return;
    Data& data = GetData(reference);
    ++data.Users;
    // Instances already ordered count too, so a second Register before they arrive doesn't order
    // them again: with 3 listed, 2 pending and 8 wanted, 3 more are started.
    while (data.Projectiles.Count() + data.Pending < preCacheAmount) {
        ++data.Pending;
        Blueprint::InstantiateAsync(reference.address, this, Sceneling())
            .Then(this, [this, reference](const Ref<engine::Sceneling>& made) {
                // The entry is looked up by its key again, so no reference into m_ProjectileData
                // has to outlive the wait.
                Data& pool = GetData(reference);
                --pool.Pending;
                if (!made) return;
                if (IsInitialized() && pool.Users > 0)
                    InitializeProjectile(made, reference);
                else
                    made->Destroy();
            });
    }
}

Ref<Projectile> ProjectileManager::GetProjectile(const Reference& reference) {
    if (const auto* parked =
            GetData(reference).Projectiles.Find([](const Ref<Projectile>& each) { return each && !each->IsSpawned(); }))
        return *parked;
    const auto made = Blueprint::InstantiateAsync(reference.address, this, Sceneling()).Now();
    return made ? InitializeProjectile(made, reference) : nullptr;
}

void ProjectileManager::Unregister(const Reference& reference) {
    Data* data = FindData(reference);
    if (!data || --data->Users > 0) return;
    // An entry made by GetProjectile alone has no users, so the count can reach -1 here; it goes
    // back to 0 so that the next Register makes it 1.
    data->Users = 0;
    // Taking the list out first leaves the entry empty while the shots end, so nothing that
    // Despawn sets off can be lent a projectile about to be destroyed.
    auto projectiles = std::exchange(data->Projectiles, {});
    while (!projectiles.IsEmpty()) {
        const auto projectile = projectiles.TakeLast();
        if (!projectile) continue;
        projectile->Despawn();
        projectile->Deinitialize();
        projectile->Sceneling()->Destroy();
    }
}

Ref<Projectile> ProjectileManager::InitializeProjectile(const Ref<engine::Sceneling>& made,
                                                        const Reference& reference) {
    const auto projectile = made->FindComponent<Projectile>();
    if (!projectile) {
        made->Destroy();
        engine::Raise("The template '" + reference.address + "' has no Projectile");
    }
    projectile->Initialize(GameplayDirector(), [this](const Ref<Projectile>& back) { ReturnToCache(back); });
    GetData(reference).Projectiles.Add(projectile);
    ReturnToCache(projectile);
    return projectile;
}

void ProjectileManager::ReturnToCache(const Ref<Projectile>& projectile) {
    projectile->SetActive(false);
    projectile->Sceneling()->SetParent(Sceneling());
    projectile->Sceneling()->SetLocalPosition({});
}

}
