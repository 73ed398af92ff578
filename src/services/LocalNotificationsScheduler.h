/*
 * Declares an engine component that is set up through Initialize with the game data.
 */
#pragma once
#include "engine/scene/Component.h"

namespace App {

class GameData;

class LocalNotificationsScheduler final : public engine::Component {
    ENGINE_TYPE(LocalNotificationsScheduler)
public:
    void Initialize(const engine::Ref<GameData>& gameData);
};

}
