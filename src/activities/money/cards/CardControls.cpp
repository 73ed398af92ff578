/*
 * Turns the cards of a grid over. A click reaches whatever handler m_OnClick holds,
 * StartTurningCard sets the face and arms the turn, and OnFrame carries it out over the next
 * frames, changing m_IsFacedUp only at the end. ShowSide is virtual, so a numbered card keeps its
 * text in step with the same turn.
 */
#include "activities/money/cards/CardControls.h"

#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

ENGINE_DESCRIBE(App::CardControlBase) {
    ENGINE_FIELD(m_Button);
    ENGINE_FIELD(m_ImageBackground);
    ENGINE_FIELD(m_ImageHidden);
    ENGINE_FIELD(m_ImageExposed);
}
ENGINE_DESCRIBE(App::CardTreasureControl) {}
ENGINE_DESCRIBE(App::CardNumberControl) { ENGINE_FIELD(m_Text); }

namespace App {

void CardControlBase::Initialize(int id, OnClick onClick) {
    // Also puts the kind back to Default and the reward to 0, which makes the card free to be
    // dealt; Restart leaves both alone.
    CardInfo = {id};
    // The listener looks up m_OnClick at each click, so Restart can replace the handler and
    // Deinitialize can empty it without touching the button.
    m_Button->Clicked().Add(this, [this] {
        if (Interactable && m_OnClick) m_OnClick(this);
    });
    Restart(std::move(onClick));
}

void CardControlBase::Restart(OnClick onClick) {
    m_OnClick = std::move(onClick);
    Interactable = true;
    IsResolved = m_IsFacedUp = m_IsRequiredRotateCard = false;
    // A turn cut short would leave the card narrowed.
    Sceneling()->SetLocalScale(engine::Vector3::One);
    ShowSide(false);
}

void CardControlBase::SetToDefaultState(const engine::Held<engine::Sprite>& back) {
    m_ImageHidden->SetSprite(back);
    ShowSide(false);
}

void CardControlBase::StartTurningCard(const engine::Held<engine::Sprite>& face) {
    m_ImageExposed->SetSprite(face);
    m_IsRequiredRotateCard = true;
    m_Angle = 0;
}

void CardControlBase::ShowSide(bool isFace) {
    m_ImageHidden->Sceneling()->SetActive(!isFace);
    m_ImageExposed->Sceneling()->SetActive(isFace);
}

void CardControlBase::OnFrame(float) {
    constexpr float Speed = 1000; // degrees per second
    if (!m_IsRequiredRotateCard) return;
    const float before = std::exchange(m_Angle, std::min(m_Angle + Speed * engine::Time::UnscaledDelta(), 180.f));
    // Comparing both angles swaps the sides once, while the card is edge-on, even if a long frame
    // jumps from 80 to 120 degrees.
    if (before < 90 && m_Angle >= 90) ShowSide(!m_IsFacedUp);
    Sceneling()->SetLocalScale({std::abs(std::cos(m_Angle * std::numbers::pi_v<float> / 180)), 1, 1});
    if (m_Angle < 180) return;
    m_IsRequiredRotateCard = false;
    m_IsFacedUp = !m_IsFacedUp;
}

void CardNumberControl::ShowSide(bool isFace) {
    CardControlBase::ShowSide(isFace);
    // The base has just shown this image for the back; here the number stands in for it.
    m_ImageHidden->Sceneling()->SetActive(false);
    m_Text->SetText(std::to_string(CardInfo.ID));
    m_Text->Sceneling()->SetActive(!isFace);
}

void CardNumberControl::DisableCard() {
    Interactable = false;
    m_Text->Sceneling()->SetActive(false);
}

void CardNumberControl::HightlightCard() { m_ImageBackground->SetColor(Feedback::Green); }

void CardNumberControl::HideCard() {
    DisableCard();
    m_ImageBackground->SetEnabled(false);
}

}
