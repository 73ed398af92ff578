/*
 * Hosts the two hacking games of a cash machine. The terminal game is drawn here: its controller
 * advances a HackingMinigame, copies the state into the view's variables and raises flags when the
 * rows of symbols need rebuilding, and the view sends picks back by index. The credit card screen
 * only starts and stops a QvATMNumbersController and waits for its event. Both give their result
 * to the context through FinishMinigame, and closing either screen early goes through CancelHack.
 */
#include "activities/money/atm/ATMContexts.h"
#include "activities/money/atm/QvATMNumbersController.h"
#include "activities/money/minigames/HackingMinigame.h"
#include "activities/money/screens/ActivityScreen.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/gui/PanelType.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/records/AttributeData.h"
#include "foundation/settings/catalogues/RewardsSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"

namespace App {

using engine::Color, engine::Held, engine::List, engine::Ref, engine::Sprite;

namespace {

/// Records nothing, and returns to the machine's menu.
template <class Context>
void CancelHack(const Ref<Context>& context, ViewsManager& views) {
    // The game is ended before the screen changes. A context that is also a cash machine leads
    // back to its menu, and one that is not leads to gameplay.
    context->FinishMinigame(MinigameResult::None);
    if (const auto machine = context.template As<IATMContext>())
        ServiceLocator::SendMessage(MessageID::ATM::OfferView, machine.template As<engine::Object>());
    else
        views.ShowLastGameplayView();
}

}

/// One symbol, in the row or on the grid.
class HackingItemControl final : public engine::Component {
    ENGINE_TYPE(HackingItemControl)
public:
    /// Without `click` it is read-only.
    void Show(const Held<Sprite>& symbol, std::function<void()> click) {
        image->SetSprite(symbol);
        // An empty symbol hides the picture instead of drawing a blank one.
        image->SetEnabled(bool(symbol));
        imageBG->SetEnabled(bool(click));
        button->SetInteractable(bool(click));
        // An item can be shown more than once. Without this, one click would also run the handlers
        // of earlier calls.
        button->Clicked().Clear();
        if (click) button->Clicked().Add(this, click);
    }
    Ref<engine::Button> button;

private:
    Ref<engine::Image> image, imageBG;
};

class HackingScreenView final : public ActivityView<PanelType::HackingScreen> {
    ENGINE_TYPE(HackingScreenView)
public:
    // Must be set before a refresh flag is raised, because the rows call it for each symbol.
    std::function<Held<Sprite>(int value)> GetGraphics;
    // Receives the position in SolutionValues, not the value found there.
    std::function<void(int index)> PickSolution;
    List<int> PuzzleValues, SolutionValues;
    // Requests that last for one refresh: OnRefresh clears each flag as it reads it, so changing a
    // list without its flag leaves the old row on screen.
    bool RefreshPuzzle = false, RefreshSolutions = false;
    StringVar minutesText{""}, secondsText{""}, milisecondsText{""};
    ColorVar criticalColor{{}}, progressColor{{}};
    FloatVar progress{1};
    BoolVar isWarningIndicator{false}, isErrorIndicator{false};

private:
    void OnInitialize() override {
        BaseView::OnInitialize();
        // The authored colour is kept so that the background can return to it after an error.
        colorPuzzleBG = imagePuzzleBG->GetColor();
    }
    void OnRefresh(bool) override {
        Draw(textMinutes, minutesText);
        Draw(textSeconds, secondsText);
        Draw(textMiliseconds, milisecondsText);
        // Only the width is scaled, from full at 1 to nothing at 0.
        progressIndicator->Sceneling()->SetLocalScale({engine::Clamp01(progress.Value()), 1, 1});
        progressIndicator->SetColor(progressColor.Value());
        imagePuzzleBG->SetColor(isErrorIndicator.Value() ? criticalColor.Value() : colorPuzzleBG);
        for (const auto& lamp : blinkIndicators) {
            lamp->SetColor(criticalColor.Value());
            lamp->Sceneling()->SetActive(isWarningIndicator.Value());
        }
        if (std::exchange(RefreshPuzzle, false))
            FillRows(puzzleControls, PuzzleValues.Count(), itemBlueprint, puzzleList,
                     [this](HackingItemControl& item, int i) { item.Show(GetGraphics(PuzzleValues[size_t(i)]), {}); });
        if (!std::exchange(RefreshSolutions, false)) return;
        FillRows(solutionControls, SolutionValues.Count(), itemBlueprint, solutionsList,
                 [this](HackingItemControl& item, int i) {
                     // The index is captured by value, since the click comes long after the row is
                     // filled.
                     item.Show(GetGraphics(SolutionValues[size_t(i)]), [this, i] { PickSolution(i); });
                 });
        // Runs only when the solutions were rebuilt, so a pick does not throw the focus back to
        // the start. It needs at least one solution.
        SelectFirst(solutionControls[0]->button);
    }

