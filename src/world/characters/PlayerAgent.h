/*
 * Declares the hero, a human who is also the master of companions, and builds much of his
 * interface from two lists. The first names parts that are found among his components, the second
 * names managers that he owns. Each list is expanded several times with another meaning of
 * APP_PART, so that forward declarations, fields and, for the first list, accessors and lookups
 * stay in step. The found parts are empty until OnInitialize has run, and the ability manager
 * until OnInitialized.
 */
#pragma once
#include "world/ai/ICompanion.h"
#include "world/characters/HumanAgent.h"

namespace engine {
class NavObstacle;
class Payload;
}

namespace App {

// Each row gives the component's type and the name it has here; the two may differ. The row
// EnergyScript, EnergyManager yields the class declaration EnergyScript, the accessor
// EnergyManager() and the field m_EnergyManager, and in the source file the lookup that fills it.
// A new part needs just a row here and its include there.
#define APP_HERO_PARTS(X)                             \
    X(CharacterControl, CharacterControl)             \
    X(PlayerController, PlayerController)             \
    X(ClimbController, ClimbController)               \
    X(RopeController, RopeController)                 \
    X(EnergyScript, EnergyManager)                    \
    X(CharacterRotator, CharacterRotator)             \
    X(VehicleSensor, VehicleSensor)                   \
    X(PlayerNavigator, PlayerNavigator)               \
    X(GrenadeThrowController, GrenadeThrowController) \
    X(GlideController, GlideController)               \
    X(FlyController, FlyController)                   \
    X(WeaponInventory, WeaponInventory)               \
    X(ItemsCollector, ItemsCollector)                 \
    X(AimingController, AimingController)             \
    X(StickyRocketController, StickyRocketController) \
    X(PlayerColorManager, PlayerColorManager)         \
    X(Armor, Armor)                                   \
    X(DogManager, DogManager)                         \
    X(MeleeWeaponController, MeleeWeaponController)   \
    X(PlayerWeaponsComponent, Weapons)                \
    X(PlayerExoskeletonsComponent, Exoskeletons)      \
    X(ExoskeletonController, ExoskeletonController)
/// Made in code, in this order.
#define APP_HERO_MANAGERS(X)                         \
    X(AttributesManager, m_Attributes)               \
    X(BoosterAttributesManager, m_BoosterAttributes) \
    X(SkillsManager, m_SkillsManager)                \
    X(BoostersManager, m_BoosterManager)             \
    X(ExperienceManager, m_ExperienceManager)        \
    X(InteractiveObjectSensor, m_InteractiveObjectSensor)

// Forward declarations keep the headers of all these parts out of every file that includes this
// one.
#define APP_PART(Type, Name) class Type;
APP_HERO_PARTS(APP_PART)
APP_HERO_MANAGERS(APP_PART)
#undef APP_PART
class AbilityManager;
class HeroSettingsItem;
class IHideout;
class PlayerSaveEntity;

/// The hero.
class PlayerAgent final : public HumanAgent, public ICompanionMaster {
    ENGINE_TYPE(PlayerAgent)
public:
    // Defined in the source file, where the managers are complete types: a unique_ptr cannot
    // destroy a type that is only declared.
    ~PlayerAgent() override;

// The type is written App::Type because inside the class an accessor often has the same name as
// the type it returns, and would hide it.
#define APP_PART(Type, Name) \
    const engine::Ref<App::Type>& Name() const { return m_##Name; }
    APP_HERO_PARTS(APP_PART)
#undef APP_PART
    const engine::Ref<App::AdvancedFightController>& FightController() const { return AdvancedFightController(); }
    // Unlike the accessors above, the ones for managers return a Ref by value, made from the
    // owning pointer at each call.
    engine::Ref<AttributesManager> Attributes() const override;
    engine::Ref<BoosterAttributesManager> BoosterAttributes() const;
    engine::Ref<App::SkillsManager> SkillsManager() const;
    engine::Ref<BoostersManager> BoosterManager() const;
    engine::Ref<App::ExperienceManager> ExperienceManager() const;
    engine::Ref<App::InteractiveObjectSensor> InteractiveObjectSensor() const;
    const engine::Ref<App::AbilityManager>& AbilityManager() const { return m_AbilityManager; }
    PlayerSaveEntity* Saves() const { return m_Saves; } ///< nothing before it is initialised
    engine::Ref<HeroSettingsItem> Settings() const;
    const engine::Ref<engine::NavObstacle>& NavMeshObstacle() const { return m_NavMeshObstacle; }
    const engine::Ref<engine::Sceneling>& PelvisTransform() const { return m_PelvisTransform; }

    const engine::Ref<IHideout>& Hideout() const { return m_Hideout; }
    // Replaces the former hideout without asking whether the new one is valid; IsInHideout does
    // that when it is called. An empty reference means none.
    void SetHideout(const engine::Ref<IHideout>& hideout) { m_Hideout = hideout; }
    bool IsInHideout() const;

    bool IsGrounded() const override;
    bool AllowNavMeshAgentActivationOnSpawn() const override { return false; }
    engine::Ref<App::Agent> Agent() override { return this; }
    void GetCompanions(engine::List<engine::Ref<ICompanion>>& companions) override;

protected:
    using HumanAgent::GetAgentComponents;
    void GetAgentComponents(engine::List<engine::Ref<IAgentComponent>>& components) override;
    void OnInitialize() override;
    void OnInitialized() override;
    void OnDeinitialize() override;
    void OnSpawn() override;
    void OnDie(const engine::Ref<engine::Sceneling>& killer, DamageTypes kind) override;

private:
    // Neither payload is read; the message alone starts the effect.
    void OnPlayerLevelUp(const engine::Payload&, const engine::Payload&);

// References to components found in OnInitialize; a part that is not found leaves its field empty,
// so check it before use, as IsGrounded does.
#define APP_PART(Type, Name) engine::Ref<App::Type> m_##Name;
    APP_HERO_PARTS(APP_PART)
#undef APP_PART
#define APP_PART(Type, name) std::unique_ptr<App::Type> name;
    APP_HERO_MANAGERS(APP_PART)
#undef APP_PART
    engine::Ref<App::AbilityManager> m_AbilityManager;
    engine::Ref<IHideout> m_Hideout;
    engine::Ref<engine::NavObstacle> m_NavMeshObstacle;
    engine::Ref<engine::Sceneling> m_PelvisTransform;
    // Points into the saves of the gameplay director and is not owned here.
    PlayerSaveEntity* m_Saves = nullptr;
};

}
