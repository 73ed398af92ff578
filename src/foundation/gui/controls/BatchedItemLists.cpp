/*
 * Shows a long list whose rows are built on demand. The creator hands its items to the checker,
 * which keeps one load result per item and marks those near the visible rows for loading and the
 * rest for unloading. While active, the checker looks again every frame and raises an event on a
 * change; the creator answers by building missing rows and by loading or unloading content. A
 * click travels from the row through the checker, which moves the selection, to the creator, which
 * notes the index and calls the screen's callback. The creator's `Initialize` must come before
 * `CreateItems`.
 */
#include "foundation/gui/controls/BatchedItemLists.h"
#include "engine/loop/Time.h"
#include "engine/render/Material.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/util/time/Runlets.h"

ENGINE_DESCRIBE(App::BatchableUniversalItemControl) {}
ENGINE_DESCRIBE(App::BatchableUniversalDataItemScrollViewChecker) {
    ENGINE_FIELD(m_ScrollRect);
    ENGINE_FIELD(m_AutoScroll);
    ENGINE_FIELD(m_PreviousInvisibleCount);
    ENGINE_FIELD(m_VisibleCount);
    ENGINE_FIELD(m_NextInvisibleCount);
}

namespace App {

using engine::Ref;
using Checker = BatchableUniversalDataItemScrollViewChecker;
using Creator = BatchableUniversalDataItemControlCreator;

void BatchableUniversalItemControl::Initialize(const Ref<IBatchableUniversalDataItem>& dataItem,
                                               const engine::Held<engine::Material>& highlightMaterial) {
    m_DataItem = dataItem;
    m_HighlightMaterial = highlightMaterial;
    m_RectFrame = FindComponent<engine::RectTransform>();
    // Comes last, so that the derived row can already use its item, material and rectangle.
    Initialize_Internal();
}

void BatchableUniversalItemControl::OnPointerClick_Internal(const engine::PointerEvent&) {
    SetIsSelected(true);
    // The checker sets this callback in `AddItem`; there the other rows lose their selection.
    if (OnSelected) OnSelected(this);
}

void Checker::Initialize(const DataItems& availableItems, OnSelectedControl onSelectedControl, bool isCreateAll) {
    m_OnSelectedControl = std::move(onSelectedControl);
    m_Items.Clear();
    m_LoadResults.Clear();
    if (!m_ScrollRect) m_ScrollRect = FindComponent<engine::ScrollView>();
    m_VerticalLayoutGroup = FindInChildren<engine::VerticalLayoutGroup>(true);
    const int first =
        isCreateAll ? availableItems.Count() : m_PreviousInvisibleCount + m_VisibleCount + m_NextInvisibleCount;
    // The count before each addition is the item's index. With the default 1 + 3 + 1, items 0 to 4
    // are marked for loading and later ones wait until the visible rows come near them.
    for (const Ref<IBatchableUniversalDataItem>& item : availableItems)
        m_LoadResults.Add({.LoadResultState = m_LoadResults.Count() < first ? LoadRequestState::IsRequiredLoad
                                                                            : LoadRequestState::None,
                           .DataItem = item});
}

void Checker::Clear() {
    for (const Ref<BatchableUniversalItemControl>& control : m_Items) {
        if (!control) continue;
        // The content is unloaded while the row still exists; the row's object goes afterwards.
        control->DestroyBlueprint();
        control->Sceneling()->Destroy();
    }
    m_Items.Clear();
    m_LoadResults.Clear();
}

Ref<engine::Sceneling> Checker::RowParent() const {
    // Without a layout group, rows are put directly under the checker's own object.
    return m_VerticalLayoutGroup ? m_VerticalLayoutGroup->Sceneling() : Sceneling();
}
float Checker::Spacing() const { return m_VerticalLayoutGroup ? m_VerticalLayoutGroup->Spacing() : 0; }
float Checker::ViewHeight() const { return m_ScrollRect->Viewport()->Height(); }
float Checker::GetCurrentScrollPosition() const { return m_ScrollRect->Content()->AnchoredPosition().y; }

void Checker::SetScrollPosition(float y) {
    m_ScrollRect->StopMovement();
    m_ScrollRect->Content()->SetAnchoredPosition({m_ScrollRect->Content()->AnchoredPosition().x, y});
}

void Checker::AddItem(const Ref<BatchableUniversalItemControl>& control) {
    control->OnSelected = [this](const Ref<BatchableUniversalItemControl>& selected) {
        SelectControl(selected->DataItem());
        if (m_OnSelectedControl) m_OnSelectedControl(selected);
    };
    m_Items.Add(control);
}

void Checker::SelectControl(const Ref<IBatchableUniversalDataItem>& dataItem) {
    for (const Ref<BatchableUniversalItemControl>& control : m_Items) {
        const bool isIt = control->DataItem() == dataItem;
        control->SetIsSelected(isIt);
        if (isIt && m_AutoScroll) m_AutoScroll->ButtonSelected(control->RectFrame());
    }
}

void Checker::CheckItems() {
    // Listeners get the list itself, not a copy: the creator stores newly built rows in it.
    if (CheckVisibility() || CheckLoadWindow()) m_VisibleItemsChanged.Raise(m_LoadResults);
}

/// Returns the last row's result: new rows are added after that one.
bool Checker::CheckVisibility() {
    const Ref<engine::RectTransform> view = m_ScrollRect->FindComponent<engine::RectTransform>();
    const engine::Rect frame = view->LocalRect();
    bool hasChanged = false;
    for (UniversalLoadResult& result : m_LoadResults) {
        // An item without a row has no position to test, so it stays invisible until its row is
        // built.
        if (!result.BatchableControl) continue;
        const engine::Vector3 place = view->Sceneling()->PointToLocal(result.BatchableControl->Sceneling()->Position());
        // Only the row's position point counts, so a row that partly overlaps the frame may still
        // be taken as invisible.
        const bool isVisible = frame.Contains({place.x, place.y});
        hasChanged = isVisible != result.IsVisible;
        result.IsVisible = isVisible;
    }
    return hasChanged;
}

bool Checker::CheckLoadWindow() {
    int first = -1, last = -1;
    for (int i = 0; i < m_LoadResults.Count(); ++i) {
        if (!m_LoadResults[i].IsVisible) continue;
        if (first < 0) first = i;
        last = i;
    }
    // With nothing in sight there is no window to measure from, so all the states stay as they
    // are.
    if (first < 0) return false;
    bool hasChanged = false;
    for (int i = 0; i < m_LoadResults.Count(); ++i) {
        // If rows 3 to 5 are visible and both margins are 1, rows 2 to 6 are to be loaded and all
        // the others unloaded.
        const bool isNear = i >= first - m_PreviousInvisibleCount && i <= last + m_NextInvisibleCount;
        const LoadRequestState state = isNear ? LoadRequestState::IsRequiredLoad : LoadRequestState::IsRequiredDestroy;
        hasChanged |= std::exchange(m_LoadResults[i].LoadResultState, state) != state;
    }
    return hasChanged;
}

void Creator::Initialize(const Ref<GameplayDirector>&, const Ref<Checker>& scrollView,
                         const engine::Held<engine::Blueprint>& controlBlueprint, OnSelectedItem onSelectedItem,
                         const engine::Held<engine::Material>& highlightMaterial) {
    m_ScrollView = scrollView;
    m_ControlBlueprint = controlBlueprint;
    m_OnSelectedItem = std::move(onSelectedItem);
    m_HighlightMaterial = highlightMaterial;
    m_Items.Clear();
}

void Creator::CreateItems(const DataItems& items, bool isCreateAll, const Ref<IBatchableUniversalDataItem>& selected) {
    const DataItems shown = items; // they may be our own
    Clear();
    m_Items = shown;
    m_IdxItem = 0;
    m_ScrollView->Initialize(
        m_Items,
        [self = Ref(this)](const auto& control) {
            if (self) self->OnControlSelected(control);
        },
        isCreateAll);
    m_ScrollView->OnVisibleItemsChanged().Add(this, &Creator::CreateControlItems);
    // The starting states were set without raising the event, so the first rows are built by this
    // direct call. It must precede the selection below, which only reaches rows that exist.
    CreateControlItems(m_ScrollView->LoadResults());
    m_ScrollView->SetIsActive(true);
    if (selected) {
        m_ScrollView->SelectControl(selected);
        ScrollToItem(ScrollType::Middle, selected->PositionIDx(), 1);
    } else {
        if (!m_Items.IsEmpty()) m_ScrollView->SelectControl(m_Items[0]);
        m_ScrollView->ScrollToTop();
    }
}

void Creator::CreateControlItems(engine::List<UniversalLoadResult>& loadResults) {
    for (UniversalLoadResult& result : loadResults) {
        if (result.LoadResultState == LoadRequestState::IsRequiredDestroy) {
            // Only the content goes. The row itself stays in the layout, so the rows after it do
            // not shift and it can be loaded again later.
            if (result.BatchableControl) result.BatchableControl->DestroyBlueprint();
        } else if (result.LoadResultState == LoadRequestState::IsRequiredLoad) {
            if (result.BatchableControl) {
                // Runs for a loaded row too, at every change of the list, so a row's loading hook
                // must tolerate repeated calls.
                result.BatchableControl->LoadBlueprint();
                continue;
            }
            const auto control = m_ControlBlueprint->Instantiate(m_ScrollView->RowParent())
                                     ->FindComponent<BatchableUniversalItemControl>();
            result.BatchableControl = control;
            control->Initialize(result.DataItem, m_HighlightMaterial);
            control->SetIsSelected(false);
            control->Sceneling()->SetActive(true);
            control->LoadBlueprint();
            m_ScrollView->AddItem(control);
            if (m_IsSetControlDimension) continue;
            // Measured once, from the first row built, and then used for every scroll target,
            // which assumes rows of equal height.
            m_ControlHeight = control->RectFrame()->Height();
            m_IsSetControlDimension = true;
        }
    }
}

void Creator::Clear() {
    // A scroll still running would go on moving the list after its rows are gone.
    m_Scroll.Stop();
    m_Items.Clear();
    if (!m_ScrollView) return;
    m_ScrollView->OnVisibleItemsChanged().RemoveAll(this);
    m_ScrollView->SetIsActive(false);
    m_ScrollView->Clear();
}

void Creator::Deinitialze() { Clear(); }

void Creator::SelectItem(int index) {
    // Stepping past either end does nothing: with 5 items and index 4, the next one would be 5 and
    // is ignored.
    if (index < 0 || index >= m_ScrollView->LoadResults().Count()) return;
    m_ScrollView->LoadResults()[index].BatchableControl->OnPointerClick({});
}

void Creator::OnControlSelected(const Ref<BatchableUniversalItemControl>& control) {
    const auto& results = m_ScrollView->LoadResults();
    // The index found here is where `SelectNextItem` and `SelectPrevItem` start from, so real
    // clicks and simulated ones stay in step.
    for (int i = 0; i < results.Count(); ++i)
        if (results[i].BatchableControl == control) m_IdxItem = i;
    m_OnSelectedItem(control);
}

void Creator::ScrollToItem(ScrollType scrollType, int itemIndex, float scrollSpeed) {
    if (itemIndex < 0 || itemIndex >= m_Items.Count()) return;
    // Two scrolls at once would each set the position in every frame.
    m_Scroll.Stop();
    m_Scroll = Runlets::Start(ScrollRunlet(scrollType, itemIndex, scrollSpeed));
}

float Creator::GetItemScrollPosition(ScrollType scrollType, int itemIndex) const {
    const float top = (m_ControlHeight + m_ScrollView->Spacing()) * float(itemIndex);
    switch (scrollType) {
    case ScrollType::Top:
    case ScrollType::Bottom: return top;
    // Centres the row. With height 60, spacing 10 and a view of 300, item 5 starts at 350 and the
    // result is 350 - 120 = 230, which leaves 120 above and below the row.
    case ScrollType::Middle: return top - (m_ScrollView->ViewHeight() - m_ControlHeight) / 2;
    }
    return 0;
}

engine::Runlet Creator::ScrollRunlet(ScrollType scrollType, int itemIndex, float seconds) {
    const float start = m_ScrollView->GetCurrentScrollPosition();
    const float target =
        std::max(0.0f, GetItemScrollPosition(scrollType, itemIndex)); // nothing lies above the first row
    // Unscaled time keeps the scroll moving while a screen has slowed the world almost to a stop.
    // A duration of 0 skips the loop, and with it the division, and jumps straight to the target.
    for (float elapsed = 0; elapsed < seconds; elapsed += engine::Time::UnscaledDelta()) {
        m_ScrollView->SetScrollPosition(start + elapsed / seconds * (target - start));
        co_await engine::NextFrame();
        // The scroll view may have been destroyed during the wait.
        if (!m_ScrollView) co_return;
    }
    // The last step of the loop falls short of the full duration, so the exact target is set here.
    m_ScrollView->SetScrollPosition(target);
}

}
