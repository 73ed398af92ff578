/*
 * Registers the wheel effector and its manager with the engine and finds the manager through the
 * service locator. Callers have to check Instance() before they use Equip.
 */
#include "rendering/world/weather/WheelParticleEffector.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::WheelParticleEffector) {}
ENGINE_DESCRIBE(App::WheelEffectsManager) {}

namespace App {

engine::Ref<WheelEffectsManager> WheelEffectsManager::Instance() {
    return ServiceLocator::Get<WheelEffectsManager>(false);
}

void WheelEffectsManager::Equip(const engine::Ref<WheelParticleEffector>&) const { engine::NotBuiltYet(); }

}
