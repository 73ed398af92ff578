#pragma once
#include "engine/scene/Blueprint.h"
#include "engine/ui/Sprite.h"

namespace engine {
class Button;
class Image;
}

namespace App {

/// One numbered page button.
class ShopPageItemControl final : public engine::Component {
    ENGINE_TYPE(ShopPageItemControl)
public:
    /// `index` counts from 0; the first page starts selected.
    void Initialize(std::function<void(int)> callback, int index);
    bool IsSelected() const { return m_IsSelected; }
    void SetSelected(bool selected);
    void Select() { m_onSelectedCallback(m_Index); }

private:
    engine::Held<engine::Sprite> m_SelectedSprite, m_NotSelectedSprite;
    bool m_IsSelected = false;
    engine::Ref<engine::Image> m_ButtonImage;
    int m_Index = 0;
    std::function<void(int)> m_onSelectedCallback;
};

/// The row of page buttons below a paged list.
class ShopPageButtons {
public:
    static constexpr int MAX_PAGES = 10;

    void Create(const engine::Held<engine::Blueprint>& blueprint, const engine::Ref<engine::Sceneling>& parent,
                const std::function<void(int)>& callback);
    /// Shows that many buttons.
    void Show(int pagesCount) const;
    void Mark(int index) const;
    void SelectFirst() const;
    /// The number of buttons when none is selected.
    int GetSelectedPageIndex() const;
    /// Selects the next or previous shown button, wrapping around. False when none is shown.
    bool Step(bool isForward) const;

private:
    engine::List<engine::Ref<ShopPageItemControl>> m_Buttons;
};

}
