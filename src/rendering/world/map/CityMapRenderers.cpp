/*
 * Feeds two map renderers from the running game: the minimap around the player, and the full map
 * with panning and eased zoom. Each becomes initialized only if the gameplay director is a city
 * one; until then their drawing calls return early. For the full map, OnShow connects the zoom
 * buttons and the texture, OnRefresh centres, zooms, pans and draws, and OnHide disconnects the
 * buttons again.
 */
#include "rendering/world/map/CityMapRenderers.h"
#include "agents/PlayerAgent.h"
#include "app/gameplay/CityGameplayDirector.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "gui/hud/MiniMap.h"
#include "gui/hud/map/MapView.h"
#include "input/InputActions.h"
#include "player/camera/CameraManager.h"
#include "rendering/world/map/MapWorldMesh.h"

ENGINE_DESCRIBE(Zt::Map::Minimap::CityMinimapRenderer) {
    ENGINE_FIELD(m_RenderEveryN);
    ENGINE_FIELD(m_Settings);
}
ENGINE_DESCRIBE(Zt::Map::Main::CityMapRenderer) {
    ENGINE_FIELD(settings);
    ENGINE_FIELD(m_StickSensitivity);
}

namespace Zt::Map {

using engine::Ref, engine::Time, engine::Vector3;

constexpr float ZoomEasing = 5; ///< share of the remaining difference per second
constexpr float PanSpeed = 5;   ///< metres per unit of input and sensitivity, when zoomed in

void Minimap::CityMinimapRenderer::OnInitialize(const Ref<App::MiniMap>& miniMap) {
    m_MiniMap = miniMap;
    m_CityGameplayDirector = miniMap->GameplayDirector().As<App::CityGameplayDirector>();
    if (!m_CityGameplayDirector) return;
    // The mesh has to be in the settings before Initialize receives them. If no world mesh is
    // found, the settings keep the one they had.
    if (const auto world = App::ServiceLocator::Get<MapWorldMesh>()) m_Settings->worldMesh = world->Mesh();
    Initialize(m_Settings);
    m_IsInitialized = true;
}

void Minimap::CityMinimapRenderer::OnUpdate(float) {
    // The max keeps the remainder from dividing by zero. With a value of 3, frames 3, 6, 9 and so
    // on are drawn.
    if (!m_IsInitialized || Time::Frame() % std::max(1, m_RenderEveryN) != 0) return;
    if (!m_CityGameplayDirector || !m_CityGameplayDirector->CameraManager()) return;
    if (const auto player = m_CityGameplayDirector->Player())
        Render(player->Sceneling()->Position(), m_CityGameplayDirector->CameraManager()->Sceneling()->Forward());
}

namespace Main {

// Empty until a controller was set, so callers check the result.
Ref<App::InputActions> CityMapRenderer::InputActions() const {
    return m_MapViewController ? m_MapViewController->Input() : Ref<App::InputActions>();
}

void CityMapRenderer::OnInitialize(const Ref<App::MapViewController>& controller) {
    m_GameplayDirector = controller->GameplayDirector().As<App::CityGameplayDirector>();
    if (!m_GameplayDirector) return;
    m_MapViewController = controller;
    // Both values are set together, so the map doesn't start with a zoom movement.
    m_Zoom = m_CurrentZoom = 0.5f;
    if (const auto world = App::ServiceLocator::Get<MapWorldMesh>()) {
        settings->worldMesh = world->Mesh();
        // Limits panning to the land. The clamp is two-dimensional, so its y holds the world's z.
        // Empty bounds leave the limits of the settings as they are.
        if (const engine::Bounds& land = world->LandBounds(); !land.IsEmpty()) {
            settings->positionClamp_min = {land.min.x, land.min.z};
            settings->positionClamp_max = {land.max.x, land.max.z};
        }
    }
    Initialize(settings);
    m_IsInitialized = true;
}

void CityMapRenderer::OnShow() {
    if (!m_IsInitialized) return;
    if (const auto input = InputActions()) {
        input->Plus.AddOnClickListener(this, &CityMapRenderer::ZoomIn);
        input->Minus.AddOnClickListener(this, &CityMapRenderer::ZoomOut);
    }
    m_MapViewController->Map()->SetTexture(settings->mapRT);
    m_MapViewController->Map()->Sceneling()->SetSiblingIndex(0);
}

// Also runs when the component is disabled, so it can come without a showing before it, or a
// second time.
void CityMapRenderer::OnHide() {
    m_Enabled = false; // a hidden screen is not refreshed, and the next showing has to centre the map again
    const auto input = InputActions();
    if (!m_IsInitialized || !input) return;
    input->Plus.RemoveOnClickListener(this, &CityMapRenderer::ZoomIn);
    input->Minus.RemoveOnClickListener(this, &CityMapRenderer::ZoomOut);
}

void CityMapRenderer::OnRefresh() {
    if (!m_IsInitialized || !m_MapViewController) return;
    if (!m_MapViewController->Sceneling()->IsActive()) {
        m_Enabled = false;
    } else if (!m_Enabled && m_GameplayDirector) {
        m_Enabled = true;
        // Centres once per opening. Doing it in each refresh would undo the player's panning.
        SetPosition(m_GameplayDirector->CameraManager()->Position());
    }
    // Comes before the check below, so a zoom that has begun still reaches its target while the
    // screen is closed.
    EaseZoom();
    if (!m_Enabled) return;
    if (const auto image = m_MapViewController->Map()) image->SetTexture(settings->mapRT);
    Pan();
    Render();
}

void CityMapRenderer::EaseZoom() {
    if (m_CurrentZoom == m_Zoom) return;
    // Unscaled time keeps the zoom moving while game time stands still. A frame of 0.02 seconds
    // covers a tenth of the remaining way, and the clamp stops a frame longer than 0.2 seconds
    // from overshooting.
    m_CurrentZoom = std::lerp(m_CurrentZoom, m_Zoom, engine::Clamp01(Time::UnscaledDelta() * ZoomEasing));
    settings->UpdateCamera(m_CurrentZoom);
}

void CityMapRenderer::Pan() {
    const auto input = InputActions();
    if (!input) return;
    // The pad wins over the joystick. Its axes are negated so that the land follows the finger,
    // and divided by the screen height so that resolution doesn't matter; the joystick is scaled
    // by frame time instead. Both move faster when zoomed out, up to double. A pad value of 108 on
    // a screen 1080 high, at sensitivity 50 and zoom 0.5, gives -5 * 1.5 * 5 = -37.5 metres.
    engine::Vector2 by;
    if (input->ScreenPad.Touched())
        by = input->ScreenPad.GetAxes() * (-m_StickSensitivity / std::max(1.0f, engine::Canvas::ScreenSize().y));
    else if (input->Joystick.Touched())
        by = input->Joystick.GetAxes() * (m_StickSensitivity * Time::UnscaledDelta());
    else
        return;
    by *= (m_Zoom + 1) * PanSpeed;
    // The vertical input moves the map along the world's z, which is why by.y and the clamp's y
    // belong to it.
    m_position.x = engine::Clamp(m_position.x + by.x, settings->positionClamp_min.x, settings->positionClamp_max.x);
    m_position.z = engine::Clamp(m_position.z + by.y, settings->positionClamp_min.y, settings->positionClamp_max.y);
}

}

}
