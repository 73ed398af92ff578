/*
 * Highlights the skills button with colour and scaling while the player save holds unspent points.
 * Initialization checks once and then subscribes to two messages: a level-up runs the same check
 * again, while closing the skills screen switches the effect off.
 */
#include "activities/quests/screens/LevelUpNotifyControl.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/gui/controls/UIEffects.h"
#include "foundation/save/SaveEntities.h"

ENGINE_DESCRIBE(App::LevelUpNotifyControl) { ENGINE_FIELD(m_SkillButton); }

namespace App {

void LevelUpNotifyControl::OnInitialize() {
    m_UIScaleEffect = m_SkillButton->FindComponent<UIScaleEffect>();
    // Has to be read before the first check, which may already paint the button yellow; yellow
    // would then be the colour to return to.
    m_DefaultColor = m_SkillButton->Target()->GetColor();
    CheckFreeSkillPoints();
    ServiceLocator::SubscribeMessage(MessageID::Player::LevelUp, this, &LevelUpNotifyControl::OnLevelUp);
    ServiceLocator::SubscribeMessage(MessageID::GUI::CloseSkills, this, &LevelUpNotifyControl::OnCloseSkills);
}

bool LevelUpNotifyControl::HasFreeSkillPoints() const {
    return frontend->Scene()->Saves()->playerSave.SkillPoints.Value() > 0;
}

void LevelUpNotifyControl::SetActiveEffect(bool isActive) {
    constexpr engine::Color Yellow{1, 0.9215686f, 0.0156863f, 1};
    if (isActive)
        m_UIScaleEffect->Activate(0, false, 0);
    else
        m_UIScaleEffect->Deactivate();
    ChangeColorButton(isActive ? Yellow : m_DefaultColor);
}

void LevelUpNotifyControl::ChangeColorButton(engine::Color color) {
    engine::ColorBlock colors = m_SkillButton->Colors();
    // Only the normal state changes; the copied block carries the other colours back as they were.
    colors.normal = color;
    m_SkillButton->SetColors(colors);
    m_SkillButton->Target()->SetColor(color);
}

}
