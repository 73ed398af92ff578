#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehicleComponent.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/CrumpleMesh.h"
#include "world/weapons/VirtualTarget.h"

namespace App {

/// Doors, panes and bumpers of a driven car are solid only near the player and where he aims. Elsewhere its hull is hit
/// in their place, for a fraction of the time.
class DistantParts final : public UpdatableVehicleComponent {
    ENGINE_TYPE(DistantParts)
    static constexpr float Near = 40, Far = 45; ///< metres at which they appear and vanish
    static constexpr float AimRadius = 10;      ///< metres from the aim to the car's middle
    static constexpr float Interval = 0.2f;     ///< seconds between two looks

    void OnInitialize() override {
        m_Colliders.Clear();
        for (const auto& collider : vehicle->AllColliders)
            if (!collider->IsTrigger() && collider->Sceneling() != Sceneling() &&
                collider->FindComponent<CrumpleMesh>())
                m_Colliders.Add(collider);
    }
    void OnObjectDisabled() override { SetSolid(true); }

    void OnUpdate(float deltaTime) override {
        if ((m_UntilLook -= deltaTime) > 0) return;
        m_UntilLook = Interval;
        SetSolid(MustBeSolid());
    }

    bool MustBeSolid() const {
        const auto player = gameplayDirector->Player();
        const auto& aim = gameplayDirector->VirtualTarget();
        return !player || !vehicle->driver || Distance(player->Position(), Position()) < (m_AreSolid ? Far : Near) ||
               (aim && aim->Hitting && Distance(aim->Hit().point, Position()) < AimRadius);
    }

    void SetSolid(bool areSolid) {
        if (std::exchange(m_AreSolid, areSolid) == areSolid) return;
        for (const auto& collider : m_Colliders)
            if (collider) collider->SetEnabled(areSolid);
    }

    engine::List<engine::Ref<engine::Collider>> m_Colliders;
    float m_UntilLook = 0; ///< seconds
    bool m_AreSolid = true;
};

}

ENGINE_DESCRIBE(App::DistantParts) {}
