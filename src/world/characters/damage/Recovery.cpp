#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimePolicePursuitManager.h"

namespace App {

/// Out of a fight his wounds heal. Food, sleep and medicine are quicker.
class Recovery final : public engine::Component {
    ENGINE_TYPE(Recovery)
private:
    void OnFrame(float deltaTime) override {
        const auto health = FindComponent<Health>();
        if (!health || health->Dead() || health->AttackedRecently(m_Rest) || health->GetCurrentHealth() >= 1) return;
        const auto pursuit = ServiceLocator::Get<CrimePolicePursuitManager>(false);
        if (pursuit && pursuit->IsPlayerChased()) return; // their bullets may only hit his car
        health->Heal(m_Speed * deltaTime * health->MaxHealth());
    }

    float m_Rest = 8;       ///< seconds without a hit before it begins
    float m_Speed = 0.025f; ///< share of all hit points a second
};

}

ENGINE_DESCRIBE(App::Recovery) {
    ENGINE_FIELD(m_Rest);
    ENGINE_FIELD(m_Speed);
}
