/*
 * Declares the flying mode, which is started and stopped through the shared mode interface and
 * steered through Control.
 */
#pragma once
#include "agents/AgentComponent.h"
#include "player/ICharacterModeProvider.h"

namespace App {

/// Flies.
class FlyController final : public AgentComponent, public ICharacterModeController {
    ENGINE_TYPE(FlyController)
public:
    // The return type needs App:: because the method's own name hides the enum inside the class.
    App::CharacterMode CharacterMode() const override { return App::CharacterMode::Fly; }
    bool Running() const override;
    bool Runnable() const;
    void Run() override;
    void Stop() override;
    /// In each frame.
    void Control(bool flyPressed, bool isUpHeld, bool isDownHeld, float horizontalAxis, float verticalAxis);
};

}
