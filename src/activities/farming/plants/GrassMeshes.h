#pragma once
#include "engine/assets/Assets.h"
#include "engine/math/Vector.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Component.h"

namespace App {

class CopyTextures;

/// Maps the grass meshes below it onto their part of a plot's cut mask.
class GrassCluster final : public engine::Component {
    ENGINE_TYPE(GrassCluster)
private:
    void OnObjectEnabled() override;

    engine::Vector2 UV_Offset, UV_Scale{1, 1};
};

/// Loads a plot's grass as meshes, on request. The shipped plots draw theirs with `FieldDetailsController`.
class GrassRenderers final : public engine::Component {
    ENGINE_TYPE(GrassRenderers)
public:
    /// The callback gets the copiers of the new instance; none when it could not be loaded.
    engine::Runlet Initialize(std::function<void(const engine::List<engine::Ref<CopyTextures>>&)> callback);

private:
    engine::AssetLink<engine::Blueprint> GrassReference;
};

}
