/*
 * Turns input on the skills screen into calls on its controller, and draws the values the
 * controller sets. The controller is a component on the same object and writes to the view's
 * variables; OnRefresh then updates just the widgets whose variable has changed. Stick, key and
 * button input ends in the same controller methods, in part by clicking the on-screen buttons. The
 * ability slots are collected and numbered once, in OnInitialize, before the controller can fill
 * them.
 */
#include "activities/shop/screens/SkillsView.h"

#include "activities/shop/screens/ArrowKeys.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/gui/controls/GuiEffects.h"
#include "foundation/gui/controls/UIEffects.h"
#include "foundation/input/InputActions.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/sound/CameraSounds.h"

ENGINE_DESCRIBE(App::SkillsView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(buttonResetSkills);
    ENGINE_FIELD(buttonTabSkills);
    ENGINE_FIELD(buttonTabAbilities);
    ENGINE_FIELD(textName);
    ENGINE_FIELD(textDescription);
    ENGINE_FIELD(textAttributesDescription);
    ENGINE_FIELD(textNextLevel);
    ENGINE_FIELD(textSkillPoints);
    ENGINE_FIELD(textLevelCurrent);
    ENGINE_FIELD(textLevelNext);
    ENGINE_FIELD(textResetCost);
    ENGINE_FIELD(skillImage);
    ENGINE_FIELD(imageProgress);
    ENGINE_FIELD(abilitiesContainer);
    ENGINE_FIELD(autoScroll);
    ENGINE_FIELD(tutorialTargets);
    ENGINE_FIELD(m_Stars);
    ENGINE_FIELD(m_LearnedSound);
    ENGINE_FIELD(m_PicturePulse);
}

