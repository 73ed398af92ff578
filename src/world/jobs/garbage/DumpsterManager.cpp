/*
 * Restores street containers and clears spilt garbage once the player is far enough away. The
 * manager gathers the spots below it, hands them the director, and then passes the player's
 * position to them on each update. A destroyed container is swapped for a wreck in two steps: the
 * request starts a timer and asks for the effect blueprint, and the swap happens only when that
 * blueprint arrives. The way back goes through one revive method, whether the container was
 * wrecked or just thrown off. Trash objects stay outside this chain and measure their own distance
 * to the player.
 */
#include "world/jobs/garbage/DumpsterManager.h"
#include "engine/physics/Body.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/loading/KeyloadAssetsManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/jobs/garbage/GarbageSettings.h"
#include "world/projectiles/effects/GameplayEffect.h"
#include "world/props/StreetObjects.h"

ENGINE_DESCRIBE(App::DumpsterController) { ENGINE_FIELD(FreshDumpster); }
ENGINE_DESCRIBE(App::DumpsterManager) {}
ENGINE_DESCRIBE(App::TrashController) {}

namespace App {

// The pose is read before the closing revive, which writes the same pose back. The container must
// carry a ContainerParameters component, because it is used here and in UpdateState without a
// test.
void DumpsterController::Initialize(const engine::Ref<App::GameplayDirector>& director) {
    m_GameplayDirector = director;
    m_DefaultPosition = FreshDumpster->Position();
    m_DefaultRotation = FreshDumpster->Rotation();
    m_ContainerParameters = FreshDumpster->FindComponent<App::ContainerParameters>();
    m_AIPoint = FindInChildren<AIPointController>();
    m_ContainerParameters->Initialize(this);
    OnReviveDumpster(true);
}

// Works with or without a wreck. The exchange empties m_DumpsterWreck before the wreck is
// deactivated, and only an empty reference lets OnWreckEffectBlueprintReceived accept the next
// one.
void DumpsterController::OnReviveDumpster(bool useDefaultPosition) {
    FreshDumpster->SetActive(true);
    if (const auto wreck = std::exchange(m_DumpsterWreck, {})) wreck->Deactivate();
    if (useDefaultPosition) FreshDumpster->SetPose(m_DefaultPosition, m_DefaultRotation);
}

void DumpsterController::OnDestroyDumpster() {
    // The time counts from the request, so seconds spent loading the blueprint are part of the 45.
    m_DestroyTimer = GarbageSettings::TimeToDestroyWrack;
    KeyloadAssetsManager::Instance()->GetBlueprint(SettingsManager::GameSettings()->Effects.DumpsterWreckEffectAddress,
                                                   true, {this, &DumpsterController::OnWreckEffectBlueprintReceived});
}

void DumpsterController::OnWreckEffectBlueprintReceived(const engine::AssetLink<engine::Blueprint>&,
                                                        const engine::Held<engine::Blueprint>& blueprint) {
    // Two requests made before the first blueprint arrives still give one wreck: the second
    // callback finds m_DumpsterWreck set and leaves. If no effect can be had, the intact container
    // simply stays visible.
    if (m_DumpsterWreck || !StreetObjectBase::TryGetEffect(blueprint, m_GameplayDirector, m_DumpsterWreck)) return;
    FreshDumpster->SetActive(false);
    m_DumpsterWreck->Activate({}, Sceneling(), true);
    const auto wreck = m_DumpsterWreck->Sceneling();
    wreck->SetLocalScale(engine::Vector3::One);
    // The pose comes from the container and not from the stored default, so a container that had
    // been pushed away is wrecked where it lies.
    wreck->SetPose(FreshDumpster->Position(), FreshDumpster->Rotation());
    if (const auto body = wreck->FindComponent<engine::Body>())
        body->AddExplosion(GarbageSettings::ExplosionForce, Position(), GarbageSettings::ExplosionRadius);
}

void DumpsterController::UpdateState(float deltaTime, engine::Vector3 playerPosition, float distanceSqr) {
    m_ContainerParameters->UpdateState(deltaTime);
    // Clamping at exactly 0 is what makes the equality test below valid. The countdown also runs
    // while the player is near; only the restoring waits for distance.
    m_DestroyTimer = std::max(m_DestroyTimer - deltaTime, 0.0f);
    // Both sides are squared, which saves a root. With a limit of 50 m the bound is 2500: a player
    // 60 m away gives 3600 and passes, one at exactly 50 m still counts as near.
    if ((playerPosition - Position()).LengthSquared() <= distanceSqr) return;
    if (m_DumpsterWreck && m_DestroyTimer == 0) OnReviveDumpster(true);
    if (m_ContainerParameters->PhysicActivated) {
        m_ContainerParameters->DeactivatePhysic();
        OnReviveDumpster(true);
    }
}

void DumpsterManager::OnInitialize() {
    m_DistanceSqr = GarbageSettings::ClearDistance * GarbageSettings::ClearDistance;
    m_Dumpsters.Clear();
    Sceneling()->FindAllInChildren(m_Dumpsters);
    m_Landfills = ServiceLocator::GetScenelings(Tags::Dump);
    // UpdateState relies on the references that Initialize fills in, and CanUpdate holds back
    // updates until the manager is initialized.
    for (const auto& spot : m_Dumpsters) spot->Initialize(m_GameplayDirector);
}

// Without a player nothing is ticked, so wreck timers and container states stand still until there
// is one.
void DumpsterManager::Update(float deltaTime) {
    if (const auto player = m_GameplayDirector->Player())
        for (const auto& spot : m_Dumpsters) spot->UpdateState(deltaTime, player->Position(), m_DistanceSqr);
}

// The player's Health is looked up once and serves only as a source of position. If there is no
// director or player at this moment, the reference stays empty and OnFrame does nothing.
void TrashController::OnObjectCreated() {
    const auto director = ServiceLocator::Get<GameplayDirector>();
    if (director && director->Player()) playerHealth = director->Player()->FindComponent<Health>();
}

void TrashController::OnFrame(float) {
    if (playerHealth && Distance(playerHealth->Position(), Position()) > GarbageSettings::ClearDistance)
        Sceneling()->Destroy();
}

}
