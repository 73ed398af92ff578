#pragma once
#include "activities/shop/rows/BatchableShopItemControlBase.h"

namespace App {

class TutorialManager;

/// What the rows of vehicles, airplanes and ships share: prices by action, and the favourite star.
class DeliverableShopItemControlBase : public BatchableShopItemControlBase {
    ENGINE_TYPE(DeliverableShopItemControlBase)
public:
    bool IsOneBuyItem() const override { return true; }
    bool CanBeFavored() const override;
    void SimulateFavoritesClick() override;

protected:
    std::optional<ShopPriceSettings> GetPriceSettings_Internal() const override;
    void SetTopDescription() override;
    /// For the rows that have a star.
    void InitializeFavourites();
    /// The picture at once, or without one the model.
    void ShowPictureOrModel();
    bool IsGameScene() const;
    void ReportAirplaneBought();

    engine::Ref<VehicleSettingsItem> Settings() const;

private:
    void OnFavouritesClick();
};

class VehicleShopItemControl : public DeliverableShopItemControlBase {
    ENGINE_TYPE(VehicleShopItemControl)
protected:
    void Initialize_Internal() override;
    void SetTopDescription() override;
    bool IsAvaiableSpawnOrRespawn_Internal() const override;
    bool IsSpawned_Internal() const override;
    void OnPurchaseProcessCompleted(bool result) override;
};

/// A trailer can be bought again and again.
class TrailerShopItemControl final : public VehicleShopItemControl {
    ENGINE_TYPE(TrailerShopItemControl)
public:
    bool IsOneBuyItem() const override { return false; }

private:
    void Initialize_Internal() override;
    void Refresh_Internal() override;

    engine::Ref<TutorialManager> tutorialManager; ///< may be missing
    engine::Ref<engine::Sceneling> tutorialMark;
};

/// Only buys.
class AirplaneShopItemControl : public DeliverableShopItemControlBase {
    ENGINE_TYPE(AirplaneShopItemControl)
protected:
    void OnPurchaseProcessCompleted(bool result) override;
};

class AirplaneModelShopItemControl final : public AirplaneShopItemControl {
    ENGINE_TYPE(AirplaneModelShopItemControl)
private:
    void Initialize_Internal() override;
    bool IsAvaiableSpawnOrRespawn_Internal() const override;
    bool IsSpawned_Internal() const override;
    void OnPurchaseProcessCompleted(bool result) override;
};

/// Only buys.
class ShipShopItemControl : public DeliverableShopItemControlBase {
    ENGINE_TYPE(ShipShopItemControl)
};

/// Withdraws itself at a water that is too small for its ship.
class ShipModelShopItemControl final : public ShipShopItemControl {
    ENGINE_TYPE(ShipModelShopItemControl)
private:
    void Initialize_Internal() override;
    bool IsAvaiableSpawnOrRespawn_Internal() const override;
    bool IsSpawned_Internal() const override;
    void OnActionCallBack(bool result) override;
    void OnPurchaseProcessCompleted(bool) override { SetFavourites(Product()); }

    bool m_NotAllowedSpawn = false;
};

/// The model of a vehicle that can only be bought.
class CommonShopItemControl final : public BatchableShopItemControlBase {
    ENGINE_TYPE(CommonShopItemControl)
public:
    bool IsOneBuyItem() const override { return true; }

private:
    void Initialize_Internal() override;
    bool IsAllowedAction(ActionState value) const override;
    void OnActionCallBack(bool result) override;
};

}
