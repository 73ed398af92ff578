#pragma once
#include "engine/core/Ref.h"

namespace App {

class GameplayDirector;

struct IInitializeSettings {};
struct InitializeSettingsBase : IInitializeSettings {};

/// Something spawned that a cache can take back.
class ICacheSpawnObject {
public:
    virtual ~ICacheSpawnObject() = default;
    virtual void SpawnInitialize(const engine::Ref<GameplayDirector>& director) = 0;
    virtual void Despawn() = 0;

    std::function<void(ICacheSpawnObject&)> OnDespawn; ///< when set, it takes the object, which is not destroyed
};

template <std::derived_from<IInitializeSettings> T>
class ICacheSpawnObjectWith : public ICacheSpawnObject {
public:
    using ICacheSpawnObject::SpawnInitialize;
    virtual void SpawnInitialize(const T& settings, const engine::Ref<GameplayDirector>& director) = 0;
};

}
