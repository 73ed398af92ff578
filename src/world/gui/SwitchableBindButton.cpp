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

/// Holds its action down until it is clicked again, or until the stick that steers the action rests. With a stick, the
/// action also lasts for as long as a finger stays on the button.
class SwitchableBindButton final : public engine::Component {
    ENGINE_TYPE(SwitchableBindButton)
public:
    /// After a rebuild of the actions.
    void RefreshInput();

private:
    void OnObjectCreated() override;
    void OnObjectDisabled() override { Switch(false); }
    void OnPhysicsStep(float deltaTime) override;
    void Click();
    void Switch(bool isOn);
    void FollowStick(float deltaTime);
    void FollowFinger(float deltaTime);
    bool CanUse() const;

    std::string InputActionName;
    std::string Stick;                   ///< the action counts only while this one is pushed; empty for always
    engine::Ref<engine::Sceneling> Mark; ///< seen while it is on; may be missing
    bool NeedsGun = true;                ///< shown only while the hero can aim and shoot
    engine::Ref<Button> m_button;
    engine::Ref<engine::Image> m_image;
    engine::Ref<IButtonAction> m_buttonAction;
    engine::Ref<IAxes2Action> m_Stick;
    bool m_IsOn = false, m_WasPushed = false;
    float m_Rest = 0; ///< seconds for which the stick has been in its middle
    float m_Held = 0; ///< seconds for which a finger has been on the button
};

constexpr float StickRest = 0.25f; ///< seconds; a thumb that turns back passes the middle sooner
constexpr float StickPushed = 0.1f;
constexpr float LongestTap = 0.35f; ///< seconds; who holds it for longer wants it to end as he lets go

void SwitchableBindButton::OnObjectCreated() {
    m_button = FindComponent<Button>();
    m_image = FindComponent<engine::Image>();
    m_button->Clicked().Add(this, &SwitchableBindButton::Click);
    RefreshInput();
}

void SwitchableBindButton::RefreshInput() {
    m_buttonAction = ServiceLocator::GetInput()->GetButtonAction(InputActionName);
    if (!Stick.empty()) m_Stick = ServiceLocator::GetInput()->GetAxes2Actionw(Stick);
    Switch(false);
}
bool SwitchableBindButton::CanUse() const { return ServiceLocator::GetInput()->CanUseAction(InputActionName); }

void SwitchableBindButton::Click() {
    const bool wasOn = m_IsOn;
    if (!wasOn && (!CanUse() || m_Held > LongestTap)) return;
    Switch(!wasOn);
    if (wasOn)
        m_buttonAction->SetSwitchedUpState();
    else if (!m_Stick)
        m_buttonAction->SetSwitchedDownState();
}

void SwitchableBindButton::Switch(bool isOn) {
    m_IsOn = isOn;
    m_WasPushed = false;
    m_Rest = 0;
    m_Held = 0;
    if (m_buttonAction) m_buttonAction->SetSwitchedState(isOn && !m_Stick);
    if (Mark) Mark->SetActive(isOn);
}

/// Nobody wants to go on when he lets go of the stick.
void SwitchableBindButton::FollowStick(float deltaTime) {
    const bool isPushed = m_Stick->GetAxes().Length() >= StickPushed;
    m_buttonAction->SetSwitchedState(isPushed);
    m_WasPushed |= isPushed;
    m_Rest = isPushed ? 0 : m_Rest + deltaTime;
    if (m_WasPushed && m_Rest > StickRest) Switch(false);
}

void SwitchableBindButton::FollowFinger(float deltaTime) {
    const bool isHeld = m_button->IsPressed() && CanUse();
    if (!m_IsOn && (isHeld || m_Held > 0))
        m_buttonAction->SetSwitchedState(isHeld && m_Stick->GetAxes().Length() >= StickPushed);
    m_Held = isHeld ? m_Held + deltaTime : 0;
}

void SwitchableBindButton::OnPhysicsStep(float deltaTime) {
    if (!m_buttonAction) return;
    if (m_IsOn && !CanUse()) Switch(false);
    if (m_IsOn && m_Stick) FollowStick(deltaTime);
    if (m_Stick) FollowFinger(deltaTime);
    if (const auto face = m_button.As<ButtonChangeSpriteByState>(); face && !face->IsPressedButton())
        face->SetSelected(m_IsOn);
    const auto director = ServiceLocator::Get<GameplayDirectorBase>(false);
    const auto player = director ? director->Player() : nullptr;
    const auto controller = player ? player->FindComponent<PlayerController>() : nullptr;
    if (controller && NeedsGun) { // without a hero it keeps its state: a held action can be released
        const bool canShoot = controller->CanActivateAimingShooting();
        m_button->SetEnabled(canShoot);
        if (m_image) m_image->SetEnabled(canShoot);
    }
    m_buttonAction->ResetSwitchedStates();
}

}

ENGINE_DESCRIBE(App::SwitchableBindButton) {
    ENGINE_FIELD(InputActionName);
    ENGINE_FIELD(Stick);
    ENGINE_FIELD(Mark);
    ENGINE_FIELD(NeedsGun);
}
