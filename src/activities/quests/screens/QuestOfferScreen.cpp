// A quest giver's offer: pick a quest, accept it, or abandon the running one.
#include "activities/quests/QuestManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/IConfirmViewContext.h"
#include "foundation/input/InputActions.h"
#include "foundation/settings/catalogues/QuestSettings.h"
#include "world/gui/BaseController.h"

namespace App {

using engine::Ref;

/// One row of the offer.
class QuestItemControl final : public engine::Component {
    ENGINE_TYPE(QuestItemControl)
public:
    void Initialize() {
        button = FindInChildren<engine::Button>(true);
        text = FindInChildren<engine::Text>(true);
        image = button->FindComponent<engine::Image>();
        // Mark(false) paints this colour back, so the image must wear its plain colour when the
        // row is initialized.
        colorBackup = image->GetColor();
        button->Clicked().Add(this, [this] { Selected.Raise(this); });
    }
    void SetText(const std::string& caption) const { text->SetText(caption); }
    // For choices made by code: it focuses the button and raises the event that a click raises
    // through the handler above.
    void Select() {
        button->Select();
        Selected.Raise(this);
    }
    void Mark(bool isMark) const { image->SetColor(isMark ? engine::Color{0, 1, 0, 1} : colorBackup); }
    /// Touch leaves no focus that shows the choice.
    void SetChosen(bool isChosen) const { m_ChosenMark->SetActive(isChosen); }

    // Empty on a row that shows no quest; StepSelection skips such rows.
    std::string QuestID;
    engine::Event<const Ref<QuestItemControl>&> Selected;

private:
    Ref<engine::Button> button;
    Ref<engine::Image> image;
    Ref<engine::Text> text;
    engine::Color colorBackup;
    Ref<engine::Sceneling> m_ChosenMark;
};

// Passes buttons, actions and sticks on to the controller's callbacks, and touches its widgets
// only when a bound value has changed.
class QuestOfferView final : public BaseView {
    ENGINE_TYPE(QuestOfferView)
public:
    PanelType GetViewType() const override { return PanelType::QuestOffer; }
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; }

    std::function<void()> Accept, Abandon, Close, Next, Previous;
    // Decides which of two buttons is shown: Accept when true, Abandon when false.
    BoolVar canAccept{false};
    StringVar description{""};

private:
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(buttonAccept, Accept);
        inputs.OnClick(buttonAbandon, Abandon);
        inputs.OnClick(buttonClose, Close);
        inputs.OnClick(m_input->Yes, Accept);
        inputs.OnClick(m_input->AltGUI, Abandon);
        inputs.OnClick(m_input->No, Close);
        // Either stick steps through the rows, down towards higher indexes and up towards lower
        // ones.
        for (Axes2Action* stick : {&m_input->DPadJoystick, &m_input->Joystick}) {
            inputs.OnStick(*stick, Axes2UsedDirection::Down, Next);
            inputs.OnStick(*stick, Axes2UsedDirection::Up, Previous);
        }
    }

    void OnHide(bool suspend) override {
        BaseView::OnHide(suspend);
        // Sent whether the view closes or is only suspended. The controller's Close sends the same
        // message, so listeners must cope with hearing it more than once.
        ServiceLocator::SendMessage(MessageID::Quest::OfferDialogClosed, this);
    }

    void OnRefresh(bool) override {
        if (VarIsDirty(canAccept)) {
            buttonAccept->Sceneling()->SetActive(canAccept.Value());
            buttonAbandon->Sceneling()->SetActive(!canAccept.Value());
        }
        if (VarIsDirty(description)) textDescription->SetText(description.Value());
    }

    Ref<engine::Button> buttonAccept, buttonAbandon, buttonClose;
    Ref<engine::Text> textDescription;
};

