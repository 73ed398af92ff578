/*
 * Lets the player browse a customer's haircuts and settle on one. The controller takes the
 * customer from its context, moves camera and player to his chair, and turns the button messages
 * into calls on his clothes manager. The manager's active item is copied into the view's
 * variables, and the view redraws from those. Choosing a haircut rates it against the wish, opens
 * the result screen and sends the customer off. What OnShow subscribes and moves, OnHide takes
 * back, so the two have to stay in step.
 */
#include "activities/hairsalon/Customer.h"
#include "activities/hairsalon/HairItems.h"
#include "activities/hairsalon/SalonLevels.h"
#include "activities/money/screens/ActivityScreen.h"
#include "activities/quests/screens/MonologTextControl.h"
#include "activities/shop/ClothesKindTranslator.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/gui/PanelType.h"
#include "foundation/input/buttons/AbstractMessageButton.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/services/achievements/AchievementsIds.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/CharacterModesHandler.h"
#include "world/player/PlayerController.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/ShopCameras.h"

namespace App::HairDresser {

/// The customer's wish, and his haircuts to browse. The salon goes on behind it.
class HairDressingShopScreenView final : public BaseView {
    ENGINE_TYPE(HairDressingShopScreenView)
public:
    PanelType GetViewType() const override { return PanelType::HairDressingShop; }
    bool IsGameplayView() const override { return true; }

    // The controller's SelectItem writes these three; OnRefresh does nothing until one of them
    // changes.
    BoolVar itemBought{false}, itemEquiped{false};
    IntVar itemPrice{1999};
    engine::Ref<engine::Sceneling> equipedLabel, buyButton;
    engine::Ref<engine::Text> buyButtonLabel, clothesKindLabel;
    engine::Ref<MonologTextControl> monologTextControl;
    engine::Ref<AbstractMessageButton> moveLeftButton, moveRightButton;

private:
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        shared->pauseButton.SetActive(true);
    }
    void OnRefresh(bool) override {
        constexpr int BuyTextID = 105, WearTextID = 110;
        if (!VarIsDirty(itemBought, itemEquiped, itemPrice)) return;
        equipedLabel->SetActive(itemEquiped.Value());
        // The label and the button exclude each other, so a haircut that is already worn cannot be
        // chosen again.
        buyButton->SetActive(!itemEquiped.Value());
        // A bought item offers wearing and shows no price; otherwise the price follows the text.
        buyButtonLabel->SetText(itemBought.Value()
                                    ? Feedback::Text(WearTextID)
                                    : Feedback::Text(BuyTextID) + " " +
                                          GetFormatWithSymbol(CurrencyType::GameMoney, itemPrice.Value()));
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        // Stick and shoulder buttons click the on-screen buttons, so both ways of input take the
        // same path.
        const auto left = [this] { moveLeftButton->Click(); };
        const auto right = [this] { moveRightButton->Click(); };
        inputs.OnStick(m_input->Joystick, Axes2UsedDirection::Left, left);
        inputs.OnStick(m_input->Joystick, Axes2UsedDirection::Right, right);
        inputs.OnClick(m_input->AltGUI_LB, left);
        inputs.OnClick(m_input->AltGUI_RB, right);
        inputs.OnClick(m_input->Yes, [this] {
            // The button is hidden for a worn item, and the key must then do nothing as well.
            if (buyButton->IsActive()) buyButton->FindComponent<AbstractMessageButton>()->Click();
        });
    }
};

class HairDressingsShopViewController final : public BaseController<HairDressingShopScreenView, Customer> {
    ENGINE_TYPE(HairDressingsShopViewController)
    using P = const engine::Payload&;
    using Self = HairDressingsShopViewController;

    void OnShow(bool) override {
        selectedClothesKind = defaultClothesKind;
        // Without a context the customer and chair of the last opening stay in use, and Cutting is
        // not called a second time.
        if (context) { // there is none on the way back from the pause screen
            m_Customer = context;
            // Stays null if he is not on a barber chair; PlacePlayerAndCamera checks for that.
            chair = context->Chair().As<BarberChair>();
            context->Cutting();
        }
        view->monologTextControl->Initialize(m_Customer->Requirement().GetRequirementText());
        view->monologTextControl->Show();
        PlacePlayerAndCamera();
        Subscribe(true);
        // No message has come yet, so the view is filled by hand; the handler ignores both
        // payloads.
        SelectItem({}, {});
    }
    void OnHide(bool) override {
        Subscribe(false);
        // The pose goes back before the camera is used again. PlacePlayerAndCamera notes the pose
        // at each opening, and would otherwise take the one at the chair for the original.
        saloonCamera->SetCamera(initPosition, initRotation);
        gameplayDirector->Player()->PlayerController()->controlled = true;
        gameplayDirector->CameraManager()->SetPlayerCamera();
        view->monologTextControl->Hide();
    }
    void OnRefresh(bool) override {
        view->monologTextControl->Refresh();
        view->clothesKindLabel->SetText(ClothesKindTranslator::Translate(selectedClothesKind));
    }

