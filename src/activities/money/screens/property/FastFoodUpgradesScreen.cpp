/*
 * Shows the levels of a food delivery service as tabs, with the foods of the chosen level below,
 * and sells the next level. The controller hands its service to the view, which only marks itself
 * dirty; the next refresh then fills the texts, tabs and food rows in one go. Choosing a tab takes
 * the same path. A purchase goes from the button through the controller, which checks the orders,
 * takes the money, raises the level and shows the service again.
 */
#include "activities/money/screens/ActivityScreen.h"
#include "activities/money/screens/TabControl.h"
#include "activities/shop/ShopFeedback.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/gui/PanelType.h"
#include "foundation/save/SaveEntities.h"
#include "world/jobs/fastfood/FastFoodDeliveryService.h"

namespace App {

using engine::List, engine::Ref;

/// The tab of one level.
class FastFoodDeliveryUpgradeControll final : public engine::Component {
    ENGINE_TYPE(FastFoodDeliveryUpgradeControll)
public:
    // Levels count from zero in the code and from one on the screen, so level 2 reads as 3 in both
    // texts.
    void Setup(int level, bool isLocked, bool isSelected, std::function<void()> onSelected) {
        constexpr int LevelTextID = 19290, UnlocksAtTextID = 19292;
        FindComponent<TabControl>()->Show(engine::Format("{0} {1}", Feedback::Text(LevelTextID), level + 1), isSelected,
                                          onSelected);
        // The text is set for open levels, too; only the parent's state decides whether it is
        // seen.
        _lockInfo->SetText(engine::Format("{0} {1}", Feedback::Text(UnlocksAtTextID), level + 1));
        _lockParent->SetActive(isLocked);
    }

private:
    Ref<engine::Sceneling> _lockParent;
    Ref<engine::Text> _lockInfo;
};

/// The row of one food.
class FastFoodDeliveryUpgradeEntryControll final : public engine::Component {
    ENGINE_TYPE(FastFoodDeliveryUpgradeEntryControll)
public:
    void Setup(const FoodData& food, const FastFoodDeliveryService& service, bool isLocked) {
        _name->SetText(Feedback::Text(food.NameLocID));
        _price->SetText(std::to_string(service.GetProductPrice(food)));
        // A food without an icon address leaves the picture that the row already has.
        if (!food.Icon.address.empty()) _icon->SetSprite(engine::Assets::Load<engine::Sprite>(food.Icon.address));
        // Exactly one of the two parents is active, so both must be set each time a row is filled
        // again.
        _lockedParent->SetActive(isLocked);
        _unlockedParent->SetActive(!isLocked);
    }

private:
    Ref<engine::Image> _icon;
    Ref<engine::Text> _name, _price;
    Ref<engine::Sceneling> _lockedParent, _unlockedParent;
};

// Draws the service and keeps the chosen level. Nothing is drawn before SetService has been given
// one.
class FastFoodDeliveryUpgradesView final : public ActivityView<PanelType::FastFoodDeliveryUpgrades> {
    ENGINE_TYPE(FastFoodDeliveryUpgradesView)
public:
    // Marks the view dirty even for the same service, because its level, price and progress may
    // have changed since the last drawing.
    void SetService(const Ref<FastFoodDeliveryService>& service) { _service = service, _serviceIsDirty = true; }

