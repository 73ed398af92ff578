#pragma once
#include "agents/AgentComponent.h"
#include "player/ICharacterModeProvider.h"

namespace App {

/// Fights by hand.
class AdvancedFightController final : public AgentComponent, public ICharacterModeController {
    ENGINE_TYPE(AdvancedFightController)
public:
    App::CharacterMode CharacterMode() const override { return App::CharacterMode::AdvancedFight; }
    bool Running() const override { return running; }
    void Run() override;
    void OnStrike(int index);
    void Stop() override;
    /// In each frame.
    void Control(bool attackPressed, bool attackPressedDown, bool isMagic);
    /// He walks around somebody.
    bool NeedStrafeWalk() const;
    /// In each physics step while it runs.
    void UpdateStrafe(engine::Vector3 cameraForward, float horizontalAxis, float verticalAxis);
    /// A move with a hit of its own runs.
    bool RunningCustomMovement() const;

    bool running = false;
};

}
