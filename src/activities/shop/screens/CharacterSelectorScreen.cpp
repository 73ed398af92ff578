/*
 * Lets the player step through characters and colours at a dress stand, and saves the colour once
 * the choice is confirmed. On show the controller remembers the hero's pose, moves the hero to the
 * stand and points the clothes camera there; on hide it puts the pose back. The view turns input
 * into button clicks, and the controller acts on the messages it subscribes to. Each switch of
 * character has to be followed by SetDressStandPosition, since the hero is then another one.
 */
#include "activities/shop/screens/CharacterSelectorScreen.h"

#include "activities/shop/ControlZoneProvider.h"
#include "engine/core/Describe.h"
#include "engine/ui/EventSystem.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/buttons/MessageButtons.h"
#include "foundation/save/SaveEntities.h"
#include "world/characters/PlayerAgent.h"
#include "world/clothes/DressStand.h"
#include "world/clothes/PlayerColorManager.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/ShopCameras.h"
#include "world/population/PlayerSpawnerBase.h"

ENGINE_DESCRIBE(App::CharacterSelectorView) {
    ENGINE_FIELD(buttonNext);
    ENGINE_FIELD(buttonPrev);
    ENGINE_FIELD(selectCharacterButton);
    ENGINE_FIELD(backToMenuButton);
}
ENGINE_DESCRIBE(App::CharacterSelectorViewController) {}

namespace App {

void CharacterSelectorView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    shared->scoreSnippet.SetActive(true);
}

void CharacterSelectorView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnClick(m_input->Yes, [this] { selectCharacterButton->Click(); });
    inputs.OnClick(m_input->No, [this] { backToMenuButton->Click(); });
    // The sticks obey the same flags that hide the buttons, so a hidden button can't be clicked
    // this way.
    inputs.OnStick(m_input->Joystick, Axes2UsedDirection::Left, [this] {
        if (IsPrevButtonVisible.Value()) buttonPrev->Click();
    });
    inputs.OnStick(m_input->Joystick, Axes2UsedDirection::Right, [this] {
        if (IsNextButtonVisible.Value()) buttonNext->Click();
    });
    inputs.OnStick(m_input->Joystick, Axes2UsedDirection::Down, [this] { StepColor(1); });
    inputs.OnStick(m_input->Joystick, Axes2UsedDirection::Up, [this] { StepColor(-1); });
}

// Gives the button that lies `offset` places from the worn colour, and nothing for a hero without
// colours or a screen without buttons. The order in which the buttons are found has to match the
// colour indices. The added count makes the row wrap: with six buttons and colour 0 worn, -1 gives
// (0 - 1 + 6) % 6 = 5.
engine::Ref<PlayerColorButton> CharacterSelectorView::ColorButton(int offset) const {
    engine::List<engine::Ref<PlayerColorButton>> buttons;
    Sceneling()->FindAllInChildren(buttons);
    const auto colors = ServiceLocator::Get<GameplayDirector>()->Player()->PlayerColorManager();
    if (!colors || buttons.IsEmpty()) return {};
    return buttons[(colors->ColorIndex() + offset + buttons.Count()) % buttons.Count()];
}

void CharacterSelectorView::StepColor(int direction) const {
    // Clicks the neighbouring button instead of setting the colour, so the stick takes the same
    // path as a press on it.
    if (const auto button = ColorButton(direction)) button->Click();
}

void CharacterSelectorView::OnRefresh(bool) {
    // Offset 0 is the worn colour, so the selection follows it on every refresh.
    if (const auto worn = ColorButton(0)) engine::EventSystem::Select(worn->Sceneling());
    if (VarIsDirty(IsNextButtonVisible)) buttonNext->Sceneling()->SetActive(IsNextButtonVisible.Value());
    if (VarIsDirty(IsPrevButtonVisible)) buttonPrev->Sceneling()->SetActive(IsPrevButtonVisible.Value());
}

