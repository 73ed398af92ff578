/*
 * Fills a scrolling list of settings records lazily and moves a selection through it. The creator
 * cuts out the page, hands it to the checker and makes an entry for each result marked as
 * required. The checker measures the entries in each frame and raises an event when the marks
 * change, which leads back to CreateControlItems. A click goes from the entry to the checker,
 * which marks it, then to the creator, which notes its index, and last to the screen's callback.
 * The creator's Initialize must come before CreateItems, since it supplies the scroll view and the
 * blueprint.
 */
#include "activities/shop/lists/BatchableSettingsItemList.h"

#include "activities/quests/QuestManager.h"
#include "activities/shop/lists/LoadWindow.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/settings/SettingsAsset.h"

ENGINE_DESCRIBE(App::BatchableSettingsItemScrollViewChecker) {
    ENGINE_FIELD(m_ScrollRect);
    ENGINE_FIELD(m_AutoScroll);
    ENGINE_FIELD(m_PreviousInvisibleCount);
    ENGINE_FIELD(m_VisibleCount);
    ENGINE_FIELD(m_NextInvisibleCount);
}

namespace App {

using engine::Ref;

void BatchableSettingsItemScrollViewChecker::Initialize(const Items& availableSettingsItems,
                                                        BatchableSettingsItemControl::Callback onSelectedControl) {
    Clear();
    m_OnSelectedControl = std::move(onSelectedControl);
    for (const auto& item : availableSettingsItems) m_LoadResults.Add({.SettingsItem = item});
    // Entries that don't exist can't be seen, and Check sets no states while nothing is visible,
    // so the first batch is marked by hand. The default counts mark 1 + 3 + 1 = 5 entries.
    LoadWindow::MarkFirstBatch(m_LoadResults, m_PreviousInvisibleCount + m_VisibleCount + m_NextInvisibleCount);
}

void BatchableSettingsItemScrollViewChecker::AddItem(const Control& control) {
    control->OnSelected = [this](const Control& selected) { OnSelectedControl(selected); };
    m_Items.Add(control);
}

void BatchableSettingsItemScrollViewChecker::SelectControl(const Ref<SettingsItem>& settingsItem) {
    for (const Control& control : m_Items) {
        const bool isSelected = control->SettingsItem() == settingsItem;
        control->SetIsSelected(isSelected);
        if (isSelected && m_AutoScroll) m_AutoScroll->ButtonSelected(control->RectFrame(), false);
    }
    // A new selection ends a scroll to the last entry that is still under way, which would
    // otherwise select that entry later.
    StopAllRunlets();
}

void BatchableSettingsItemScrollViewChecker::OnSelectedControl(const Control& control) {
    SelectControl(control->SettingsItem());
    if (const auto callback = m_OnSelectedControl) callback(control);
}

void BatchableSettingsItemScrollViewChecker::ScrollToTop() {
    StopAllRunlets();
    m_ScrollRect->SetVerticalPosition(1);
}

engine::Runlet BatchableSettingsItemScrollViewChecker::SelectLastItem_Runlet(int totalCount) {
    if (totalCount <= 0) co_return;
    // Each turn puts the view at the bottom and waits a frame, in which OnFrame can move the load
    // window down and have more entries made.
    while (m_LoadResults.Count() < totalCount || !m_LoadResults.Last().BatchableControl) {
        m_ScrollRect->SetVerticalPosition(0);
        co_await engine::NextFrame();
    }
    // The click leads to SelectControl, which stops all runlets, this one included, so it has to
    // stay the last step.
    m_LoadResults.Last().BatchableControl->OnPointerClick({});
}

void BatchableSettingsItemScrollViewChecker::Clear() {
    // The list is emptied before the loop, so code that runs during the destruction finds no
    // half-destroyed entries in it. DestroyBlueprint comes before the sceneling goes, as it still
    // works on the entry's parts.
    for (const Control& control : std::exchange(m_Items, {})) {
        if (!control) continue;
        control->DestroyBlueprint();
        control->OnSelected = {};
        control->Sceneling()->Destroy();
    }
    m_LoadResults.Clear();
    StopAllRunlets();
}

void BatchableSettingsItemScrollViewChecker::OnFrame(float) {
    const auto isVisible = [this](const LoadResult& result) {
        return result.BatchableControl && LoadWindow::IsInView(*m_ScrollRect, *result.BatchableControl->Sceneling());
    };
    if (m_IsActive && LoadWindow::Check(m_LoadResults, m_PreviousInvisibleCount, m_NextInvisibleCount, isVisible))
        m_VisibleItemsChanged.Raise(m_LoadResults);
}

void BatchableSettingsItemControlCreator::Initialize(const Ref<GameplayDirector>& gameplayDirector,
                                                     const Ref<Checker>& scrollView,
                                                     const engine::Held<engine::Blueprint>& controlBlueprint,
                                                     BatchableSettingsItemControl::Callback onSelectedItem,
                                                     const engine::Held<engine::Material>& highlightMaterial) {
    m_ScrollView = scrollView;
    m_ControlBlueprint = controlBlueprint;
    m_OnSelectedItem = std::move(onSelectedItem);
    m_HighlightMaterial = highlightMaterial;
    m_QuestManager = gameplayDirector ? gameplayDirector->GetManager<QuestManager>() : nullptr;
}

void BatchableSettingsItemControlCreator::CreateItems(const Checker::Items& items, const Ref<SettingsItem>& selected,
                                                      bool enablePaging) {
    // Both ends are clamped, so a page past the end lists nothing. With 61 items, page 2 runs from
    // 60 to 61 and holds one item.
    const int first = enablePaging ? std::min(m_CurrentPage * PAGE_SIZE, items.Count()) : 0;
    const int end = enablePaging ? std::min(first + PAGE_SIZE, items.Count()) : items.Count();
    const Checker::Items listed(items.begin() + first, items.begin() + end);
    // Rounds up: 61 items give (61 + 29) / 30 = 3 pages, and no items give 0.
    if (enablePaging) m_PagesCount = (items.Count() + PAGE_SIZE - 1) / PAGE_SIZE;

    m_ScrollView->Initialize(listed, [self = Ref(this)](const Checker::Control& control) {
        if (self) self->OnSelectedControl(control);
    });
    m_ScrollView->OnVisibleItemsChanged().AddUnique(this, &BatchableSettingsItemControlCreator::CreateControlItems);
    // The event comes only with a change found in OnFrame, so the first batch is made directly. It
    // must exist before SelectControl below, which can mark only entries already made.
    CreateControlItems(m_ScrollView->LoadResults());
    m_ScrollView->SetIsActive(true);
    m_idxItem = std::max(0, listed.IndexOf(selected)); // next and previous count from the marked entry
    // An entry that has not been made can't be marked yet, so counting starts at the top: with
    // five entries made, a selected index of 7 becomes 0.
    if (m_idxItem >= m_ScrollView->Controls().Count()) m_idxItem = 0;
    if (selected || !listed.IsEmpty()) m_ScrollView->SelectControl(selected ? selected : listed.First());
    m_ScrollView->ScrollToTop();
}

void BatchableSettingsItemControlCreator::CreateControlItems(Checker::Results& results) {
    for (Checker::LoadResult& result : results) {
        Checker::Control& control = result.BatchableControl;
        // Only the content is released. The entry keeps its place in the scroll view, so IsInView
        // can still find it when the user scrolls back.
        if (result.LoadResultState == LoadRequestState::IsRequiredDestroy && control) control->DestroyBlueprint();
        if (result.LoadResultState != LoadRequestState::IsRequiredLoad) continue;
        if (!control) {
            control = m_ControlBlueprint->Instantiate(m_ScrollView->Sceneling())
                          ->FindComponent<BatchableSettingsItemControl>();
            control->Initialize(result.SettingsItem, m_QuestManager, m_HighlightMaterial);
            control->SetIsSelected(false);
            control->Sceneling()->SetActive(true);
            m_ScrollView->AddItem(control);
        }
        control->LoadBlueprint();
    }
}

void BatchableSettingsItemControlCreator::SetPage(int pageIndex) {
    // Counts from 0 and is used by the next CreateItems with paging, which also handles an index
    // past the end.
    m_CurrentPage = pageIndex;
    if (m_ScrollView) m_ScrollView->Clear();
}

void BatchableSettingsItemControlCreator::Clear() {
    if (!m_ScrollView) return;
    m_ScrollView->OnVisibleItemsChanged().RemoveAll(this);
    m_ScrollView->SetIsActive(false);
    m_ScrollView->Clear();
}

void BatchableSettingsItemControlCreator::OnSelectedControl(const Checker::Control& control) {
    const Checker::Results& results = m_ScrollView->LoadResults();
    // Results stand in item order, so this is the index within the listed page, not within all
    // items.
    m_idxItem = int(std::ranges::find(results, control, &Checker::LoadResult::BatchableControl) - results.begin());
    m_OnSelectedItem(control);
}

void BatchableSettingsItemControlCreator::SelectItem(int index) {
    if (!m_ScrollView || index >= m_ScrollView->LoadResults().Count()) return;
    // An entry outside the batches made so far has no control, and the call then does nothing.
    if (const auto control = m_ScrollView->LoadResults()[index].BatchableControl) control->OnPointerClick({});
}

void BatchableSettingsItemControlCreator::SelectNextItem() {
    if (!m_ScrollView) return;
    // On the last entry this fails, as with index 4 of 5, and the selection wraps to the first.
    if (m_idxItem + 1 < m_ScrollView->LoadResults().Count()) return SelectItem(m_idxItem + 1);
    m_ScrollView->ScrollToTop();
    SelectFirstItem();
}

void BatchableSettingsItemControlCreator::SelectPrevItem() {
    if (m_idxItem > 0) return SelectItem(m_idxItem - 1);
    // The last entry may not exist yet, so it is selected by the runlet, and m_idxItem changes
    // only when its click arrives.
    if (m_ScrollView) m_ScrollView->ScrollToBottom(m_ScrollView->LoadResults().Count());
}

}
