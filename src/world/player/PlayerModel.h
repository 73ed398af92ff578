/*
 * Holds references to the parts of a hero, so that other code needn't search his scene object for
 * them. Two X-macro lists name the parts; each is expanded here for the forward declarations and
 * the members, and in SetPlayer for the lookup. A root record owns a second record, which takes
 * over the former hero at each switch.
 */
#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ref.h"

namespace engine {
class Body;
class Sceneling;
}

namespace App {

/// What a hero consists of, in the order in which it is gathered: type, name, and whether it may be missing.
#define APP_MODEL_PARTS(X)                                   \
    X(PlayerController, PlayerController, false)             \
    X(PlayerAnimatorHandler, PlayerAnimatorHandler, false)   \
    X(Health, Health, false)                                 \
    X(Armor, Armor, false)                                   \
    X(EnergyScript, EnergyScript, false)                     \
    X(RagdollHelper, RagdollHelper, false)                   \
    X(WeaponInventory, WeaponInventory, false)               \
    X(AdvancedFightController, FightController, false)       \
    X(ShotController, ShotController, false)                 \
    X(MeleeWeaponController, meleeWeaponController, true)    \
    X(GrenadeThrowController, GrenadeThrowController, false) \
    X(RopeController, RopeController, true)                  \
    X(ClimbController, ClimbController, true)                \
    X(GlideController, GlideController, false)               \
    X(AimingController, AimingController, false)             \
    X(StickyRocketController, StickyRocketController, false)
// A separate list, because the body is declared and looked up between the two, and both expansions
// keep that order.
#define APP_MODEL_LATER_PARTS(X)                \
    X(ClothesManagerBase, ClothesManager, true) \
    X(PlayerColorManager, ColorManager, true)   \
    X(ItemsCollector, ItemsCollector, false)    \
    X(PlayerMonitor, PlayerMonitor, false)      \
    X(ILockpicker, LockpickingController, false)

// Only names the classes, which is enough for the references below and keeps their headers out of
// this one.
#define APP_PART(Type, Name, isOptional) class Type;
APP_MODEL_PARTS(APP_PART)
APP_MODEL_LATER_PARTS(APP_PART)
#undef APP_PART
class PlayerAgent;

/// The parts of one hero. The root record also keeps those of the previous hero.
class PlayerModel {
public:
    PlayerModel(const engine::Ref<engine::Sceneling>& player, bool isRoot);
    // Null empties the record and makes it invalid; the next switch then reports no previous hero.
    void SetPlayer(const engine::Ref<engine::Sceneling>& player);

    engine::Event<const PlayerModel*> OnSwitch; ///< of a root record: the previous one or null
    // Made only for a root record, null in the nested one.
    std::unique_ptr<PlayerModel> previousModel;
    bool isRoot, isValid = false;

// The App:: is needed since most members bear the name of their own type and hide it inside the
// class.
#define APP_PART(Type, Name, isOptional) engine::Ref<App::Type> Name;
    APP_MODEL_PARTS(APP_PART)
    engine::Ref<engine::Body> Rigidbody;
    // The same object as the Sceneling member; SetPlayer sets both together.
    engine::Ref<engine::Sceneling> Transform;
    APP_MODEL_LATER_PARTS(APP_PART)
#undef APP_PART
    engine::Ref<engine::Sceneling> PelvisTransform;
    engine::Ref<PlayerAgent> Agent;
    engine::Ref<engine::Sceneling> Sceneling;
};

}
