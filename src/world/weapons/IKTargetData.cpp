/*
 * Keeps a hand target's pose twice: a stored pair to return to and a current pair.
 * `SetInitialValues` copies stored to current and on to the target, while `UpdateData` only reads
 * the target into the current pair, so the stored pose survives tuning.
 */
#include "world/weapons/IKTargetData.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::IKTargetData) {
    ENGINE_FIELD(IsEnabled);
    ENGINE_FIELD(LocalPosition);
    ENGINE_FIELD(LocalRotation);
    ENGINE_FIELD(StoredLocalPosition);
    ENGINE_FIELD(StoredLocalRotation);
    ENGINE_FIELD(IKTarget);
}

namespace App {

void IKTargetData::Configure(bool isEnabled, const engine::Ref<engine::Sceneling>& ikTarget,
                             engine::Vector3 initialLocalPosition, engine::Quaternion initialLocalRotation) {
    IKTarget = ikTarget;
    IsEnabled = isEnabled;
    StoredLocalPosition = initialLocalPosition;
    StoredLocalRotation = initialLocalRotation;
    // The target is moved at run time, here and while it is tuned.
    if (IKTarget) IKTarget->SetStatic(false);
    SetInitialValues();
}

void IKTargetData::SetInitialValues() {
    LocalPosition = StoredLocalPosition;
    LocalRotation = StoredLocalRotation;
    // Scale is not part of the record, so the target gets its own back.
    if (IKTarget) IKTarget->SetLocalPose(LocalPosition, LocalRotation, IKTarget->LocalScale());
}

void IKTargetData::UpdateData() {
    if (!IsEnabled || !IKTarget) return;
    LocalPosition = IKTarget->LocalPosition();
    LocalRotation = IKTarget->LocalRotation();
}

}
