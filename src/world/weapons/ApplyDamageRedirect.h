#pragma once
#include "engine/scene/Component.h"

namespace App {

class Health;

/// On a collider whose damage another object takes.
class ApplyDamageRedirect final : public engine::Component {
    ENGINE_TYPE(ApplyDamageRedirect)
public:
    const engine::Ref<Health>& GetHealth();
    void ApplyDamage(float damage);

private:
    engine::Ref<engine::Sceneling> targetGO;
    engine::Ref<Health> health;
};

}
