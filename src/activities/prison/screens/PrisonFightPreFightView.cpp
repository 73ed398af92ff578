// The screen before a fight: both teams, and the stakes of a bet.
#include "activities/prison/RingEntrance.h"
#include "activities/prison/screens/PrisonFightScreen.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/TabsParent.h"

namespace App {

using engine::Button, engine::List, engine::Ref;

/// One fighter's name, stats and live picture. Its camera goes to the fighter, who is parked out of sight.
class PrisonFightFighterSubView final : public engine::Component {
    ENGINE_TYPE(PrisonFightFighterSubView)
public:
    // Links camera, texture and image, so that what the camera sees of the fighter appears in the
    // frame. Meant to run once per frame object, since the camera leaves the frame's hierarchy
    // here.
    void Init(const Ref<BaseFighter>& fighter) {
        // Each frame has its own texture, twice as high as wide for a standing figure. Depth is
        // needed for the nearer parts of the model to cover those behind.
        renderTexture = engine::NewAsset<engine::Texture>(
            "fighter preview", engine::TextureInfo{.width = 128, .height = 256, .hasDepth = true});
        renderCamera->SetTarget(renderTexture);
        fighterRenderImage->SetTexture(renderTexture);
        fighterNameText->SetText(fighter->Stats.NameDificulty());
        fighterStatsText->SetText(fighter->Stats.ToString());
        // The fighter has to be active to be drawn at all.
        fighter->Sceneling()->SetActive(true);
        fighter->EnterRingController->SwitchToCameraPreviewMode();
        const auto eye = renderCamera->Sceneling();
        // From here on the camera belongs to the fighter's hierarchy and no longer goes away with
        // the frame; `Cleanup` deals with that. The local values below are relative to the new
        // parent, so they must come after this line.
        eye->SetParent(fighter->Sceneling());
        eye->SetLocalPosition({0, 0.86f, 5.66f});
        // The camera stands 5.66 in front of the fighter, and the half turn makes it look back at
        // him.
        eye->SetLocalRotation(engine::Quaternion::Euler(0, 180, 0));
        // Undoes any scale carried over from the frame's own hierarchy.
        eye->SetLocalScale({1, 1, 1});
        eye->SetActive(true);
    }
    /// And the spotlight below it.
    void TurnOffCamera() { renderCamera->Sceneling()->SetActive(false); }
    // Must run before the frame is destroyed, while it still knows the camera. The target is taken
    // off first, so the camera no longer refers to the frame's texture.
    void Cleanup() {
        renderCamera->SetTarget({});
        renderCamera->Sceneling()->Destroy();
    }

private:
    Ref<engine::RawImage> fighterRenderImage;
    Ref<engine::Text> fighterNameText, fighterStatsText;
    Ref<engine::Camera> renderCamera;
    engine::Held<engine::Texture> renderTexture;
};

class PrisonFightPreFightView final : public PrisonFightView<PanelType::PrisonFightPreFight> {
    ENGINE_TYPE(PrisonFightPreFightView)
public:
    // An index outside the list is ignored, so stepping stops at both ends: with 4 bets, going on
    // from index 3 asks for 4 and changes nothing. The bet is chosen by clicking its button, which
    // updates `m_idxBet` and the controller's amount together; setting the index alone would leave
    // the old stake.
    void SelectBet(int index) {
        if (index < 0 || index >= betButtons.Count()) return;
        betButtons[index]->Click();
    }

