/*
 * Declares an engine component that is set up with the game config. The achievements check is
 * static and always answers true.
 */
#pragma once
#include "engine/scene/Component.h"

namespace App {

class IGameConfig;

/// The platform's sign-in and achievements.
class GamePlayService final : public engine::Component {
    ENGINE_TYPE(GamePlayService)
public:
    static bool IsAchievemtsAvailable() { return true; }
    void Initialize(const engine::Ref<IGameConfig>& gameConfig);
};

}
