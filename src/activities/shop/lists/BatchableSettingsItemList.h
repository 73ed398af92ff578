#pragma once
#include "activities/shop/lists/BatchableSettingsItemControl.h"
#include "engine/core/Event.h"
#include "engine/scene/Blueprint.h"

namespace engine {
class ScrollView;
}

namespace App {

enum class LoadRequestState : int32_t;
class AutoScrollToSelectedButton;
class GameplayDirector;

/// On the content of a scroll view: watches which entries are visible, marks the selected one and scrolls.
class BatchableSettingsItemScrollViewChecker final : public engine::Component {
    ENGINE_TYPE(BatchableSettingsItemScrollViewChecker)
public:
    using Control = engine::Ref<BatchableSettingsItemControl>;
    using Items = engine::List<engine::Ref<SettingsItem>>;
    struct LoadResult {
        bool IsVisible = false;
        LoadRequestState LoadResultState{};
        engine::Ref<App::SettingsItem> SettingsItem;
        Control BatchableControl; ///< empty until the entry is made

        bool IsEmpty() const { return !SettingsItem; }
        void Reset() { *this = {}; }
    };
    using Results = engine::List<LoadResult>;

    void Initialize(const Items& availableSettingsItems, BatchableSettingsItemControl::Callback onSelectedControl);
    void AddItem(const Control& control);
    /// Only marks the entry, if it exists yet.
    void SelectControl(const engine::Ref<SettingsItem>& settingsItem);
    void OnSelectedControl(const Control& control);
    void ScrollToTop();
    /// Scrolls down over several frames until the last entry exists, and selects it.
    void ScrollToBottom(int totalCount) { StartRunlet(SelectLastItem_Runlet(totalCount)); }
    void SetIsActive(bool isActive) { m_IsActive = isActive; }
    /// Destroys the entries.
    void Clear();

    const engine::List<Control>& Controls() const { return m_Items; }
    Results& LoadResults() { return m_LoadResults; }
    engine::Event<Results&>& OnVisibleItemsChanged() { return m_VisibleItemsChanged; }

private:
    void OnFrame(float) override;
    engine::Runlet SelectLastItem_Runlet(int totalCount);

    engine::Ref<engine::ScrollView> m_ScrollRect;
    engine::Ref<AutoScrollToSelectedButton> m_AutoScroll;                           ///< may be missing
    int m_PreviousInvisibleCount = 1, m_VisibleCount = 3, m_NextInvisibleCount = 1; ///< entries
    bool m_IsActive = false;
    engine::List<Control> m_Items;
    BatchableSettingsItemControl::Callback m_OnSelectedControl;
    Results m_LoadResults; ///< by item
    engine::Event<Results&> m_VisibleItemsChanged;
};

/// Fills a lazily loaded list, whole or by pages, and moves its selection. A screen owns it.
class BatchableSettingsItemControlCreator : public engine::Object {
public:
    using Checker = BatchableSettingsItemScrollViewChecker;
    static constexpr int PAGE_SIZE = 30;

    void Initialize(const engine::Ref<GameplayDirector>& gameplayDirector, const engine::Ref<Checker>& scrollView,
                    const engine::Held<engine::Blueprint>& controlBlueprint,
                    BatchableSettingsItemControl::Callback onSelectedItem,
                    const engine::Held<engine::Material>& highlightMaterial);
    /// In place of what was listed. Marks `selected`, or the first item, without calling back.
    void CreateItems(const Checker::Items& items, const engine::Ref<SettingsItem>& selected, bool enablePaging);
    /// Empties the list; fill it again with `CreateItems`.
    void SetPage(int pageIndex);
    void Clear();
    void Deinitialze() { Clear(); }

    void SelectControl(const engine::Ref<SettingsItem>& settingsItem) { m_ScrollView->SelectControl(settingsItem); }
    // Like taps; they wrap around.
    void SelectFirstItem() { SelectItem(0); }
    void SelectNextItem();
    void SelectPrevItem();

    int PagesCount() const { return m_PagesCount; } ///< of the last paged fill
    virtual bool IsQuestItem() const { return false; }

private:
    void CreateControlItems(Checker::Results& results);
    void OnSelectedControl(const Checker::Control& control);
    void SelectItem(int index);

    engine::Held<engine::Blueprint> m_ControlBlueprint;
    engine::Ref<Checker> m_ScrollView;
    BatchableSettingsItemControl::Callback m_OnSelectedItem;
    engine::Ref<QuestManager> m_QuestManager;
    engine::Held<engine::Material> m_HighlightMaterial;
    int m_idxItem = 0; ///< of the selected entry
    int m_CurrentPage = 0, m_PagesCount = 0;
};

}
