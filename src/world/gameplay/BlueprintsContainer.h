#pragma once
#include "engine/assets/Assets.h"
#include "engine/scene/Component.h"

namespace App {

class GunBlueprintsDataform;

/// Keeps the templates of all weapons at hand in a scene.
class BlueprintsContainer final : public engine::Component {
    ENGINE_TYPE(BlueprintsContainer)
private:
    engine::AssetLink<GunBlueprintsDataform> gunBlueprints;
};

}
