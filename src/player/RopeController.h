/*
 * Declares the rope mode, whose Control returns its outcome as a RopeResult.
 */
#pragma once
#include "agents/AgentComponent.h"
#include "engine/physics/Physics.h"
#include "player/ICharacterModeProvider.h"

namespace App {

struct RopeResult {
    // False by default, so a fresh result reads as not arrived.
    bool targetReached = false;
    engine::RayHit hit;
};

/// Swings on a rope.
class RopeController final : public AgentComponent, public ICharacterModeProvider {
    ENGINE_TYPE(RopeController)
public:
    App::CharacterMode CharacterMode() const override { return App::CharacterMode::Rope; }
    bool Running() const override;
    bool TryFindTargetPosition(engine::RayHit& hit) const;
    // Needs a ray hit, unlike the Run() without arguments that the other modes override.
    void Run(const engine::RayHit& hit);
    void Stop() override;
    /// In each frame.
    RopeResult Control(bool ropePressed, bool isClimbingAllowed);
};

}
