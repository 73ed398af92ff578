#pragma once
#include "foundation/app/BaseBehaviour.h"

namespace engine {
class SphereCollider;
}

namespace App {

class ContainerParameters;
class GarbageTruckManager;

/// The trigger at a truck's fork. It notices a container that enters it crosswise.
class ContainerDetectorController final : public BaseBehaviour {
    ENGINE_TYPE(ContainerDetectorController)
public:
    engine::Ref<ContainerParameters> ActualContainer; ///< in place for lifting

private:
    void OnObjectCreated() override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
    void OnTriggerExit(const engine::Ref<engine::Collider>& other) override;

    engine::Ref<GarbageTruckManager> garbagetruckManager;
};

/// The trigger before a container. It tells an AI truck when it has come in and when it has backed out.
class GarbageTruckDetectionController final : public BaseBehaviour {
    ENGINE_TYPE(GarbageTruckDetectionController)
private:
    void OnObjectCreated() override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
    void OnTriggerExit(const engine::Ref<engine::Collider>& other) override;

    engine::Ref<GarbageTruckManager> garbagetruckManager; ///< the truck inside
    engine::Ref<ContainerParameters> containerParameters;
};

/// Where a full truck unloads. It notices trucks only while it is the job's destination.
class LandfillController final : public BaseBehaviour {
    ENGINE_TYPE(LandfillController)
public:
    void ActivateEffect() { SetOpen(true); }
    void DeactivateEffect() { SetOpen(false); }

private:
    void OnObjectCreated() override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
    void OnTriggerExit(const engine::Ref<engine::Collider>& other) override;
    void SetOpen(bool isOpen);
    void ForgetTruck();

    engine::Ref<engine::Sceneling> Effect; ///< its marker
    engine::Ref<engine::SphereCollider> sphereCollider;
    engine::Ref<GarbageTruckManager> garbagetruckManager; ///< the truck inside
    int m_ColliderCount = 0;                              ///< of that truck's root, inside
};

}
