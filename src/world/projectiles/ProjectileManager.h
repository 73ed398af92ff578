#pragma once
#include "engine/assets/Assets.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace engine {
class Blueprint;
}

namespace App {

class Projectile;

/// One pool of projectiles for each template. A weapon registers its template once and unregisters it once.
class ProjectileManager final : public GameplayManager {
    ENGINE_TYPE(ProjectileManager)
public:
    using Reference = engine::AssetLink<engine::Blueprint>;

    /// Ensures this many instances; missing ones are created in a later frame.
    void Register(const Reference& reference, int preCacheAmount);
    /// A parked one, or a new one made at once. It counts as busy only once it is spawned.
    engine::Ref<Projectile> GetProjectile(const Reference& reference);
    /// The last user of a template ends its shots and releases its instances.
    void Unregister(const Reference& reference);

private:
    struct Data {
        Reference BlueprintRef;
        engine::List<engine::Ref<Projectile>> Projectiles;
        int Users = 0;   ///< registrations
        int Pending = 0; ///< instances on their way
    };

    Data* FindData(const Reference& reference);
    Data& GetData(const Reference& reference);
    engine::Ref<Projectile> InitializeProjectile(const engine::Ref<engine::Sceneling>& made,
                                                 const Reference& reference);
    void ReturnToCache(const engine::Ref<Projectile>& projectile);

    engine::List<Data> m_ProjectileData;
};

}
