/*
 * Gives a character a replacement body with its own bones and brings the original back on reset.
 * The first switch parks the original hips outside the hierarchy and remembers their parent, local
 * position and skeleton. Later switches leave those values alone, so a reset returns to the
 * original body however many replacements came between. Both directions pass through RebuildBody,
 * because skeleton, weapons, ragdoll and hit zones must be set up again once the bones have
 * changed.
 */
#include "world/combat/melee/MeshManager.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/damage/HitZoneManagers.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/guns/ShotController.h"
#include "world/population/SmartPooler.h"

ENGINE_DESCRIBE(App::MeshManager) {}

namespace App {

using engine::Vector3;

MeshManager::MeshManager() = default;
MeshManager::~MeshManager() = default;

void MeshManager::SwitchToMeshFromBlueprint(const engine::Held<engine::Blueprint>& blueprint, const Avatar& newAvatar,
                                            Vector3 localPosition, Vector3 localRotation,
                                            const engine::List<SceneRef>& meshesToDisable) {
    SwitchToMesh(gameplayDirector->SmartPooler()->Pop(blueprint), newAvatar, localPosition, localRotation,
                 meshesToDisable);
}

void MeshManager::SwitchToMesh(const SceneRef& mesh, const Avatar& newAvatar, Vector3 localPosition,
                               Vector3 localRotation, const engine::List<SceneRef>& meshesToDisable) {
    for (const SceneRef& object : meshesToDisable) {
        if (!object) continue;
        // The list grows over successive switches and is emptied only by ResetStates, so a mesh
        // named in two switches is kept once.
        disabledMeshes.AddUnique(object);
        object->SetActive(false);
    }
    // The previous replacement leaves before the new one is attached, so two sets of equally named
    // bones never hang below the character together. On a first switch newMesh is empty and
    // nothing is removed.
    RemoveMeshObject(std::exchange(newMesh, mesh));
    // An animator does not look for bones below another one, and takes the first bone of each name that it finds.
    if (const auto own = mesh->FindComponent<engine::Animator>()) own->Destroy();
    mesh->SetParent(Sceneling(), false);
    mesh->SetSiblingIndex(0);
    mesh->SetLocalPosition(localPosition);
    mesh->SetLocalEulerAngles(localRotation);
    owner->RegisterAgentComponent(mesh->FindComponent<AgentComponent>());

    const auto& animator = owner->Animator();
    std::optional<Vector3> hipsPosition;
    // Runs only on the first switch after a reset. Without the check on initialHips, a second
    // switch would save the replacement's hips as the original ones.
    if (animator && !initialHips) {
        initialAvatar = animator->Skeleton();
        initialHips = animator->Bone(engine::HumanBone::Hips);
        initialHipsParent = initialHips->Parent();
        m_InitialHipsPosition = initialHips->LocalPosition();
        hipsPosition = initialHips->Position();
        initialHips->SetActive(false);
        initialHips->SetParent({}, false);
    }
    // Asked before RebuildBody, which resets the ragdoll's states; a character who was lying down
    // is made a ragdoll again with the new bones.
    const bool wasDown = humanOwner->RagdollHelper() && humanOwner->RagdollHelper()->VeryRagdolled();
    RebuildBody(newAvatar);
    if (const auto newHips = animator && hipsPosition ? animator->Bone(engine::HumanBone::Hips) : nullptr)
        newHips->SetPosition(*hipsPosition);
    if (wasDown) humanOwner->RagdollHelper()->SetRagdolled(true);
}

void MeshManager::RebuildBody(const Avatar& avatar) const {
    // An empty avatar keeps the skeleton in use, so callers may switch bodies without supplying
    // one.
    if (const auto& animator = owner->Animator()) animator->SetSkeleton(avatar ? avatar : animator->Skeleton());
    if (humanOwner->ShotController()) humanOwner->ShotController()->DisableWeapons();
    if (const auto& ragdoll = humanOwner->RagdollHelper()) {
        ragdoll->ResetBodyparts();
        ragdoll->ResetStates();
    }
    if (const auto zones = owner->GetAgentComponent<AgentHitZoneManager>()) zones->Initialize(owner);
}

void MeshManager::RemoveMeshObject(const SceneRef& mesh) const {
    if (!mesh) return;
    owner->UnregisterAgentComponent(mesh->FindComponent<AgentComponent>());
    // Detached first, so that the bone search of a following RebuildBody cannot come across this
    // body.
    mesh->SetParent({});
    mesh->Destroy();
}

void MeshManager::ResetStates() {
    if (!newMesh && !initialHips) return;
    for (const SceneRef& object : std::exchange(disabledMeshes, {}))
        if (object) object->SetActive(true);
    RemoveMeshObject(std::exchange(newMesh, nullptr));
    // The original hips return only after the replacement is gone and before RebuildBody, which
    // has to find them. Emptying initialHips lets the next switch save them afresh.
    if (const SceneRef hips = std::exchange(initialHips, nullptr)) {
        hips->SetParent(std::exchange(initialHipsParent, nullptr), false);
        hips->SetLocalPosition(m_InitialHipsPosition);
        hips->SetActive(true);
    }
    RebuildBody(initialAvatar);
}

void MeshManager::OnObjectDestroyed() {
    // Parked hips have no parent, so they would not be destroyed along with the character's
    // hierarchy.
    if (initialHips) initialHips->Destroy();
}

}
