#include "activities/shop/screens/SkillsView.h"

#include "activities/shop/screens/InputBinder.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/save/CurrencyType.h"
#include "activities/shop/screens/MenuStick.h"

ENGINE_DESCRIBE(App::SkillsView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(buttonResetSkills);
    ENGINE_FIELD(buttonTabSkills);
    ENGINE_FIELD(buttonTabAbilities);
    ENGINE_FIELD(textName);
    ENGINE_FIELD(textDescription);
    ENGINE_FIELD(textAttributesDescription);
    ENGINE_FIELD(textSkillPoints);
    ENGINE_FIELD(textLevelCurrent);
    ENGINE_FIELD(textLevelNext);
    ENGINE_FIELD(textResetCost);
    ENGINE_FIELD(skillImage);
    ENGINE_FIELD(imageProgress);
    ENGINE_FIELD(abilitiesContainer);
    ENGINE_FIELD(autoScroll);
    ENGINE_FIELD(tutorialTargets);
}

namespace App {

using engine::Color, engine::Name;

SkillsViewController* SkillsView::Controller() const { return FindComponent<SkillsViewController>().Get(); }

void SkillsView::OnInitialize() {
    BaseView::OnInitialize();
    abilitiesContainer->FindAllInChildren(AbilitySlots, true);
    for (int i = 0; i < AbilitySlots.Count(); ++i)
        AbilitySlots[i]->Initialize(i, {Controller(), &SkillsViewController::OnAbilitySelected});
}

void SkillsView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    buttonClose->Clicked().Add(Controller(), &SkillsViewController::OnClose);
    buttonResetSkills->Clicked().Add(Controller(), &SkillsViewController::OnResetSkills);
    buttonTabSkills->Clicked().Add(Controller(), &SkillsViewController::OnSkillsTabSelected);
    buttonTabAbilities->Clicked().Add(Controller(), &SkillsViewController::OnAbilitiesTabSelected);
}

void SkillsView::OnHide(bool suspend) {
    BaseView::OnHide(suspend);
    for (const auto& button : {buttonClose, buttonResetSkills, buttonTabSkills, buttonTabAbilities})
        button->Clicked().Clear();
}

void SkillsView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    BindInputs(true);
}

void SkillsView::OnUnregisterInputs() {
    BaseView::OnUnregisterInputs();
    BindInputs(false);
}

void SkillsView::BindInputs(bool isBound) {
    using enum Axes2UsedDirection;
    if (!m_input) return;
    const InputBinder toView{this, isBound};
    toView(m_input->AltGUI_LB, &SkillsView::SwitchTab);
    toView(m_input->AltGUI_RB, &SkillsView::SwitchTab);
    toView(m_input->AltGUI2, &SkillsView::ClickReset);

    const InputBinder bind{Controller(), isBound};
    bind(m_input->Pause, &SkillsViewController::OnClose);
    bind(m_input->No, &SkillsViewController::OnClose);
    bind(m_input->Yes, &SkillsViewController::ConfirmItem);
    bind(m_input->DPadJoystick, Right, &SkillsViewController::SelectPrimary);
    bind(m_input->DPadJoystick, Left, &SkillsViewController::SelectSecondary);
    bind(m_input->DPadJoystick, Down, &SkillsViewController::SelectTertiary);
    if (!isBound) return;
    for (const auto& [way, step] : {std::pair{Down, &SkillsViewController::SelectNextItem},
                                    {Up, &SkillsViewController::SelectPrevItem},
                                    {Right, &SkillsViewController::IncrementSlotSelection},
                                    {Left, &SkillsViewController::DecrementAbilitySelection}}) {
        const auto move = [this, step] { (Controller()->*step)(); };
        inputs.OnStick(m_input->Joystick, way, UnlessArrowKey(move));
        inputs.OnStick(m_input->RightJoystick, way, move);
    }
}

void SkillsView::SwitchTab() { (IsTabSkillsSelected.Value() ? buttonTabAbilities : buttonTabSkills)->Click(); }

void SkillsView::ClickReset() { buttonResetSkills->Click(); }

void SkillsView::OnRefresh(bool) {
    for (const auto& [var, text] : {std::pair{&Name, textName},
                                    {&Description, textDescription},
                                    {&AttributesDescription, textAttributesDescription}})
        if (VarIsDirty(*var)) text->SetText(var->Value());
    for (const auto& [var, text] :
         {std::pair{&SkillPoints, textSkillPoints}, {&LevelCurrent, textLevelCurrent}, {&LevelNext, textLevelNext}})
        if (VarIsDirty(*var)) text->SetText(std::to_string(var->Value()));
    for (const auto& [var, tab] :
         {std::pair{&IsTabSkillsSelected, buttonTabSkills}, {&IsTabAbilitiesSelected, buttonTabAbilities}})
        if (VarIsDirty(*var))
            tab->FindComponent<engine::Image>()->SetSprite(var->Value() ? tab->Sprites().selected
                                                                        : tab->Sprites().disabled);
    if (VarIsDirty(Icon)) {
        skillImage->SetSprite(Icon.Value());
        skillImage->Sceneling()->SetActive(bool(Icon.Value()));
    }
    if (VarIsDirty(Progress)) imageProgress->SetFillAmount(Progress.Value());
    if (VarIsDirty(ResetCost))
        textResetCost->SetText(CurrencyTypeExt::GetFormatWithSymbol(CurrencyType::GameMoney, ResetCost.Value()));
    if (VarIsDirty(CanResetSkills)) textResetCost->SetColor(CanResetSkills.Value() ? Color::Green : Color::Red);
}

}
