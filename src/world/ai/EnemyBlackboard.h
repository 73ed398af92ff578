#pragma once
#include "foundation/util/data/DataMap.h"

namespace App {

/// The state that one AI keeps for one life.
class IBlackboard {
public:
    virtual ~IBlackboard() = default;
    virtual void ResetToDefault() = 0;
};

enum class EnemyBlackboardKey : int32_t {
    None,
    IgnoreDespawnDistance,
    IsPassenger,
    TransportDestination,
    MissionID,
    IsWaitingForPickup,
    JobSpot,
    ActivityPoint,
    CanUseWeapons,
    IsMeleeCombat,
    PatrolPoints,
    CurrentPatrolPoint,
    IsRandomPatrol,
    ForceIdle,
    PickupPosition,
    AggressionRange,
    GuardPosition,
    GuardRange,
    QuestID,
    Target,
    IsCrawling,
    FearData,
    DialogID,
    IsQuestTarget,
    IsRetreat
};

/// State that code and the AI of one human share. After deinitialisation it ignores writes, and every read returns
/// the fallback.
class EnemyBlackboard final : public DataMap<EnemyBlackboardKey>, public IBlackboard {
public:
    EnemyBlackboard();
    void Deinitialize();
    using DataMap::ResetToDefault;
    void ResetToDefault() override { DataMap::ResetToDefault(); }

private:
    bool CanAccess() const override { return m_IsInitialized; }

    bool m_IsInitialized = false;
};

}
