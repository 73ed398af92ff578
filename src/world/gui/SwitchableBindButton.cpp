#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/QuantityControl.h"
#include "foundation/input/InputActions.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/PlayerController.h"

namespace App {

using engine::Button;

/// Holds its action down until it is clicked again or a key of the action is let go. It is shown only while the hero
/// can aim and shoot.
class SwitchableBindButton final : public engine::Component {
    ENGINE_TYPE(SwitchableBindButton)
public:
    /// After a rebuild of the actions.
    void RefreshInput();

private:
    void OnObjectCreated() override;
    void OnObjectDisabled() override {
        if (m_buttonAction) m_buttonAction->SetSwitchedState(false);
    }
    void OnPhysicsStep(float) override;
    void Click();
    bool CanUse() const;

    std::string InputActionName;
    engine::Ref<Button> m_button;
    engine::Ref<engine::Image> m_image;
    engine::Ref<IButtonAction> m_buttonAction;
};

void SwitchableBindButton::OnObjectCreated() {
    m_button = FindComponent<Button>();
    m_image = FindComponent<engine::Image>();
    m_button->Clicked().Add(this, &SwitchableBindButton::Click);
    RefreshInput();
}

void SwitchableBindButton::RefreshInput() {
    m_buttonAction = ServiceLocator::GetInput()->GetButtonAction(InputActionName);
}
bool SwitchableBindButton::CanUse() const { return ServiceLocator::GetInput()->CanUseAction(InputActionName); }

void SwitchableBindButton::Click() {
    const bool wasOn = m_buttonAction->GetSwitchedState();
    if (!wasOn && !CanUse()) return;
    m_buttonAction->SetSwitchedState(!wasOn);
    if (wasOn)
        m_buttonAction->SetSwitchedUpState();
    else
        m_buttonAction->SetSwitchedDownState();
}

void SwitchableBindButton::OnPhysicsStep(float) {
    if (!m_buttonAction) return;
    // A phone may have a gamepad, too: whoever lets its trigger go ends what his finger began.
    if (!CanUse() || m_buttonAction->GetButtonUp()) m_buttonAction->SetSwitchedState(false);
    if (const auto face = m_button.As<ButtonChangeSpriteByState>(); face && !face->IsPressedButton())
        face->SetSelected(m_buttonAction->GetSwitchedState());
    const auto director = ServiceLocator::Get<GameplayDirectorBase>(false);
    const auto player = director ? director->Player() : nullptr;
    const auto controller = player ? player->FindComponent<PlayerController>() : nullptr;
    if (controller) { // without a hero it keeps its state: a held action can be released
        const bool canShoot = controller->CanActivateAimingShooting();
        m_button->SetEnabled(canShoot);
        if (m_image) m_image->SetEnabled(canShoot);
    }
    m_buttonAction->ResetSwitchedStates();
}

}

ENGINE_DESCRIBE(App::SwitchableBindButton) { ENGINE_FIELD(InputActionName); }