namespace App {

using engine::Color, engine::Name;

// The bindings keep this raw pointer, so the controller has to live as long as they do.
SkillsViewController* SkillsView::Controller() const { return FindComponent<SkillsViewController>().Get(); }

void SkillsView::OnInitialize() {
    BaseView::OnInitialize();
    abilitiesContainer->FindAllInChildren(AbilitySlots, true);
    // A slot's number is its place in the found list, and the controller uses the same number as
    // an index into the player's active abilities. A change in the order of the slots therefore
    // changes which ability each one shows.
    for (int i = 0; i < AbilitySlots.Count(); ++i)
        AbilitySlots[i]->Initialize(i, {Controller(), &SkillsViewController::OnAbilitySelected});
}

void SkillsView::Celebrate() {
    m_Stars->Play();
    CameraSounds::Play(m_LearnedSound);
    m_PicturePulse->Activate(0, true, 1);
}

void SkillsView::OnRegisterInputs() {
    using enum Axes2UsedDirection;
    using Controls = SkillsViewController;
    BaseView::OnRegisterInputs();
    const auto call = [controller = Controller()](void (Controls::*operation)()) {
        // Captures by value, because the callback outlives both this lambda and the function
        // around it.
        return [=] { (controller->*operation)(); };
    };
    // With two tabs, both shoulder inputs can do the same: go to the other one. The open tab is
    // read at the press, and the click takes the same route as a pointer click on the tab.
    const auto switchTab = [this] { (IsTabSkillsSelected.Value() ? buttonTabAbilities : buttonTabSkills)->Click(); };
    inputs.OnClick(buttonClose, call(&Controls::OnClose));
    inputs.OnClick(buttonResetSkills, call(&Controls::OnResetSkills));
    inputs.OnClick(buttonTabSkills, call(&Controls::OnSkillsTabSelected));
    inputs.OnClick(buttonTabAbilities, call(&Controls::OnAbilitiesTabSelected));
    inputs.OnClick(m_input->Pause, call(&Controls::OnClose));
    inputs.OnClick(m_input->No, call(&Controls::OnClose));
    inputs.OnClick(m_input->Yes, call(&Controls::ConfirmItem));
    inputs.OnClick(m_input->AltGUI_LB, switchTab);
    inputs.OnClick(m_input->AltGUI_RB, switchTab);
    inputs.OnClick(m_input->AltGUI2, [this] { buttonResetSkills->Click(); });
    // D-pad right, left and down open the choice for slots 0, 1 and 2 directly, without hovering
    // them first.
    inputs.OnStick(m_input->DPadJoystick, Right, call(&Controls::SelectPrimary));
    inputs.OnStick(m_input->DPadJoystick, Left, call(&Controls::SelectSecondary));
    inputs.OnStick(m_input->DPadJoystick, Down, call(&Controls::SelectTertiary));
    for (const auto& [way, step] : {std::pair{Down, &Controls::SelectNextItem},
                                    {Up, &Controls::SelectPrevItem},
                                    {Right, &Controls::IncrementSlotSelection},
                                    {Left, &Controls::DecrementAbilitySelection}}) {
        // The left stick leaves arrow keys out; the right stick takes each move.
        inputs.OnStick(m_input->Joystick, way, UnlessArrowKey(call(step)));
        inputs.OnStick(m_input->RightJoystick, way, call(step));
    }
}

void SkillsView::OnRefresh(bool) {
    for (const auto& [var, text] : {std::pair{&Name, textName}, {&Description, textDescription}})
        if (VarIsDirty(*var)) text->SetText(var->Value());
    if (VarIsDirty(AttributesDescription)) { // this level and the next, side by side: a blank line divides them
        const std::string& levels = AttributesDescription.Value();
        // The divider comes from the way the controller builds the text: each attribute line ends
        // in \n\r, and the blank line's \n after it completes the first \r\n. In
        // "A\nx\n\r\nB\ny\n\r" it is found at 4, so "A\nx\n" goes to the left and the text from 6,
        // "B\ny\n\r", to the right. If there is no divider, end becomes the full length and all
        // the text stays on the left.
        const size_t end = std::min(levels.find("\r\n"), levels.size());
        textAttributesDescription->SetText(levels.substr(0, end));
        // The start is clamped because end + 2 would lie past the end of undivided text, and
        // substr throws for such a position.
        textNextLevel->SetText(levels.substr(std::min(end + 2, levels.size())));
        textNextLevel->Sceneling()->SetActive(!textNextLevel->GetText().empty()); // one level has the whole width
    }
    for (const auto& [var, text] :
         {std::pair{&SkillPoints, textSkillPoints}, {&LevelCurrent, textLevelCurrent}, {&LevelNext, textLevelNext}})
        if (VarIsDirty(*var)) text->SetText(std::to_string(var->Value()));
    // The open tab shows its button's selected sprite and the other one its disabled sprite. This
    // is looks only: neither button is switched off here.
    for (const auto& [var, tab] :
         {std::pair{&IsTabSkillsSelected, buttonTabSkills}, {&IsTabAbilitiesSelected, buttonTabAbilities}})
        if (VarIsDirty(*var))
            tab->FindComponent<engine::Image>()->SetSprite(var->Value() ? tab->Sprites().selected
                                                                        : tab->Sprites().disabled);
    if (VarIsDirty(Icon)) {
        skillImage->SetSprite(Icon.Value());
        // Without an icon the picture is hidden, so no empty image is drawn.
        skillImage->Sceneling()->SetActive(bool(Icon.Value()));
    }
    if (VarIsDirty(Progress)) imageProgress->SetFillAmount(Progress.Value());
    if (VarIsDirty(ResetCost))
        textResetCost->SetText(CurrencyTypeExt::GetFormatWithSymbol(CurrencyType::GameMoney, ResetCost.Value()));
    // Green when the player has enough for the reset, red when not; the button itself stays as it
    // is.
    if (VarIsDirty(CanResetSkills)) textResetCost->SetColor(CanResetSkills.Value() ? Color::Green : Color::Red);
}

}
