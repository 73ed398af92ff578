#pragma once
#include "foundation/app/loading/ISceneLoaderListener.h"

namespace App {

/// Blanks its camera while another scene loads.
class CameraSceneListener final : public engine::Component, public ISceneLoaderListener {
    ENGINE_TYPE(CameraSceneListener)
public:
    void SceneLoading(const SceneData&) override {}
    void SceneLoaded(const LoadedSceneData&) override {}
    void SceneUnloading(const SceneData&) override {}
    void SceneUnloaded(const SceneData&) override {}

    void Deactive(bool isAdditiveScene);
    /// Gives the camera its layers back, but only beside an additive scene.
    void Active(bool isAdditiveScene);

private:
    uint32_t m_CullingMask = 0;
    bool m_IsDeactivated = false;
};

}
