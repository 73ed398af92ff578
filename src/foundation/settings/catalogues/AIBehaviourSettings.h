/*
 * Declares a catalogue whose items link to a behaviour tree and say whether to prepare it early,
 * along with the IDs that code uses for some of them.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/behaviour/BehaviourTree.h"
#include "foundation/settings/SettingsAsset.h"

namespace App {

/// What somebody does all day.
class AIBehaviourSettingsItem final : public SettingsItem {
    ENGINE_TYPE(AIBehaviourSettingsItem)
public:
    APP_SETTING(engine::AssetLink<engine::BehaviourTree>, m_BlueprintReference,
                BlueprintReference)                     ///< a behaviour tree
    APP_SETTING(bool, m_PreInstantiate, PreInstantiate) ///< made ready before it is needed
};

class AIBehaviourSettings final : public SettingsAsset<AIBehaviourSettingsItem> {
    ENGINE_TYPE(AIBehaviourSettings)
public:
    // Plain text, so the compiler can't notice when one of these no longer equals an item's ID.
    static constexpr const char* GuardID = "AIBehaviour.Guard";
    static constexpr const char* GuardWandererID = "AIBehaviour.GuardWanderer";
    static constexpr const char* TransportID = "AIBehaviour.Transport";
};

}
