#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/population/Veil.h"

namespace App {

/// A pickup that stays in the world until the hero touches it or its time is over. The manager of collectable items
/// reuses those that it placed.
class CollectableItem : public engine::Component {
    ENGINE_TYPE(CollectableItem)
public:
    using ItemEvent = engine::Event<const engine::Ref<CollectableItem>&>;

    /// It goes after that many seconds.
    void Spawn(engine::Vector3 position, float autoDestroyTime);
    /// Out of the world; the owner decides what happens to it.
    void Collect();
    /// Returns it to its pool, or destroys it if it has none.
    virtual void DestroySelf();
    virtual void Despawn();
    /// Once collected.
    virtual void OnPickedUp() { DestroySelf(); }
    virtual void SetDefault();
    void SetActiveCollider(bool isActive);

    ItemEvent& Collected() { return collected; }
    int NameID() const { return nameID; }
    void SetNameID(int id) { nameID = id; }
    void SetAutoDestroyTime(float seconds) { autoDestroyTime = seconds; }
    void InitializeCache(ItemEvent::Handler callback) { returnToCache = std::move(callback); }

protected:
    virtual void Update_Internal();

    float autoDestroyTime = 30; ///< seconds; 0 or less: it stays
    int nameID = 0;             ///< text, by which quests know it too

private:
    void OnObjectEnabled() override;
    void OnFrame(float) final { Update_Internal(); }

    DurationTimer m_Timer;
    Veil m_Veil; ///< in its last seconds
    ItemEvent collected;
    ItemEvent::Handler returnToCache;
};

}
