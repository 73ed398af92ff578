#pragma once
#include "world/characters/ragdoll/RagdollHelper.h"

namespace App {

/// The ragdoll of an animal, whose bones are authored with their human equivalents.
class AnimalRagdollHelper final : public RagdollHelper {
    ENGINE_TYPE(AnimalRagdollHelper)
public:
    struct AnimalBone {
        ENGINE_RECORD(AnimalBone)
        engine::HumanBone humanBoneEquivalent{};
        engine::Ref<engine::Sceneling> Transform;
    };

    engine::Ref<engine::Sceneling> GetBoneTransform(engine::HumanBone bone) const override;

    engine::Ref<engine::Body> hipsRigidbody;

private:
    void OnInitialize(const engine::Ref<Agent>& agent) override;
    void OnDeinitialize() override;
    void InitBonesReferences() override;
    void OnFallStarted() { resetPos = bool(pelvis); }
    void OnRagdolledChanged(bool isRagdolled);

    engine::Ref<engine::Sceneling> animalPelvis, animalHead, animalNeck, animalLeftFoot, animalRightFoot;
    engine::List<AnimalBone> Bones;
    engine::Vector3 pelvisInitPos; ///< local, like the next
    engine::Quaternion pelvisInitRot;
    bool resetPos = false; ///< it has fallen since the pelvis was last put back
};

}
