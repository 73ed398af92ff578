/*
 * Takes the sun from the baked light when the service starts, and later judges the hour by where
 * that light points.
 */
#include "world/gameplay/DayNightProvider.h"
#include "engine/core/Describe.h"
#include "engine/render/Light.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/GameData.h"
#include "world/rendering/voxel/DirectionalLightBaked.h"

ENGINE_DESCRIBE(App::DayNightProvider) {}

namespace App {

void DayNightProvider::OnServiceInitialize(const engine::Ref<IDataProvider>& dataProvider) {
    m_gameData = dataProvider->Data();
    const auto light = ServiceLocator::Get<DirectionalLightBaked>(false);
    m_sun = light ? light->sun : nullptr;
}

// A light that points upwards, y above 0, comes from below the horizon; a level one still counts
// as day.
bool DayNightProvider::IsNight() const { return !m_sun || m_sun->Sceneling()->Forward().y > 0; }

}
