/*
 * Keeps one load result per vendor item and, in each frame while active, measures which rows stand
 * in the scroll view. When visibility or a load state changes, it raises an event with the
 * results, so that a listener can make rows and register them through AddItem.
 */
#include "activities/shop/lists/BatchScrollViewChecker.h"

#include "activities/shop/VendorItem.h"
#include "activities/shop/lists/LoadWindow.h"
#include "activities/shop/rows/IShopItemControl.h"
#include "engine/core/Describe.h"
#include "world/population/KeyloadsSpawnData.h"

ENGINE_DESCRIBE(App::BatchScrollViewChecker) { ENGINE_FIELD(m_ScrollRect); }

namespace App {

void BatchScrollViewChecker::Initialize(const engine::List<std::shared_ptr<VendorItem>>& availableVendorItems,
                                        int previousInvisibleCount, int visibleCount, int nextInvisibleCount) {
    Clear();
    m_PreviousInvisibleCount = previousInvisibleCount;
    m_NextInvisibleCount = nextInvisibleCount;
    for (const auto& item : availableVendorItems) m_LoadResults.Add({.VendorItem = item.get()});
    // No row exists yet, so Check would see nothing and leave the states alone; marking the first
    // items starts the filling. Counts of 1, 3 and 1 mark five.
    LoadWindow::MarkFirstBatch(m_LoadResults, previousInvisibleCount + visibleCount + nextInvisibleCount);
}

void BatchScrollViewChecker::Clear() {
    m_Items.Clear();
    m_LoadResults.Clear();
}

void BatchScrollViewChecker::OnFrame(float) {
    // The verdict of the last available row measured in this pass. It starts true, so unavailable
    // rows at the head count as visible.
    bool wasVisible = true;
    const auto isVisible = [&](const LoadResult& result) {
        const auto& row = result.BatchableShopItemControl;
        if (!row || !m_Items.Contains(row)) return false;
        if (!row->IsAvailableItem) return wasVisible; // it takes no room, and must not stop the list from growing
        const auto model = row->SpawnDataBase();
        return wasVisible = (!model || model->IsSpawned()) && LoadWindow::IsInView(*m_ScrollRect, *row->Sceneling());
    };
    if (m_IsActive && LoadWindow::Check(m_LoadResults, m_PreviousInvisibleCount, m_NextInvisibleCount, isVisible))
        m_VisibleItemsChanged.Raise(m_LoadResults);
}

}
