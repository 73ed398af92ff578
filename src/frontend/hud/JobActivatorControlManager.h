#pragma once
#include "engine/scene/Component.h"

namespace App {

class InputActions;
class JobDispatchingBase;

/// The button of the vehicle screen that starts the vehicle's job, offered while the job is off. When its screen opens
/// it attaches itself to the player's vehicle.
class JobActivatorControlManager final : public engine::Component {
    ENGINE_TYPE(JobActivatorControlManager)
public:
    /// `job` may be empty.
    void Initialize(const engine::Ref<JobDispatchingBase>& job);
    void OnShow() { SetUpButton(false); }
    void OnHide();

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override { OnHide(); }
    void SetUpButton(bool);
    void Activate();

    engine::Ref<engine::Sceneling> m_Button; ///< the touch source of the input action
    engine::Ref<JobDispatchingBase> m_JobDispatchingBase;
    engine::Ref<InputActions> m_input;
};

}
