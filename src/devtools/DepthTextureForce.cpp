#include "agents/world/Water.h"
#include "app/gameplay/GameplayDirector.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "save/SaveEntities.h"
#include "rendering/quality/QualityDrivenObjects.h"

namespace App {

/// Water needs to know how deep it is: lets the camera beside it tell, where the player's options allow it.
class DepthTextureForce final : public GameplayObject {
    ENGINE_TYPE(DepthTextureForce)
protected:
    void OnInitialize() override {
        const SettingsSaveEntity& options = gameplayDirector->Saves()->settingsSave;
        if (options.enableDepthBuffer && AllowedInQualities.Contains(GraphicsQuality(options.graphicQuality)) &&
            engine::Scenes::Find<Water>())
            FindComponent<engine::Camera>()->SetDepthTexture(true);
    }

private:
    engine::List<GraphicsQuality> AllowedInQualities{GraphicsQuality::VeryHigh};
};

}

ENGINE_DESCRIBE(App::DepthTextureForce) { ENGINE_FIELD(AllowedInQualities); }
