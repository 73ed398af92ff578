#pragma once
#include "foundation/gui/PanelType.h"
#include "world/gui/BaseController.h"

namespace engine {
class Button;
}

namespace App {

class PlayerRespawner;
class RewardManager;
struct ShopViewContext;

/// Over the world, until the hero is back.
class DeadView final : public BaseView {
    ENGINE_TYPE(DeadView)
public:
    PanelType GetViewType() const override { return PanelType::Dead; }
    bool IsGameplayView() const override { return true; }
};

class BustedView final : public BaseView {
    ENGINE_TYPE(BustedView)
public:
    PanelType GetViewType() const override { return PanelType::Busted; }
    bool IsGameplayView() const override { return true; }
};

/// Tells the hero who came back what it cost him, and offers him a reward and the money shop.
class RespawnView final : public BaseView {
    ENGINE_TYPE(RespawnView)
public:
    PanelType GetViewType() const override { return PanelType::Respawn; }
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; } ///< else a key would also press the selected button

    StringVar header{""}, lostItems{""}, receivedItems{""}, infoText{""};
    BoolVar isAvailableShop{false};
    std::function<void()> Reward, Close, ShowShop; ///< the controller's

private:
    void OnRefresh(bool force) override;
    void OnRegisterInputs() override;

    // All but the way on may be missing; what has no button has no key.
    engine::Ref<engine::Button> buttonReward, buttonCancel, buttonShop;
    engine::Ref<engine::Sceneling> controlShop, imageLeft; ///< one or the other
    engine::Ref<engine::Text> textHeader, textLostItems, textReceivedHeader, textReceivedItems, textInfo;
};

class RespawnViewController final : public BaseController<RespawnView> {
    ENGINE_TYPE(RespawnViewController)
public:
    void RevertLostItems();
    void ShowLostItemsMessage();

private:
    static constexpr int ARMOR_TEXT_ID = 4004, DEAD_TEXT_ID = 4008, BUSTED_TEXT_ID = 4009, EMPTY_TEXT_ID = 4027,
                         MEDICAL_AID_TEXT_ID = 4087, PRISON_RELEASE_TEXT_ID = 4088;

    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnHide(bool suspend) override;
    std::string Header() const;
    std::string LostItems() const;
    void Close();
    void ShowShop();

    engine::Ref<PlayerRespawner> respawner; ///< both are missing in scenes where nobody comes back
    engine::Ref<RewardManager> rewards;
    std::shared_ptr<ShopViewContext> shopContext;
};

}