// Keeps one selected quest, which clicks, stick steps and the first filling of the list all set
// through OnItemSelected. It also serves as context of the confirm dialog: Description supplies
// the question, OnClose takes the answer.
class QuestOfferViewController final : public BaseController<QuestOfferView, IQuestProvider>,
                                       public IConfirmViewContext {
    ENGINE_TYPE(QuestOfferViewController)
public:
    int ConfirmTextID() const override { return dialogConfirmButtonTextID; }
    int RefuseTextID() const override { return dialogBackButtonTextID; }
    // Needs a running quest, which OnAcceptQuest makes sure of before it opens the dialog. The
    // name put into the text is that of the quest to be given up, not of the chosen one.
    std::string Description() const override {
        return engine::Format(Text(ReplaceQuestText), Text(context->ActiveQuest()->Settings->NameID));
    }
    // The dialog's answer: a refusal changes nothing, while consent drops the running quest before
    // the chosen one starts.
    void OnClose(bool accepted) override {
        if (!accepted || !context || !selectedQuest) return;
        context->AbandonActiveQuest();
        StartSelectedQuest();
    }
    void OnAfterClosed(bool) override {}

private:
    static constexpr int ReplaceQuestText = 6004;
    static const std::string& Text(int id) { return LocalizationManager::GetLocalizedText(id); }

    void OnInitialize() override {
        BaseController::OnInitialize();
        view->Accept = [this] { OnAcceptQuest(); };
        view->Abandon = [this] { OnAbandonQuest(); };
        view->Close = [this] { Close(); };
        view->Next = [this] { StepSelection(1); };
        view->Previous = [this] { StepSelection(-1); };
        // The first row added lands at index 0, where GenerateItems looks for its template.
        InitializeAndAddItem(FindInChildren<QuestItemControl>(true));
    }

    // Serves the template and its clones alike. A row starts hidden, and UpdateItems shows it once
    // it has a quest.
    void InitializeAndAddItem(const Ref<QuestItemControl>& row) {
        row->Initialize();
        row->Selected.Add(this, &QuestOfferViewController::OnItemSelected);
        row->Sceneling()->SetActive(false);
        items.Add(row);
    }

    void OnShow(bool resume) override {
        // Rows and selection stay as they were, so a return from a view on top keeps the player's
        // choice.
        if (resume) return;
        GenerateItems();
        UpdateItems();
        if (IsSelectedRunning()) // on a gamepad the button that talks abandons it here
            ServiceLocator::GetInput()->SetInputDelay(0.5f);
    }

    // Rows are only ever added. One row and three offered quests make two clones; if the next
    // offer has two quests, UpdateItems hides the third row.
    void GenerateItems() {
        const auto itemBlueprint = items[0];
        itemBlueprint->Mark(false); // copies take their plain colour from it
        while (items.Count() < context->Offer().Count())
            InitializeAndAddItem(itemBlueprint->Sceneling()
                                     ->Clone(itemBlueprint->Sceneling()->Parent())
                                     ->FindComponent<QuestItemControl>());
    }

    // Row i stands for quest i of the offer, hidden quests included. StepSelection relies on these
    // indexes matching.
    void UpdateItems() {
        selectedQuest = {};
        view->description.SetValue("");
        for (int i = 0; i < items.Count(); ++i) {
            const auto quest = i < context->Offer().Count() ? context->Offer()[i] : nullptr;
            const bool isShown = quest && !quest->Settings->IsHidden;
            items[i]->QuestID = isShown ? quest->QuestID() : "";
            items[i]->Sceneling()->SetActive(isShown);
            if (!isShown) continue;
            items[i]->SetText(Text(quest->Settings->NameID));
            // The first visible quest is chosen for the time being, and the running one replaces
            // it when its turn comes. With A, B and C visible and B running, A is selected, then
            // B, and C is passed over. QuestID must be set by now, because OnItemSelected looks
            // the quest up by it.
            if (!selectedQuest || quest == context->ActiveQuest()) items[i]->Select();
        }
        MarkActiveQuest();
    }

    void StepSelection(int step) {
        const int current = selectedQuest ? context->Offer().IndexOf(selectedQuest) : 0;
        // Stops at either end without wrapping round. From row 0 with row 1 hidden, a step of 1
        // lands on row 2.
        for (int i = current + step; i >= 0 && i < items.Count(); i += step)
            if (!items[i]->QuestID.empty()) return items[i]->Select();
    }

    void OnItemSelected(const Ref<QuestItemControl>& row) {
        // The result is stored before it is tested, so a lookup that yields null leaves the
        // selection empty.
        if (!(selectedQuest = context->GetQuest(row->QuestID))) return;
        // Goes over all rows so that the previous choice loses its mark.
        for (const auto& item : items) item->SetChosen(item == row);
        const std::string& description = Text(selectedQuest->Settings->DescriptionID);
        view->description.SetValue(LocalizationManager::ReplaceNewLines(description));
        view->canAccept.SetValue(!IsSelectedRunning());
    }

    bool IsSelectedRunning() const { return selectedQuest && selectedQuest == context->ActiveQuest(); }

    // The colour stands for the running quest, apart from the mark that SetChosen puts on the
    // selection. With no quest running, all rows return to their plain colour.
    void MarkActiveQuest() const {
        const auto active = context->ActiveQuest();
        for (const auto& row : items) row->Mark(active && row->QuestID == active->QuestID());
    }

    void OnAcceptQuest() {
        // Accept is bound to an input action as well, which hiding the button does not undo, so
        // the condition is tested here too.
        if (IsSelectedRunning()) return;
        // With another quest running nothing starts yet; OnClose goes on from here once the dialog
        // is answered.
        if (context->ActiveQuest())
            viewsManager->ShowNestedView(PanelType::ConfirmDialog, this);
        else if (selectedQuest)
            StartSelectedQuest();
    }

    void StartSelectedQuest() {
        // Held locally, so that the start does not depend on what closing does to context.
        const auto giver = context;
        // Closing comes first, or it could put away a view that the new quest opens as it starts.
        Close();
        giver->StartQuest(selectedQuest->QuestID());
    }

    // The screen stays open and the quest stays selected: Accept takes Abandon's place, so the
    // same quest can be started again.
    void OnAbandonQuest() {
        if (!IsSelectedRunning()) return;
        context->AbandonActiveQuest();
        view->canAccept.SetValue(true);
        // Has to follow the abandoning, since it reads the active quest anew.
        MarkActiveQuest();
    }

    void Close() {
        ServiceLocator::SendMessage(MessageID::Quest::OfferDialogClosed, this);
        viewsManager->ShowLastGameplayView();
    }

    int dialogBackButtonTextID = 100, dialogConfirmButtonTextID = 6002;
    Ref<Quest> selectedQuest;
    engine::List<Ref<QuestItemControl>> items; ///< the first is the template of the others
};

}

ENGINE_DESCRIBE(App::QuestItemControl) { ENGINE_FIELD(m_ChosenMark); }
ENGINE_DESCRIBE(App::QuestOfferView) {
    ENGINE_FIELD(buttonAccept);
    ENGINE_FIELD(buttonAbandon);
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(textDescription);
}
ENGINE_DESCRIBE(App::QuestOfferViewController) {
    ENGINE_FIELD(dialogBackButtonTextID);
    ENGINE_FIELD(dialogConfirmButtonTextID);
}
