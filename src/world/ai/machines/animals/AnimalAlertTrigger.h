#pragma once
#include "foundation/app/BaseBehaviour.h"

namespace engine {
class SphereCollider;
}

namespace App {

enum class DamageTypes : int32_t;

/// When its animal is hurt, alerts every animal in its sphere, that one included.
class AnimalAlertTrigger final : public BaseBehaviour {
    ENGINE_TYPE(AnimalAlertTrigger)
private:
    void OnObjectCreated() override;
    void OnDamaged(float damage, DamageTypes type, const engine::Ref<engine::Sceneling>& attacker);

    engine::Ref<engine::SphereCollider> sphereCollider; ///< disabled: only the shape of the query
};

}
