/*
 * Runs the full-screen map: the view turns inputs into callbacks, and the controller fills those
 * callbacks and passes zoom, refresh, show and hide on to the map renderer. The callbacks have to
 * be set before the view registers its inputs. Showing stores the main camera's layer mask and
 * hiding puts it back, so the two calls must alternate. The ribbon below the map is stepped by
 * index, with the event system's selection as the starting point where it lies in the ribbon.
 */
#include "world/map/MapView.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/touch/ScreenPad.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SoundSettings.h"
#include "foundation/sound/CameraSounds.h"
#include "world/map/CityMapRenderers.h"

ENGINE_DESCRIBE(App::MapView) {
    ENGINE_FIELD(m_Map);
    ENGINE_FIELD(m_HorizontalLayoutGroup);
    ENGINE_FIELD(m_AutoScrollToSelectedButton);
    ENGINE_FIELD(m_SettingsButton);
}
ENGINE_DESCRIBE(App::MapViewController) {
    type.Operation("OnCloseMap", &MapViewController::OnCloseMap);
    type.Operation("ZoomIn", &MapViewController::ZoomIn);
    type.Operation("ZoomOut", &MapViewController::ZoomOut);
}

namespace App {

constexpr float MapWheelZoom = -2, MapZoomPerSecond = -2.2f;

void MapView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    // The controller sets all five callbacks together, so testing one tells whether the others are
    // there too.
    if (!m_input || !OnCloseMap) return;
    inputs.OnClick(m_SettingsButton, OnOpenSettings);
    inputs.OnClick(m_input->Yes, OnConfirm);
    inputs.OnClick(m_input->Pause, OnOpenSettings);
    inputs.OnClick(m_input->Map, OnCloseMap);
    inputs.OnClick(m_input->No, OnCloseMap);
    inputs.OnStick(m_input->DPadJoystick, Axes2UsedDirection::Right, OnNext);
    inputs.OnStick(m_input->DPadJoystick, Axes2UsedDirection::Left, OnPrev);
    inputs.OnClick(m_input->AltGUI_RB, OnNext);
    inputs.OnClick(m_input->AltGUI_LB, OnPrev);
}

void MapViewController::OnInitialize() {
    BaseController::OnInitialize();
    m_ScreenPad = FindInChildren<App::ScreenPad>(true);
    // The fallback pad lies outside this screen's hierarchy, which is how OnShow recognises it.
    if (!m_ScreenPad) m_ScreenPad = ServiceLocator::Get<App::ScreenPad>();
    m_CityMapRenderer = ServiceLocator::Get<Zt::Map::Main::CityMapRenderer>();
    m_CameraSounds = ServiceLocator::Get<CameraSounds>();
    view->OnOpenSettings = [this] { OpenSettings(); };
    view->OnCloseMap = [this] { OnCloseMap(); };
    view->OnNext = [this] { SelectNextSubCategory(); };
    view->OnPrev = [this] { SelectPrevSubCategory(); };
    view->OnConfirm = [this] { OnConfirm(); };
    if (m_CityMapRenderer) m_CityMapRenderer->OnInitialize(this);
}

void MapViewController::OnShow(bool) {
    m_SelectedIdx = 0;
    // The screen's own pad is full-screen already, and does not exist before the first showing.
    if (m_ScreenPad && !m_ScreenPad->Sceneling()->IsChildOf(Sceneling())) m_ScreenPad->SetFullscreen(true);
    if (m_CityMapRenderer) m_CityMapRenderer->OnShow();
    if (const auto camera = ServiceLocator::GetCamera()) { // the map covers the world
        // Must be read before the mask is cleared, or OnHide would restore an empty one.
        m_WorldLayers = camera->CullingMask();
        camera->SetCullingMask(0);
    }
}

void MapViewController::OnHide(bool) {
    if (m_ScreenPad) m_ScreenPad->SetFullscreen(false);
    if (m_CityMapRenderer) m_CityMapRenderer->OnHide();
    if (const auto camera = ServiceLocator::GetCamera()) camera->SetCullingMask(m_WorldLayers);
}

void MapViewController::OnRefresh(bool force) {
    if (!m_CityMapRenderer) return;
    m_CityMapRenderer->OnRefresh();
    if (!input) return;
    // The wheel reports a movement already made, so it is not scaled by time. The Zoom axis below
    // is a rate and is: held fully for a frame of 0.02 s it gives -0.044. Unscaled time keeps that
    // speed when game time is slowed or stopped.
    ZoomMap(input->ScrollWheel.GetAxis() * MapWheelZoom);
    if (!force) ZoomMap(engine::Time::UnscaledDelta() * MapZoomPerSecond * input->Zoom.GetAxis());
}

void MapViewController::ZoomMap(float value) {
    if (m_CityMapRenderer) m_CityMapRenderer->Zoom(value);
}

void MapViewController::ZoomIn() { ZoomMap(engine::Time::UnscaledDelta() * MapZoomPerSecond); }
void MapViewController::ZoomOut() { ZoomMap(engine::Time::UnscaledDelta() * -MapZoomPerSecond); }

// Sends the request and hides nothing itself.
void MapViewController::OnCloseMap() { ServiceLocator::SendMessage(MessageID::InputSignal::ResumeClicked, this); }

void MapViewController::OpenSettings() { viewsManager->ShowView(PanelType::Pause, this); }

int MapViewController::FindCurrentlySelectedId() const {
    const auto& selected = engine::EventSystem::Selected();
    // A ribbon button that became selected by other means thus moves the starting point of the
    // next step; otherwise the last index counts.
    return selected && selected->Parent() == view->HorizontalLayoutGroup() ? selected->SiblingIndex() : m_SelectedIdx;
}

void MapViewController::StepRibbon(int step) {
    const int count = view->HorizontalLayoutGroup()->ChildCount();
    if (count == 0) return;
    // Adding count keeps the dividend from going negative, as % would keep the sign: with 5
    // buttons, a step back from 0 gives (0 - 1 + 5) % 5 = 4, and a step on from 4 gives 10 % 5 =
    // 0.
    m_SelectedIdx = (FindCurrentlySelectedId() + step + count) % count;
    SelectRibbonControl();
}

void MapViewController::SelectRibbonControl() {
    const auto button = view->HorizontalLayoutGroup()->Child(m_SelectedIdx)->FindComponent<engine::Button>();
    if (!button) return;
    // Kept for OnConfirm, which clicks it without asking the event system.
    m_SelectedButton = button;
    button->Select();
    if (const auto& scroll = view->AutoScrollToSelectedButton())
        scroll->ButtonSelected(button->FindComponent<engine::RectTransform>());
    if (m_CameraSounds) m_CameraSounds->PlayOneShot(SettingsManager::SoundSettings()->ShopSettings.Slide, 1);
}

void MapViewController::OnConfirm() {
    // Nothing happens until a ribbon step has chosen a button.
    if (m_SelectedButton) m_SelectedButton->Click();
}

}
