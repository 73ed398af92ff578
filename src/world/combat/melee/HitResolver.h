#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "world/combat/melee/FightDefinitions.h"

namespace App {

/// Chooses a victim's reaction by the height, power and direction of a hit.
class HitResolver final : public GameplayManager {
    ENGINE_TYPE(HitResolver)
public:
    /// Null for a high hit of medium power, which has no reaction.
    const FightMovementDefinition* ResolveHit(const FightHitDefinition& hit,
                                              const engine::Ref<engine::Sceneling>& aggressor,
                                              const engine::Ref<engine::Sceneling>& victim) const;
    const FightMovementDefinition* ResolveCustomMovementDefinition(std::string_view tid) const;
    const FightMovementDefinition* FindHitByTid(std::string_view tid) const;
    /// `yaw` is the direction to the aggressor in degrees, clockwise from the victim's forward.
    static BasicHitSide SideOf(const FightHitDefinition& hit, float yaw);

private:
    void OnInitialize() override;
    void InitBasicHit(std::string_view tid, FightHitHeight height, FightHitPower power, BasicHitSide side);

    engine::Held<FightMovementDefinitions> definitions;
    const FightMovementDefinition* basicHits[2][3][4] = {}; ///< by height, power and side
};

}
