#pragma once
#include "activities/shop/lists/BatchableSettingsItemList.h"
#include "foundation/gui/PanelType.h"
#include "world/clothes/ClothesManagerBase.h"
#include "world/gui/BaseController.h"

namespace App {

class AbstractMessageButton;
class ClothesManager;
class ClothesShopCamera;
class ExoskeletonSettingsItem;
class SelectableClothesKindButton;

class ClothesShopView final : public BaseView {
    ENGINE_TYPE(ClothesShopView)
public:
    PanelType GetViewType() const override { return PanelType::ClothesShop; }
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; }

    StringVar clothesKind{"~Clothes kind~"};
    // Of the piece that the hero has on now.
    BoolVar itemBought{false}, itemEquiped{false}, isItemLocked{false};
    IntVar itemPrice{1999};
    std::function<void()> OnNextCategory, OnPrevCategory, OnNextItem, OnPrevItem; ///< set by the controller

    engine::Held<engine::Blueprint> clothingBatchableItemControlBlueprint;
    engine::Ref<BatchableSettingsItemScrollViewChecker> batchableSettingsItemScrollViewChecker;
    engine::Ref<AutoScrollToSelectedButton> categoryAutoScroll;

private:
    void OnShow(bool resume) override;
    void OnRegisterInputs() override;
    void OnRefresh(bool force) override;
    std::string BuyText() const;

    engine::Ref<AbstractMessageButton> BuyButton, CloseButton;
    engine::Ref<engine::Sceneling> equipedLabel;
    engine::Ref<engine::Button> buyButton;
    engine::Ref<engine::Text> buyButtonLabel, clothesKindLabel;
};

/// Puts the hero on a dress stand and runs his wardrobe's shopping, one kind at a time.
class ClothesShopViewController final : public BaseController<ClothesShopView, IClothesShoppingContext> {
    ENGINE_TYPE(ClothesShopViewController)
public:
    /// Like a pick from the list, without the sound.
    void ShowItem(const IClothesItem::Entry& entry);
    void ResetTimeScaleValues() { m_Time = 0, m_IsSetPause = false; }

private:
    using Payload = engine::Payload;

    void OnInitialize() override;
    void OnShow(bool resume) override;
    void OnHide(bool suspend) override;
    void OnRefresh(bool) override { SetPauseAfterDelay(); }
    void Subscribe(bool isSubscribed);
    void OnShopBuyClicked(const Payload&, const Payload&);
    void OnClothesKindClicked(const Payload&, const Payload& kind);
    void OnItemFocused(const Payload& = {}, const Payload& = {});

    ClothesKind Kind() const { return context->SelectedClothesKind; }
    bool ContainsClothesKind(ClothesKind kind) const;
    ClothesKind GetDefaultClothesKind() const;
    void SetSelectedClothesKind(ClothesKind kind);
    void StepCategory(int direction);
    void RefreshButtons();
    void FillList();
    void PutHeroOnStand() const;
    void RefreshArmorVisibility(bool isExitShop) const;
    /// Lets the hero settle onto the stand before the game stops.
    void SetPauseAfterDelay();

    ClothesKind defaultClothesKind = ClothesKind::Skin;
    engine::Held<engine::Material> m_HighlightMaterial; ///< for what a quest asks for; may be missing

    MockClothesShoppingContext m_MockContext;
    engine::Ref<ClothesManagerBase> m_Wardrobe;
    engine::Ref<DressStand> dressStand;
    engine::List<engine::Ref<SelectableClothesKindButton>> kindButtons;
    engine::Ref<ExoskeletonSettingsItem> selectedExoskeleton; ///< taken off meanwhile
    BatchableSettingsItemControlCreator ItemsCreator;
    engine::Vector3 initialPlayerPosition; ///< in the menu
    engine::Quaternion initialPlayerRotation;
    int idx_category = 0; ///< of the kind's button from which the next step counts
    float m_Time = 0;     ///< seconds that the hero has stood
    bool m_IsSetPause = false;
};

}
