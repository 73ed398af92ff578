#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/PointerEvents.h"

namespace engine {
class Material;
class RectTransform;
class ScrollView;
class VerticalLayoutGroup;
}

namespace App {

class AutoScrollToSelectedButton;
class GameplayDirector;
class KeyloadsSpawnDataBase;
class KeyloadsSpriteSpawnDataBase;

enum class LoadRequestState : int32_t {
    None = 0,
    IsRequiredLoad = 1,   ///< near what is seen: the row exists and holds its content
    IsRequiredDestroy = 2 ///< far off: the row unloads its content
};
enum class ScrollType : int32_t { Top = 0, Middle = 1, Bottom = 2 };

/// What a row shows. Such records derive from engine::Object too.
class IBatchableUniversalDataItem {
public:
    virtual ~IBatchableUniversalDataItem() = default;
    virtual std::string ID() const = 0;
    /// The row to scroll to when it is the selected one.
    virtual int PositionIDx() const = 0;
};

/// A row. Its texts come with `Initialize_Internal`; models and pictures come and go with the two content hooks, which
/// are also called when there is nothing to do.
class BatchableUniversalItemControl : public engine::Component, public engine::IPointerClick {
    ENGINE_TYPE(BatchableUniversalItemControl)
public:
    void Initialize(const engine::Ref<IBatchableUniversalDataItem>& dataItem,
                    const engine::Held<engine::Material>& highlightMaterial);
    engine::Ref<KeyloadsSpawnDataBase> SpawnDataBase() { return GetSpawnData(); }
    engine::Ref<KeyloadsSpriteSpawnDataBase> SpriteSpawnData() { return GetKeyloadsSpriteSpawnData(); }
    virtual void LoadBlueprint() { LoadBlueprint_Internal(); }
    virtual void DestroyBlueprint() { DestroyBlueprint_Internal(); }
    virtual void SetActiveFrame(bool) {}
    void OnPointerClick(const engine::PointerEvent& event) override { OnPointerClick_Internal(event); }

    const engine::Ref<IBatchableUniversalDataItem>& DataItem() const { return m_DataItem; }
    const engine::Ref<engine::RectTransform>& RectFrame() const { return m_RectFrame; }
    bool IsSelected() const { return m_IsSelected; }
    virtual void SetIsSelected(bool isSelected) { m_IsSelected = isSelected; }

    std::function<void(const engine::Ref<BatchableUniversalItemControl>&)> OnSelected;

protected:
    virtual engine::Ref<KeyloadsSpawnDataBase> GetSpawnData() = 0;
    virtual engine::Ref<KeyloadsSpriteSpawnDataBase> GetKeyloadsSpriteSpawnData() = 0;
    virtual void Initialize_Internal() = 0;
    virtual void LoadBlueprint_Internal() = 0;
    virtual void DestroyBlueprint_Internal() = 0;
    virtual void OnPointerClick_Internal(const engine::PointerEvent& event);

    bool m_IsSelected = false;
    engine::Held<engine::Material> m_HighlightMaterial; ///< for the row's own use

private:
    engine::Ref<IBatchableUniversalDataItem> m_DataItem;
    engine::Ref<engine::RectTransform> m_RectFrame;
};

/// One item of a list, and its row once there is one.
struct UniversalLoadResult {
    bool IsVisible = false;
    LoadRequestState LoadResultState = LoadRequestState::None;
    engine::Ref<IBatchableUniversalDataItem> DataItem;
    engine::Ref<BatchableUniversalItemControl> BatchableControl;

    bool IsEmpty() const { return !DataItem; }
    void Reset() { *this = {}; }
};

/// Watches which rows of a scroll view are seen, and says which ones should hold their content.
class BatchableUniversalDataItemScrollViewChecker final : public engine::Component {
    ENGINE_TYPE(BatchableUniversalDataItemScrollViewChecker)
public:
    using DataItems = engine::List<engine::Ref<IBatchableUniversalDataItem>>;
    using OnSelectedControl = std::function<void(const engine::Ref<BatchableUniversalItemControl>&)>;

    void Initialize(const DataItems& availableItems, OnSelectedControl onSelectedControl, bool isCreateAll);
    /// Rows and all.
    void Clear();
    void SetIsActive(bool isActive) { m_IsActive = isActive; }
    void SelectControl(const engine::Ref<IBatchableUniversalDataItem>& dataItem);
    void AddItem(const engine::Ref<BatchableUniversalItemControl>& control);
    void ScrollToTop() { SetScrollPosition(0); }
    float GetCurrentScrollPosition() const; ///< canvas units from the top
    void SetScrollPosition(float y);

