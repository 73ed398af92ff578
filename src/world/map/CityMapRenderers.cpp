#include "world/map/CityMapRenderers.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/map/MapView.h"
#include "world/map/MapWorldMesh.h"
#include "world/map/MiniMap.h"
#include "world/player/camera/CameraManager.h"

ENGINE_DESCRIBE(Zt::Map::Minimap::CityMinimapRenderer) {
    ENGINE_FIELD(m_RenderEveryN);
    ENGINE_FIELD(m_Settings);
}
ENGINE_DESCRIBE(Zt::Map::Main::CityMapRenderer) {}
ENGINE_DESCRIBE(Zt::Map::Main::SteeredMapRenderer) {
    ENGINE_FIELD(settings);
    ENGINE_FIELD(m_StickSensitivity);
}

namespace Zt::Map {

using engine::Ref, engine::Time, engine::Vector3;

constexpr float ZoomEasing = 5;  ///< share of the remaining difference per second
constexpr float TextureKept = 5; ///< seconds after the map was closed
constexpr float PanSpeed = 5;    ///< metres per unit of input and sensitivity, when zoomed in

void Minimap::CityMinimapRenderer::OnInitialize(const Ref<App::MiniMap>& miniMap) {
    m_MiniMap = miniMap;
    m_CityGameplayDirector = miniMap->GameplayDirector().As<App::CityGameplayDirector>();
    if (!m_CityGameplayDirector) return;
    if (const auto world = App::ServiceLocator::Get<MapWorldMesh>()) m_Settings->worldMesh = world->Mesh();
    Initialize(m_Settings);
    m_IsInitialized = true;
}

void Minimap::CityMinimapRenderer::OnUpdate(float) {
    if (!m_IsInitialized || Time::Frame() % std::max(1, m_RenderEveryN) != 0) return;
    if (!m_CityGameplayDirector || !m_CityGameplayDirector->CameraManager()) return;
    if (const auto player = m_CityGameplayDirector->Player())
        Render(player->Sceneling()->Position(), m_CityGameplayDirector->CameraManager()->Sceneling()->Forward());
}

namespace Main {

void SteeredMapRenderer::Begin() {
    m_Zoom = m_CurrentZoom = 0.5f;
    if (const auto world = App::ServiceLocator::Get<MapWorldMesh>()) settings->worldMesh = world->Mesh();
    Initialize(settings);
}

void SteeredMapRenderer::AddZoomListeners(App::InputActions& input) {
    input.Plus.AddOnClickListener(this, &SteeredMapRenderer::ZoomIn);
    input.Minus.AddOnClickListener(this, &SteeredMapRenderer::ZoomOut);
}

void SteeredMapRenderer::RemoveZoomListeners(App::InputActions& input) {
    input.Plus.RemoveOnClickListener(this, &SteeredMapRenderer::ZoomIn);
    input.Minus.RemoveOnClickListener(this, &SteeredMapRenderer::ZoomOut);
}

bool SteeredMapRenderer::FollowScreen() {
    if (!m_MapViewController || !m_MapViewController->Sceneling()->IsActive()) {
        m_Enabled = false;
    } else if (!m_Enabled && m_GameplayDirector) {
        m_Enabled = true;
        SetPosition(m_GameplayDirector->CameraManager()->Position());
    }
    EaseZoom();
    return m_Enabled;
}

void SteeredMapRenderer::EaseZoom() {
    if (m_CurrentZoom == m_Zoom) return;
    m_CurrentZoom = std::lerp(m_CurrentZoom, m_Zoom, engine::Clamp01(Time::UnscaledDelta() * ZoomEasing));
    settings->UpdateCamera(m_CurrentZoom);
}

bool SteeredMapRenderer::Pan(App::Axes2Action& pad, App::Axes2Action& stick) {
    engine::Vector2 by;
    if (pad.Touched()) // the map follows the finger
        by = pad.GetAxes() * (-m_StickSensitivity / engine::Canvas::ScreenSize().y);
    else if (stick.Touched())
        by = stick.GetAxes() * (m_StickSensitivity * Time::UnscaledDelta());
    else
        return false;
    m_position += Vector3{by.x, 0, by.y} * ((m_Zoom + 1) * PanSpeed);
    return true;
}

Ref<App::InputActions> CityMapRenderer::InputActions() const {
    return m_MapViewController ? m_MapViewController->Input() : Ref<App::InputActions>();
}

void CityMapRenderer::OnInitialize(const Ref<App::MapViewController>& controller) {
    m_GameplayDirector = controller->GameplayDirector().As<App::CityGameplayDirector>();
    if (!m_GameplayDirector) return;
    m_MapViewController = controller;
    Begin();
    FreeTexture();
    m_IsInitialized = true;
}

void CityMapRenderer::OnShow() {
    if (!m_IsInitialized) return;
    RT_internal();
    if (const auto input = InputActions()) AddZoomListeners(*input);
    m_MapViewController->Map()->SetTexture(settings->mapRT);
    m_MapViewController->Map()->Sceneling()->SetSiblingIndex(0);
}

void CityMapRenderer::OnHide() {
    m_Enabled = false; // a hidden screen is not refreshed, and must centre the map again when shown
    if (const auto input = InputActions(); input && m_IsInitialized) RemoveZoomListeners(*input);
    if (!m_IsInitialized || !IsActiveAndEnabled()) return;
    CallLater(TextureKept, [this] {
        if (m_Enabled) return; // shown again
        FreeTexture();
        m_MapViewController->Map()->SetTexture({});
    });
}

void CityMapRenderer::OnRefresh() {
    if (!m_IsInitialized || !FollowScreen()) return;
    if (const auto image = m_MapViewController->Map()) image->SetTexture(settings->mapRT);
    if (const auto input = InputActions(); input && Pan(input->ScreenPad, input->Joystick)) {
        m_position.x = engine::Clamp(m_position.x, settings->positionClamp_min.x, settings->positionClamp_max.x);
        m_position.z = engine::Clamp(m_position.z, settings->positionClamp_min.y, settings->positionClamp_max.y);
    }
    Render();
}

}

}
