#pragma once
#include "foundation/gui/BaseView.h"
#include "foundation/gui/PanelType.h"

namespace engine {
class Slider;
class Text;
}

namespace App {

/// Level, health, damage and experience of the dog in the shop.
class DogStatsControl final : public engine::Component {
    ENGINE_TYPE(DogStatsControl)
public:
    engine::Ref<engine::Text> textLevel, textHP, textHPBase, textDamage, textDamageBase, textXPLabel;
    engine::Ref<engine::Slider> sliderXP;
};

/// The main menu's way into the dog shop.
class DogShopButton final : public engine::Component {
    ENGINE_TYPE(DogShopButton)
private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnClick();
};

/// Shows one dog at a time, to buy, equip, rename or revive.
class DogShopView final : public BaseView {
    ENGINE_TYPE(DogShopView)
public:
    PanelType GetViewType() const override { return PanelType::DogShop; }
    bool IsGameplayView() const override { return false; }

    StringVar dogName{{}}, dogBreed{{}}, price{{}}, action{{}}, reviveTime{{}};
    StringVar level{{}}, health{{}}, baseHealth{{}}, damage{{}}, damageBase{{}};
    FloatVar expProgress{0}; ///< 0..1
    BoolVar isOwned{false}, isDead{false}, isReviveError{false}, showBaseStats{false}, showXP{false}, canRevive{false};
    BoolVar isSpawnOnGui{false}, isLocked{false}, hasMoney{true};
    std::function<void()> Next, Prev, Close, Revive, Rename, Action;

private:
    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnRegisterInputs() override;
    void OnRefresh(bool) override;
    void RefreshStats();

    engine::Ref<engine::Button> buttonAction, buttonBack, buttonPrev, buttonNext, buttonRevive, buttonRename;
    engine::Ref<engine::Text> textBreed, textName, textPrice, textReviveError, textDead, textReviveTime;
    engine::Ref<engine::Sceneling> reviveControl;
    engine::Ref<engine::Sceneling> bg; ///< behind the model, in the city
    engine::Ref<engine::Text> actionText;
    engine::Ref<DogStatsControl> stats;
};

}
