#pragma once
#include "agents/AgentComponent.h"
#include "player/ICharacterModeProvider.h"

namespace App {

/// Glides down from heights.
class GlideController final : public AgentComponent, public ICharacterModeController {
    ENGINE_TYPE(GlideController)
public:
    App::CharacterMode CharacterMode() const override { return App::CharacterMode::Glide; }
    bool Running() const override;
    bool Runnable() const;
    void Run() override;
    void Stop() override;
    /// In each physics step: where the player wants to go, in the world. What is left of it afterwards moves the feet.
    void Control(engine::Vector3& move);
};

}
