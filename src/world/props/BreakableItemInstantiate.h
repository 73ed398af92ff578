#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace engine {
class Blueprint;
}

namespace App {

/// A prop that swaps itself for a replacement when it breaks.
class BreakableItemInstantiate final : public engine::Component {
    ENGINE_TYPE(BreakableItemInstantiate)
public:
    static constexpr float BreakMomentum = 4000; ///< kg m/s

    /// The arguments only pass on to a replacement that is such a prop too.
    void DestroyByForce(engine::Vector3 force, float massModifier);
    void OnLaserDamage();
    /// Raised once.
    engine::Event<const engine::Ref<BreakableItemInstantiate>&>& Breaked() { return m_Breaked; }

private:
    void OnContactEnter(const engine::Contact& contact) override;
    void DynamicState(float momentum);
    /// The replacement; nothing without a template or when it is broken already.
    engine::Ref<engine::Sceneling> Swap();

    bool tankObject = false; ///< a vehicle's momentum counts one eighth
    engine::Held<engine::Blueprint> Blueprint;
    bool broken = false;
    engine::Event<const engine::Ref<BreakableItemInstantiate>&> m_Breaked;
};

}
