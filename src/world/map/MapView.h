#pragma once
#include "foundation/gui/PanelType.h"
#include "world/gui/BaseController.h"
#include "world/map/IZoomableMap.h"

namespace engine {
class Button;
class RawImage;
}

namespace Zt::Map::Main {
class CityMapRenderer;
}

namespace App {

class AutoScrollToSelectedButton;
class CameraSounds;
class ScreenPad;

/// The full-screen map, with a ribbon of buttons below it.
class MapView : public BaseView {
    ENGINE_TYPE(MapView)
public:
    PanelType GetViewType() const override { return PanelType::Map; }
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; } ///< else a key would press the ribbon's button twice

    const engine::Ref<engine::RawImage>& Map() const { return m_Map; }
    const engine::Ref<InputActions>& Input() const { return m_input; }
    const engine::Ref<engine::Sceneling>& HorizontalLayoutGroup() const { return m_HorizontalLayoutGroup; }
    const engine::Ref<App::AutoScrollToSelectedButton>& AutoScrollToSelectedButton() const {
        return m_AutoScrollToSelectedButton;
    }

    std::function<void()> OnCloseMap, OnNext, OnPrev, OnOpenSettings, OnConfirm;

protected:
    void OnRegisterInputs() override;

private:
    engine::Ref<engine::RawImage> m_Map;
    engine::Ref<engine::Sceneling> m_HorizontalLayoutGroup; ///< the ribbon; its children are the buttons
    engine::Ref<App::AutoScrollToSelectedButton> m_AutoScrollToSelectedButton; ///< missing when the ribbon always fits
    engine::Ref<engine::Button> m_SettingsButton;
};

class MapViewController final : public BaseController<MapView>, public IZoomableMap {
    ENGINE_TYPE(MapViewController)
public:
    /// Positive values zoom out; the whole range is 1.
    void ZoomMap(float value) override;
    /// One frame's worth, for buttons that are held.
    void ZoomIn();
    void ZoomOut();
    void OnCloseMap();
    void OpenSettings();
    void SelectNextSubCategory() { StepRibbon(1); }
    void SelectPrevSubCategory() { StepRibbon(-1); }
    void OnConfirm();

    engine::Ref<InputActions> Input() const { return view->Input(); }
    engine::Ref<engine::RawImage> Map() const { return view->Map(); }
    const engine::Ref<App::GameplayDirector>& GameplayDirector() const { return gameplayDirector; }
    engine::Ref<App::ScreenPad> ScreenPad() const override { return m_ScreenPad; }

private:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnHide(bool suspend) override;
    void OnRefresh(bool force) override;
    void StepRibbon(int step);
    int FindCurrentlySelectedId() const;
    void SelectRibbonControl();

    engine::Ref<App::ScreenPad> m_ScreenPad;                       ///< the screen's own, else the HUD's
    engine::Ref<Zt::Map::Main::CityMapRenderer> m_CityMapRenderer; ///< nothing in scenes without a map
    uint32_t m_WorldLayers = 0;                                    ///< of the main camera, which rests meanwhile
    int m_SelectedIdx = 0;
    engine::Ref<engine::Button> m_SelectedButton;
    engine::Ref<CameraSounds> m_CameraSounds;
};

}
