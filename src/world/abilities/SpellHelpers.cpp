/*
 * Collects small steps for powers: showing and turning objects, playing sounds, dealing damage,
 * denting and breaking things, and finding or moving them. They keep no state and mostly look up a
 * component on the object, doing nothing or returning an empty result when it is absent. Ragdolls
 * get special care, because their pelvis and not their root tells where they are.
 */
#include "world/abilities/SpellHelpers.h"

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/abilities/Ability.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/projectiles/effects/IReset.h"
#include "world/props/BreakableItem.h"
#include "world/sound/AudioManager.h"
#include "world/vehicles/damage/CrumpleMesh.h"

namespace App::Spells {

using engine::Body, engine::BoxCollider, engine::Component, engine::List, engine::Name, engine::Ref, engine::Scenes,
    engine::Vector3;

void Show(const Ref<engine::Sceneling>& object, bool isShown) {
    if (object) object->SetActive(isShown);
}

void FacePoint(const Ref<engine::Sceneling>& object, Vector3 point) {
    if (!object) return;
    const Vector3 direction = (point - object->Position()).Flat().Unit();
    // A point straight above or below the object gives no horizontal direction, and the object
    // keeps its facing.
    if (direction != Vector3::Zero) object->SetForward(direction);
}

void ResetEffect(const Ref<engine::Sceneling>& effect, bool alsoInactive) {
    List<Ref<IReset>> parts;
    if (effect) effect->FindAllInChildren(parts, alsoInactive);
    // Without an effect the list stays empty and the loop does nothing.
    for (const auto& part : parts) part->ResetObject();
}

void SetCastPose(const Ability& power, int pose) {
    if (const auto& hero = power.PlayerOwner(); hero && hero->PlayerAnimatorHandler())
        hero->PlayerAnimatorHandler()->SetMagicShield(pose);
}

void PlayRandomAt(const AbilityClips& clips, Vector3 position) {
    const auto audio = ServiceLocator::Get<AudioManager>();
    // Silent if there is no audio service or no clip to draw from.
    if (audio && !clips.IsEmpty()) audio->Play(CollectionExtensions::GetRandomElement(clips), position, 10, 100);
}

void AddChallengeProgress(Component* sender, ChallengeType challenge) {
    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, sender, challenge);
}

Ref<Health> HealthOf(const Ref<engine::Sceneling>& object) {
    return object ? object->FindComponent<Health>() : nullptr;
}

float MaxHealthOf(const Ref<engine::Sceneling>& object) {
    const auto health = HealthOf(object);
    // A result of 0 thus also stands for an object without health, so check it before dividing by
    // it.
    return health ? health->MaxHealth() : 0;
}

void Hurt(Ability& power, const Ref<engine::Sceneling>& victim, float damage, DamageTypes type) {
    if (const auto health = HealthOf(victim)) health->ApplyDamage(damage, type, power.Owner(), &power, 0);
}

void Dent(const Ref<engine::Sceneling>& part, Vector3 point, Vector3 impact) {
    if (const auto mesh = part ? part->FindComponent<CrumpleMesh>() : nullptr) mesh->Deform(point, impact);
}

List<Ref<engine::Sceneling>> DeformableParts(const Ref<engine::Sceneling>& root) {
    List<Ref<CrumpleMesh>> meshes;
    if (root) root->FindAllInChildren(meshes);
    List<Ref<engine::Sceneling>> parts;
    // One entry for each mesh component, so an object that carries two would be listed twice.
    for (const auto& mesh : meshes) parts.Add(mesh->Sceneling());
    return parts;
}

void Break(const Ref<engine::Sceneling>& object, Vector3 direction, float massModifier) {
    if (const auto item = object ? object->FindComponent<BreakableItem>() : nullptr)
        item->DestroyByForce(direction, massModifier);
}

void DentAndBreak(const Ref<engine::Sceneling>& object, Vector3 source) {
    if (!object) return;
    // For a source at the origin and an object at (0, 0, 5), away is (0, 0, 1): the dent is
    // pressed along (0, 0, -1), and the break flies off along (0, 0, 1).
    const Vector3 away = (object->Position() - source).Unit();
    Dent(object, object->Position(), -away);
    if (object->FindComponent<BreakableItem>()) Break(object, away, 0.5f);
}

Ref<Body> RagdollHips(const Ref<engine::Sceneling>& object) {
    const auto ragdoll = object ? object->FindComponent<RagdollHelper>() : nullptr;
    // Null unless he is a ragdoll right now and has a pelvis, so callers can use the result as the
    // test for both.
    return ragdoll && ragdoll->VeryRagdolled() && ragdoll->pelvis ? ragdoll->pelvis->FindComponent<Body>() : nullptr;
}

Vector3 PositionOf(const Ref<engine::Sceneling>& object) {
    const auto hips = RagdollHips(object);
    // The object itself must exist here: only the search for the hips copes with a null one.
    return hips ? hips->Sceneling()->Position() : object->Position();
}

void MoveWhole(const Ref<engine::Sceneling>& object, Vector3 position) {
    object->SetPosition(position);
    // The pelvis is set last: if it hangs below the root, moving the root has already carried it
    // along, and this puts it exactly on the place.
    if (const auto hips = RagdollHips(object)) hips->Sceneling()->SetPosition(position);
}

List<Ref<engine::Sceneling>> NearestByTags(std::initializer_list<Name> tags, Vector3 from) {
    List<Ref<engine::Sceneling>> all, tagged;
    for (const Name tag : tags) {
        tagged.Clear();
        Scenes::FindAllByTag(tag, tagged);
        all.AddRange(tagged);
    }
    // Squared distances give the same order as true ones and save the root. The sort is stable so
    // that equally near objects stay in the order in which their tags were searched.
    std::ranges::stable_sort(all.Span(), {},
                             [from](const auto& object) { return (object->Position() - from).LengthSquared(); });
    return all;
}

std::optional<float> LongestBoxSide(const Ref<engine::Sceneling>& object) {
    const auto box = object ? object->FindComponent<BoxCollider>() : nullptr;
    // Nothing, and not 0, so that a missing box can be told from a flat one. A box of 2 by 4.5 by
    // 1.5 gives 4.5.
    if (!box) return {};
    return std::max({box->Size().x, box->Size().y, box->Size().z});
}

}
