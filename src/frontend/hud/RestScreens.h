/*
 * Declares the screen that offers a rest and the one shown during it, each as a view with its
 * buttons and a controller that joins it to an IRestContext. The views know nothing of the
 * context: they offer callbacks, and the controllers fill them.
 */
#pragma once
#include "foundation/gui/PanelType.h"
#include "world/gui/BaseController.h"
#include "world/interaction/IRestContext.h"

namespace engine {
class Button;
}

namespace App {

/// Offers what the player can do at a place to rest.
class RestOfferView final : public BaseView {
    ENGINE_TYPE(RestOfferView)
public:
    PanelType GetViewType() const override { return PanelType::RestOffer; }
    bool IsGameplayView() const override { return false; }

    // All start as false, so no kind of rest is offered until the controller has asked a context.
    BoolVar canSavePosition{false}, canLieDown{false}, canSitDown{false}, canEat{false};
    StringVar saveButtonText{""};
    std::function<void()> Close, RestLieDown, RestSitDown, RestEat, Save; ///< the controller's

private:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnRefresh(bool force) override;
    void OnRegisterInputs() override;

    engine::Ref<engine::Button> buttonRestLieDown, buttonRestSitDown, buttonRestEat, buttonSavePosition, buttonClose;
    // Found below the save button in OnInitialize, not set as a field.
    engine::Ref<engine::Text> textSaveButton;
};

class RestOfferViewController final : public BaseController<RestOfferView, IRestContext> {
    ENGINE_TYPE(RestOfferViewController)
public:
    void Close();

private:
    void OnShow(bool resume) override;
    void Rest(RestType type);
    void Save();

    // The first is for a place with no position set, the second for clearing one. Both are
    // described fields, so these numbers are defaults.
    int savePositionTextID = 4047, cleanSavedPositionTextID = 4048;
    engine::List<RestType> availableRestTypes;
};

/// While the hero rests. The player looks around, and gets up.
class RestingView final : public BaseView {
    ENGINE_TYPE(RestingView)
public:
    PanelType GetViewType() const override { return PanelType::Resting; }
    bool IsGameplayView() const override { return true; }
    bool LockingCursor() const override { return true; }

    // Set once in OnInitialize, unlike the offer's callbacks, which are set at every OnShow.
    std::function<void()> FinishRest; ///< the controller's

private:
    void OnRegisterInputs() override;

    engine::Ref<engine::Button> buttonFinishRest;
};

class RestingViewController final : public BaseController<RestingView, IRestContext> {
    ENGINE_TYPE(RestingViewController)
private:
    void OnInitialize() override;
};

}
