#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace App {

/// Tells a weapon what its blade touches: the other's collider, then its own.
class MeleeWeaponTrigger final : public engine::Component {
    ENGINE_TYPE(MeleeWeaponTrigger)
public:
    using TriggerEnterEvent = engine::Event<const engine::Ref<engine::Collider>&, const engine::Ref<engine::Collider>&>;

    TriggerEnterEvent _OnTriggerEnter, _OnTriggerStay;

private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
    void OnTriggerStay(const engine::Ref<engine::Collider>& other) override;
};

}
