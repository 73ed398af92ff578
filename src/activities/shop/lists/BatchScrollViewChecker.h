#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace engine {
class ScrollView;
}

namespace App {

enum class LoadRequestState : int32_t;
class IBatchableShopItemControl;
class VendorItem;

/// On the content of a shop's row list: tells the item creator which rows must exist and be shown.
class BatchScrollViewChecker final : public engine::Component {
    ENGINE_TYPE(BatchScrollViewChecker)
public:
    struct LoadResult {
        bool IsVisible = false;
        LoadRequestState LoadResultState{};
        engine::Ref<App::VendorItem> VendorItem;
        engine::Ref<IBatchableShopItemControl> BatchableShopItemControl; ///< empty until the row is made

        bool IsEmpty() const { return !VendorItem; }
        void Reset() { *this = {}; }
    };
    using Results = engine::List<LoadResult>;

    void Initialize(const engine::List<std::shared_ptr<VendorItem>>& availableVendorItems, int previousInvisibleCount,
                    int visibleCount, int nextInvisibleCount);
    void AddItem(const engine::Ref<IBatchableShopItemControl>& control) { m_Items.Add(control); }
    void SetIsActive(bool isActive) { m_IsActive = isActive; }
    /// Forgets the rows; their tab destroys them.
    void Clear();

    Results& LoadResults() { return m_LoadResults; }
    engine::Event<Results&>& OnVisibleItemsChanged() { return m_VisibleItemsChanged; }

private:
    void OnFrame(float) override;

    engine::Ref<engine::ScrollView> m_ScrollRect;
    int m_PreviousInvisibleCount = 1, m_NextInvisibleCount = 1; ///< rows kept before and after the visible ones
    bool m_IsActive = false;
    engine::List<engine::Ref<IBatchableShopItemControl>> m_Items;
    Results m_LoadResults; ///< by item
    engine::Event<Results&> m_VisibleItemsChanged;
};

}
