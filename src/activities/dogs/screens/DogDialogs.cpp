/*
 * Runs the two nested screens of the dog shop, one to pick a slot for a dog and one to rename it,
 * and two plain panels that do the same jobs through callbacks. In each screen the view turns
 * clicks and keys into a call of a std::function that its controller has set. The controller
 * passes the result to its context and then leaves the nested view. Data flows the other way
 * through fields on the view, which OnRefresh copies into the widgets when they are marked as
 * changed.
 */
#include "activities/dogs/screens/DogDialogs.h"
#include "engine/core/Describe.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "world/dogs/Dog.h"

ENGINE_DESCRIBE(App::DogEquipButton) {}
ENGINE_DESCRIBE(App::DogEquipView) { ENGINE_FIELD(buttonBack); }
ENGINE_DESCRIBE(App::DogEquipViewController) { ENGINE_FIELD(emptyTextID); }
ENGINE_DESCRIBE(App::DogRenameView) {
    ENGINE_FIELD(closeButton);
    ENGINE_FIELD(inputField);
}
ENGINE_DESCRIBE(App::DogRenameViewController) {}
ENGINE_DESCRIBE(App::DogEquipDialog) {
    ENGINE_FIELD(emptyTextID);
    ENGINE_FIELD(buttonBack);
}
ENGINE_DESCRIBE(App::DogRenameDialog) {
    ENGINE_FIELD(backButton);
    ENGINE_FIELD(inputField);
}

namespace App {

using engine::Ref;

// Looked up anew on each call and not cached. The child and its text component must exist, since
// neither result is checked.
Ref<engine::Text> DogEquipButton::DescriptionText() const {
    return Sceneling()->FindChild("TextDescription")->FindComponent<engine::Text>();
}

std::string DogEquipButton::Description() const { return DescriptionText()->GetText(); }
void DogEquipButton::SetDescription(const std::string& text) { DescriptionText()->SetText(text); }
void DogEquipButton::OnObjectCreated() {
    // The button component must sit on the same object as this one.
    FindComponent<engine::Button>()->Clicked().Add(this, &DogEquipButton::OnClicked);
}

void DogEquipButton::OnClicked() {
    if (Click) Click(this);
}

// --- Equip

void DogEquipView::OnInitialize() {
    BaseView::OnInitialize();
    Sceneling()->FindAllInChildren(buttons, true);
    // The index is worked out at the moment of the click, from the button's place in the list. The
    // order in which the children are found is therefore the slot order: the first button gives 0.
    for (const auto& button : buttons)
        button->Click = [this](const Ref<DogEquipButton>& clicked) { Choose(buttons.IndexOf(clicked)); };
}

void DogEquipView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    SelectFirst(buttons.First()->FindComponent<engine::Button>());
}

void DogEquipView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnClick(buttonBack, [this] { Choose(-1); });
    // Without an input object the back button above still works; just the keys are left out.
    if (!m_input) return;
    inputs.OnClick(m_input->No, [this] { Choose(-1); });
    int place = 0; // the keys that stand before them; on a gamepad these actions move through the list
    for (ButtonAction* key : {&m_input->PrimaryAbility, &m_input->SecondaryAbility, &m_input->TertiaryAbility})
        inputs.OnClick(*key, [this, index = place++] {
            if (!InputHelperManager::IsGamepad()) Choose(index);
        });
}

void DogEquipView::Choose(int index) {
    if (const auto select = Select) select(index); // a copy: hiding the screen clears it
}

void DogEquipView::OnRefresh(bool) {
    // The flag is taken down as it is read, so one filling of Data is written to the buttons once.
    if (!std::exchange(DataChanged, false)) return;
    // Data needs at least as many entries as there are buttons; LoadData puts in three.
    for (size_t i = 0; i < buttons.size(); ++i) buttons[i]->SetDescription(Data[i]);
}

void DogEquipViewController::OnShow(bool) {
    view->Select = [this](int index) { OnSlotSelected(index); };
    LoadData();
}

void DogEquipViewController::LoadData() {
    view->Data.Clear();
    // The order of this list decides which button shows which slot, because Data and the buttons
    // are matched by index.
    for (const DogSlot slot : {DogSlot::Primary, DogSlot::Secondary, DogSlot::Tertiary}) {
        // The first dog found in the slot gives the name. Find yields null when nobody holds it,
        // and the localized empty text is used instead.
        const auto* holder = context->Dogs().Find([&](const Ref<Dog>& dog) { return dog->Slot() == slot; });
        view->Data.Add(holder ? (*holder)->DisplayName() : LocalizationManager::GetLocalizedText(emptyTextID));
    }
    view->DataChanged = true;
}

void DogEquipViewController::OnSlotSelected(int index) {
    // Slots are numbered one above the buttons: index 0 becomes DogSlot(1), index 2 becomes
    // DogSlot(3), and the -1 of the back button becomes DogSlot(0).
    context->EquipSelected(DogSlot(index + 1));
    viewsManager->BackNestedView();
}

// --- Rename

void DogRenameView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    SelectFirst(inputField);
}

void DogRenameView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    // The text is read when the button or key is pressed, so it includes what was typed after
    // registration.
    const auto close = [this] { Close(inputField->GetText()); };
    inputs.OnClick(closeButton, close);
    if (m_input) inputs.OnClick(m_input->No, close);
    // This handler is added straight to the field and not through inputs. Removing the old one
    // first keeps a repeated registration from closing the screen twice on one submit.
    inputField->Submitted().RemoveAll(this);
    inputField->Submitted().Add(this, [this](const std::string& name) { Close(name); });
}

void DogRenameView::OnRefresh(bool) {
    // Written just when the name has been set anew; copying it on each refresh would wipe out what
    // the player is typing.
    if (VarIsDirty(initialName)) inputField->SetText(initialName.Value());
}

void DogRenameViewController::OnInitialize() {
    BaseController::OnInitialize();
    view->Close = [this](const std::string& name) { OnClose(name); };
}

void DogRenameViewController::OnClose(const std::string& name) {
    context->SetName(name);
    viewsManager->BackNestedView();
}

// --- Plain panels

void DogEquipDialog::Initialize(std::function<void(DogSlot)> onResult) {
    // The stored callback doubles as the mark that the panel is set up, so onResult must not be
    // empty. Past this point the click handlers are added, and a second pass would double the one
    // on the back button.
    if (result) return;
    result = std::move(onResult);
    emptyText = LocalizationManager::GetLocalizedText(emptyTextID);
    Sceneling()->FindAllInChildren(buttons, true);
    for (const auto& button : buttons)
        button->Click = [this](const Ref<DogEquipButton>& clicked) { OnEquipButtonClick(clicked); };
    buttonBack->Clicked().Add(this, &DogEquipDialog::OnButtonBackClick);
    Close();
}

void DogRenameDialog::Initialize(std::function<void(const std::string&)> onClosed) {
    closed = std::move(onClosed);
    // AddUnique lets Initialize be called again: the newer callback replaces the old one, while
    // the button keeps a single handler.
    backButton->Clicked().AddUnique(this, &DogRenameDialog::OnButtonBackClicked);
}

void DogRenameDialog::Show(const std::string& name) {
    inputField->SetText(name);
    Sceneling()->SetActive(true);
    inputField->Select();
}

void DogRenameDialog::OnButtonBackClicked() {
    // The callback gets the text while the panel is still active. The panel closes afterwards even
    // if no callback was set.
    if (closed) closed(inputField->GetText());
    Sceneling()->SetActive(false);
}

}
