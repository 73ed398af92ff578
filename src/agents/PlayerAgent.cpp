/*
 * Builds the hero on top of the human agent: it creates and owns his progression managers, offers
 * them as agent components, and looks up his other parts. GetAgentComponents() has to run before
 * OnInitialize(), which passes the attribute managers on to GameDataCache. Spawning, dying and
 * levelling up are tied to ServiceLocator messages. OnDeinitialize() undoes both the subscription
 * and the entries in the cache.
 */
#include "agents/PlayerAgent.h"
#include "abilities/AbilityManager.h"
#include "abilities/exoskeletons/ExoskeletonController.h"
#include "abilities/exoskeletons/PlayerExoskeletonsComponent.h"
#include "activities/side/dogs/Dog.h"
#include "activities/side/dogs/DogManager.h"
#include "activities/money/lockpicking/PlayerLockpicker.h"
#include "agents/Armor.h"
#include "agents/EnergyScript.h"
#include "agents/world/InteractiveObjectSensor.h"
#include "ai/IHideout.h"
#include "app/gameplay/GameplayDirector.h"
#include "app/messaging/ServiceLocator.h"
#include "clothes/PlayerColorManager.h"
#include "combat/StickyRocketController.h"
#include "combat/guns/AimingController.h"
#include "combat/guns/GrenadeThrowController.h"
#include "combat/guns/WeaponInventory.h"
#include "combat/melee/MeleeWeaponController.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/scene/Blueprint.h"
#include "player/CharacterControl.h"
#include "player/CharacterRotator.h"
#include "player/ClimbController.h"
#include "player/FlyController.h"
#include "player/GlideController.h"
#include "player/ItemsCollector.h"
#include "player/PlayerController.h"
#include "player/PlayerNavigator.h"
#include "player/RopeController.h"
#include "player/progression/AttributesManager.h"
#include "player/progression/BoosterAttributesManager.h"
#include "player/progression/BoostersManager.h"
#include "player/progression/ExperienceManager.h"
#include "player/progression/SkillsManager.h"
#include "projectiles/EffectsManager.h"
#include "save/SaveEntities.h"
#include "settings/GameConfigProvider.h"
#include "settings/SettingsManager.h"
#include "settings/catalogues/AgentSettings.h"
#include "settings/catalogues/GameSettings.h"
#include "vehicles/VehicleSensor.h"
#include "weapons/PlayerWeaponsComponent.h"

ENGINE_DESCRIBE(App::PlayerAgent) {}

