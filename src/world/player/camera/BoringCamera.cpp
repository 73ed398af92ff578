/*
 * Connects the camera with the shared input and its input source with the saves; this reads
 * gameplayDirector, which CameraBase::Initialize has to set before it calls OnInitialize.
 */
#include "world/player/camera/BoringCamera.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActionsProvider.h"
#include "foundation/save/SaveEntities.h"
#include "world/player/camera/VistorInputSource.h"

ENGINE_DESCRIBE(App::BoringCamera) { ENGINE_FIELD(m_InputSource); }

namespace App {

void BoringCamera::OnInitialize() {
    m_Input = ServiceLocator::GetInput();
    if (m_InputSource) m_InputSource->Initialize(gameplayDirector->Saves());
}

}