    const engine::List<engine::Ref<BatchableUniversalItemControl>>& Controls() const { return m_Items; }
    engine::List<UniversalLoadResult>& LoadResults() { return m_LoadResults; }
    engine::Event<engine::List<UniversalLoadResult>&>& OnVisibleItemsChanged() { return m_VisibleItemsChanged; }

    /// Where rows are put.
    engine::Ref<engine::Sceneling> RowParent() const;
    float Spacing() const;
    float ViewHeight() const;

private:
    void OnFrame(float) override {
        if (m_IsActive) CheckItems();
    }
    void CheckItems();
    bool CheckVisibility();
    bool CheckLoadWindow();

    engine::Ref<engine::ScrollView> m_ScrollRect;         ///< the one beside it unless set
    engine::Ref<AutoScrollToSelectedButton> m_AutoScroll; ///< may be missing
    int m_PreviousInvisibleCount = 1;                     ///< rows that keep their content above those seen
    int m_VisibleCount = 3;                               ///< rows seen at first
    int m_NextInvisibleCount = 1;                         ///< the same below
    bool m_IsActive = false;
    engine::List<engine::Ref<BatchableUniversalItemControl>> m_Items;
    OnSelectedControl m_OnSelectedControl;
    engine::Ref<engine::VerticalLayoutGroup> m_VerticalLayoutGroup;
    engine::List<UniversalLoadResult> m_LoadResults; ///< by item
    engine::Event<engine::List<UniversalLoadResult>&> m_VisibleItemsChanged;
};

/// A long list whose rows are made when they come near. The screen's controller keeps it.
class BatchableUniversalDataItemControlCreator final : public engine::Object {
public:
    using DataItems = BatchableUniversalDataItemScrollViewChecker::DataItems;
    using OnSelectedItem = BatchableUniversalDataItemScrollViewChecker::OnSelectedControl;

    ~BatchableUniversalDataItemControlCreator() override { m_Scroll.Stop(); }
    /// At every showing of the screen, before anything else.
    void Initialize(const engine::Ref<GameplayDirector>& gameplayDirector,
                    const engine::Ref<BatchableUniversalDataItemScrollViewChecker>& scrollView,
                    const engine::Held<engine::Blueprint>& controlBlueprint, OnSelectedItem onSelectedItem,
                    const engine::Held<engine::Material>& highlightMaterial = {});
    /// In place of what was shown; with `isCreateAll` every row at once.
    void CreateItems(const DataItems& items, bool isCreateAll,
                     const engine::Ref<IBatchableUniversalDataItem>& selected = {});
    void Clear();
    void Deinitialze();

    void SelectControl(const engine::Ref<IBatchableUniversalDataItem>& dataItem) {
        m_ScrollView->SelectControl(dataItem);
    }
    // Like clicks; the row must exist.
    void SelectFirstItem() { SelectItem(0); }
    void SelectNextItem() { SelectItem(m_IdxItem + 1); }
    void SelectPrevItem() { SelectItem(m_IdxItem - 1); }

    /// `scrollSpeed` is how long it takes, in seconds of real time.
    void ScrollToItem(ScrollType scrollType, int itemIndex, float scrollSpeed);
    float GetItemScrollPosition(ScrollType scrollType, int itemIndex) const;

private:
    void CreateControlItems(engine::List<UniversalLoadResult>& loadResults);
    void SelectItem(int index);
    void OnControlSelected(const engine::Ref<BatchableUniversalItemControl>& control);
    engine::Runlet ScrollRunlet(ScrollType scrollType, int itemIndex, float seconds);

    engine::Held<engine::Blueprint> m_ControlBlueprint;
    engine::Ref<BatchableUniversalDataItemScrollViewChecker> m_ScrollView;
    DataItems m_Items;
    OnSelectedItem m_OnSelectedItem;
    int m_IdxItem = 0; ///< clicked last
    engine::Held<engine::Material> m_HighlightMaterial;
    float m_ControlHeight = 60; ///< canvas units; until the first row tells
    bool m_IsSetControlDimension = false;
    engine::RunletHandle m_Scroll;
};

}
