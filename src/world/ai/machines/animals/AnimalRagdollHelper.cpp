/*
 * Fits an animal's skeleton to the humanoid ragdoll code by filling the inherited bone references
 * from authored ones. It also remembers the pelvis's local pose and puts it back around each fall,
 * using the two ragdoll events it subscribes to on initialization.
 */
#include "world/ai/machines/animals/AnimalRagdollHelper.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"

ENGINE_DESCRIBE(App::AnimalRagdollHelper::AnimalBone) {
    ENGINE_FIELD(humanBoneEquivalent);
    ENGINE_FIELD(Transform);
}
ENGINE_DESCRIBE(App::AnimalRagdollHelper) {
    ENGINE_FIELD(animalPelvis);
    ENGINE_FIELD(hipsRigidbody);
    ENGINE_FIELD(animalHead);
    ENGINE_FIELD(animalNeck);
    ENGINE_FIELD(animalLeftFoot);
    ENGINE_FIELD(animalRightFoot);
    ENGINE_FIELD(Bones);
}

namespace App {

using engine::HumanBone, engine::Ref;

Ref<engine::Sceneling> AnimalRagdollHelper::GetBoneTransform(HumanBone bone) const {
    const auto* found = Bones.Find([&](const AnimalBone& each) { return each.humanBoneEquivalent == bone; });
    return found ? found->Transform : nullptr;
}

void AnimalRagdollHelper::OnInitialize(const Ref<Agent>& agent) {
    RagdollHelper::OnInitialize(agent);
    OnRagdollStart().AddUnique(this, &AnimalRagdollHelper::OnFallStarted);
    OnRaggdolled().AddUnique(this, &AnimalRagdollHelper::OnRagdolledChanged);
}

void AnimalRagdollHelper::OnDeinitialize() {
    RagdollHelper::OnDeinitialize();
    OnRagdollStart().RemoveAll(this);
    OnRaggdolled().RemoveAll(this);
}

void AnimalRagdollHelper::InitBonesReferences() {
    RagdollHelper::InitBonesReferences();
    m_BonesMap.Clear();
    // Adds an entry for every HumanBone in order, null where none is authored, so that an entry's
    // index equals the enum value.
    for (int bone = 0; bone < int(HumanBone::LastBone); ++bone) m_BonesMap.Add(GetBoneTransform(HumanBone(bone)));
    pelvis = hipsBone = animalPelvis;
    headBone = animalHead;
    leftFootBone = leftToesBone = animalLeftFoot;
    rightFootBone = rightToesBone = animalRightFoot;
    // Without a pelvis there is no pose to store, and OnRagdolledChanged then skips the restore as
    // well.
    if (!pelvis) return;
    pelvisInitPos = pelvis->LocalPosition();
    pelvisInitRot = pelvis->LocalRotation();
}

void AnimalRagdollHelper::OnRagdolledChanged(bool isRagdolled) {
    if (!isRagdolled && owner->IsAlive()) owner->NavMeshAgent()->SetEnabled(true); // a dinosaur's blow ends it
    // When the ragdoll begins, the pelvis is put back only if OnFallStarted has asked for it; when
    // it ends, always.
    if (!pelvis || (isRagdolled && !resetPos)) return;
    pelvis->SetLocalPosition(pelvisInitPos);
    pelvis->SetLocalRotation(pelvisInitRot);
    resetPos = false;
}

}
