/*
 * Builds animated figures in memory for tests. MakeController reads JSON text into a controller
 * and resolves clip references by name against a given list; MakeFigure turns a skeleton into
 * scene objects driven by such a controller. Tests that derive from Animation have the loop shut
 * down after each one.
 */
#pragma once
#include "engine/animation/Animator.h"
#include "engine/assets/Gltf.h"
#include "engine/core/Records.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"

namespace engine {

/// Reads a controller whose clips are named, not addressed.
struct ControllerReader final : RecordReader {
    // Only a reference is kept, so the list must outlive the reader.
    const std::vector<Held<Clip>>& clips;
    explicit ControllerReader(const std::vector<Held<Clip>>& from) : RecordReader(RecordForm::Authored), clips(from) {}
    void ReadAsset(const ValueType& type, void* held, Json from) override {
        const auto clip =
            std::ranges::find_if(clips, [&](const Held<Clip>& each) { return each->Name() == from.Text(); });
        if (clip == clips.end()) Raise("no such clip");
        type.set(held, clip->Get());
    }
};

inline Held<AnimatorController> MakeController(const std::vector<Held<Clip>>& clips, const std::string& json) {
    const Held<AnimatorController> controller = NewAsset<AnimatorController>("Test");
    ControllerReader reader(clips);
    const JsonDocument document(json);
    reader.ReadMembers(AnimatorController::StaticType(), controller.Get(), document.Root());
    // Faults fail the test without stopping it, and the controller is returned with whatever was
    // read.
    for (const std::string& fault : reader.Faults()) ADD_FAILURE() << fault;
    return controller;
}

/// The bones of a skeleton as scene objects below a new one with an animator.
inline Ref<Animator> MakeFigure(const Held<Skeleton>& skeleton, const Held<AnimatorController>& controller,
                                Vector3 position = {}) {
    const Ref<Sceneling> figure = Sceneling::Create("Figure");
    figure->SetPosition(position);
    std::vector<Ref<Sceneling>> bones;
    for (const Skeleton::Bone& bone : skeleton->Bones()) {
        // Parents must precede their children in the skeleton, as the index is looked up among the
        // bones made so far.
        bones.push_back(Sceneling::Create(bone.name, bone.parent < 0 ? figure : bones[size_t(bone.parent)]));
        bones.back()->SetLocalPose(bone.position, bone.rotation, bone.scale);
    }
    const Ref<Animator> animator = figure->AddComponent<Animator>();
    animator->SetSkeleton(skeleton);
    animator->SetController(controller);
    return animator;
}

struct Animation : testing::Test {
    ~Animation() override { Loop::ShutDown(); }
};

}
