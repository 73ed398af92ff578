#include "world/ai/machines/bosses/BossSpawning.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "world/ai/BossManager.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/camera/CameraAnimations.h"
#include "world/player/camera/VistorCamera.h"
#include "world/player/progression/ExperienceManager.h"

ENGINE_DESCRIBE(App::BossSpawnPoint) {
    ENGINE_FIELD(BossPreviewAnimation);
    type.Operation("EndSpawning", &App::BossSpawnPoint::EndSpawning);
    type.Operation("internalSpawn", &App::BossSpawnPoint::internalSpawn);
}
ENGINE_DESCRIBE(App::SpawnBossTriggerZone) {
    ENGINE_FIELD(BossID);
    ENGINE_FIELD(MoneyReward);
    ENGINE_FIELD(ExperienceReward);
    ENGINE_FIELD(m_DespawnDelay);
}

namespace App {

using engine::Payload;

namespace {

/// Sinks into the ground while a boss is there or expected, out of the way of shots and of the camera.
class SinkingAltar final : public engine::Component {
    ENGINE_TYPE(SinkingAltar)
private:
    void OnFirstFrame() override { m_Top = Sceneling()->LocalPosition(); }
    void OnFrame(float deltaTime) override {
        constexpr float Depth = 3.2f, Speed = 1.6f; // metres, and metres a second
        if (!m_Manager) m_Manager = ServiceLocator::Get<BossManager>(false);
        const engine::Vector3 goal =
                                  m_Manager && m_Manager->IsArenaTaken() ? m_Top - engine::Vector3::Up * Depth : m_Top,
                              now = Sceneling()->LocalPosition();
        if (now != goal) Sceneling()->SetLocalPosition(MoveTowards(now, goal, Speed * deltaTime));
    }

    engine::Vector3 m_Top; ///< where it stands otherwise
    engine::Ref<BossManager> m_Manager;
};

}

void BossSpawnPoint::OnObjectCreated() { Sceneling()->FindAllInChildren(particleSystems); }

/// Nobody comes by himself, and the altars stand at the edge.
void BossSpawnPoint::OnFrame(float) {
    constexpr int AltarsTextID = 73027;
    constexpr float Near = 24, Overhead = 8; // metres
    const auto manager = ServiceLocator::Get<BossManager>(false);
    const auto director = manager ? manager->GameplayDirector() : nullptr;
    const auto hero = director ? director->Player() : nullptr;
    if (!hero) return;
    const engine::Vector3 way = hero->Position() - Position();
    if (!IsInArena(hero->Position())) m_IsExplained = false;
    if (m_IsExplained || way.Flat().Length() > Near || std::abs(way.y) > Overhead) return;
    m_IsExplained = true;
    if (!manager->IsArenaTaken())
        ServiceLocator::SendMessage(MessageID::GUI::ShowText, this,
                                    LocalizationManager::GetLocalizedText(AltarsTextID));
}

void BossSpawnPoint::SpawnBossNow() {
    for (const auto& particles : particleSystems) particles->Play(false);
    if (BossPreviewAnimation) BossPreviewAnimation->Play();
}

void BossSpawnPoint::EndSpawning() {
    for (const auto& particles : particleSystems) particles->Stop(false);
    FaceBoss();
}

/// Whoever has used an altar stands with his back to the boss.
void BossSpawnPoint::FaceBoss() const {
    const auto manager = ServiceLocator::Get<BossManager>(false);
    const auto camera = ServiceLocator::Get<VistorCamera>(false);
    const auto hero = manager && manager->boss ? manager->boss->Player() : nullptr;
    if (!camera || !hero || hero->GetVehicle() || AgentExtensions::IsRagdolled(hero)) return;
    const engine::Vector3 way = (manager->boss->Position() - hero->Position()).Flat();
    if (way == engine::Vector3::Zero || !manager->IsFightOn()) return;
    hero->Sceneling()->SetRotation(engine::Quaternion::Look(way));
    camera->MoveBehindPlayer();
}

void BossSpawnPoint::internalSpawn() {
    if (const auto manager = ServiceLocator::Get<BossManager>()) manager->DoSpawn();
}

bool BossSpawnPoint::IsInArena(engine::Vector3 position) const {
    constexpr float Radius = 64; // metres; a few steps beyond the first warning
    return (position - Position()).Flat().Length() <= Radius;
}

void SpawnBossTriggerZone::OnInitialized() {
    ActionInteractiveZoneBase::OnInitialized();
    m_Manager = GameplayDirector()->GetManager<BossManager>();
    if (m_Manager) m_Manager->FightAbandoned.AddUnique(this, &SpawnBossTriggerZone::OnFightAbandoned);
    ServiceLocator::SubscribeMessage(MessageID::Boss::Spawned, this, &SpawnBossTriggerZone::OnBossSpawned);
    ServiceLocator::SubscribeMessage(MessageID::Boss::Died, this, &SpawnBossTriggerZone::OnBossDied);
}

void SpawnBossTriggerZone::Update(float deltaTime) {
    ActionInteractiveZoneBase::Update(deltaTime);
    const bool isFree = !m_Manager || !m_Manager->IsArenaTaken();
    if (std::exchange(m_IsOffered, isFree) == isFree) return;
    if (isFree)
        Register();
    else
        Unregister();
}

void SpawnBossTriggerZone::OnExecuteAction() {
    if (!m_Manager || m_Manager->IsArenaTaken() || !m_Manager->SpawnBoss(BossID)) return;
    m_IsAwaitingBoss = true;
    Unregister();
    SetActive(false);
}

void SpawnBossTriggerZone::OnBossSpawned(const Payload&, const Payload& boss) {
    if (std::exchange(m_IsAwaitingBoss, false)) m_Boss = boss.As<Boss>();
}

void SpawnBossTriggerZone::OnBossDied(const Payload&, const Payload& boss) {
    if (!m_Boss || m_Boss.As<Boss>() != boss.As<Boss>()) return;
    m_Boss = {};
    if (const auto player = GameplayDirector()->Player()) {
        player->ExperienceManager()->AddCustomExperience(ExperienceReward);
        CurrencyManager::Add(*player->Saves(), MoneyReward, CurrencyType::GameMoney);
    }
    m_Manager->DespawnBossAfter(m_DespawnDelay);
}

void SpawnBossTriggerZone::OnFightAbandoned() {
    const bool isFightHere = m_Boss && m_Boss.As<Boss>() == m_Manager->Boss();
    if (!std::exchange(m_IsAwaitingBoss, false) && !isFightHere) return;
    m_Boss = {};
    m_Manager->DespawnBosss();
    SetActive(true);
    Register();
}

}

ENGINE_DESCRIBE(App::SinkingAltar) {}