namespace App {

using engine::Ref;

// Defined here, where the managers' types are complete, because std::unique_ptr needs the complete
// type to delete what it owns.
PlayerAgent::~PlayerAgent() = default;

// These getters lend out managers that the agent owns; they are empty until GetAgentComponents()
// has created them.
Ref<AttributesManager> PlayerAgent::Attributes() const { return m_Attributes.get(); }
Ref<BoosterAttributesManager> PlayerAgent::BoosterAttributes() const { return m_BoosterAttributes.get(); }
Ref<SkillsManager> PlayerAgent::SkillsManager() const { return m_SkillsManager.get(); }
Ref<BoostersManager> PlayerAgent::BoosterManager() const { return m_BoosterManager.get(); }
Ref<ExperienceManager> PlayerAgent::ExperienceManager() const { return m_ExperienceManager.get(); }
Ref<InteractiveObjectSensor> PlayerAgent::InteractiveObjectSensor() const { return m_InteractiveObjectSensor.get(); }
Ref<HeroSettingsItem> PlayerAgent::Settings() const { return HumanAgent::Settings().As<HeroSettingsItem>(); }
// The cast is there because this method is const and IsValid() is given a non-const agent. Without
// a hideout the answer is false.
bool PlayerAgent::IsInHideout() const { return m_Hideout && m_Hideout->IsValid(const_cast<PlayerAgent*>(this)); }
bool PlayerAgent::IsGrounded() const { return m_CharacterControl && m_CharacterControl->Grounded(); }

void PlayerAgent::GetAgentComponents(engine::List<Ref<IAgentComponent>>& components) {
    HumanAgent::GetAgentComponents(components);
    // Has to be set before the managers are made, as BoostersManager is constructed from it. The
    // save is only pointed to, not owned.
    m_Saves = &GameplayDirector()->Saves()->playerSave;
    // Each call makes new managers and destroys those of an earlier call, so plain pointers to the
    // old ones must not be kept across it.
    m_Attributes = std::make_unique<AttributesManager>();
    m_BoosterAttributes = std::make_unique<BoosterAttributesManager>();
    m_SkillsManager = std::make_unique<App::SkillsManager>();
    m_BoosterManager = std::make_unique<BoostersManager>(*m_Saves);
    m_ExperienceManager = std::make_unique<App::ExperienceManager>();
    m_InteractiveObjectSensor = std::make_unique<App::InteractiveObjectSensor>();
// Adds each entry of APP_HERO_MANAGERS to the components the base has collected. A manager created
// above but not named in that list would not be added here.
#define APP_PART(Type, name) components.Add(name.get());
    APP_HERO_MANAGERS(APP_PART)
#undef APP_PART
}

void PlayerAgent::OnInitialize() {
    HumanAgent::OnInitialize();
#define APP_PART(Type, Name) m_##Name = GetAgentComponent<App::Type>();
    APP_HERO_PARTS(APP_PART)
#undef APP_PART
    m_NavMeshObstacle = FindComponent<engine::NavObstacle>();
    // Without an animator there is no hip bone to ask for, and m_PelvisTransform is left as it
    // was.
    if (Animator()) m_PelvisTransform = Animator()->Bone(engine::HumanBone::Hips);
    ServiceLocator::SubscribeMessage(MessageID::Player::LevelUp, this, &PlayerAgent::OnPlayerLevelUp);
    GameDataCache& cache = GameDataCache::Instance();
    // The cache receives plain pointers to managers owned here, which is why OnDeinitialize()
    // clears them again.
    cache.InitializePlayerAttributesManager(m_Attributes.get());
    cache.InitializePlayerBoosterAttributesManager(m_BoosterAttributes.get());
}

void PlayerAgent::OnInitialized() {
    HumanAgent::OnInitialized();
    // Looked up in this later step, so code that runs during OnInitialize() cannot count on
    // m_AbilityManager yet.
    m_AbilityManager = GetAgentComponent<App::AbilityManager>();
}

void PlayerAgent::OnSpawn() {
    HumanAgent::OnSpawn();
    // Sent after the base has finished its own spawning, so listeners meet an agent for whom that
    // is done.
    ServiceLocator::SendMessage(MessageID::Player::Spawned, this);
}

void PlayerAgent::OnDie(const Ref<engine::Sceneling>& killer, DamageTypes kind) {
    HumanAgent::OnDie(killer, kind);
    // As with spawning, the base deals with the death before others hear of it.
    ServiceLocator::SendMessage(MessageID::Player::Died, this);
}

void PlayerAgent::OnDeinitialize() {
    HumanAgent::OnDeinitialize();
    // Has to name the same message, object and method as the subscription in OnInitialize().
    ServiceLocator::UnsubscribeMessage(MessageID::Player::LevelUp, this, &PlayerAgent::OnPlayerLevelUp);
    GameDataCache::Instance().ClearPlayerManagers();
}

void PlayerAgent::GetCompanions(engine::List<Ref<ICompanion>>& companions) {
    // Companions are added to what the list already holds. Without a dog manager it stays
    // untouched, and empty entries among the dogs are skipped.
    if (!m_DogManager) return;
    for (const auto& dog : m_DogManager->dogs)
        if (dog) companions.Add(dog);
}

void PlayerAgent::OnPlayerLevelUp(const engine::Payload&, const engine::Payload&) {
    SettingsManager::GameSettings()->Effects.LevelUpEffectAddress.LoadAsync().Then(
        this, [this](const engine::Held<engine::Blueprint>& blueprint) {
            // Runs once the blueprint has loaded, so the effect appears where the hero is by then,
            // not where he reached the level. If the manager, the blueprint or the effect is
            // missing, nothing is shown.
            const auto effects = GameplayDirector()->EffectsManager();
            if (const auto effect = effects && blueprint ? effects->GetEffect(blueprint) : nullptr)
                effect->Activate(Position(), Sceneling());
        });
}

}
