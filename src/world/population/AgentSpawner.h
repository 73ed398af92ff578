#pragma once
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

/// The base of managers that put characters into the scene.
class AgentSpawner : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(AgentSpawner)
public:
    bool CanUpdate() const override { return true; }
    void Update(float deltaTime) final { OnUpdate(deltaTime); }

protected:
    virtual void OnUpdate(float) {}
};

}
