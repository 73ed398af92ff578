/*
 * Checks that the provider tells day from night by the direction in which the sun shines, and that
 * it is night when there is no sun. The same provider is initialised twice, first without a light
 * and then with one.
 */
#include "engine/render/Light.h"
#include "engine/scene/Fixture.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/GameScene.h"
#include "world/gameplay/DayNightProvider.h"
#include "world/rendering/voxel/DirectionalLightBaked.h"

using namespace App;

struct DayNight : SceneTest {};

TEST_F(DayNight, FollowsTheSunsElevation) {
    const auto provider = engine::Sceneling::Create("day")->AddComponent<DayNightProvider>();
    const engine::Ref<SceneBase> scene = engine::Sceneling::Create("scene")->AddComponent<DummyGameScene>();
    provider->Initialize(engine::Ref<IDataProvider>(scene));
    EXPECT_TRUE(provider->IsNight());
    ServiceLocator::Clear();
    const auto light = engine::Sceneling::Create("sun")->AddComponent<DirectionalLightBaked>();
    light->sun = light->Sceneling()->AddComponent<engine::Light>();
    provider->Initialize(engine::Ref<IDataProvider>(scene));
    // The direction is that of the light, not of the sun: y = -1 shines straight down and is day,
    // y = 0 is a sun on the horizon and still day, y = 0.1 shines upwards from below it and is
    // night.
    const struct {
        engine::Vector3 direction;
        bool isDay;
    } cases[] = {{{0, -1, 0.001f}, true}, {{1, 0, 0}, true}, {{0, 0.1f, 1}, false}};
    for (const auto& c : cases) {
        light->Sceneling()->SetForward(c.direction);
        EXPECT_EQ(provider->IsDay(), c.isDay) << c.direction.y;
    }
}
