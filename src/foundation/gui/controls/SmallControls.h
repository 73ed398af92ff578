#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

namespace engine {
class Button;
class Image;
class Text;
}

namespace App {

/// A list row that colours itself when it is clicked or selected. Its screen clears the other rows.
class SelectableItemControl final : public engine::Component, public engine::IPointerClick, public engine::ISelect {
    ENGINE_TYPE(SelectableItemControl)
public:
    using Callback = std::function<void(const engine::Ref<SelectableItemControl>&)>;

    void Initialize(Callback onSelected);
    std::string Text() const;
    void SetText(const std::string& text);
    bool IsSelected() const { return m_IsSelected; }
    void SetIsSelected(bool isSelected);

    void OnPointerClick(const engine::PointerEvent&) override { Choose(); }
    void OnSelect(const engine::SelectionEvent&) override { Choose(); }

private:
    void Choose();

    engine::Ref<engine::Text> m_Text; ///< may be missing
    engine::Ref<engine::Image> m_imageBG;
    engine::Color m_SelectedColor;
    engine::Ref<engine::Button> m_Button; ///< not used

    bool m_IsSelected = false;
    engine::Color m_ColorBackup;
    Callback m_OnSelected;
};

/// A row of stars, made on demand below the layout group of its own object.
class StarsControl final : public engine::Component {
    ENGINE_TYPE(StarsControl)
public:
    void Show(int activeStarCount);
    void Hide();

private:
    engine::Ref<engine::Image> starBlueprint; ///< inactive
    uint8_t maxStarCount = 5;                 ///< not used
    float starWidth = 50, starHeigth = 50;    ///< canvas units
    bool isCalculatedWidth = true;
    float calculatedAddWidth = 20; ///< canvas units besides the stars
};

}
