#pragma once
#include "engine/core/Event.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/scene/Layers.h"

namespace App {

/// Reports who enters and leaves the trigger beside it.
class Trigger final : public engine::Component {
    ENGINE_TYPE(Trigger)
public:
    std::function<void(const engine::Ref<engine::Collider>&)> Enter, Exit;
    void SetActiveCollider(bool isActive);

private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& collider) override {
        if (Enter) Enter(collider);
    }
    void OnTriggerExit(const engine::Ref<engine::Collider>& collider) override {
        if (Exit) Exit(collider);
    }
};

/// Tells in each physics step who is in the trigger beside it.
class TriggerStaySensor final : public engine::Component {
    ENGINE_TYPE(TriggerStaySensor)
public:
    using TriggerStayEventHandler = engine::Event<const engine::Ref<engine::Collider>&>;
    TriggerStayEventHandler _OnTriggerStay;

private:
    void OnTriggerStay(const engine::Ref<engine::Collider>& collider) override { _OnTriggerStay.Raise(collider); }
};

/// Tracks what an owner touches: the owner marks it at each contact and calls `FixedUpdate` in each physics step.
class TriggerMonitor {
public:
    void MarkTrigger(const engine::Ref<engine::Component>& component) { trigger = markedTrigger = component; }
    void MarkTriggerExit() { trigger = markedTrigger = {}; }
    const engine::Ref<engine::Component>& GetTrigger() const { return trigger; }
    const engine::Ref<engine::Component>& GetMarketTrigger() const { return markedTrigger; }
    bool IsTriggered() const { return bool(trigger); }
    void FixedUpdate() {
        if (!markedTrigger) trigger = {};
        markedTrigger = {};
    }

private:
    engine::Ref<engine::Component> trigger;       ///< until a step passes without a mark
    engine::Ref<engine::Component> markedTrigger; ///< since the last step
};

/// Reports the collisions of its body with certain layers.
class CollisionDetector final : public engine::Component {
    ENGINE_TYPE(CollisionDetector)
public:
    engine::LayerMask LayerMask;
    engine::Contact Collision; ///< the last one; its points are known only inside `OnCollision`
    std::function<void(CollisionDetector&)> OnCollision;

private:
    void OnContactEnter(const engine::Contact& contact) override;
};

/// The playable area of the scene. Aircraft turn back at its borders.
class SceneBorders final : public engine::Component {
    ENGINE_TYPE(SceneBorders)
public:
    struct Borders {
        ENGINE_RECORD(Borders)
        engine::Vector3 center, extents; ///< extents are half its size
        engine::Bounds Bounds() const { return engine::Bounds::Around(center, extents * 2); }
    };
    engine::Bounds BorderBounds() const { return borders.Bounds(); } ///< in its own axes

private:
    Borders borders;
};

}
