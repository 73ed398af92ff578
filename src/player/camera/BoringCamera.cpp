/*
 * Connects the camera to the input service and prepares its input source when it is initialized.
 */
#include "player/camera/BoringCamera.h"
#include "app/gameplay/GameplayDirector.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/core/Describe.h"
#include "input/InputActionsProvider.h"
#include "player/camera/VistorInputSource.h"
#include "save/SaveEntities.h"

ENGINE_DESCRIBE(App::BoringCamera) { ENGINE_FIELD(m_InputSource); }

namespace App {

void BoringCamera::OnInitialize() {
    m_Input = ServiceLocator::GetInput();
    // The source is optional; gameplayDirector is used only when there is one.
    if (m_InputSource) m_InputSource->Initialize(gameplayDirector->Saves());
}

}
