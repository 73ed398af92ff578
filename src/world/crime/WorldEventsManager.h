#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "world/characters/FearData.h"

namespace engine {
class Payload;
}

namespace App {

enum class AggressionType : int32_t;
enum class DamageTypes : int32_t;
class EnemyAgent;
class HumanSpawner;

/// Witnesses of a run-over or a magic kill flee; the police attack the culprit.
class WorldEventsManager final : public GameplayManager {
    ENGINE_TYPE(WorldEventsManager)
public:
    /// Citizens who stand round a fight, a fire or something worse run off. Soon they are calm again. Whoever is nearer
    /// than `struck` metres to a place where a power comes down cannot escape, and cowers.
    void FrightenBystanders(engine::Vector3 place, float radius, const engine::Ref<IAttackableObject>& cause,
                            float struck = 0);
    /// Nobody strolls or performs there now.
    bool IsFrightening(engine::Vector3 place) const;

private:
    struct Danger {
        engine::Vector3 place;
        float radius; ///< metres
        double end;   ///< game time
    };

    static constexpr float PERSON_HIT_BY_VEHICLE_REACTION_RANGE_SQR = 225,
                           PERSON_KILLED_BY_ABILITY_REACTION_RANGE_SQR = 225; ///< square metres

    void Remember(engine::Vector3 place, float radius);
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnHeroSpawned(const engine::Payload&, const engine::Payload&);
    void OnHeroHurt(float, DamageTypes, const engine::Ref<engine::Sceneling>& attacker, float);
    void OnPersonHitByVehicle(const engine::Payload& sender, const engine::Payload& data);
    void OnPersonKilledByAbility(const engine::Payload& sender, const engine::Payload& data);
    void React(const engine::Ref<Agent>& victim, const engine::Ref<IAttackableObject>& initiator, float rangeSqr,
               AggressionType type);
    static void SetFearOrAggression(const engine::Ref<EnemyAgent>& agent, const engine::Ref<Agent>& victim,
                                    const FearData& fear, float rangeSqr, AggressionType type);

    engine::Ref<HumanSpawner> m_HumanSpawner;
    engine::List<Danger> m_Dangers;
    double m_NextScare = 0; ///< game time
};

}
