/*
 * Registers every key except None with its default value, which also settles the type stored under
 * it. The constructor fills the map and then opens access through the flag that CanAccess reports.
 * Deinitialize empties the map and closes access again, and as only the constructor sets the flag,
 * that is final for the object.
 */
#include "world/ai/EnemyBlackboard.h"
#include "engine/core/Describe.h"
#include "engine/scene/Sceneling.h"
#include "world/ai/NavMeshComponents.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/characters/FearData.h"

ENGINE_DESCRIBE_ENUM(App::EnemyBlackboardKey) {
    // The numbers repeat the order of the enum in the header. A key inserted in the middle there
    // shifts all later ones, so this table has to change with it.
    type.values = {{"None", 0},
                   {"IgnoreDespawnDistance", 1},
                   {"IsPassenger", 2},
                   {"TransportDestination", 3},
                   {"MissionID", 4},
                   {"IsWaitingForPickup", 5},
                   {"JobSpot", 6},
                   {"ActivityPoint", 7},
                   {"CanUseWeapons", 8},
                   {"IsMeleeCombat", 9},
                   {"PatrolPoints", 10},
                   {"CurrentPatrolPoint", 11},
                   {"IsRandomPatrol", 12},
                   {"ForceIdle", 13},
                   {"PickupPosition", 14},
                   {"AggressionRange", 15},
                   {"GuardPosition", 16},
                   {"GuardRange", 17},
                   {"QuestID", 18},
                   {"Target", 19},
                   {"IsCrawling", 20},
                   {"FearData", 21},
                   {"DialogID", 22},
                   {"IsQuestTarget", 23},
                   {"IsRetreat", 24}};
}

namespace App {

using engine::Ref;
using engine::Vector3;

EnemyBlackboard::EnemyBlackboard() {
    using enum EnemyBlackboardKey;
    for (const auto key : {IgnoreDespawnDistance, IsPassenger, IsWaitingForPickup, IsMeleeCombat, IsRandomPatrol,
                           ForceIdle, IsCrawling, IsQuestTarget, IsRetreat})
        RegisterState(key, false);
    RegisterState(CanUseWeapons, true);
    RegisterState(MissionID, 0);
    RegisterState(DialogID, -1);
    // Written as a float because EarsSensor reads this key with GetValue<float>; a plain 0 would
    // be an int.
    RegisterState(AggressionRange, 0.0f);
    RegisterState(GuardRange, 0.0f);
    // The zero vector is how AI code marks a position as unset, see IsSet.
    RegisterState(PickupPosition, Vector3());
    RegisterState(GuardPosition, Vector3());
    RegisterState(QuestID, std::string());
    RegisterState(TransportDestination, Ref<engine::Sceneling>());
    RegisterState(JobSpot, Ref<engine::Sceneling>());
    RegisterState(ActivityPoint, Ref<AIActivityPoint>());
    RegisterState(CurrentPatrolPoint, Ref<PatrolPoint>());
    RegisterState(Target, Ref<IAttackableObject>());
    // The type needs its namespace here, since the using enum above makes the bare name mean the
    // key.
    RegisterState(FearData, App::FearData());
    // Cleared in place: others may hold it.
    RegisterState(PatrolPoints, engine::List<Ref<PatrolPoint>>(),
                  [](DataContainer<engine::List<Ref<PatrolPoint>>>& data) { data.Value.Clear(); });
    // Comes last, so that access opens only when all defaults are in place.
    m_IsInitialized = true;
}

void EnemyBlackboard::Deinitialize() {
    Clear();
    m_IsInitialized = false;
}

}
