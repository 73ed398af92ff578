#pragma once
#include "engine/scene/Sceneling.h"

namespace App {

class PlayerAgent;
class VehicleSettingsItem;
struct VehicleInteractLevelSettings;
struct VehicleInteractSettings;

/// Decides by the level of one of the hero's skills which people and vehicles an ability may grab. The level is read
/// once, at construction.
class VehicleInteractManager {
public:
    /// `settings` may be null, and must outlive the manager.
    VehicleInteractManager(const VehicleInteractSettings* settings, const engine::Ref<PlayerAgent>& player,
                           std::string skillID);

    bool CanInteract(const engine::Ref<engine::Sceneling>& target) const;

private:
    bool Allows(const VehicleInteractLevelSettings& level, const VehicleSettingsItem& vehicle) const;

    const VehicleInteractSettings* m_VehicleInteractSettings;
    std::string m_SkillID;
    int m_TopLevel = 0; ///< of the last entry of the rules
    int m_SkillLevel = 0;
};

}
