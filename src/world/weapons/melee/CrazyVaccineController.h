#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/weapons/melee/Jabs.h"

namespace App {

class PlayerAnimatorHandler;

/// Pooled: runs one fit on one victim, and deals its damage at the end. A victim who despawns takes the fit with him.
class CrazyVaccineController final : public engine::Component {
    ENGINE_TYPE(CrazyVaccineController)
public:
    using ActionType = CrazyVaccine::ActionType;

    void Activate(const engine::Ref<engine::Sceneling>& target, ActionType fit,
                  const engine::Ref<engine::Sceneling>& injector);
    void Finish();
    void Scream() const;

private:
    void OnFrame(float deltaTime) override;

    void StartFit(float seconds, float damage, bool screams);
    bool TryFrighten() const;
    void StartVomiting(float seconds);
    /// Back to the pool, without touching the victim.
    void Release();

    engine::Ref<engine::Sceneling> vomitEffect; ///< a child while idle
    AudioClips audioChoke;
    float damageDance = 0, damageChoke = 75, damageBees = 75, damageFlee = 20, damageVomit = 40;
    float screamIntervalFrom = 1.5f, screamIntervalTo = 3; ///< seconds until the scream

    engine::Ref<PlayerAnimatorHandler> playerAnimatorHandler; ///< the victim's, while a fit runs
    engine::Ref<Health> health;
    engine::Ref<engine::Sceneling> aggresor;
    ActionType actionType = ActionType::Dance;
    float damageOnExit = 0;
    DurationTimer durationTimer, screamTimer, vomitTimer;
};

}
