#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/scene/IGameService.h"

namespace engine {
class Light;
}

namespace App {

/// Tells day from night by the sun's direction. Without a sun it is always night.
class DayNightProvider final : public GameplayManager, public GameServiceBridge {
    ENGINE_TYPE(DayNightProvider)
public:
    using GameplayManager::Initialize;
    using GameServiceBridge::Initialize;

    bool IsNight() const;
    bool IsDay() const { return !IsNight(); }

private:
    void OnServiceInitialize(const engine::Ref<IDataProvider>& dataProvider) override;

    engine::Ref<engine::Light> m_sun;
    engine::Ref<GameData> m_gameData;
};

}
