/*
 * Runs the city scene's shared services and drops loot where armed enemies die. Initialization
 * looks up the managers, silences the music, and starts listening for deaths; the music plays only
 * when the scene runs. Each death message is filtered down to an enemy holding a weapon, and dice
 * then decide on gun, money, card, and either a health box or armour. Deinitialization drops the
 * references and the subscription. The menu's director only adds a step to the shutdown, which
 * cancels a save confirmation that may still be waiting.
 */
#include "world/gameplay/CityGameplayDirector.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/sound/MusicPlayer.h"
#include "world/ai/modules/AITransitions.h"
#include "world/characters/EnemyAgent.h"
#include "world/crime/CrimeManager.h"
#include "world/interaction/CollectableItemsManager.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/boats/WatersManager.h"
#include "world/water/WaterManager.h"
#include "world/weapons/CollectableGunLoadFactory.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponsComponent.h"

ENGINE_DESCRIBE(App::CityGameplayDirector) {}
ENGINE_DESCRIBE(App::MenuGameplayDirector) {
    ENGINE_FIELD(m_PetPreviewPosition);
    ENGINE_FIELD(m_PetShopPosition);
}

namespace App {

using engine::Vector3;

namespace {

/// Whoever dies in the air leaves what he had where the hero can pick it up.
Vector3 OnGroundBelow(Vector3 place) {
    // Water counts as ground, so loot from a death above the sea stays on the surface and doesn't
    // sink to the bottom.
    constexpr engine::LayerMask Ground{LayerMasks::Obstacles.bits | 1u << Layers::WaterSurface};
    // Starts above the place, so that a body lying level with the ground still finds it. If
    // nothing is hit below, the place itself is used.
    const auto hit = engine::Physics::CastRay(place + Vector3::Up, Vector3::Down, engine::Physics::Endless,
                                              {.layers = Ground, .hitsTriggers = false});
    return hit ? hit.point : place;
}

}

void CityGameplayDirector::OnInitialize() {
    GameplayDirector::OnInitialize();
    humanSpawner = GetManager<App::HumanSpawner>();
    crimeManager = GetManager<App::CrimeManager>();
    musicPlayer = DontDestroyOnLoadManager::GetComponent<App::MusicPlayer>();
    m_LootFactory = GetManager<CollectableGunLoadFactory>();
    m_LootManager = GetManager<CollectableItemsManager>();
    if (musicPlayer) {
        musicPlayer->OnCitySceneInitialized(Saves()->settingsSave);
        // Silent until `OnRun`, which starts the music once the scene runs.
        musicPlayer->Stop();
    }
    WaterManager::Initialize(GetManager<WatersManager>());
    ServiceLocator::SubscribeMessage(MessageID::Agent::Died, this, &CityGameplayDirector::OnAgentDied);
}

void CityGameplayDirector::OnRun(const engine::Ref<SceneBase>&) {
    if (musicPlayer) musicPlayer->Play();
}

void CityGameplayDirector::OnDeinitialize() {
    GameplayDirector::OnDeinitialize();
    humanSpawner = {};
    crimeManager = {};
    musicPlayer = {};
    WaterManager::Deinitialize();
    ServiceLocator::UnsubscribeMessage(MessageID::Agent::Died, this, &CityGameplayDirector::OnAgentDied);
}

// `data` carries the dead agent. Anyone but an `EnemyAgent`, and an enemy without a current
// weapon, leaves nothing at all, not even money.
void CityGameplayDirector::OnAgentDied(const engine::Payload&, const engine::Payload& data, const engine::Payload&) {
    const auto enemy = data.As<EnemyAgent>();
    const auto weapon =
        enemy && enemy->WeaponsComponent ? enemy->WeaponsComponent->CurrentWeapon() : engine::Ref<WeaponBase>();
    if (!weapon) return;
    if (const auto transitions = enemy->FindInChildren<AITransitions>(true); transitions && transitions->HasNoLoot())
        return;
    const auto config = GameConfig();
    const DropItemsChanceConfig& chances =
        InputModeProvider::IsMobilePlatform() ? config->Mobile_DropPercentages() : config->Default_DropPercentages();
    // Percent. Gun, money and card each get their own roll, so one enemy can drop all three.
    const auto roll = [] { return engine::Random::Range(0.0f, 100.0f); };
    const Vector3 position = OnGroundBelow(enemy->Position());

    // The side offsets here and below keep the pieces from lying on top of each other: gun 0.4 to
    // the left, money 0.4 and card 1.4 to the right, box or armour in the middle.
    if (roll() <= chances.killGunPercentage && m_LootFactory)
        m_LootFactory->CreateAsync(weapon->Settings(), position + 0.4f * Vector3::Left, 180);
    // Everything below comes from this manager; the gun above has its own factory and can drop
    // without it.
    if (!m_LootManager) return;
    if (roll() <= chances.killMoneyPercentage)
        m_LootManager->GetMoney(engine::Random::Range(config->MinKillMoney(), config->MaxKillMoney() + 1),
                                position + 0.4f * Vector3::Right);
    if (roll() <= chances.killCreditCardPercentage) m_LootManager->GetCreditCard(position + 1.4f * Vector3::Right);
    // One roll for both: armour only where the box just missed.
    const float last = roll();
    // Both limits are measured on the same roll. With 20 for the box and 50 for armour, 10 gives
    // the box, 35 armour and 70 nothing, so armour really has 30 percent. An armour limit at or
    // under the box's never gives armour.
    if (last <= chances.killHealBoxPercentage)
        m_LootManager->GetHealBox(position);
    else if (last <= chances.killArmorPercentage)
        m_LootManager->GetArmor(position);
}

void MenuGameplayDirector::OnDeinitialize() {
    // Fetched before the base class deinitializes, because the cancelling happens after it and
    // still needs the saves.
    const auto saves = Saves();
    GameplayDirector::OnDeinitialize();
    if (saves) saves->CancelWaitingForConfirmResolver();
}

}
