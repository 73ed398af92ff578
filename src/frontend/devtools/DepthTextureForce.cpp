#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/SaveEntities.h"
#include "world/rendering/quality/QualityDrivenObjects.h"
#include "world/water/Water.h"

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
