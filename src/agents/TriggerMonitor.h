#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Keeps what its owner touches: he marks it while the contact lasts, and one physics step without a mark ends it.
class TriggerMonitor {
public:
    void MarkTrigger(const engine::Ref<engine::Component>& component) { trigger = markedTrigger = component; }
    void MarkTriggerExit() { trigger = markedTrigger = {}; }
    const engine::Ref<engine::Component>& GetTrigger() const { return trigger; }
    const engine::Ref<engine::Component>& GetMarketTrigger() const { return markedTrigger; }
    bool IsTriggered() const { return bool(trigger); }
    /// From the owner's physics step.
    void FixedUpdate() {
        if (!markedTrigger) trigger = {};
        markedTrigger = {};
    }

private:
    engine::Ref<engine::Component> trigger, markedTrigger;
};

}
