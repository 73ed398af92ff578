/*
 * Connects the scene's minimap renderer to this GUI object and hands it the frame updates. Without
 * a renderer m_IsInitialized stays false, and updating and deinitializing do nothing.
 */
#include "world/map/MiniMap.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "world/map/CityMapRenderers.h"
#include "world/map/MapUI.h"

ENGINE_DESCRIBE(App::MiniMap) {}

namespace App {

engine::Ref<GameplayDirectorBase> MiniMap::GameplayDirector() const { return frontend->GameplayDirector(); }

void MiniMap::OnInitialize() {
    m_CityMinimapRender = ServiceLocator::Get<Zt::Map::Minimap::CityMinimapRenderer>();
    m_MapUI = FindComponent<Zt::Map::MapUI>();
    Initialize();
}

void MiniMap::Initialize() {
    if (!m_CityMinimapRender) return;
    InitializeMinimap();
    m_IsInitialized = true;
}

void MiniMap::InitializeMinimap() {
    m_CityMinimapRender->OnInitialize(this);
    if (m_MapUI) m_MapUI->Initialize();
}

void MiniMap::OnUpdate(float deltaTime) {
    // The renderer rests while this object is inactive.
    if (m_IsInitialized && m_CityMinimapRender && Sceneling()->IsActive()) m_CityMinimapRender->OnUpdate(deltaTime);
}

void MiniMap::OnDeinitialize() {
    // The flag pairs this call with an earlier OnInitialize of the renderer.
    if (m_IsInitialized && m_CityMinimapRender) m_CityMinimapRender->OnDeinitialize();
}

}
