/*
 * Lets the player pay game money to revive dead dogs, one at a time or all together. On each show
 * the controller fills the view's entries from the context's dead dogs and gives each entry a
 * callback. A press runs from the entry to the controller, which looks the dog up again, takes the
 * fee from the player's saved Score and then asks the context to revive. After a single revival
 * the entries are rebuilt, or the screen is left if no dead dog remains. Entries are reused, so
 * they are cleared before each filling and on hiding.
 */
#include "activities/dogs/screens/DogReviveView.h"
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/gui/TextColors.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/DogSettings.h"
#include "foundation/sound/ShopSounds.h"
#include "world/characters/PlayerAgent.h"
#include "world/dogs/Dog.h"

ENGINE_DESCRIBE(App::DogReviveControl) {
    ENGINE_FIELD(m_Button);
    ENGINE_FIELD(m_TextName);
    ENGINE_FIELD(m_TextPrice);
}
ENGINE_DESCRIBE(App::DogReviveView) { ENGINE_FIELD(buttonClose); }
ENGINE_DESCRIBE(App::DogReviveViewController) { ENGINE_FIELD(m_ClickSound); }

namespace App {

using engine::Ref;

static constexpr int ReviveAllTextID = 73037;
// Read from the settings on each use. The fee is the same for each dog, whatever its level.
static int ReviveFee() { return SettingsManager::DogSettings()->ReviveFee(); }

void DogReviveControl::OnObjectCreated() { m_Button->Clicked().Add(this, &DogReviveControl::OnClicked); }

void DogReviveControl::OnClicked() {
    if (const auto revive = Revive) revive(this); // a copy: the list is filled anew meanwhile
}

void DogReviveControl::Configure(const std::string& id, const std::string& text, int fee, bool hasFunds) {
    // The label's own colour is kept on the first call, before it can be turned to the refusal
    // colour. Reading it later could take that colour for the original, and the price would stay
    // that way.
    if (!m_PriceColorOrg) m_PriceColorOrg = m_TextPrice->GetColor();
    ID = id;
    m_TextName->SetText(text);
    m_TextPrice->SetText(CurrencyTypeExt::GetFormatWithSymbol(CurrencyType::GameMoney, fee));
    m_TextPrice->SetColor(hasFunds ? *m_PriceColorOrg : TextColors::Refusal);
}

// Leaves the active state and the remembered price colour alone. With Revive empty, a press on the
// entry has no effect.
void DogReviveControl::Clear() {
    ID.clear();
    m_TextName->SetText("");
    m_TextPrice->SetText("");
    Revive = {};
}

// --- The view

void DogReviveView::OnInitialize() {
    BaseView::OnInitialize();
    Sceneling()->FindAllInChildren(m_Controls, true);
}

void DogReviveView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    shared->scoreSnippet.SetActive(true);
    SelectFirstEntry();
}

// Called on show and again by LoadControls, which changes the entries that are active. If none is
// active the selection is left as it was.
void DogReviveView::SelectFirstEntry() const {
    if (const auto* first = m_Controls.Find([](const auto& entry) { return entry->Sceneling()->IsActive(); }))
        SelectFirst((*first)->Button());
}

void DogReviveView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnClick(buttonClose, Close);
    if (m_input) inputs.OnClick(m_input->No, buttonClose);
}

// --- The controller

void DogReviveViewController::OnInitialize() {
    BaseController::OnInitialize();
    view->Close = [this] { OnClose(); };
    // The sounds are optional, so each use checks m_Sounds first.
    m_Sounds = ServiceLocator::Get<ShopSounds>(false);
}

void DogReviveViewController::OnHide(bool) {
    // The callbacks capture this controller; clearing them leaves nothing to press until the next
    // LoadControls.
    for (const auto& entry : view->Controls()) entry->Clear();
}

