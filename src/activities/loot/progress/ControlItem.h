#pragma once
#include "activities/loot/progress/ProgressTrackerSettings.h"
#include "engine/core/Text.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/gui/ViewsManager.h"

namespace engine {
class Scrollbar;
}

namespace App {

class MvcApp;

/// The base of the progress tracker's tabs, rows and tiles.
class ControlItemBase : public engine::Component {
    ENGINE_TYPE(ControlItemBase)
public:
    virtual void RefreshData() = 0;
    virtual void OnClick() {}
    void ToggleActive(bool isActive) { Sceneling()->SetActive(isActive); }
    bool ControlButtonActive() const {
        return controlButton && controlButton->Sceneling()->IsActive() && controlButton->IsInteractable();
    }

protected:
    void OnObjectCreated() override;

    engine::Ref<engine::Button> controlButton; ///< the one on the same object unless set; may be missing
};

/// `Data` points to the record that is shown.
template <class Data>
class ControlItem : public ControlItemBase {
public:
    const Data& GetData() const { return data; }
    /// Null keeps the old data.
    void SetData(const Data& newData) {
        if (!newData) return;
        data = newData;
        RefreshData();
    }
    void ClearData() { data = {}; }

protected:
    Data data{};
};

template <class Control, class Data>
engine::Ref<Control> CreateControlItem(const Data& data, const engine::Held<engine::Blueprint>& blueprint,
                                       const engine::Ref<engine::Sceneling>& list) {
    const auto control = blueprint->Instantiate(list)->template FindComponent<Control>();
    control->SetData(data);
    return control;
}

/// A tab. Its screen says what a press does.
class CategoryControlItem final : public ControlItem<const CategorySettingsItem*> {
    ENGINE_TYPE(CategoryControlItem)
public:
    std::function<void()> Clicked;

    void RefreshData() override;
    void OnClick() override { Clicked(); }
    void ToggleSelected(bool isSelected);

private:
    engine::Ref<engine::Text> nameText;
    engine::Held<engine::Sprite> selectedSprite, notSelectedSprite;
    engine::Color selectedColor, notSelectedColor; ///< tint the white sprites
};

/// A row of tabs, one for each category of a settings list.
class CategoryTabs {
public:
    /// The last tab is made from `lastBlueprint`, when that is set. `onChosen` gets the index.
    template <class Category>
    void Create(const engine::List<Category>& categories, const engine::Held<engine::Blueprint>& blueprint,
                const engine::Held<engine::Blueprint>& lastBlueprint, const engine::Ref<engine::Sceneling>& list,
                std::function<void(int)> onChosen) {
        m_OnChosen = std::move(onChosen);
        for (int i = 0; i < categories.Count(); ++i) {
            const bool isLast = lastBlueprint && i + 1 == categories.Count();
            m_Tabs
                .Add(CreateControlItem<CategoryControlItem>(&categories[size_t(i)], isLast ? lastBlueprint : blueprint,
                                                            list))
                ->Clicked = [this, i] { Choose(i); };
        }
    }
    /// Nothing happens beyond the ends.
    void Choose(int index);
    void Next() { Choose(idx_selectedCategory + 1); }
    void Previous() { Choose(idx_selectedCategory - 1); }
    /// Only the look.
    void Mark(int index);
    bool IsEmpty() const { return m_Tabs.IsEmpty(); }

private:
    engine::List<engine::Ref<CategoryControlItem>> m_Tabs;
    std::function<void(int)> m_OnChosen;
    int idx_selectedCategory = 0;
};

enum class ProgressRewardState : int32_t { Unavailable = 0, Available = 1, Claimed = 2 };

struct ProgressTrackerUtils {
    /// The look that milestones and day tiles share. `claimedMark` may be missing.
    static void RefreshClaimableState(ProgressRewardState state, engine::Image& background,
                                      engine::Image& claimIndicator, const engine::Ref<engine::Sceneling>& claimedMark);
    /// Shows the reward's picture, or lets it go.
    static void TogglePreview(engine::Image& rewardIcon, const ProgressRewardItem* reward);
    /// Stars burst from what has been collected.
    static void Celebrate(const ControlItemBase& collected);
    /// Moves a scrollbar by a stick's deflection, in real time.
    static void Scroll(engine::Scrollbar& scrollbar, float deflection, float rangesPerSecond);
};

class CircularFill final : public engine::Component {
    ENGINE_TYPE(CircularFill)
public:
    void SetFillAmount(float amount) { fillImage->SetFillAmount(amount); }

private:
    engine::Ref<engine::Image> fillImage;
};

/// Switches between the views below it, inside one screen.
class SubViewManager final : public ViewsManager {
    ENGINE_TYPE(SubViewManager)
public:
    void Initialize(const engine::Ref<MvcApp>& app);
    /// Ignores a type that it does not hold.
    void ShowSubView(PanelType type);
    void HideSubView();

private:
    void SetCanvasScaler() override;
    void OnLateFrame(float) override;

    bool isInitialized = false;
};

}
