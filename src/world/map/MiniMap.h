#pragma once
#include "foundation/gui/GUIBehaviour.h"

namespace Zt::Map {
class MapUI;
namespace Minimap {
class CityMinimapRenderer;
}
}

namespace App {

class GameplayDirectorBase;

/// Drives the scene's minimap renderer, and has the image beside it show the result.
class MiniMap final : public GUIBehaviour {
    ENGINE_TYPE(MiniMap)
public:
    using GUIBehaviour::Initialize;
    /// Binds to the renderer again.
    void Initialize();
    engine::Ref<GameplayDirectorBase> GameplayDirector() const;

private:
    void OnInitialize() override;
    void OnUpdate(float deltaTime) override;
    void OnDeinitialize() override;
    void InitializeMinimap();

    engine::Ref<Zt::Map::Minimap::CityMinimapRenderer> m_CityMinimapRender; ///< nothing in scenes without a map
    bool m_IsInitialized = false;
    engine::Ref<Zt::Map::MapUI> m_MapUI; ///< may be missing
};

}
