/*
 * Drives the dog shop: it loads models, shows one dog at a time and carries out buying, equipping,
 * renaming and reviving through the dog manager. Two sets of dogs are kept: activeBuffer holds the
 * selected page and its neighbours, while dogs holds one for each settings item. Loading is
 * asynchronous, and m_Visit marks the showing a load belongs to, so that late results are
 * destroyed. ShowDog places the selected model and rewrites the view's values; the actions end by
 * calling it. The controller also serves as context for the nested equip and rename screens.
 */
#include "activities/dogs/screens/DogShopViewController.h"
#include "engine/core/Describe.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/Layers.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/services/ads/AdsUtils.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/DogSettings.h"
#include "foundation/sound/ShopSounds.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/dogs/Dog.h"
#include "world/dogs/DogManager.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/gameplay/LimitedGameModeHelper.h"
#include "world/player/camera/CanvasCamera.h"
#include "world/rendering/RotateLight.h"

ENGINE_DESCRIBE(App::DogShopViewController) {
    ENGINE_FIELD(hideAdErrorAfter);
    ENGINE_FIELD(buyTextID);
    ENGINE_FIELD(equipTextID);
    ENGINE_FIELD(unequipTextID);
    ENGINE_FIELD(reviveTextID);
    ENGINE_FIELD(atLevelTextID);
    ENGINE_FIELD(petShopPosition);
    ENGINE_FIELD(sunAngle);
}

