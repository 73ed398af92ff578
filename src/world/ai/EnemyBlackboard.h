#pragma once
#include "foundation/util/data/DataMap.h"

namespace App {

/// What one mind notes for the length of a life.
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

/// What code and the mind of one human tell each other. Once deinitialised it forgets what it is told, and every read
/// gives the fallback.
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
