#include "world/vehicles/aircraft/AccelerationJoystick.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/player/camera/VistorInputSource.h"

ENGINE_DESCRIBE(App::AccelerationJoystick) { ENGINE_FIELD(maxVerticalDeviceAngle); }

namespace App {

void AccelerationJoystick::OnFirstFrame() {
    view = ServiceLocator::Get<VistorInputSource>(false);
    gameplayDirector = ServiceLocator::Get<GameplayDirector>(false);
}

void AccelerationJoystick::OnPhysicsStep(float) {
    if (!view || !gameplayDirector || !gameplayDirector->Scene() || maxVerticalDeviceAngle == 0) return;
    verticalAxis = engine::Clamp(verticalAxis - view->ViewY() / maxVerticalDeviceAngle, -1, 1);
}

}
