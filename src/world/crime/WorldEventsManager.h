/*
 * Declares a gameplay manager with one handler for a person hit by a vehicle and one for a person
 * killed by an ability, plus helpers that take the victim, a squared range and an aggression type.
 */
#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "world/characters/FearData.h"

namespace engine {
class Payload;
}

namespace App {

enum class AggressionType : int32_t;
class EnemyAgent;
class HumanSpawner;

/// Witnesses of a run-over or a magic kill flee; the police attack the culprit.
class WorldEventsManager final : public GameplayManager {
    ENGINE_TYPE(WorldEventsManager)
private:
    // Squared, so they compare with a squared distance and need no root: 225 is a radius of 15 m,
    // and 20 m would be written as 400.
    static constexpr float PERSON_HIT_BY_VEHICLE_REACTION_RANGE_SQR = 225,
                           PERSON_KILLED_BY_ABILITY_REACTION_RANGE_SQR = 225; ///< square metres

    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnPersonHitByVehicle(const engine::Payload& sender, const engine::Payload& data);
    void OnPersonKilledByAbility(const engine::Payload& sender, const engine::Payload& data);
    void React(const engine::Ref<Agent>& victim, const engine::Ref<IAttackableObject>& initiator, float rangeSqr,
               AggressionType type);
    static void SetFearOrAggression(const engine::Ref<EnemyAgent>& agent, const engine::Ref<Agent>& victim,
                                    const FearData& fear, float rangeSqr, AggressionType type);

    engine::Ref<HumanSpawner> m_HumanSpawner;
};

}