namespace App {

using engine::FormatFixed, engine::Payload, engine::Ref;

// Accepts null, so that load callbacks can pass on a failed result without checking it.
static void ReleaseModel(const Ref<Dog>& dog) {
    if (dog) dog->Sceneling()->Destroy();
}

void DogShopViewController::OnInitialize() {
    BaseController::OnInitialize();
    sounds = ServiceLocator::Get<ShopSounds>(false);
    canvasCamera = gameplayDirector->GetManager<CanvasCamera>();
    view->Action = [this] { OnAction(); };
    view->Close = [this] { OnClose(); };
    view->Next = [this] { OnNext(); };
    view->Prev = [this] { OnPrev(); };
    view->Revive = [this] { OnRevive(); };
    view->Rename = [this] { OnRename(); };
    // In the menu the director supplies the place for the model, and it replaces the one set
    // through the description.
    if (const auto menu = gameplayDirector.As<MenuGameplayDirector>()) petShopPosition = menu->PetShopPosition();
    // Two passes put the dogs before the other animals and keep the catalogue's order within each
    // group: dog A, other B, dog C becomes A, C, B. The list stores pointers into the settings, so
    // those items must stay where they are.
    for (const bool isDog : {true, false})
        for (DogSettingsItem& item : SettingsManager::DogSettings()->Items())
            if (item.IsDog() == isDog) allDogSettings.Add(&item);
    // Unlike the subscription to Revived, this one is not ended in OnHide.
    ServiceLocator::SubscribeMessage(MessageID::Cloud::DataLoaded, this, &DogShopViewController::OnCloudDataLoaded);
}

void DogShopViewController::OnShow(bool resume) {
    m_SunRotateLight = ServiceLocator::Get<RotateLight>(false);
    // The sun is remembered and stopped on resuming as well, because OnHide puts it back even for
    // a suspension.
    if (m_SunRotateLight) {
        m_OriginalSunRotationAngle = m_SunRotateLight->rotationAngle;
        m_SunRotateLight->RotateToAngleClosestInTime(sunAngle, 0, {});
        m_WasSunRotating = std::exchange(m_SunRotateLight->rotate, false);
    }
    view->isSpawnOnGui.SetValue(IsSpawnOnGUI());
    if (IsSpawnOnGUI() && canvasCamera)
        canvasCamera->Activate(engine::Canvas::Of(Sceneling()), this, false, true, false);
    // Set before the return for a resume, as OnHide and the player's actions rely on it.
    manager = gameplayDirector->Player()->DogManager();
    // When a nested screen closes, the models, the page and the running loads are still valid and
    // are kept.
    if (resume) return;

    if (gameplayDirector.Is<MenuGameplayDirector>()) manager->ReleasePetPreview(); // it stands where the goods do
    // Loads begun in an earlier visit now carry an old number, and their callbacks destroy what
    // they deliver.
    ++m_Visit;
    for (const auto& [index, dog] : activeBuffer) ReleaseModel(dog);
    activeBuffer.Clear();
    // Has to be emptied here: callbacks of an earlier visit return before they remove their index,
    // and an index left behind would keep that dog from being loaded again.
    loadingIndices.Clear();
    RefreshBuffer();
    LoadSlotDogs();
    ServiceLocator::SubscribeMessage(MessageID::Dog::Revived, this, &DogShopViewController::OnDogRevived);
}

void DogShopViewController::OnHide(bool suspend) {
    if (IsSpawnOnGUI() && canvasCamera) canvasCamera->Deactivate(this, false, false);
    if (m_SunRotateLight) {
        // Undoes what OnShow did to the sun, first the angle and then whether it turns.
        m_SunRotateLight->RotateToAngleClosestInTime(m_OriginalSunRotationAngle, 0, {});
        m_SunRotateLight->rotate = m_WasSunRotating;
    }
    // Also when the shop by phone covers it: its deliveries lead straight into the game.
    if (!gameplayDirector.Is<MenuGameplayDirector>()) manager->ReloadEquipedDogs();
    if (suspend) return;
    // From here on a load that finishes late is thrown away, so nothing is added to dogs after
    // ReleaseDogs has emptied it. The models in activeBuffer stay until the next full show, which
    // releases them.
    ++m_Visit;
    if (SelectedDog()) SelectedDog()->SetActive(false);
    ReleaseDogs();
    if (const auto hero = gameplayDirector->Player()) hero->SetActive(true);
    ServiceLocator::UnsubscribeMessage(MessageID::Dog::Revived, this, &DogShopViewController::OnDogRevived);
}

void DogShopViewController::OnRefresh(bool) {
    // The message about a failed revival is taken down here once its time has run out.
    if (hideErrorTimer.Done()) ShowReviveError(false);
    const auto dog = SelectedDog();
    // No model is there while the selected page is still loading; the view then keeps its last
    // values.
    if (!dog) return;
    const bool isDead = IsDogDead(*dog);
    const engine::TimeSpan left = dog->RemainingReviveTime();
    view->isDead.SetValue(isDead);
    view->canRevive.SetValue(isDead && AdsUtils::IsRewardedAdsEnabled());
    // With 1 minute and 5 seconds left this reads 01:05.
    view->reviveTime.SetValue(isDead ? FormatFixed("{0:00}:{1:00}", left.Minutes(), left.Seconds()) : "");
    if (!isDead) view->isReviveError.SetValue(false);
}

// --- Models

bool DogShopViewController::IsWanted(int index) const {
    // Counts the steps forward from the current page, wrapping at the end. Wanted are the page
    // itself, the next and the previous one. With 6 dogs and page 0, index 5 gives 5, which is
    // count - 1, so it is kept, while index 3 gives 3 and is not. Adding count keeps the left side
    // of the remainder from going negative.
    const int count = allDogSettings.Count(), ahead = (index - currentIndex + count) % count;
    return ahead <= 1 || ahead == count - 1;
}

// Keeps models just for the wanted pages. AddUnique tells whether the index was new, so a dog
// already on its way is not requested twice.
void DogShopViewController::RefreshBuffer() {
    for (int index = 0; index < allDogSettings.Count(); ++index) {
        if (!IsWanted(index)) {
            ReleaseModel(activeBuffer.GetOr(index, {}));
            activeBuffer.Remove(index);
        } else if (!activeBuffer.Contains(index) && loadingIndices.AddUnique(index)) {
            LoadDogAsync(index);
        }
    }
}

void DogShopViewController::LoadDogAsync(int index) {
    manager->CreateDogFromSettingsAsync(allDogSettings[index], true, this,
                                        [=, this, visit = m_Visit](const Ref<Dog>& dog) {
                                            // This has to come before the index is removed: after
                                            // a new visit has begun, loadingIndices belongs to
                                            // that visit, and removing the index would wipe out
                                            // the mark of a newer load.
                                            if (visit != m_Visit) return ReleaseModel(dog);
                                            loadingIndices.Remove(index);
                                            // The player may have paged on while the dog was
                                            // loading. A failed load leaves no entry, so a later
                                            // RefreshBuffer tries again if the page is still
                                            // wanted.
                                            if (!dog || !IsWanted(index)) return ReleaseModel(dog);
                                            activeBuffer.Set(index, dog);
                                            // TurnPage could not show a page whose model was
                                            // missing, so that is made up for here. Neighbours are
                                            // just stored.
                                            if (index == currentIndex) ShowDog(dog);
                                        });
}

// Creates a second set, apart from activeBuffer, so that paging does not release it. Dogs are
// added as their loads finish, so the order need not match allDogSettings.
void DogShopViewController::LoadSlotDogs() {
    for (const auto& settings : allDogSettings)
        manager->CreateDogFromSettingsAsync(settings, true, this, [this, visit = m_Visit](const Ref<Dog>& dog) {
            if (dog && visit == m_Visit)
                dogs.Add(dog);
            else
                ReleaseModel(dog);
        });
}

void DogShopViewController::ReleaseDogs() {
    while (!dogs.IsEmpty()) ReleaseModel(dogs.TakeLast());
}

void DogShopViewController::TurnPage(int step) {
    if (allDogSettings.IsEmpty()) return;
    // Hidden before the index moves, because afterwards SelectedDog() means the new page.
    if (SelectedDog()) SelectedDog()->SetActive(false);
    // Adding the count makes a step back from the first page wrap round: with 5 dogs, (0 + 5 - 1)
    // % 5 is 4.
    currentIndex = (currentIndex + allDogSettings.Count() + step) % allDogSettings.Count();
    // Does nothing if the new page's model is still loading; the load callback shows it later.
    ShowDog(SelectedDog());
    PlayClickSound();
    RefreshBuffer();
}

// Also the way to redraw after a change: it places the model again and recomputes state, texts and
// stats. Null is ignored, so callers need not check.
void DogShopViewController::ShowDog(const Ref<Dog>& dog) {
    if (!dog) return;
    const auto model = dog->Sceneling();
    model->SetActive(true);
    if (IsSpawnOnGUI()) {
        // On the GUI the model hangs below the shop position with an offset and scale from its
        // settings, and goes to the UI layer with its children. Otherwise it just takes that
        // position's place in the world at its normal scale.
        model->SetParent(petShopPosition, false);
        model->SetLocalPose(dog->Settings->ShopOffset(), engine::Quaternion::Euler(5, -175, 0),
                            dog->Settings->ShopScale());
        model->SetLayer(Layers::UI, true);
    } else {
        model->SetPose(petShopPosition->Position(), petShopPosition->Rotation());
        dog->ResetScale();
    }
    SetDogState(*dog, GetState(*dog));
    SetDogStats(*dog);
}

// --- What the screen says

bool DogShopViewController::IsDogDead(const Dog& dog) { return dog.RemainingReviveTime().ticks != 0; }

// Ownership is asked first, so a dog the player already owns is never shown as locked, even where
// the current mode does not allow it.
DogShopViewController::State DogShopViewController::GetState(const Dog& dog) const {
    if (dog.IsOwned()) return dog.IsEquipped() ? State::Unequip : State::Equip;
    return LimitedGameModeHelper::IsAllowedItemID(gameplayDirector, dog.Settings) ? State::Buy : State::Locked;
}

void DogShopViewController::SetDogState(const Dog& dog, State state) {
    constexpr int LockedTextID = 106;
    // Indexed by the state, so the order must follow the State enum: buy, equip, unequip, locked.
    const int actionTexts[] = {buyTextID, equipTextID, unequipTextID, LockedTextID};
    // OnAction goes by this value, so what the button does matches the text it was last given.
    dogState = state;
    // Removes an error that belonged to the dog shown before.
    ShowReviveError(false);
    view->isOwned.SetValue(dog.IsOwned());
    view->isDead.SetValue(IsDogDead(dog));
    const int price = dog.Settings->GetPrice(gameplayDirector);
    view->price.SetValue(CurrencyTypeExt::GetFormatWithSymbol(CurrencyType::GameMoney, price));
    view->hasMoney.SetValue(
        CurrencyManager::HasEnoughCurrency(gameplayDirector->Saves()->playerSave, price, CurrencyType::GameMoney));
    view->action.SetValue(engine::ToUpper(LocalizationManager::GetLocalizedText(actionTexts[int(state)])));
    view->dogName.SetValue(dog.Name);
    view->dogBreed.SetValue(dog.Settings->Breed());
    view->isLocked.SetValue(state == State::Locked);
}

void DogShopViewController::SetDogStats(const Dog& dog) {
    const auto rules = SettingsManager::DogSettings();
    // The experience needed for the level after the present one.
    const int required = rules->GetRequiredExp(dog.Level + 1);
    const std::string atLevelText = LocalizationManager::GetLocalizedText(atLevelTextID);
    view->level.SetValue(std::to_string(dog.Level));
    view->health.SetValue(FormatFixed("{0:00}", dog.Health()->MaxHealth()));
    view->damage.SetValue(FormatFixed("{0:00}", dog.Damage));
    view->baseHealth.SetValue(FormatFixed("({0} {1} 1)", dog.Settings->MinHealth(), atLevelText));
    view->damageBase.SetValue(FormatFixed("({0} {1} 1)", dog.Settings->MinDamage(), atLevelText));
    // With 30 points of 120 the bar stands at 0.25. A requirement below 1 gives 0, which avoids
    // dividing by zero.
    view->expProgress.SetValue(required >= 1 ? float(dog.Exp()) / float(required) : 0);
    view->showBaseStats.SetValue(dog.Level > 1);
    // No experience label for a dog that is not owned or has reached the highest level.
    view->showXP.SetValue(dog.IsOwned() && dog.Level != rules->GetMaxLevel());
}

// Showing starts the countdown that OnRefresh watches. Hiding stops it, so that an old countdown
// cannot end a later message early.
void DogShopViewController::ShowReviveError(bool isShown) {
    view->isReviveError.SetValue(isShown);
    if (isShown)
        hideErrorTimer.Run(hideAdErrorAfter);
    else
        hideErrorTimer.Stop();
}

void DogShopViewController::PlayClickSound() const {
    if (sounds) sounds->PlayClickSound();
}

// --- What the player does

void DogShopViewController::OnAction() {
    if (!SelectedDog()) return;
    PlayClickSound();
    // A locked dog matches none of the cases, so apart from the click sound and the redraw nothing
    // happens.
    if (dogState == State::Unequip)
        manager->Unequip(SelectedDog());
    else if (dogState == State::Equip)
        ShowEquipPanel();
    else if (dogState == State::Buy)
        BuySelectedDog();
    // Shows the new state after buying or unequipping. For equipping, the choice is still to come,
    // and EquipSelected redraws once it is made.
    ShowDog(SelectedDog());
}

void DogShopViewController::BuySelectedDog() {
    // The manager decides whether the purchase goes through; the result is used here just to pick
    // the sound.
    const bool isBought = manager->Buy(SelectedDog());
    if (sounds) isBought ? sounds->PlayBuySound() : sounds->PlayNoMoneySound();
}

void DogShopViewController::ShowEquipPanel() {
    for (const auto& dog : dogs) dog->Refresh(); // one may have been renamed
    viewsManager->ShowNestedView(PanelType::DogEquip, this);
}

void DogShopViewController::EquipSelected(DogSlot slot) {
    PlayClickSound();
    // Equipping comes before ShowDog, which reads the dog's new state for the button.
    manager->Equip(SelectedDog(), slot);
    viewsManager->BackNestedView();
    ShowDog(SelectedDog());
}

void DogShopViewController::OnRename() {
    PlayClickSound();
    // This controller is passed as context: the rename screen reads Name() and reports back
    // through SetName().
    viewsManager->ShowNestedView(PanelType::DogRename, this);
}

std::string DogShopViewController::Name() const { return SelectedDog() ? SelectedDog()->Name : ""; }

void DogShopViewController::SetName(const std::string& name) {
    if (SelectedDog()) SelectedDog()->Rename(name);
    // Brings the new name to the view; without it the old one would stay until the next redraw.
    ShowDog(SelectedDog());
}

void DogShopViewController::OnRevive() {
    if (!SelectedDog() || !IsDogDead(*SelectedDog())) return; // its key works without the button
    PlayClickSound();
    // After a successful revival the redraw comes through OnDogRevived. If no ad can be used, the
    // error appears for the time set in hideAdErrorAfter.
    if (manager->CanReviveWithAds())
        manager->ReviveWithAd(SelectedDog());
    else
        ShowReviveError(true);
}

void DogShopViewController::OnClose() {
    PlayClickSound();
    if (gameplayDirector.Is<MenuGameplayDirector>()) {
        viewsManager->ShowView(PanelType::MainMenu);
        // The counterpart of ReleasePetPreview in OnShow, which had cleared the spot for the
        // shop's models.
        manager->ShowPetPreview();
    } else {
        viewsManager->ShowLastGameplayView();
    }
}

void DogShopViewController::OnDogRevived(const Payload& sender, const Payload&) {
    // Other dogs may be revived while the shop is open; just the selected one needs a redraw.
    if (sender.As<Dog>() == SelectedDog()) ShowDog(SelectedDog());
}

void DogShopViewController::OnCloudDataLoaded(const Payload&, const Payload& isLoaded) {
    // A payload without a bool counts as not loaded. Outside a visit dogs has been emptied, so the
    // message then has nothing to refresh.
    if (isLoaded.Value<bool>().value_or(false))
        for (const auto& dog : dogs) dog->Refresh();
}

}
