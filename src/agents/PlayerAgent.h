/*
 * Declares the hero as a human agent with settings of his own type, separate controllers for
 * shooting and melee, and booster attributes that are looked up anew on each call.
 */
#pragma once
#include "agents/HumanAgent.h"
#include "player/Boosters.h"

namespace App {

class AgentWeaponController;
class HeroSettingsItem;

/// The hero.
class PlayerAgent final : public HumanAgent {
    ENGINE_TYPE(PlayerAgent)
public:
    engine::Ref<HeroSettingsItem> Settings() const;
    engine::Ref<AgentWeaponController> ShootingController() const;
    engine::Ref<AgentWeaponController> MeleeWeaponController() const;     ///< may be missing
    engine::Ref<BoosterAttributesManager> BoosterAttributes() const { return FindComponent<BoosterAttributesManager>(); }
};

}