    Held<engine::Blueprint> itemBlueprint;
    Ref<engine::Sceneling> puzzleList, solutionsList;
    List<Ref<engine::Image>> blinkIndicators;
    Ref<engine::Image> progressIndicator, imagePuzzleBG;
    Label textMinutes, textSeconds, textMiliseconds;
    List<Ref<HackingItemControl>> puzzleControls, solutionControls;
    Color colorPuzzleBG;
};

// A colour and the share of time left at which it takes over; the controller has three of them.
struct Indication {
    ENGINE_RECORD(Indication)
    float Value = 0; ///< fraction of the time limit below which it shows
    engine::Color Color;
};

class HackingScreenViewController final : public BaseController<HackingScreenView, IHackingTerminalMinigameContext> {
    ENGINE_TYPE(HackingScreenViewController)
    void OnInitialize() override {
        BaseController::OnInitialize();
        view->GetGraphics = [this](int value) {
            // A symbol belongs to a value's place among the solutions, so equal values look the
            // same in both rows. With solutions 7, 3, 9 the value 9 takes the third picture; a
            // value not found there gives an empty symbol.
            const int index = game.Solutions.IndexOf(value);
            return index < 0 ? Held<Sprite>() : graphics[size_t(index)];
        };
        view->PickSolution = [this](int index) { Pick(index); };
        view->Close = [this] { CancelHack(context, *viewsManager); };
        view->criticalColor.SetValue(criticalIndication.Color);
    }

    void OnShow(bool resume) override {
        // Coming back to the screen keeps the running game; only a fresh showing starts a new one.
        if (resume || !context) return;
        const float bonus = AgentExtensions::GetAttributeValue(gameplayDirector->Player(), AttributeType::HackingTime);
        game.Start({{context->TimeLimit() + bonus}, 5, 8, context->Penalization()});
        // Gives the values new pictures for each game. It must not happen during one, as the rows
        // look pictures up by position.
        CollectionExtensions::Shuffle(graphics);
        // The view holds its own lists, so they are copied after Start has filled the game's.
        view->PuzzleValues = game.Puzzle;
        view->SolutionValues = game.Solutions;
        view->RefreshPuzzle = view->RefreshSolutions = true;
        // An error flash left from an earlier game must not colour the new one.
        errorTimer.Stop();
    }

    void OnRefresh(bool) override {
        // After a result the display stays frozen and the game is not advanced again.
        if (!context || game.Result != MinigameResult::None) return;
        game.Update();
        // Clamped so that a time slightly below zero shows as 00 and not as a negative number.
        const float left = std::max(game.TimeLimit, 0.f), ratio = left / game.MaxTimeLimit;
        view->minutesText.SetValue(engine::FormatFixed("{0:00}", int(left) / 60));
        view->secondsText.SetValue(engine::FormatFixed("{0:00}", int(left) % 60));
        view->milisecondsText.SetValue(engine::FormatFixed("{0:00}", int(left * 100) % 100));
        view->progress.SetValue(ratio);
        // The critical limit is tested first, so the warning limit has to be the higher one to
        // show at all. With limits of 0.2 and 0.5, a ratio of 0.3 gives the warning colour and 0.1
        // the critical one.
        const bool isCritical = ratio < criticalIndication.Value;
        view->progressColor.SetValue((isCritical                        ? criticalIndication
                                      : ratio < warningIndication.Value ? warningIndication
                                                                        : normalIndication)
                                         .Color);
        // The lamps blink by the time left: at an interval of 0.5, 3.2 seconds gives 0.2 and they
        // are lit, 2.7 gives 0.7 and they are dark.
        view->isWarningIndicator.SetValue(isCritical && std::fmod(left, 2 * blinkInterval) < blinkInterval);
        view->isErrorIndicator.SetValue(errorTimer.InProgress());
        // A completed game is finished by Pick, so only running out of time is handled here.
        if (game.Result == MinigameResult::Failed) Finish();
    }

    void Pick(int index) {
        if (game.Result != MinigameResult::None) return;
        Feedback::Play(clickSound);
        // The index is turned into its value. A wrong pick lights the error colour for a quarter
        // of a second and leaves the row as it was.
        if (!game.PickItem(game.Solutions[size_t(index)])) return errorTimer.Run(0.25f);
        // A right pick changes the puzzle, so the view needs a new copy and its flag; the
        // solutions stay as they are.
        view->PuzzleValues = game.Puzzle;
        view->RefreshPuzzle = true;
        if (game.Result == MinigameResult::None) return;
        Feedback::Play(successSound);
        Finish();
    }

