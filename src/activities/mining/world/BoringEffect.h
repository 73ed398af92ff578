#pragma once
#include "activities/mining/GenericPool.h"
#include "engine/math/Curve.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Layers.h"

namespace App {

class BoringEffect;
class ExcavationFlashLight;
class HumanGravityTarget;

/// Returns finished effects to their pool.
class IReleaseEffects {
public:
    virtual ~IReleaseEffects() = default;
    virtual void ReleasePoolItem(const engine::Ref<BoringEffect>& effect) = 0;
};

/// A pooled particle effect.
class BoringEffect : public engine::Component, public IToggleActive {
    ENGINE_TYPE(BoringEffect)
public:
    void ToggleActive(bool isActive) override;
    virtual void ExecuteEffect(engine::Vector3 position, const engine::Ref<IReleaseEffects>& releaser);

private:
    engine::Runlet DelayedRelease(float seconds);

    engine::RunletHandle delayedReleaseRoutine;
    engine::Ref<IReleaseEffects> iReleaseEffects;
};

/// The blast of an ore cell; it throws a player who stands too near.
class ExcavationEffect final : public BoringEffect {
    ENGINE_TYPE(ExcavationEffect)
public:
    void ExecuteEffect(engine::Vector3 position, const engine::Ref<IReleaseEffects>& releaser) override;
    void ThrowPlayer(HumanGravityTarget& target, engine::Vector3 position) const;

private:
    float explosionRadius = 5; ///< metres
    float throwForce = 0.75f;
    engine::LayerMask explosionMask; ///< layers that the blast ignores
};

/// The pools of the mine's four effects; one without a template stays empty.
class BoringEffectPools {
public:
    enum Kind { Mining, Excavation, Collapse, Revive, Count };
    using Blueprints = std::array<engine::Held<engine::Blueprint>, Count>;

    void Create(const Blueprints& blueprints, const engine::Ref<engine::Sceneling>& parent);
    void Execute(Kind kind, engine::Vector3 position, const engine::Ref<IReleaseEffects>& releaser);
    void Release(const engine::Ref<BoringEffect>& effect);

private:
    std::array<GenericPool<BoringEffect>, Count> m_Pools;
};

/// The number that rises above a deposit at each hit. It stands beside a text.
class MinedAmountText final : public engine::Component, public IToggleActive {
    ENGINE_TYPE(MinedAmountText)
public:
    void ToggleActive(bool isActive) override;
    void ExecuteEffect(int id, int amount);

private:
    engine::Runlet Rise();

    float riseDistance = 48;                   ///< canvas units
    float riseDuration = 1;                    ///< seconds
    engine::Curve riseCurve{{{0, 0}, {1, 1}}}; ///< share of the distance over seconds
    float randomXScale = 0.1f;                 ///< canvas units to either side
    int depositId = -1;
    engine::RunletHandle effectRoutine;
};

}
