#include "world/population/teleports/Teleports.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Tags.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/PlatformRestrictionSettings.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SceneSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/projectiles/EffectsManager.h"

ENGINE_DESCRIBE(App::MarkedInteractiveObject) {
    ENGINE_FIELD(m_EffectBlueprint);
    ENGINE_FIELD(m_EffectDistance);
}
ENGINE_DESCRIBE(App::TeleportInteractiveObject) { ENGINE_FIELD(m_PlaceID); }
ENGINE_DESCRIBE(App::TeleportToMinigameInteractiveObject) { ENGINE_FIELD(m_SceneID); }
ENGINE_DESCRIBE(App::ReturnToCityInteractiveObject) {}
ENGINE_DESCRIBE(App::TeleportToCityInteractiveObject) {}
ENGINE_DESCRIBE(App::TeleportTrigger) { ENGINE_FIELD(TeleportPosition); }
ENGINE_DESCRIBE_ENUM(App::TeleportDirectionType) { type.values = {{"Arrival", 0}}; }
ENGINE_DESCRIBE(App::TeleportSpawnPoint) {
    ENGINE_FIELD(teleportSpawnPointType);
    ENGINE_FIELD(spawnPoint);
}

namespace App {

void MarkedInteractiveObject::OnInitialized() {
    m_IsMarking = true;
    Register();
}

void MarkedInteractiveObject::OnDeinitialized() {
    HideEffect();
    m_IsMarking = false;
}

void MarkedInteractiveObject::CheckEffect() {
    const auto player = GameplayDirector()->Player();
    if (!player) return;
    if (Distance(player->Position(), Position()) > m_EffectDistance) return HideEffect();
    if (m_Effect || !m_EffectBlueprint) return;
    m_Effect = GameplayDirector()->GetManager<EffectsManager>()->GetEffect<GameplayEffect>(m_EffectBlueprint);
    if (m_Effect) m_Effect->Activate(Position());
}

void MarkedInteractiveObject::HideEffect() {
    if (const auto effect = std::exchange(m_Effect, {})) effect->Deactivate();
}

const std::string& TeleportInteractiveObject::PlaceID() {
    const engine::Vector3 at = Position();
    if (m_PlaceID.empty())
        m_PlaceID = engine::FormatFixed("{0}_({1:0.00}, {2:0.00}, {3:0.00})", Sceneling()->Name(), at.x, at.y, at.z);
    return m_PlaceID;
}

void TeleportInteractiveObject::OnInitialized() {
    MarkedInteractiveObject::OnInitialized();
    Sceneling()->SetTag(Tags::Interaction);
    m_PortalData = {CreateOriginData(), CreateDestinationData()};
}

void TeleportInteractiveObject::OnDeinitialized() {
    MarkedInteractiveObject::OnDeinitialized();
    SetActive(false);
}

void TeleportInteractiveObject::Update(float deltaTime) {
    if ((m_CheckTimer -= deltaTime) > 0) return;
    m_CheckTimer = 1;
    CheckEffect();
}

std::shared_ptr<PlaceData> TeleportInteractiveObject::CreateOriginData() {
    return std::make_shared<PlaceData>(GameplayDirector()->Scene()->GameData()->CurrentScene(), PlaceID());
}

void TeleportInteractiveObject::OnEnter(const engine::Ref<SceneLoadManager>& sceneLoadManager) {
    sceneLoadManager->LoadScene(m_PortalData, true);
}

void TeleportToMinigameInteractiveObject::OnInitialized() {
    TeleportInteractiveObject::OnInitialized();
    if (IsAvailableScene(GameplayDirector()->GameConfig()->PlatformRestrictionSettings(), m_SceneID)) return;
    GameplayDirector()->GameplayDirectorBase::Unregister(engine::Ref<IGameplayObject>(this));
    Sceneling()->Destroy();
}

std::shared_ptr<PlaceData> ReturnToCityInteractiveObject::CreateDestinationData() const {
    for (const auto& place : GameplayDirector()->Scene()->GameData()->PlaceDataHistory()) {
        const auto scene = SettingsManager::SceneSettings()->Find(place->SceneID());
        if (scene && scene->SceneType() == SceneType::Game) return place;
    }
    const std::string city = GameplayDirector()->GameConfig()->CitySceneID();
    const auto place = GameplayDirector()->FindTeleportPlaceDataByScene(city, false);
    return place ? place : std::make_shared<PlaceData>(city, "");
}

void TeleportToCityInteractiveObject::Teleport(const std::string& sceneID) {
    GameplayDirector()->GetGameService<SceneLoadManager>()->LoadScene(sceneID);
}

void TeleportTrigger::OnTriggerEnter(const engine::Ref<engine::Collider>& other) {
    if (TeleportPosition && WhoIs::Compare(other, WhoIs::Masks().AllHumans()))
        other->Sceneling()->Root()->SetPosition(TeleportPosition->Position());
}

}
