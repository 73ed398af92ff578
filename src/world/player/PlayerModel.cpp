/*
 * Fills the record of a hero's parts and refills it when the hero changes. A root record first
 * hands its old scene object to the nested record, then looks up each part on the new object and
 * raises OnSwitch last, so listeners find both heroes gathered. The lists in the header drive the
 * lookup, so a part added there is both declared and filled.
 */
#include "world/player/PlayerModel.h"
#include "engine/animation/Animator.h"
#include "engine/physics/Body.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/EnergyScript.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Armor.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/clothes/ClothesManagerBase.h"
#include "world/clothes/PlayerColorManager.h"
#include "world/combat/StickyRocketController.h"
#include "world/combat/guns/AimingController.h"
#include "world/combat/guns/GrenadeThrowController.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/interaction/ILockpicker.h"
#include "world/player/ClimbController.h"
#include "world/player/GlideController.h"
#include "world/player/ItemsCollector.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerController.h"
#include "world/player/PlayerMonitor.h"
#include "world/player/RopeController.h"

namespace App {

PlayerModel::PlayerModel(const engine::Ref<engine::Sceneling>& player, bool isRoot) : isRoot(isRoot) {
    // The nested record is built as non-root, so it makes none of its own and the recursion ends
    // after one level.
    if (isRoot) previousModel = std::make_unique<PlayerModel>(engine::Ref<engine::Sceneling>(), false);
    if (player) SetPlayer(player);
}

void PlayerModel::SetPlayer(const engine::Ref<engine::Sceneling>& player) {
    const bool hasPrevious = isRoot && isValid;
    // Must run before the members below are overwritten, because the nested record gathers its
    // parts afresh from the old scene object.
    if (hasPrevious) previousModel->SetPlayer(Sceneling);
    Sceneling = Transform = player;
    isValid = bool(player);
// A null player takes the GetComponentSafe branch even for optional parts, as FindComponent can't
// be called on it.
#define APP_PART(Type, Name, isOptional) \
    Name = isOptional && player ? player->FindComponent<App::Type>() : GetComponentSafe<App::Type>(player);
    APP_MODEL_PARTS(APP_PART)
    Rigidbody = GetComponentSafe<engine::Body>(player);
    APP_MODEL_LATER_PARTS(APP_PART)
#undef APP_PART
    const auto animator = GetComponentSafe<engine::Animator>(player);
    PelvisTransform = animator ? animator->Bone(engine::HumanBone::Hips) : nullptr;
    Agent = GetComponentSafe<PlayerAgent>(player);
    // Listeners get null when no hero was set before, which includes a switch that follows a null
    // player.
    if (isRoot) OnSwitch.Raise(hasPrevious ? previousModel.get() : nullptr);
}

}