    Action Upgrade;
    BoolVar CanUpgrade{false}; ///< enough orders and enough money

private:
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        // Back to the first level on every show. Without a service this does nothing.
        Select(0);
        ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, this, "foodTruck.WELCOME_SHOP");
    }
    void OnRegisterInputs() override {
        ActivityView::OnRegisterInputs();
        Bind(buttonUpgrade, Upgrade, &InputActions::AltGUI);
        if (!m_input) return;
        // Up leads to the lower level, as the tabs count upwards from the first.
        inputs.OnStick(m_input->Joystick, Axes2UsedDirection::Up, [this] { Select(_selected - 1); });
        inputs.OnStick(m_input->Joystick, Axes2UsedDirection::Down, [this] { Select(_selected + 1); });
    }
    void Select(int level) {
        // A level outside the list is ignored, so the stick stops at both ends instead of
        // wrapping: with four levels, going down from 3 asks for 4 and changes nothing.
        if (_service && level >= 0 && level < _service->UpgradesData().Count())
            _selected = level, _serviceIsDirty = true;
    }
    void OnRefresh(bool) override {
        // The service is tested first, so without one the flag stays set and the drawing is made
        // up for once a service arrives.
        if (!_service || !std::exchange(_serviceIsDirty, false)) return;
        textName->SetText(Feedback::Text(_service->NameLocID()));
        textLevelCurrent->SetText(std::to_string(_service->Level() + 1));
        // The level after the current one, counted from one: at level 0 the two texts read 1 and
        // 2. It is hidden when no upgrade is available.
        textLevelNext->SetText(std::to_string(_service->Level() + 2));
        textLevelNext->Sceneling()->SetActive(_service->UpgradeIsAvailable());
        imageProgress->SetFillAmount(engine::Clamp01(_service->NextLevelProgress()));
        textUpgradeCost->SetText(Feedback::Money(_service->UpgradePrice()));
        textUpgradeCost->SetColor(CanUpgrade.Value() ? Feedback::Green : Feedback::Red);
        buttonUpgrade->Sceneling()->SetActive(_service->UpgradeIsAvailable());
        FillRows(_upgradeControlls, _service->UpgradesData().Count(), _upgradeControllerBlueprint, _upgradesParent,
                 [this](auto& tab, int i) {
                     // A level is locked while the service is below it: at level 1 the tabs 0 and
                     // 1 are open and 2 is locked. A locked tab can still be selected to look at
                     // its foods.
                     tab.Setup(i, _service->Level() < i, i == _selected, [this, i] { Select(i); });
                 });
        const auto& foods = _service->UpgradesData()[size_t(_selected)].Foods;
        FillRows(_upgradeEntryControlls, foods.Count(), _upgradeEntryBlueprint, _upgradeEntriesParent,
                 [&](auto& row, int i) { row.Setup(foods[size_t(i)], *_service, _service->Level() < _selected); });
    }

    Button buttonUpgrade;
    Label textName, textLevelCurrent, textLevelNext, textUpgradeCost;
    Ref<engine::Image> imageProgress;
    engine::Held<engine::Blueprint> _upgradeControllerBlueprint, _upgradeEntryBlueprint;
    Ref<engine::Sceneling> _upgradesParent, _upgradeEntriesParent;
    Ref<FastFoodDeliveryService> _service;
    List<Ref<FastFoodDeliveryUpgradeControll>> _upgradeControlls;
    List<Ref<FastFoodDeliveryUpgradeEntryControll>> _upgradeEntryControlls;
    int _selected = 0; ///< level whose foods are shown
    bool _serviceIsDirty = true;
};

// Connects the view to the service and the player's money.
class FastFoodDeliveryUpgradesViewController final
    : public BaseController<FastFoodDeliveryUpgradesView, FastFoodDeliveryService> {
    ENGINE_TYPE(FastFoodDeliveryUpgradesViewController)
    void OnInitialize() override {
        BaseController::OnInitialize();
        view->Close = [this] { viewsManager->ShowLastGameplayView(); };
        view->Upgrade = [this] { Upgrade(); };
    }
    void OnShow(bool) override {
        if (!context) return;
        // Money equal to the price is enough. Setting this value does not mark the view dirty;
        // SetService in the next step does, and the refresh then picks the colour of the price.
        view->CanUpgrade.SetValue(context->CanUpgrade() && Player().Score.Value() >= context->UpgradePrice());
        view->SetService(context);
    }
    void Upgrade() {
        constexpr int TooFewOrdersTextID = 19394;
        const auto input = ServiceLocator::GetInput();
        if (input->IsInputDelayed()) return;
        // Missing orders are refused before any money is taken.
        if (!context->CanUpgrade()) return Feedback::ShowRefusal(this, TooFewOrdersTextID);
        // The level rises only after the payment has succeeded; a failed one leaves the service as
        // it was.
        if (!Player().Pay(context->UpgradePrice(), true, "Upgrade." + engine::EnumText(context->DeliveryType())))
            return;
        context->LevelUp();
        input->SetInputDelay(0.5f); // the second of two quick presses would buy the next level, too
        // Works out anew whether the following level can be bought and has the view drawn again.
        // The argument is not used.
        OnShow(true);
    }
    PlayerSaveEntity& Player() const { return gameplayDirector->Saves()->playerSave; }
};

}

ENGINE_DESCRIBE(App::FastFoodDeliveryUpgradeControll) {
    ENGINE_FIELD(_lockParent);
    ENGINE_FIELD(_lockInfo);
}
ENGINE_DESCRIBE(App::FastFoodDeliveryUpgradeEntryControll) {
    ENGINE_FIELD(_icon);
    ENGINE_FIELD(_name);
    ENGINE_FIELD(_price);
    ENGINE_FIELD(_lockedParent);
    ENGINE_FIELD(_unlockedParent);
}
ENGINE_DESCRIBE(App::FastFoodDeliveryUpgradesView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(buttonUpgrade);
    ENGINE_FIELD(textName);
    ENGINE_FIELD(textLevelCurrent);
    ENGINE_FIELD(textLevelNext);
    ENGINE_FIELD(textUpgradeCost);
    ENGINE_FIELD(imageProgress);
    ENGINE_FIELD(_upgradeControllerBlueprint);
    ENGINE_FIELD(_upgradeEntryBlueprint);
    ENGINE_FIELD(_upgradesParent);
    ENGINE_FIELD(_upgradeEntriesParent);
}
ENGINE_DESCRIBE(App::FastFoodDeliveryUpgradesViewController) {}
