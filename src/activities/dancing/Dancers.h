#pragma once
#include "engine/animation/AnimatorController.h"
#include "world/characters/AgentComponent.h"
#include "world/player/heroes/HeroSceneProvider.h"

namespace engine {
class Animator;
}

namespace App {

class DancingManager;

enum class RhytmType : int32_t { Idle = -1, VerySlowRhytm, SlowRhytm, MidRhytm, FastRhytm, BreakdanceRhytm };

class IDancer {
public:
    virtual ~IDancer() = default;
    /// The spot on which it dances.
    virtual engine::Vector3 InitPosition() const = 0;
};

/// Draws the next dance of an animator every few seconds.
class DancePicker {
public:
    /// Reads from the animator how many dances each rhythm has.
    void Init(const engine::Ref<engine::Animator>& newAnimator, int rhytm);
    bool IsDue() const;
    void SetRhytm(RhytmType rhytm);
    /// Tries not to repeat the last dance. The delay is whole seconds, below `maxDelay`.
    void Pick(RhytmType rhytm, int minDelay, int maxDelay);

private:
    engine::Ref<engine::Animator> animator;
    std::array<int, 5> rhytmCounts{}; ///< by rhythm; idle has none
    double timer = 0;                 ///< game time of the next change
    int lastId = 0;
};

/// The hero dances faster the more symbols are on screen. The dancing manager ticks it.
class PlayerDancer final : public UpdatableAgentComponent, public IDancer {
    ENGINE_TYPE(PlayerDancer)
public:
    engine::Vector3 InitPosition() const override { return m_InitPosition; }
    void ForceInitialize();
    void ForceUpdate(float deltaTime) { OnUpdate(deltaTime); }

    RhytmType CurrentRhytmType = RhytmType::Idle;
    engine::Ref<DancingManager> dancingManager;

private:
    void OnInitialize(const engine::Ref<Agent>& agent) override;
    void OnUpdate(float) override;

    int minDanceAnimChangeDelay = 2, maxDanceAnimChangeDelay = 4; ///< seconds
    engine::Vector3 m_InitPosition;
    DancePicker m_Picker;
};

class BackgroundDancer final : public engine::Component, public IDancer {
    ENGINE_TYPE(BackgroundDancer)
public:
    engine::Vector3 InitPosition() const override { return m_InitPosition; }

private:
    void OnObjectCreated() override;
    void OnFrame(float) override;

    int rhytmType = 0; ///< a `RhytmType`; that rhythm needs at least as many dances as the slowest
    int minDanceAnimChangeDelay = 4, maxDanceAnimChangeDelay = 10; ///< seconds
    engine::Vector3 m_InitPosition;
    DancePicker m_Picker;
};

/// On the dance states: pulls the dancer back to its spot.
class DancingDefaultBehavior final : public engine::StateBehaviour {
    ENGINE_TYPE(DancingDefaultBehavior)
public:
    void OnStateMove(engine::Animator& animator, const engine::StateInfo&, int) override;

private:
    engine::Ref<IDancer> m_Dancer;
};

class DancingGamePlayerDecorator final : public MinigameHeroDecorator {
    ENGINE_TYPE(DancingGamePlayerDecorator)
};

}
