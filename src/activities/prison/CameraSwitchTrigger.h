/*
 * Declares a trigger whose fields decide who sets it off and which camera then plays.
 */
#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace App {

class CameraAnimationBase;
class PrisonFightManager;

/// Shows the fighters from somewhere else as they come in.
class CameraSwitchTrigger final : public engine::Component {
    ENGINE_TYPE(CameraSwitchTrigger)
public:
    // Matched against the tag of the collider's object; an empty list lets nobody through.
    engine::List<engine::Name> TargetInitiatorTags;
    engine::Ref<CameraAnimationBase> NextCamera;
    // Affects only PlayerFighter; other fighters still switch the camera.
    bool IgnorePlayer = false;

private:
    void OnObjectCreated() override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& collider) override;

    engine::Ref<PrisonFightManager> prisonFightManager;
};

}
