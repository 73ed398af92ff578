#pragma once
#include "engine/scene/Component.h"
#include "foundation/gui/ListenerScope.h"
#include "foundation/records/VehicleType.h"
#include "world/vehicles/transforming/TransformableObject.h"

namespace App {

class HintsBarManager;
class ITransformableViewController;
class InputActions;

/// Offers the other forms of a transformable vehicle: a button for each, and a D-pad direction for each group of kinds.
class SwitchTransformableObjectsControl final : public engine::Component {
    ENGINE_TYPE(SwitchTransformableObjectsControl)
public:
    void Initialize(const engine::Ref<ITransformableViewController>& controller);
    void OnShow();
    void OnHide();

    std::function<void(const std::string& vehicleID)> OnButtonClickAction;

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;

    void ShowButtons();
    void HideButtons();
    void HideHints();
    void RefreshHints();
    void RegisterInputs();
    void OnDpad(const engine::List<VehicleType>& usedTypes);
    VehicleType CurrentKind() const;

    engine::List<engine::Ref<engine::Button>> m_AvaiableButtons; ///< one for each index of the list of forms
    TransformableObjectData m_TransformableObjectData;           ///< of the last show
    engine::Ref<ITransformableViewController> m_Controller;
    engine::Ref<InputActions> m_input;
    engine::Ref<HintsBarManager> m_HintsBarManager; ///< may be missing
    ListenerScope m_Clicks{this}, m_Inputs{this};
};

}
