#pragma once
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/combat/melee/AudioClips.h"

namespace App {

class AttackZone;
class Health;
class PlayerAnimatorHandler;
class VehicleComponents;

/// A simple fighter: three animator flags, and clip events that deal fixed damage to whatever is in the attack zone.
class FightController final : public engine::Component {
    ENGINE_TYPE(FightController)
public:
    void Run();
    bool Running() const;
    void Stop();
    // Every frame
    void Control(bool attackPressed);
    void kick(bool attackPressed);

    // Clip events
    void OnPunch();
    void OnKick();
    void OffKick();

private:
    void OnObjectCreated() override;
    /// Whether the stance goes on.
    bool KeepStance(bool attackPressed);
    void KickOffRider(const engine::Ref<VehicleComponents>& vehicle) const;

    float stayFightingDuration = 2; ///< seconds that the stance lasts after the last attack
    float punchDamage = 10, kickDamage = 100;
    engine::Ref<engine::Sceneling> kickPosition; ///< where the attack zone sits during a kick
    engine::Ref<engine::AudioSource> zdrojZvuku; ///< plays the hit sounds; may be missing
    AudioClips klipy;                            ///< the hit sounds
    engine::Vector3 attackZoneKickScale{3, 3, 3}, attackZoneNormalScale{1.4f, 1.4f, 1.4f};

    engine::Ref<PlayerAnimatorHandler> animatorHandler;
    engine::Ref<AttackZone> attackZone;
    engine::Vector3 attackZoneCurrentPos; ///< its local position outside kicks
    DurationTimer fightTimer;
};

}
