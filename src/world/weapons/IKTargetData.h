#pragma once
#include "engine/scene/Sceneling.h"

namespace App {

/// The local pose of a hand's IK target, for tuning it while the game runs.
struct IKTargetData {
    ENGINE_RECORD(IKTargetData)
    void Configure(bool isEnabled, const engine::Ref<engine::Sceneling>& ikTarget, engine::Vector3 initialLocalPosition,
                   engine::Quaternion initialLocalRotation);
    /// Puts the target back to the stored pose.
    void SetInitialValues();
    /// Reads the target's current pose.
    void UpdateData();

    bool IsEnabled = false;
    engine::Vector3 LocalPosition;
    engine::Quaternion LocalRotation;
    engine::Vector3 StoredLocalPosition;
    engine::Quaternion StoredLocalRotation;
    engine::Ref<engine::Sceneling> IKTarget; ///< may be missing
};

}
