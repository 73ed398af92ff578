#pragma once
#include "world/player/camera/CameraBase.h"

namespace App {

class InputActions;
class VistorInputSource;

/// The mining game's: its map moves under it.
class BoringCamera final : public CameraBase {
    ENGINE_TYPE(BoringCamera)
private:
    void OnInitialize() override;

    engine::Ref<VistorInputSource> m_InputSource;
    engine::Ref<InputActions> m_Input;
};

}
