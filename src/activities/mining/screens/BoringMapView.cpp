/*
 * Drives the zoom and the entry ribbon of the mine's full map. The controller takes its camera
 * from the picture in its children, hands it to the shared BoringMoveMap and enables that object
 * only while the map is shown. Scroll wheel, zoom axis and other callers of ZoomMap all end in the
 * same clamped camera size.
 */
#include "activities/mining/BoringMiniMap.h"
#include "activities/mining/screens/MineMapControls.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/touch/ScreenPad.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SoundSettings.h"
#include "foundation/sound/CameraSounds.h"
#include "world/map/IZoomableMap.h"
#include "world/map/MapView.h"

namespace App {

class BoringMapView final : public MapView {
    ENGINE_TYPE(BoringMapView)
};

/// Zooms the mine's map and steps through its ribbon; `BoringMoveMap` pans it.
class BoringMapViewController final : public BaseController<BoringMapView>, public IZoomableMap {
    ENGINE_TYPE(BoringMapViewController)
public:
    void OnCloseMap() { ServiceLocator::SendMessage(MessageID::InputSignal::ResumeClicked, this); }

private:
    static constexpr float ZoomSpeed = 2.2f, MouseScrollSpeed = 2, MinOrthographicSize = 140;

    void OnInitialize() override {
        BaseController::OnInitialize();
        m_MapCamera = FindInChildren<CameraPicture>(true)->Camera();
        m_MoveMap = ServiceLocator::Get<BoringMoveMap>();
        m_MoveMap->MapCamera = m_MapCamera;
        // Lets the player zoom out slightly past the map: a height of 1000 gives a limit of 1050.
        // The height is read once, here.
        m_MaxOrthographicSize = m_MoveMap->GetHeight() * 1.05f;
        view->OnOpenSettings = [this] { viewsManager->ShowView(PanelType::Pause, this); };
        view->OnCloseMap = [this] { OnCloseMap(); };
        view->OnNext = [this] { StepRibbon(1); };
        view->OnPrev = [this] { StepRibbon(-1); };
        view->OnConfirm = [] {}; // the event system presses the selected entry
    }
    void OnShow(bool) override {
        m_SelectedIdx = 0;
        m_MoveMap->SetEnabled(true);
    }
    void OnHide(bool) override {
        m_MoveMap->SetEnabled(false);
        // The flag is static and is raised while a map button is held, so hiding the map in
        // mid-press must not leave it set.
        BoringMoveMap::zoomOn = false;
    }
    void OnRefresh(bool force) override {
        ZoomMap(input->ScrollWheel.GetAxis() * -MouseScrollSpeed);
        // Unscaled time keeps the zoom working while the game is stopped. At full axis and a 0.02
        // second frame the factor is -0.044, so a size of 400 shrinks to 382.4.
        if (!force) ZoomMap(engine::Time::UnscaledDelta() * -ZoomSpeed * input->Zoom.GetAxis());
    }
    engine::Ref<App::ScreenPad> ScreenPad() const override { return FindInChildren<App::ScreenPad>(true); }
    void ZoomMap(float factor) override {
        const float size = m_MapCamera->OrthographicSize() * (1 + factor);
        m_MapCamera->SetOrthographicSize(std::max(MinOrthographicSize, std::min(size, m_MaxOrthographicSize)));
    }
    void StepRibbon(int step) {
        const auto& ribbon = view->HorizontalLayoutGroup();
        const int count = ribbon->ChildCount();
        if (count == 0) return;
        // Adding count keeps the remainder from going negative: from entry 0 of 5, a step of -1
        // gives (0 - 1 + 5) % 5 = 4.
        m_SelectedIdx = (m_SelectedIdx + step + count) % count;
        ribbon->Child(m_SelectedIdx)->FindComponent<engine::Selectable>()->Select();
        ServiceLocator::Get<CameraSounds>()->PlayOneShot(SettingsManager::SoundSettings()->ShopSettings.Slide, 1);
    }

    engine::Ref<engine::Camera> m_MapCamera;
    engine::Ref<BoringMoveMap> m_MoveMap;
    float m_MaxOrthographicSize = 0;
    int m_SelectedIdx = 0;
};

}

ENGINE_DESCRIBE(App::BoringMapView) {}
ENGINE_DESCRIBE(App::BoringMapViewController) { type.Operation("OnCloseMap", &BoringMapViewController::OnCloseMap); }
