#pragma once
#include "engine/scene/Component.h"
#include "foundation/records/DamageTypes.h"
#include "world/abilities/AbilitySounds.h"

namespace engine {
class Body;
}

// Small steps that the area powers and their effect scripts share. Each accepts missing objects.
namespace App {

enum class ChallengeType : int32_t;
class Ability;
class Health;

namespace Spells {

void Show(const engine::Ref<engine::Sceneling>& object, bool isShown = true);
/// Turns about the vertical axis only.
void FacePoint(const engine::Ref<engine::Sceneling>& object, engine::Vector3 point);
/// Calls `ResetObject` on the `IReset` components of an effect and its children.
void ResetEffect(const engine::Ref<engine::Sceneling>& effect, bool alsoInactive = true);
/// Writes `MagicShield` of the hero who owns the power.
void SetCastPose(const Ability& power, int pose);
void PlayRandomAt(const AbilityClips& clips, engine::Vector3 position);
void AddChallengeProgress(engine::Component* sender, ChallengeType challenge);

engine::Ref<Health> HealthOf(const engine::Ref<engine::Sceneling>& object);
/// 0 without a `Health`.
float MaxHealthOf(const engine::Ref<engine::Sceneling>& object);
/// Damage by the power's owner, with the power as the weapon.
void Hurt(Ability& power, const engine::Ref<engine::Sceneling>& victim, float damage, DamageTypes type);

/// Dents the deformable mesh on this object, if it has one.
void Dent(const engine::Ref<engine::Sceneling>& part, engine::Vector3 point, engine::Vector3 impact);
/// The objects in this tree that carry a deformable mesh.
engine::List<engine::Ref<engine::Sceneling>> DeformableParts(const engine::Ref<engine::Sceneling>& root);
/// Breaks the street prop or tree on this object, if it is one.
void Break(const engine::Ref<engine::Sceneling>& object, engine::Vector3 direction, float massModifier);
/// What a flying power does to the thing it touches: dents it towards `source` and breaks it away from there.
void DentAndBreak(const engine::Ref<engine::Sceneling>& object, engine::Vector3 source);

/// Where a thing really is: a ragdoll leaves its root object behind, so there it is the pelvis.
engine::Vector3 PositionOf(const engine::Ref<engine::Sceneling>& object);
/// Puts a thing there; a ragdoll with its pelvis, keeping its pose.
void MoveWhole(const engine::Ref<engine::Sceneling>& object, engine::Vector3 position);
/// The body of the pelvis while the object is a ragdoll.
engine::Ref<engine::Body> RagdollHips(const engine::Ref<engine::Sceneling>& object);

/// The active objects with these tags, nearest first; equally near ones keep the order of the tags.
engine::List<engine::Ref<engine::Sceneling>> NearestByTags(std::initializer_list<engine::Name> tags,
                                                           engine::Vector3 from);
/// The longest side of the box collider on the object, unscaled; nothing without one.
std::optional<float> LongestBoxSide(const engine::Ref<engine::Sceneling>& object);

}

}
