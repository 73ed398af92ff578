#pragma once
#include "engine/core/List.h"
#include "world/weapons/IAttackableObject.h"

namespace App {

enum class DamageTypes : int32_t;
class IAIEntityBT;

enum class AggressionType : int32_t {
    NotSpecified = 1,
    CrimeReported = 2,
    RangeAttack = 4,
    MeleeAttack = 8,
    VehicleCollision = 16,
    Threatening = 32,
    PartnerInCrime = 64,
    Theft = 128,
    AbilityAttack = 256
};
constexpr AggressionType operator|(AggressionType a, AggressionType b) { return AggressionType(int(a) | int(b)); }

/// The aggression towards one attacker.
struct TargetData {
    bool ContainsAggression(AggressionType kind) const { return int(AggressionMask) & int(kind); }
    void AddAggression(AggressionType kind) { AggressionMask = AggressionMask | kind; }

    engine::Ref<IAttackableObject> Target;
    float Aggression = 0;            ///< 0..300
    double LastAggressionTime = 0;   ///< game time
    double UpdateTime = 0;           ///< aggression has decayed up to this time
    AggressionType AggressionMask{}; ///< all kinds so far
};

/// Selects a character's target: the attacker with the most aggression, which decays.
class TargetsManager {
public:
    using TargetChanged = std::function<void(const engine::Ref<IAttackableObject>&)>;

    TargetsManager(IAIEntityBT& owner, TargetChanged targetChanged);
    TargetsManager(const TargetsManager&) = delete;

    /// If `amount` is 0, the default of its kind applies. A companion's master gets a share.
    void SetAggression(const engine::Ref<IAttackableObject>& attacker, AggressionType type, float amount);
    void SetAggression(const engine::Ref<IAttackableObject>& attacker, DamageTypes damage, float amount) {
        SetAggression(attacker, GetAggressionType(damage), amount);
    }
    static AggressionType GetAggressionType(DamageTypes damage);
    static float GetAggressionValue(AggressionType type);

    /// Re-evaluated four times a second.
    engine::Ref<IAttackableObject> GetTarget();
    TargetData* GetCurrentTargetData() { return GetTargetData(GetTarget()); }
    /// Null if there is no aggression towards him. Do not store the pointer.
    TargetData* GetTargetData(const engine::Ref<IAttackableObject>& attacker) const;
    bool HasTarget(const engine::Ref<IAttackableObject>& attacker) const { return GetTargetData(attacker); }
    /// While set, he has no targets.
    void IgnoreTargets(bool ignore);
    void RemoveTarget(const engine::Ref<IAttackableObject>& target, bool removeCompanions);
    /// No callback.
    void Clear();

    static void ClearStaticCache() { m_TargetCache.clear(); }
    static bool IsTargetValid(const engine::Ref<IAttackableObject>& target);

private:
    using Records = std::vector<std::unique_ptr<TargetData>>;

    static void PrecacheItems(size_t amount);
    engine::Ref<IAttackableObject> GetBestTarget(double now);
    void ReturnToCache(size_t index);

    static constexpr float AggressionDecayRate = 1; ///< a second; a tenth for the current target
    static constexpr double MinDecayTime = 5;       ///< seconds without aggression
    static constexpr float MaxAggression = 300;
    static constexpr double EvaluateTargetsInterval = 0.25; ///< seconds

    static Records m_TargetCache; ///< free records of all managers
    IAIEntityBT& m_Owner;
    Records m_Targets;                           ///< in the order of their first attack
    engine::Ref<IAttackableObject> m_LastTarget; ///< as reported
    double m_LastCheckTime = 0;                  ///< game time of the next update
    bool m_IgnoreTargets = false;
    TargetChanged m_TargetChanged;
};

}