    Ref<Button> fightButton, backButton;

private:
    void Init() override {
        fightManager = ServiceLocator::Get<PrisonFightManager>();
        // Also catches clicks made with the pointer, so that stepping continues from the bet last
        // clicked. `i` is copied, since the loop variable is gone when the click comes.
        for (int i = 0; i < betButtons.Count(); ++i) betButtons[i]->Clicked().Add(this, [this, i] { m_idxBet = i; });
    }
    bool IsBet() const { return fightManager->CurrentFightSource == FightSource::Bet; }
    // Rebuilds the frames at each show, resumed or not, because the fighters may have changed
    // since the last one.
    void OnShow(bool resume) override {
        PrisonFightView::OnShow(resume);
        m_input->SetInputDelay(0.5f); // the second of two quick presses would pay for a bet that he has not chosen
        // The list is emptied before the old frames are destroyed, so `m_Frames` holds nothing but
        // the new ones afterwards.
        for (const auto& frame : std::exchange(m_Frames, {})) {
            frame->Cleanup();
            frame->Sceneling()->SetActive(false);
            frame->Sceneling()->Destroy();
        }
        for (const auto& fighter : fightManager->LeftSideFighters())
            AddFrame(fighter, leftSubViewBlueprint, LeftFightersParent);
        for (const auto& fighter : fightManager->RightSideFighters())
            AddFrame(fighter, rightSubViewBlueprint, RightFightersParent);
        bettingTabs->Sceneling()->SetActive(IsBet());
        // A fresh show starts at the first bet, a resumed one clicks the previous bet again.
        // Either way the controller receives an amount before the player can confirm.
        if (IsBet()) SelectBet(resume ? m_idxBet : 0);
        for (const auto& scrollbar : scrollbars) scrollbar->SetValue(0); // they count from the top
    }
    // Stops the previews from being rendered behind other screens. The frames themselves stay
    // until the next `OnShow` replaces them.
    void OnHide(bool) override {
        for (const auto& frame : m_Frames) frame->TurnOffCamera();
    }
    // The blueprint must carry a `PrisonFightFighterSubView`, since the result of the search is
    // used at once.
    void AddFrame(const Ref<BaseFighter>& fighter, const engine::Held<engine::Blueprint>& blueprint,
                  const Ref<engine::Sceneling>& parent) {
        m_Frames.Add(blueprint->Instantiate(parent)->FindComponent<PrisonFightFighterSubView>());
        m_Frames.Last()->Init(fighter);
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        Map(m_input->Yes, fightButton);
        Map(m_input->No, backButton);
        // Runs in addition to the button presses mapped above, whether the player goes on or back.
        for (ButtonAction* action : {&m_input->Yes, &m_input->No})
            inputs.OnClick(*action, [hints = m_hintsManager] {
                if (hints) hints->ClearHints(App::TargetHintBar::Top, false);
            });
        // What follows steps through the bets and has no use in a quick or tournament fight.
        if (!IsBet()) return;
        // The index is read at the time of the press, so repeated presses move on one bet at a
        // time.
        const auto next = [this] { SelectBet(m_idxBet + 1); };
        const auto previous = [this] { SelectBet(m_idxBet - 1); };
        inputs.OnClick(m_input->AltGUI_RB, next);
        inputs.OnClick(m_input->AltGUI_LB, previous);
        inputs.OnStick(m_input->Joystick, Axes2UsedDirection::Right, next);
        inputs.OnStick(m_input->Joystick, Axes2UsedDirection::Left, previous);
        if (m_hintsManager) m_hintsManager->AddHint(App::TargetHintBar::Bottom, m_betHintDefinition);
    }
    void OnFrame(float deltaTime) override {
        // Frames can arrive before the input is there.
        if (!m_input) return;
        // Negative because the stick's y grows upwards while the bars count from the top. At
        // sensitivity 1 and 0.02 s, a stick held fully up moves a bar from 0.50 to 0.48. The left
        // stick scrolls by its y axis here and changes the bet by moving sideways.
        const float step = -gamepadScrollbarSensitivity * deltaTime;
        scrollbars[0]->SetValue(scrollbars[0]->Value() + m_input->Joystick.GetAxes().y * step);
        scrollbars[1]->SetValue(scrollbars[1]->Value() + m_input->RightJoystick.GetAxes().y * step);
    }

