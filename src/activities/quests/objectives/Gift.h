#pragma once
#include "engine/scene/Component.h"

namespace App {

class Agent;

/// Beside a `HandProp`: what somebody gets for keeps. He carries it until he leaves the world.
class Gift final : public engine::Component {
    ENGINE_TYPE(Gift)
public:
    void GiveTo(const engine::Ref<Agent>& person);

private:
    void OnDespawned(const engine::Ref<Agent>& person);
};

}
