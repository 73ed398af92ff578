#pragma once
#include "rendering/world/map/MapRendererBase.h"

namespace App {
class CityGameplayDirector;
class InputActions;
class MapViewController;
class MiniMap;
}

namespace Zt::Map {

namespace Minimap {

/// The minimap around the hero, turned with the camera. The HUD's `MiniMap` drives it.
class CityMinimapRenderer final : public MinimapRendererBase {
    ENGINE_TYPE(CityMinimapRenderer)
public:
    void OnInitialize(const engine::Ref<App::MiniMap>& miniMap);
    void OnUpdate(float deltaTime);
    void OnDeinitialize() { m_IsInitialized = false; }

private:
    int m_RenderEveryN = 1; ///< frames; less than 1 counts as 1
    engine::Held<MinimapRendererSettings> m_Settings;
    engine::Ref<App::MiniMap> m_MiniMap;
    engine::Ref<App::CityGameplayDirector> m_CityGameplayDirector;
    bool m_IsInitialized = false;
};

}

namespace Main {

/// The full-screen map that the player pans and zooms. The map screen's controller drives it.
class CityMapRenderer final : public MapRendererBase {
    ENGINE_TYPE(CityMapRenderer)
public:
    void OnInitialize(const engine::Ref<App::MapViewController>& controller);
    void OnShow();
    void OnHide();
    void OnRefresh();
    /// Adds to the target zoom.
    void Zoom(float value) { m_Zoom = engine::Clamp01(m_Zoom + value); }
    void ZoomIn() { Zoom(-ZoomStep); }
    void ZoomOut() { Zoom(ZoomStep); }
    float TargetZoom() const { return m_Zoom; }
    engine::Ref<App::InputActions> InputActions() const;

private:
    static constexpr float ZoomStep = 0.03f;

    void OnObjectDisabled() override { OnHide(); }
    void EaseZoom();
    void Pan();

    engine::Held<Minimap::MapRendererSettings> settings;
    float m_StickSensitivity = 50;
    float m_Zoom = 0.5f, m_CurrentZoom = 0.5f; ///< target and eased value; 0 is closest, 1 farthest
    bool m_Enabled = false;                    ///< the screen is open and the map is being drawn
    bool m_IsInitialized = false;
    engine::Ref<App::CityGameplayDirector> m_GameplayDirector;
    engine::Ref<App::MapViewController> m_MapViewController;
};

}

}
