/*
 * Gathers the components of the current player in one place and swaps them all when the player
 * changes. The root model also keeps a second model, which is refilled with the outgoing player
 * and passed to the OnSwitch listeners.
 */
#include "player/PlayerModel.h"
#include "activities/money/lockpicking/PlayerLockpicker.h"
#include "agents/Armor.h"
#include "agents/EnergyScript.h"
#include "agents/Health.h"
#include "agents/PlayerAgent.h"
#include "agents/RagdollHelper.h"
#include "clothes/ClothesManagerBase.h"
#include "clothes/PlayerColorManager.h"
#include "combat/StickyRocketController.h"
#include "combat/guns/AimingController.h"
#include "combat/guns/GrenadeThrowController.h"
#include "combat/guns/ShotController.h"
#include "combat/melee/AdvancedFightController.h"
#include "combat/melee/MeleeWeaponController.h"
#include "engine/animation/Animator.h"
#include "engine/physics/Body.h"
#include "player/ClimbController.h"
#include "player/GlideController.h"
#include "player/ItemsCollector.h"
#include "player/PlayerAnimatorHandler.h"
#include "player/PlayerController.h"
#include "player/PlayerMonitor.h"
#include "player/RopeController.h"
#include "util/extensions/CustomVelmoExtensions.h"

namespace App {

PlayerModel::PlayerModel(const engine::Ref<engine::Sceneling>& player, bool isRoot) : isRoot(isRoot) {
    // Passing false ends the recursion: the inner model has no previousModel and raises no
    // OnSwitch.
    if (isRoot) previousModel = std::make_unique<PlayerModel>(engine::Ref<engine::Sceneling>(), false);
    if (player) SetPlayer(player);
}

void PlayerModel::SetPlayer(const engine::Ref<engine::Sceneling>& player) {
    const bool hasPrevious = isRoot && isValid;
    // Has to run before Sceneling is overwritten below. The same inner object is refilled at each
    // such switch, so a listener that keeps the pointer later sees another player.
    if (hasPrevious) previousModel->SetPlayer(Sceneling);
    Sceneling = Transform = player;
    isValid = bool(player);
// Optional parts of an existing player use FindComponent; required parts, and all parts of a null
// player, go through GetComponentSafe.
#define APP_PART(Type, Name, isOptional) \
    Name = isOptional && player ? player->FindComponent<App::Type>() : GetComponentSafe<App::Type>(player);
    APP_MODEL_PARTS(APP_PART)
    Rigidbody = GetComponentSafe<engine::Body>(player);
    APP_MODEL_LATER_PARTS(APP_PART)
#undef APP_PART
    const auto animator = GetComponentSafe<engine::Animator>(player);
    PelvisTransform = animator ? animator->Bone(engine::HumanBone::Hips) : nullptr;
    Agent = GetComponentSafe<PlayerAgent>(player);
    // Raised last, when all parts belong to the new player. Switching from A to null passes A's
    // model; going on from null to B passes nullptr.
    if (isRoot) OnSwitch.Raise(hasPrevious ? previousModel.get() : nullptr);
}

}
