#pragma once
#include "agents/AgentComponent.h"
#include "player/ICharacterModeProvider.h"

namespace App {

/// Drives what the hero wears over his clothes.
class ExoskeletonController final : public AgentComponent, public ICharacterModeProvider {
    ENGINE_TYPE(ExoskeletonController)
public:
    App::CharacterMode CharacterMode() const override;
    bool Running() const override;
    void Stop() override;
    bool IsRunningAttack() const;
};

}
