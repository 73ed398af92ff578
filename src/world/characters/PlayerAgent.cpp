/*
 * Puts the hero together from his parts and tells the rest of the game when he spawns and dies.
 * GetAgentComponents makes the managers he owns and adds them to those the base class lists; it
 * must have run before OnInitialize, which looks up the other parts and hands two of the managers
 * to the data cache. Spawning and dying run the base class first, then send a message that carries
 * him. A level-up message loads an effect and starts a runlet that waits for the menus to close.
 * OnDeinitialize takes back the subscription and the cache entries.
 */
#include "world/characters/PlayerAgent.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ActiveScreen.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/GameConfigProvider.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "world/abilities/AbilityManager.h"
#include "world/abilities/exoskeletons/ExoskeletonController.h"
#include "world/abilities/exoskeletons/PlayerExoskeletonsComponent.h"
#include "world/ai/IHideout.h"
#include "world/characters/EnergyScript.h"
#include "world/characters/damage/Armor.h"
#include "world/clothes/PlayerColorManager.h"
#include "world/combat/StickyRocketController.h"
#include "world/combat/guns/AimingController.h"
#include "world/combat/guns/GrenadeThrowController.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/dogs/Dog.h"
#include "world/dogs/DogManager.h"
#include "world/interaction/InteractiveObjectSensor.h"
#include "world/player/CharacterControl.h"
#include "world/player/CharacterRotator.h"
#include "world/player/ClimbController.h"
#include "world/player/FlyController.h"
#include "world/player/GlideController.h"
#include "world/player/ItemsCollector.h"
#include "world/player/PlayerController.h"
#include "world/player/PlayerNavigator.h"
#include "world/player/RopeController.h"
#include "world/player/progression/AttributesManager.h"
#include "world/player/progression/BoosterAttributesManager.h"
#include "world/player/progression/BoostersManager.h"
#include "world/player/progression/ExperienceManager.h"
#include "world/player/progression/SkillsManager.h"
#include "world/projectiles/EffectsManager.h"
#include "world/vehicles/VehicleSensor.h"
#include "world/weapons/PlayerWeaponsComponent.h"

ENGINE_DESCRIBE(App::PlayerAgent) {}

