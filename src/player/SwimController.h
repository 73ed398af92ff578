#pragma once
#include "agents/AgentComponent.h"
#include "player/ICharacterModeProvider.h"

namespace App {

class Water;

/// Swimming and walking in water.
class SwimController final : public AgentComponent, public ICharacterModeController {
    ENGINE_TYPE(SwimController)
public:
    App::CharacterMode CharacterMode() const override { return App::CharacterMode::Swim; }
    bool Running() const override { return running; }
    void Run() override;
    void Stop() override;
    /// In each frame.
    void Control(bool isUpHeld, bool isDownHeld, bool isSprintHeld, float horizontalAxis, float verticalAxis);

    /// Whether the ship shop may be offered meanwhile.
    bool IsAllowedShipShop() const { return m_IsAllowedShipShop; }
    void SetIsAllowedShipShop(bool isAllowed) { m_IsAllowedShipShop = isAllowed; }

    /// Whether swimming can run now. Ends a swim whose water has been left.
    bool Runnable();
    bool IsUnderwater() const;
    bool WalkingInWater() const;
    engine::Ref<Water> usedWater;          ///< that the hero is in
    float currentOxygen = 0, maxOxygen = 0;
    bool running = false;                  ///< swims right now

private:
    bool m_IsAllowedShipShop = true;
};

}
