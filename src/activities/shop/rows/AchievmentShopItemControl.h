/*
 * Declares a shop row that only displays an achievement, through the same interface as rows that
 * sell something. The shop can therefore list, select and refresh it like the others. Members that
 * concern buying, favourites, spawning or loading answer with nothing or do nothing. Only the
 * vendor item and the selection are kept as state.
 */
#pragma once
#include "activities/shop/rows/IShopItemControl.h"
#include "engine/scene/Component.h"
#include "engine/ui/Sprite.h"

namespace engine {
class Image;
}

namespace App {

/// Shows an achievement in a shop list. It has no action.
class AchievmentShopItemControl final : public engine::Component, public IBatchableShopItemControl {
    ENGINE_TYPE(AchievmentShopItemControl)
public:
    void Initialize(ShopRowSetup setup) override;
    void Refresh() override;
    void SetActiveFrame(bool isActive) override;

    // None tells callers that the row offers nothing to buy or spawn.
    ActionState Action() const override { return ActionState::None; }
    engine::Ref<App::VendorItem> VendorItem() const override { return m_VendorItem; }
    engine::Ref<engine::Sceneling> Sceneling() const override { return Component::Sceneling(); }
    engine::Ref<engine::RectTransform> RectFrame() const override;
    // Empty because an achievement has no price, so callers must allow for a row without this
    // text.
    engine::Ref<engine::Text> Price() const override { return {}; }
    bool IsSelected() const override { return m_IsSelected; }
    // Only remembers the choice; the visible frame is switched separately by SetActiveFrame.
    void SetIsSelected(bool isSelected) override { m_IsSelected = isSelected; }
    bool CanBeFavored() const override { return false; }
    bool IsSpawned() const override { return false; }
    bool IsAvaiableSpawnOrRespawn() const override { return false; }
    void CallBackAction(bool) override {}
    void PurchaseProcessCompleted(bool) override {}
    void SimulateClick() override {}
    void SimulateFavoritesClick() override {}
    void OnDestroyControl() override {}
    // Both descriptions are empty because the pictures are fields of the row. That is also why
    // LoadBlueprint and DestroyBlueprint have nothing to do.
    engine::Ref<KeyloadsSpawnDataBase> SpawnDataBase() override { return {}; }
    engine::Ref<KeyloadsSpriteSpawnDataBase> SpriteSpawnData() override { return {}; }
    void LoadBlueprint() override {}
    void DestroyBlueprint() override {}

private:
    engine::Ref<engine::Sceneling> m_Frame, m_CompletedGroup, m_NotCompletedGroup;
    engine::Ref<engine::Image> m_Backgorud;
    engine::Ref<engine::Text> m_TextTitle, m_TextDescription, m_MoneyRewardText, m_ExperienceRewardText, m_ProgressText;
    engine::Ref<engine::RectTransform> m_ProgressBar; ///< 100 canvas units wide when it is full
    engine::List<engine::Ref<engine::Sceneling>> m_Stars;
    engine::Held<engine::Sprite> m_ImageCompleted, m_ImageNotCompleted;
    engine::Ref<engine::Sceneling> m_debugCompleteButton; ///< may be missing

    // Set by Initialize and empty until then, so Refresh may not be called earlier.
    engine::Ref<App::VendorItem> m_VendorItem;
    bool m_IsSelected = false;
};

}
