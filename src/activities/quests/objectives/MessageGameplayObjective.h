#pragma once
#include "activities/quests/GameplayObjective.h"

namespace App {

/// Listens to one message while it runs, and finishes at the first that counts.
class MessageGameplayObjective : public GameplayObjective {
    ENGINE_TYPE(MessageGameplayObjective)
protected:
    virtual engine::Name Message() const = 0;
    virtual bool Counts(const engine::Payload& sender, const engine::Payload& data) const = 0;

    void OnActivated() override;
    void OnDeactivated(ObjectiveDeactiveType) override;
    void OnMessage(const engine::Payload& sender, const engine::Payload& payload) {
        if (IsActive() && Counts(sender, payload)) Finish();
    }
};

}