namespace App {

using engine::Ref;

PlayerAgent::~PlayerAgent() = default;

// The unique_ptr members stay the owners; these accessors give out references that are empty until
// GetAgentComponents has made the managers.
Ref<AttributesManager> PlayerAgent::Attributes() const { return m_Attributes.get(); }
Ref<BoosterAttributesManager> PlayerAgent::BoosterAttributes() const { return m_BoosterAttributes.get(); }
Ref<SkillsManager> PlayerAgent::SkillsManager() const { return m_SkillsManager.get(); }
Ref<BoostersManager> PlayerAgent::BoosterManager() const { return m_BoosterManager.get(); }
Ref<ExperienceManager> PlayerAgent::ExperienceManager() const { return m_ExperienceManager.get(); }
Ref<InteractiveObjectSensor> PlayerAgent::InteractiveObjectSensor() const { return m_InteractiveObjectSensor.get(); }
Ref<HeroSettingsItem> PlayerAgent::Settings() const { return HumanAgent::Settings().As<HeroSettingsItem>(); }
// A stored hideout is not enough: it is asked each time whether it still holds for him. The
// const_cast is there because IsValid wants a hero that is not const.
bool PlayerAgent::IsInHideout() const { return m_Hideout && m_Hideout->IsValid(const_cast<PlayerAgent*>(this)); }
bool PlayerAgent::IsGrounded() const { return m_CharacterControl && m_CharacterControl->Grounded(); }

// The base class adds its components first, so the hero's managers come after them in the list.
// The list gets plain pointers, while the hero keeps the objects alive.
void PlayerAgent::GetAgentComponents(engine::List<Ref<IAgentComponent>>& components) {
    HumanAgent::GetAgentComponents(components);
    // Must come before the managers are made, because BoostersManager takes a reference to this
    // save.
    m_Saves = &GameplayDirector()->Saves()->playerSave;
    m_Attributes = std::make_unique<AttributesManager>();
    m_BoosterAttributes = std::make_unique<BoosterAttributesManager>();
    m_SkillsManager = std::make_unique<App::SkillsManager>();
    m_BoosterManager = std::make_unique<BoostersManager>(*m_Saves);
    m_ExperienceManager = std::make_unique<App::ExperienceManager>();
    m_InteractiveObjectSensor = std::make_unique<App::InteractiveObjectSensor>();
// The list adds the managers but does not make them: a new row also needs its make_unique line
// above, or a null pointer is added here.
#define APP_PART(Type, name) components.Add(name.get());
    APP_HERO_MANAGERS(APP_PART)
#undef APP_PART
}

void PlayerAgent::OnInitialize() {
    HumanAgent::OnInitialize();
// Each row becomes one lookup by type; the row EnergyScript, EnergyManager sets m_EnergyManager
// from GetAgentComponent<App::EnergyScript>().
#define APP_PART(Type, Name) m_##Name = GetAgentComponent<App::Type>();
    APP_HERO_PARTS(APP_PART)
#undef APP_PART
    m_NavMeshObstacle = FindComponent<engine::NavObstacle>();
    // Without an animator the pelvis stays empty, so whoever uses PelvisTransform has to allow for
    // that.
    if (Animator()) m_PelvisTransform = Animator()->Bone(engine::HumanBone::Hips);
    ServiceLocator::SubscribeMessage(MessageID::Player::LevelUp, this, &PlayerAgent::OnPlayerLevelUp);
    GameDataCache& cache = GameDataCache::Instance();
    // The cache gets plain pointers to objects that the hero owns, which is why OnDeinitialize has
    // to clear them before he goes.
    cache.InitializePlayerAttributesManager(m_Attributes.get());
    cache.InitializePlayerBoosterAttributesManager(m_BoosterAttributes.get());
}

void PlayerAgent::OnInitialized() {
    HumanAgent::OnInitialized();
    m_AbilityManager = GetAgentComponent<App::AbilityManager>();
}

void PlayerAgent::OnSpawn() {
    HumanAgent::OnSpawn();
    ServiceLocator::SendMessage(MessageID::Player::Spawned, this);
}

void PlayerAgent::OnDie(const Ref<engine::Sceneling>& killer, DamageTypes kind) {
    HumanAgent::OnDie(killer, kind);
    ServiceLocator::SendMessage(MessageID::Player::Died, this);
}

void PlayerAgent::OnDeinitialize() {
    HumanAgent::OnDeinitialize();
    // Needs the same message, object and method as the subscription in OnInitialize, to match it.
    ServiceLocator::UnsubscribeMessage(MessageID::Player::LevelUp, this, &PlayerAgent::OnPlayerLevelUp);
    GameDataCache::Instance().ClearPlayerManagers();
}

void PlayerAgent::GetCompanions(engine::List<Ref<ICompanion>>& companions) {
    if (!m_DogManager) return;
    // The list of dogs may have empty places, which are left out; companions already in the
    // caller's list stay there.
    for (const auto& dog : m_DogManager->dogs)
        if (dog) companions.Add(dog);
}

/// A level often comes with the end of a quest, whose result would hide it.
static engine::Runlet ShowNewLevel(PlayerAgent& hero, engine::Held<engine::Blueprint> blueprint) {
    // Waits at least once, even with no menu open, so that one which opens just after the level-up
    // is still noticed. If a menu closes after 0.25 seconds, the check at about 0.3 seconds lets
    // the effect through.
    do co_await engine::Seconds(0.1f);
    while (IsMenuShown());
    // Fetched after the wait, as is the hero's position below, so the effect appears where he
    // stands then and not where he gained the level.
    const auto effects = hero.GameplayDirector()->EffectsManager();
    if (const auto effect = effects && blueprint ? effects->GetEffect(blueprint) : nullptr)
        effect->Activate(hero.Position(), hero.Sceneling());
}

void PlayerAgent::OnPlayerLevelUp(const engine::Payload&, const engine::Payload&) {
    // The blueprint comes later, through the callback; the runlet receives it as a Held of its
    // own, which it needs across its waits.
    SettingsManager::GameSettings()->Effects.LevelUpEffectAddress.LoadAsync().Then(
        this,
        [this](const engine::Held<engine::Blueprint>& blueprint) { StartRunlet(ShowNewLevel(*this, blueprint)); });
}

}
