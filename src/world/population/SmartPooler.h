#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/Map.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/population/IResetable.h"

namespace engine {
class Blueprint;
}

namespace App {

/// Puts all parts of a pooled object back to their start.
class Resetor final : public engine::Component {
    ENGINE_TYPE(Resetor)
public:
    /// Knows the parts that were there at the first call, inactive ones too.
    void ResetStates();

private:
    engine::List<engine::Ref<IResetable>> resetables;
    bool m_HasSearched = false;
};

/// On every pooled object: returns it to its pool.
class Poolable final : public engine::Component {
    ENGINE_TYPE(Poolable)
public:
    using ReturnToCache = std::function<void(const engine::Ref<Poolable>&)>;

    void Register(int32_t poolID, ReturnToCache callback);
    void Push() {
        if (returnToCache) returnToCache(this);
    }
    /// It goes back by itself so many seconds after each use begins; 0 ends that from the next use on.
    void UpdatePushTime(float seconds);
    float AutoPushTime() const { return autoPushTime; } ///< seconds; 0 or less is none
    const engine::Ref<Resetor>& GetResetor();

    bool IsNew = false;  ///< made for the present use: the moment to set it up
    int32_t PoolID = -1; ///< which pool it belongs to

private:
    void OnObjectEnabled() override {
        autoPushTimer.Stop();
        if (autoPushTime > 0) autoPushTimer.Run(autoPushTime);
    }
    void OnFrame(float) override;

    float autoPushTime = -1; ///< seconds
    DurationTimer autoPushTimer;
    engine::Ref<Resetor> resetor;
    bool resetorSearched = false;
    ReturnToCache returnToCache;
};

/// Short-lived objects of all templates: effects, projectiles, debris. Requests for one template share a pool.
class SmartPooler final : public GameplayManager {
    ENGINE_TYPE(SmartPooler)
public:
    /// Active at the scene's root, at that pose.
    engine::Ref<engine::Sceneling> Pop(const engine::Held<engine::Blueprint>& blueprint, engine::Vector3 position,
                                       engine::Quaternion rotation, engine::Ref<Poolable>& poolable);
    engine::Ref<engine::Sceneling> Pop(const engine::Held<engine::Blueprint>& blueprint, engine::Vector3 position = {},
                                       engine::Quaternion rotation = {}) {
        engine::Ref<Poolable> poolable;
        return Pop(blueprint, position, rotation, poolable);
    }
    /// Ends the life of the object and of its `Poolable`.
    void ReturnToCache(const engine::Ref<Poolable>& poolable);

private:
    void OnInitialize() override;

    /// Held, so that no other template ever gets its place.
    struct Pool {
        engine::Held<engine::Blueprint> blueprint;
        engine::List<engine::Ref<Poolable>> waiting;
    };
    std::vector<Pool> pooledObjects; ///< by the id of the pool
    engine::Map<engine::Ref<engine::Blueprint>, int32_t> m_PoolIDs;
    engine::Ref<engine::Sceneling> inactiveParent; ///< of all who wait
};

}