// One list serves both directions, so a message added here is also unsubscribed on hide.
void CharacterSelectorViewController::Subscribe(bool isSubscribed) {
    const auto set = [&](engine::Name id,
                         void (CharacterSelectorViewController::*handler)(const Payload&, const Payload&)) {
        if (isSubscribed)
            ServiceLocator::SubscribeMessage(id, this, handler);
        else
            ServiceLocator::UnsubscribeMessage(id, this, handler);
    };
    set(MessageID::InputSignal::SelectCharacterClicked, &CharacterSelectorViewController::OnSelectCharacterClicked);
    set(MessageID::InputSignal::ShopLeftClicked, &CharacterSelectorViewController::OnLeftClicked);
    set(MessageID::InputSignal::ShopRightClicked, &CharacterSelectorViewController::OnRightClicked);
    set(MessageID::InputSignal::PlayerColorClicked, &CharacterSelectorViewController::OnPlayerColorClicked);
}

void CharacterSelectorViewController::OnShow(bool) {
    playerSpawner = gameplayDirector->GetManager<PlayerSpawnerBase>();
    canSwitchPlayer = playerSpawner->CanSwitchPlayers();
    view->IsNextButtonVisible.SetValue(canSwitchPlayer);
    view->IsPrevButtonVisible.SetValue(canSwitchPlayer);
    const auto hero = gameplayDirector->Player();
    // Has to be stored before SetDressStandPosition moves the hero, or OnHide would put the hero
    // back at the stand.
    initialPlayerPosition = hero->Position();
    initialPlayerRotation = hero->Sceneling()->Rotation();
    Subscribe(true);
    // Gives the clothes camera its stand before that camera is switched on.
    SetDressStandPosition();
    gameplayDirector->CameraManager()->SetClothesShopCamera();

    engine::List<engine::Ref<PlayerColorButton>> colorButtons;
    Sceneling()->FindAllInChildren(colorButtons, true);
    for (const auto& button : colorButtons) button->Sceneling()->SetActive(bool(hero->PlayerColorManager()));
}

// Drops a colour that was only tried on: with 2 saved and 4 worn, leaving brings back 2, while a
// confirmed 4 is already saved and stays. The pose goes to the current hero, who may not be the
// one that was there on show.
void CharacterSelectorViewController::OnHide(bool) {
    Subscribe(false);
    const auto hero = gameplayDirector->Player();
    if (hero->PlayerColorManager()) hero->PlayerColorManager()->SetColorIndex(hero->Saves()->ColorIndex.Value());
    hero->Sceneling()->SetPose(initialPlayerPosition, initialPlayerRotation);
}

// A stand from the context comes before the provider's. Without either, the hero and the camera's
// stand stay as they are.
void CharacterSelectorViewController::SetDressStandPosition() {
    const auto stand = context && context->DressStand ? context->DressStand
                                                      : ServiceLocator::Get<ControlZoneProvider>()->GetDressStand();
    if (!stand) return;
    const auto hero = gameplayDirector->Player();
    hero->Sceneling()->SetPose(stand->Sceneling()->Position(), stand->Sceneling()->Rotation());
    const auto camera = gameplayDirector->CameraManager()->GetCamera<ClothesShopCamera>();
    camera->DressStand = stand;
    camera->SetClothesKind(ClothesKind::Body, hero);
    ServiceLocator::SendMessage(MessageID::Player::RefreshClothes, this);
}

void CharacterSelectorViewController::OnLeftClicked(const Payload&, const Payload&) {
    if (!canSwitchPlayer) return;
    playerSpawner->SpawnPreviousPlayer();
    SetDressStandPosition();
}

void CharacterSelectorViewController::OnRightClicked(const Payload&, const Payload&) {
    if (!canSwitchPlayer) return;
    playerSpawner->SpawnNextPlayer();
    SetDressStandPosition();
}

void CharacterSelectorViewController::OnPlayerColorClicked(const Payload&, const Payload& index) {
    // A message without an index passes -1 on.
    if (const auto& colors = gameplayDirector->Player()->PlayerColorManager()) colors->SetColorIndex(index.ValueOr(-1));
}

void CharacterSelectorViewController::OnSelectCharacterClicked(const Payload&, const Payload&) {
    const auto hero = gameplayDirector->Player();
    if (hero->PlayerColorManager()) {
        // Saved before the view is left, because OnHide sets the colour back to the saved one.
        hero->Saves()->ColorIndex.SetValue(hero->PlayerColorManager()->ColorIndex());
        hero->Saves()->ColorIndex.Save();
    }
    // If there is no nested view to go back to, the next screen depends on whether characters
    // could be switched here.
    if (!viewsManager->BackNestedView())
        viewsManager->ShowView(canSwitchPlayer ? PanelType::MainMenu : PanelType::Game);
}

}