    void Finish() {
        viewsManager->ShowLastGameplayView();
        // Only a completed hack counts towards the achievement, while the context is told of
        // either result.
        if (game.Result == MinigameResult::Completed)
            ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, "hack_atms", 1);
        context->FinishMinigame(game.Result);
    }

    List<Held<Sprite>> graphics; ///< at least eight symbols
    Indication criticalIndication, warningIndication, normalIndication;
    float blinkInterval = 0.5f; ///< seconds
    Held<engine::AudioClip> clickSound, successSound;
    HackingMinigame game;
    // Real time, so the flash ends even if game time is slowed.
    DurationTimer errorTimer{TimeType::Unscaled};
};

class HackingCreditCardView final : public ActivityView<PanelType::HackingCreditCard> {
    ENGINE_TYPE(HackingCreditCardView)
    /// The stick that steers the cursor also moves the focus, onto the close button.
    bool IgnoreEventSystem() const override { return true; }
};

class HackingCreditCardViewController final
    : public BaseController<HackingCreditCardView, IHackingCreditCardMinigameContext> {
    ENGINE_TYPE(HackingCreditCardViewController)
    void OnInitialize() override {
        BaseController::OnInitialize();
        view->Close = [this] {
            // Stop raises no event, so the context hears of the cancelled game once, from
            // CancelHack.
            m_QvNumbersController->Stop();
            CancelHack(context, *viewsManager);
        };
        // Kept: the game can also end while the advert offer covers this screen.
        m_QvNumbersController->OnFinishedGame.Add(this, [this](MinigameResult result) {
            // Runs for a win and for a loss; by then the numbers controller has already cleared
            // itself.
            viewsManager->ShowLastGameplayView();
            context->FinishMinigame(result);
        });
    }
    void OnShow(bool resume) override {
        if (!context) return;
        // A fresh showing drops whatever is left of an earlier game, including a pending return
        // from an advert, so Play makes a new PIN. On a return this is skipped, because Stop would
        // erase the PIN that Play is to continue.
        if (!resume) m_QvNumbersController->Stop();
        m_QvNumbersController->Initialize(context.Cast<IATMContext>()->HackingSettings().HackingCreditCardSettings(),
                                          gameplayDirector);
        m_QvNumbersController->Play();
        // The target for the stick is of use only with a gamepad, and is decided each time the
        // screen shows.
        m_gamepadJoystickTarget->SetActive(InputHelperManager::IsGamepad());
    }

    Ref<QvATMNumbersController> m_QvNumbersController;
    Ref<engine::Sceneling> m_gamepadJoystickTarget;
};

}

ENGINE_DESCRIBE(App::HackingItemControl) {
    ENGINE_FIELD(button);
    ENGINE_FIELD(image);
    ENGINE_FIELD(imageBG);
}
// The rows of items are not listed, as FillRows builds them from the blueprint.
ENGINE_DESCRIBE(App::HackingScreenView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(itemBlueprint);
    ENGINE_FIELD(puzzleList);
    ENGINE_FIELD(solutionsList);
    ENGINE_FIELD(blinkIndicators);
    ENGINE_FIELD(progressIndicator);
    ENGINE_FIELD(imagePuzzleBG);
    ENGINE_FIELD(textMinutes);
    ENGINE_FIELD(textSeconds);
    ENGINE_FIELD(textMiliseconds);
}
ENGINE_DESCRIBE(App::Indication) {
    ENGINE_FIELD(Value);
    ENGINE_FIELD(Color);
}
// The game and the error timer are not listed; they are state of the running game.
ENGINE_DESCRIBE(App::HackingScreenViewController) {
    ENGINE_FIELD(graphics);
    ENGINE_FIELD(criticalIndication);
    ENGINE_FIELD(warningIndication);
    ENGINE_FIELD(normalIndication);
    ENGINE_FIELD(blinkInterval);
    ENGINE_FIELD(clickSound);
    ENGINE_FIELD(successSound);
}
ENGINE_DESCRIBE(App::HackingCreditCardView) { ENGINE_FIELD(buttonClose); }
ENGINE_DESCRIBE(App::HackingCreditCardViewController) {
    ENGINE_FIELD(m_QvNumbersController);
    ENGINE_FIELD(m_gamepadJoystickTarget);
}
