#include "activities/casino/LuckyGameWheelControl.h"

#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::LuckyGameWheelControl) {}

namespace App {

bool LuckyGameWheelControl::IsAvailable(const engine::Ref<GameplayDirector>&) const { return engine::NotBuiltYet(); }

void LuckyGameWheelControl::TryShowAsync(const engine::Ref<GameplayDirector>&,
                                         const engine::Ref<LuckyGameShopSettingsItem>&, std::function<void()>, float) {
    engine::NotBuiltYet();
}

}
