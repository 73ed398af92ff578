/*
 * Declares a control whose two message handlers share one switch: one decides from the saved
 * points, the other passes false outright.
 */
#pragma once
#include "engine/math/Vector.h"
#include "foundation/gui/MvcApp.h"

namespace engine {
class Button;
}

namespace App {

class UIScaleEffect;

/// Makes the skills button pulse while there are skill points to spend.
class LevelUpNotifyControl final : public GUIBehaviour {
    ENGINE_TYPE(LevelUpNotifyControl)
public:
    bool HasFreeSkillPoints() const;
    void CheckFreeSkillPoints() { SetActiveEffect(HasFreeSkillPoints()); }
    void SetActiveEffect(bool isActive);

private:
    void OnInitialize() override;
    void OnLevelUp(const engine::Payload&, const engine::Payload&) { CheckFreeSkillPoints(); }
    // Points may be left over; the effect still stays off until the next check.
    void OnCloseSkills(const engine::Payload&, const engine::Payload&) { SetActiveEffect(false); }
    void ChangeColorButton(engine::Color color);

    engine::Ref<engine::Button> m_SkillButton;
    engine::Ref<UIScaleEffect> m_UIScaleEffect;
    // The target's colour at initialization, restored when the effect goes off.
    engine::Color m_DefaultColor;
};

}
