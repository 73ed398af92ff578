#pragma once
#include "engine/scene/Component.h"

namespace App {

class Health;

/// On a thrown body: it dents and breaks what it hits, and may kill and wreck too.
class DeformationHit final : public engine::Component {
    ENGINE_TYPE(DeformationHit)
public:
    /// A new one that removes itself after so many seconds, or when its object despawns.
    static engine::Ref<DeformationHit> AddFor(const engine::Ref<engine::Sceneling>& object, float seconds = 2.5f);

    bool bOnlyFirstImpact = false; ///< it stops after its first dent
    bool bUseImpact = false;       ///< it damages people and vehicles
    bool bDisabled = false;

private:
    void OnContactEnter(const engine::Contact& contact) override;
    void OnObjectDisabled() override {
        if (m_IsTemporary) Destroy();
    }
    void DamageOnce(const engine::Ref<Health>& health, float share);

    engine::Ref<Health> lastHitHealth;
    bool m_IsTemporary = false;
};

}
