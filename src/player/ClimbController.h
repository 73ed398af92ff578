#pragma once
#include "agents/AgentComponent.h"
#include "player/ICharacterModeProvider.h"

namespace engine { struct RayHit; }

namespace App {

/// Climbs walls.
class ClimbController final : public AgentComponent, public ICharacterModeController {
    ENGINE_TYPE(ClimbController)
public:
    App::CharacterMode CharacterMode() const override { return App::CharacterMode::Climb; }
    bool Running() const override;
    bool Runnable() const;
    void Run() override;
    /// On what the rope has led to, found or not.
    void RunForced(const engine::RayHit& hit);
    void Stop() override;
    void FastStop();
    /// In each physics step: the stick.
    void Control(float horizontalAxis, float verticalAxis);
    bool HittingWall() const;

    engine::Ref<engine::Sceneling> bodyCenter;
};

}
