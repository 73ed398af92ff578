/*
 * Runs the life cycle of a camera mode, keeping its active flag and the component's enabled state
 * together.
 */
#include "world/player/camera/CameraBase.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"

ENGINE_DESCRIBE(App::CameraBase) {}

namespace App {

void CameraBase::Initialize(const engine::Ref<GameplayDirector>& director) {
    gameplayDirector = director;
    isActive = false;
    OnInitialize();
    isInitialized = true;
}

// OnActivate still sees the old isActive, and so can tell a repeat.
void CameraBase::Activate() {
    OnActivate();
    isActive = true;
    SetEnabled(true);
}

void CameraBase::Deactivate() {
    OnDeactivate();
    isActive = false;
    SetEnabled(false);
}

}