    // One list serves both directions, so a message added here is also removed on hiding. A hidden
    // screen would otherwise go on reacting to the shop buttons.
    void Subscribe(bool isOn) {
        const auto set = [&](engine::Name message, void (Self::*handler)(P, P)) {
            if (isOn)
                ServiceLocator::SubscribeMessage(message, this, handler);
            else
                ServiceLocator::UnsubscribeMessage(message, this, handler);
        };
        set(MessageID::InputSignal::ShopLeftClicked, &Self::OnLeftClicked);
        set(MessageID::InputSignal::ShopRightClicked, &Self::OnRightClicked);
        set(MessageID::InputSignal::ShopBuyClicked, &Self::OnBuyClicked);
        set(MessageID::Shop::ItemFocused, &Self::SelectItem);
        set(MessageID::Shop::ItemEquiped, &Self::SelectItem);
    }

    void PlacePlayerAndCamera() {
        const auto cameraManager = gameplayDirector->CameraManager();
        const auto hero = gameplayDirector->Player();
        saloonCamera = cameraManager->GetCamera<HairDressingSaloonCamera>();
        // Read before SetCamera below changes the pose, since OnHide restores these values.
        initPosition = saloonCamera->Sceneling()->Position();
        initRotation = saloonCamera->Sceneling()->Rotation();
        cameraManager->SetHairDressingSaloonCamera();
        // With no barber chair the camera and the player keep their places, but control is still
        // taken away.
        if (chair) {
            saloonCamera->SetCamera(chair->CameraPosition(), chair->CameraDirection());
            hero->Sceneling()->SetPose(chair->BarberPosition(), engine::Quaternion::Look(chair->BarberDirection()));
        }
        // Whatever mode the player is in is asked to stop before he loses control.
        hero->CharacterModesHandler()->TryStopAll();
        hero->PlayerController()->controlled = false;
    }

    // Needs a customer, so OnShow must have had a context at least once.
    HairDressingClothesManager& Haircuts() const { return *m_Customer->ClothesManager(); }
    void OnLeftClicked(P, P) { Haircuts().MoveLeft(selectedClothesKind); }
    void OnRightClicked(P, P) { Haircuts().MoveRight(selectedClothesKind); }

    void SelectItem(P, P) {
        const ClothesPiece shown = Haircuts().GetActiveItem(selectedClothesKind);
        // An empty choice counts as bought and costs 0. It shows as worn when the customer wears
        // nothing of this kind; if he does wear something, the button offers the change.
        view->itemPrice.SetValue(shown ? shown->Price() : 0);
        view->itemBought.SetValue(!shown || shown->IsBuyed());
        view->itemEquiped.SetValue(shown ? shown->IsWeared() : !Haircuts().GetWearedItem(selectedClothesKind));
    }

    void OnBuyClicked(P, P) {
        const auto item = Haircuts().GetActiveItem(selectedClothesKind).As<HairDressingClothesItem>();
        // With nothing shown, or an item that is not a haircut, the click has no effect and the
        // customer stays.
        if (!item) return;
        if (!item->IsBuyed()) Haircuts().TryBuyCurrentItem(selectedClothesKind);
        // Runs for bought items as well. The outcome of buying and wearing is not checked: the
        // shown haircut is what gets rated.
        Haircuts().TryWearCurrentItem(selectedClothesKind);
        const auto result = ServiceLocator::Get<HairCutResultManager>()->CheckResult(*item, m_Customer->Requirement());
        viewsManager->ShowView(PanelType::HairDressingResult, result);
        ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, AchievementsIds::barber, 1);
        // The same result object goes to the screen and to the customer, so both work with the
        // same figures. He is told of it before he is sent away.
        m_Customer->Finished(result);
        m_Customer->Exit();
    }

    ClothesKind defaultClothesKind = ClothesKind::Hair, selectedClothesKind = ClothesKind::Hair;
    engine::Ref<HairDressingSaloonCamera> saloonCamera;
    // Kept after hiding, for the return from the pause screen.
    engine::Ref<Customer> m_Customer;
    engine::Ref<BarberChair> chair;
    engine::Vector3 initPosition; ///< of the camera before the screen opened
    engine::Quaternion initRotation;
};

}

ENGINE_DESCRIBE(App::HairDresser::HairDressingShopScreenView) {
    ENGINE_FIELD(equipedLabel);
    ENGINE_FIELD(buyButton);
    ENGINE_FIELD(buyButtonLabel);
    ENGINE_FIELD(monologTextControl);
    ENGINE_FIELD(clothesKindLabel);
    ENGINE_FIELD(moveLeftButton);
    ENGINE_FIELD(moveRightButton);
}
// The default alone is set from outside; the selected kind is reset from it at each opening.
ENGINE_DESCRIBE(App::HairDresser::HairDressingsShopViewController) { ENGINE_FIELD(defaultClothesKind); }