// Builds a new list on each call, so callers can go through it while dogs are being revived.
// Without a context the list is empty.
engine::List<Ref<Dog>> DogReviveViewController::DeadDogs() const {
    engine::List<Ref<Dog>> dead;
    if (context) dead = context->Dogs();
    dead.RemoveAll([](const Ref<Dog>& dog) { return dog->IsAlive(); });
    return dead;
}

void DogReviveViewController::LoadControls() {
    const auto dead = DeadDogs();
    const auto& entries = view->Controls();
    // Dogs fill the entries from the front and the rest are switched off. With three dead dogs and
    // five entries, 0 to 2 show dogs and 3 and 4 are inactive. Dogs beyond the number of entries
    // get none.
    for (size_t i = 0; i < entries.size(); ++i) {
        entries[i]->Clear();
        entries[i]->Sceneling()->SetActive(i < dead.size());
        if (i >= dead.size()) continue;
        entries[i]->Configure(dead[i]->Settings->ID(), dead[i]->DisplayName(), ReviveFee(), CanPay(ReviveFee()));
        entries[i]->Revive = [this](const Ref<DogReviveControl>& entry) { OnRevive(entry); };
    }
    // The last entry is taken over for reviving all, even if a dog was just put there. Showing
    // each dog on its own therefore takes one more entry than there are dead dogs.
    if (dead.Count() > 1) {
        // With a fee of 100 and three dead dogs this is 300.
        const int fee = ReviveFee() * dead.Count();
        // The ID stays empty as the entry stands for no single dog; its callback ignores the entry
        // it is given.
        entries.Last()->Configure("", LocalizationManager::GetLocalizedText(ReviveAllTextID), fee, CanPay(fee));
        entries.Last()->Revive = [this](const Ref<DogReviveControl>&) { OnReviveAll(); };
        entries.Last()->Sceneling()->SetActive(true);
    }
    view->SelectFirstEntry();
}

bool DogReviveViewController::CanPay(int fee) const {
    // A balance that equals the fee is enough.
    return gameplayDirector->Player()->Saves()->Score.Value() >= fee;
}

// Takes the whole fee or nothing. The new balance is saved at once, and the caller may revive just
// when this returns true. Either outcome has its own sound.
bool DogReviveViewController::Pay(int fee) {
    const bool canPay = CanPay(fee);
    if (canPay) {
        IntSaveProperty& money = gameplayDirector->Player()->Saves()->Score;
        money.SetValue(money.Value() - fee);
        money.Save();
    }
    if (m_Sounds) canPay ? m_Sounds->PlayBuySound() : m_Sounds->PlayNoMoneySound();
    return canPay;
}

void DogReviveViewController::PlayClickSound() const {
    if (m_Sounds) m_Sounds->Play(m_ClickSound);
}

void DogReviveViewController::OnRevive(const Ref<DogReviveControl>& entry) {
    PlayClickSound();
    const auto dead = DeadDogs();
    // The dog is looked up among those dead now. If it has come back to life since the list was
    // filled, nothing is charged and the list is simply brought up to date below.
    if (const auto* dog = dead.Find([&](const Ref<Dog>& each) { return each->Settings->ID() == entry->ID; })) {
        // On refusal the entries stay as they are, since neither the balance nor the dogs have
        // changed.
        if (!Pay(ReviveFee())) return;
        context->Revive(*dog);
    }
    // Asked again after the revival, so context->Revive must have made the dog count as alive by
    // the time it returns. Reloading also works out anew which fees the player can still afford.
    if (DeadDogs().IsEmpty())
        viewsManager->ShowLastGameplayView();
    else
        LoadControls();
}

void DogReviveViewController::OnReviveAll() {
    PlayClickSound();
    const auto dead = DeadDogs();
    // One payment covers all the dogs: if the total is too high, none is revived, even when the
    // money would do for some.
    if (!Pay(ReviveFee() * dead.Count())) return;
    for (const auto& dog : dead) context->Revive(dog);
    viewsManager->ShowLastGameplayView();
}

void DogReviveViewController::OnClose() {
    PlayClickSound();
    viewsManager->ShowLastGameplayView();
}

}
