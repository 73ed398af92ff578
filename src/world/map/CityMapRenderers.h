#pragma once
#include "world/map/MapRendererBase.h"

namespace App {
class CityGameplayDirector;
class InputActions;
class Axes2Action;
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

/// A full map that the player pans and zooms while the map screen is open.
class SteeredMapRenderer : public MapRendererBase {
    ENGINE_TYPE(SteeredMapRenderer)
public:
    /// Adds to the target zoom.
    void Zoom(float value) { m_Zoom = engine::Clamp01(m_Zoom + value); }
    void ZoomIn() { Zoom(-ZoomStep); }
    void ZoomOut() { Zoom(ZoomStep); }
    float TargetZoom() const { return m_Zoom; }

protected:
    /// Initialises the renderer with the scene's world, half zoomed out.
    void Begin();
    void AddZoomListeners(App::InputActions& input);
    void RemoveZoomListeners(App::InputActions& input);
    /// Centres the map when its screen has opened, and eases the zoom. True while the screen is open.
    bool FollowScreen();
    /// Moves the centre with the pad, else with the stick. False when it rests.
    bool Pan(App::Axes2Action& pad, App::Axes2Action& stick);

    engine::Held<Minimap::MapRendererSettings> settings;
    bool m_Enabled = false; ///< the screen is open and the map is being drawn
    engine::Ref<App::CityGameplayDirector> m_GameplayDirector;
    engine::Ref<App::MapViewController> m_MapViewController;

private:
    static constexpr float ZoomStep = 0.03f;

    void EaseZoom();

    float m_StickSensitivity = 50;
    float m_Zoom = 0.5f, m_CurrentZoom = 0.5f; ///< target and eased value; 0 is closest, 1 farthest
};

/// The map of the city. The map screen's controller drives it.
class CityMapRenderer final : public SteeredMapRenderer {
    ENGINE_TYPE(CityMapRenderer)
public:
    void OnInitialize(const engine::Ref<App::MapViewController>& controller);
    void OnShow();
    void OnHide();
    void OnRefresh();
    engine::Ref<App::InputActions> InputActions() const;

private:
    void OnObjectDisabled() override { OnHide(); }

    bool m_IsInitialized = false;
};

}

}
