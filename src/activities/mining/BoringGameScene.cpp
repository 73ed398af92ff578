#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/scene/GameScene.h"

namespace App {

/// The root of the mine's scene, which has an interface of its own.
class BoringGameScene final : public MiniGameScene {
    ENGINE_TYPE(BoringGameScene)
private:
    engine::AssetLink<engine::Blueprint> GetGUIBlueprint() const override { return guiBlueprint; }

    engine::AssetLink<engine::Blueprint> guiBlueprint;
};

}

ENGINE_DESCRIBE(App::BoringGameScene) { ENGINE_FIELD(guiBlueprint); }