    Ref<engine::Sceneling> LeftFightersParent, RightFightersParent;
    Ref<TabsParent> bettingTabs;
    engine::Held<engine::Blueprint> leftSubViewBlueprint, rightSubViewBlueprint;
    List<Ref<engine::Scrollbar>> scrollbars; ///< of the left list, then the right
    float gamepadScrollbarSensitivity = 1;   ///< list heights a second
    List<Ref<Button>> betButtons;            ///< each calls the controller's `SetBettedAmount`
    HintDefinition m_betHintDefinition;
    List<Ref<PrisonFightFighterSubView>> m_Frames;
    Ref<PrisonFightManager> fightManager;
    int m_idxBet = 0;
};

class PrisonFightPreFightViewController final : public PrisonFightController<PrisonFightPreFightView> {
    ENGINE_TYPE(PrisonFightPreFightViewController)
public:
    /// A negative amount is on the left team.
    void SetBettedAmount(int amount) {
        // The sign carries the team and the rest the stake: -200 means 200 on the left team, 200
        // the same on the right. Zero counts as right.
        bettedAmount = std::abs(amount);
        fightManager->BettedLeftTeam = amount < 0;
    }

private:
    static constexpr int BetExperience = 50;

    void OnInitialize() override {
        PrisonFightController::OnInitialize();
        view->backButton->Clicked().Add(this, [this] { BackToMenu(); });
        view->fightButton->Clicked().Add(this, [this] { Fight(); });
    }
    // Quick and tournament fights were paid for in their popups, so a bet is the one kind that
    // pays here. If that payment fails, the screen stays open for a smaller bet.
    void Fight() {
        if (fightManager->IsMenu() || ServiceLocator::GetInput()->IsInputDelayed()) return; // on its way back, or new
        if (fightManager->CurrentFightSource == FightSource::Bet) {
            if (!fightManager->TryPayFee(bettedAmount, false)) return;
            // The reward includes the stake: a bet of 200 sets up 400, a gain of 200.
            fightManager->SetupReward(2 * bettedAmount, BetExperience);
        }
        view->Panels()->CloseCurrentPanel(false);
        // The entrance is started before its screen is shown, so the skip button there has
        // something to skip.
        fightManager->StartFightEntrance();
        viewsManager->ShowView(PanelType::PrisonFightEntrance);
        // The hint goes to the bottom bar, while the view's handler for the same press clears the
        // top one. The fight starts without a hint if there is no hints manager.
        if (const auto hints = ServiceLocator::Get<HintsBarManager>())
            hints->AddHint(TargetHintBar::Bottom, skipEntranceHint);
    }

    HintDefinition skipEntranceHint;
    int bettedAmount = 0; ///< game money
};

}

ENGINE_DESCRIBE(App::PrisonFightFighterSubView) {
    ENGINE_FIELD(fighterRenderImage);
    ENGINE_FIELD(fighterNameText);
    ENGINE_FIELD(fighterStatsText);
    ENGINE_FIELD(renderCamera);
}
ENGINE_DESCRIBE(App::PrisonFightPreFightView) {
    ENGINE_FIELD(LeftFightersParent);
    ENGINE_FIELD(RightFightersParent);
    ENGINE_FIELD(fightButton);
    ENGINE_FIELD(backButton);
    ENGINE_FIELD(bettingTabs);
    ENGINE_FIELD(leftSubViewBlueprint);
    ENGINE_FIELD(rightSubViewBlueprint);
    ENGINE_FIELD(scrollbars);
    ENGINE_FIELD(gamepadScrollbarSensitivity);
    ENGINE_FIELD(betButtons);
    ENGINE_FIELD(m_betHintDefinition);
}
ENGINE_DESCRIBE(App::PrisonFightPreFightViewController) {
    ENGINE_FIELD(skipEntranceHint);
    // The bet buttons reach the method by this name, so the string has to stay in step with them.
    type.Operation("SetBettedAmount", &PrisonFightPreFightViewController::SetBettedAmount);
}
