#pragma once
#include "engine/core/Name.h"
#include "world/characters/AgentComponent.h"
#include "world/interaction/Triggers.h"

namespace engine {
class Collider;
}

namespace App {

class Health;

/// Detects whom a character can hit with his hands.
class AttackZone final : public AgentComponent {
    ENGINE_TYPE(AttackZone)
public:
    bool IsIn() const { return targetTrigger.IsTriggered(); }
    /// The one he would hit; null if nobody is near, or whoever was has just despawned.
    engine::Ref<Health> TargetHealth() const;
    void AddTargetTag(engine::Name tag) { finalTargetTags.AddUnique(tag); }
    void SetState(bool active);
    static engine::Ref<Health> GetOtherHealth(const engine::Ref<engine::Collider>& collider);

private:
    static engine::Ref<engine::Sceneling> RiderBehind(const engine::Ref<engine::Collider>& collider);
    void OnObjectCreated() override;
    void OnPhysicsStep(float) override;
    void OnTriggerStay(const engine::Ref<engine::Collider>& other) override;

    engine::List<engine::Name> targetTags{"Player"};
    engine::List<engine::Name> finalTargetTags; ///< those, and what was added since
    engine::Ref<Health> targetHealth;
    TriggerMonitor targetTrigger;
};

}
