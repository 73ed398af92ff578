/*
 * Lets the hero switch a transformable vehicle to another form by on-screen button or D-pad.
 * OnShow takes the available forms from the controller and fills buttons, inputs and hints from
 * them; a press reports the chosen vehicle ID through OnButtonClickAction, and the owner performs
 * the switch. Initialize has to come first, as it supplies the controller and the input. Enabling
 * and disabling the object also registers and releases the inputs, so they follow its visibility.
 */
#include "frontend/hud/vehicle/SwitchTransformableObjectsControl.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/hints/HintsBarManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "frontend/hud/vehicle/IVehicleViewController.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::SwitchTransformableObjectsControl) { ENGINE_FIELD(m_AvaiableButtons); }

namespace App {

namespace {

/// The kinds of vehicle that one direction of the D-pad switches to.
struct DPadBindSettings {
    // Takes a pointer to a member of InputActions, not an action, so the table can be built
    // without an input object.
    DPadBindSettings(ButtonAction InputActions::* inAction, const char* name, int textID,
                     engine::List<VehicleType> types)
        : action(inAction), usedTypes(std::move(types)) {
        hint.InputActionName = name;
        hint.UseCustomLocalizationID = true;
        hint.CustomLocalizationID = textID;
    }

    ButtonAction InputActions::* action;
    engine::List<VehicleType> usedTypes;
    HintDefinition hint;
};

const std::array<DPadBindSettings, 4>& DPadBindings() {
    // Built once and kept for the whole run. The input callbacks hold references to its entries,
    // so it must not become a temporary or a local copy.
    static const std::array<DPadBindSettings, 4> bindings{{
        {&InputActions::DPadLeft, "DPadLeft", 23496, {VehicleType::Transformer}},
        {&InputActions::DPadUp, "DPadUp", 23499, {VehicleType::Helicopter, VehicleType::Airplane}},
        {&InputActions::DPadRight, "DPadRight", 23497, {VehicleType::Animal}},
        {&InputActions::DPadDown, "DPadDown", 23498, {VehicleType::Car, VehicleType::Tank}},
    }};
    return bindings;
}

VehicleType KindOfForm(const TransformableSettings& form) {
    // The result is used unchecked: the ID of every form must be present in the vehicle settings.
    return SettingsManager::VehicleSettings()->GetSettings(form.m_VehicleID)->type;
}

}

void SwitchTransformableObjectsControl::Initialize(const engine::Ref<ITransformableViewController>& controller) {
    m_input = ServiceLocator::GetInput();
    m_Controller = controller;
    m_HintsBarManager = ServiceLocator::Get<HintsBarManager>(false);
    HideButtons();
}

void SwitchTransformableObjectsControl::OnShow() {
    // Clears the forms, clicks, inputs and hints of the last show, so a vehicle without other
    // forms ends up with an empty control.
    OnHide();
    const auto transformable = m_Controller->TransformableObject();
    if (!transformable) return;
    m_TransformableObjectData = transformable->m_TransformableObjectData;
    ShowButtons();
    if (IsActiveAndEnabled()) RegisterInputs(); // else it would listen on after its screen is gone
    RefreshHints();
}

void SwitchTransformableObjectsControl::OnHide() {
    m_TransformableObjectData = {};
    HideButtons();
}

void SwitchTransformableObjectsControl::OnObjectEnabled() {
    // The object may be enabled before Initialize has fetched the input; in that case there is
    // nothing to register with yet.
    if (m_input) RegisterInputs(); // also after a transformation that was aborted
    RefreshHints();
}

void SwitchTransformableObjectsControl::OnObjectDisabled() {
    m_Inputs.Clear();
    HideHints();
}

VehicleType SwitchTransformableObjectsControl::CurrentKind() const {
    // Requires the controller to hold a vehicle.
    return m_Controller->VehicleComponents()->Settings()->type;
}

/// It stands on the button's face.
static Ref<engine::Image> Picture(const Ref<engine::Button>& button) {
    return button->Sceneling()->Child(0)->FindComponent<engine::Image>();
}

void SwitchTransformableObjectsControl::ShowButtons() {
    const auto& forms = m_TransformableObjectData.m_AvailableSettings;
    // Forms and buttons are paired by index and the shorter list sets the limit: with five forms
    // and four buttons, the fifth form gets no button.
    for (int i = 0; i < std::min(forms.Count(), m_AvaiableButtons.Count()); ++i) {
        const VehicleType kind = KindOfForm(forms[i]);
        // The current kind is skipped but keeps its index, so its button stays hidden and the
        // others do not move up.
        if (kind == CurrentKind()) continue;
        const auto& button = m_AvaiableButtons[i];
        Picture(button)->SetSprite(SettingsManager::GameSettings()->GetVehicleIcon(kind, forms[i].m_VehicleID));
        button->Sceneling()->SetActive(true);
        // The ID is copied into the callback, so the click does not depend on the list of forms,
        // which OnHide empties.
        m_Clicks.OnClick(button, [this, id = forms[i].m_VehicleID] { OnButtonClickAction(id); });
    }
}

void SwitchTransformableObjectsControl::HideButtons() {
    // Releases the callbacks before the buttons are emptied; the next ShowButtons would otherwise
    // add to them.
    m_Clicks.Clear();
    for (const auto& button : m_AvaiableButtons) {
        Picture(button)->SetSprite({});
        button->Sceneling()->SetActive(false);
    }
    HideHints();
    m_Inputs.Clear();
}

void SwitchTransformableObjectsControl::HideHints() {
    if (!m_HintsBarManager) return;
    for (const auto& binding : DPadBindings()) m_HintsBarManager->RemoveHint(TargetHintBar::Top, binding.hint);
}

void SwitchTransformableObjectsControl::RefreshHints() {
    if (!m_HintsBarManager || !IsActiveAndEnabled()) return;
    for (const auto& form : m_TransformableObjectData.m_AvailableSettings)
        for (const auto& binding : DPadBindings())
            if (binding.usedTypes.Contains(KindOfForm(form)))
                m_HintsBarManager->AddHint(TargetHintBar::Top, binding.hint);
}

void SwitchTransformableObjectsControl::RegisterInputs() {
    // Both OnShow and enabling the object can lead here; clearing first keeps one press from being
    // handled twice.
    m_Inputs.Clear();
    for (const auto& binding : DPadBindings())
        m_Inputs.OnClick((*m_input).*binding.action, [this, &binding] { OnDpad(binding.usedTypes); });
}

void SwitchTransformableObjectsControl::OnDpad(const engine::List<VehicleType>& usedTypes) {
    // Copied: a switch may show the screen anew.
    const auto forms = m_TransformableObjectData.m_AvailableSettings;
    const VehicleType current = CurrentKind();
    for (const auto& form : forms) {
        const VehicleType kind = KindOfForm(form);
        // Skips the form he is already in and those that belong to another direction. Pressing
        // left as a car, for example, passes over every form that is not of the Transformer kind.
        if (kind == current || !usedTypes.Contains(kind)) continue;
        OnButtonClickAction(form.m_VehicleID);
    }
}

}
