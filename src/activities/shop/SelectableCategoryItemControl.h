/*
 * Declares a clickable tile that keeps its own selected state and hands clicks to one callback.
 * Initialize has to come first, because it stores the callback, the frame and the colour that
 * deselecting restores.
 */
#pragma once
#include "activities/money/garage/VehicleShopManager.h"
#include "engine/ui/PointerEvents.h"

namespace engine {
class Image;
class RectTransform;
}

namespace App {

/// A tile for a group of vehicles in their shop.
class SelectableCategoryItemControl final : public engine::Component, public engine::IPointerClick {
    ENGINE_TYPE(SelectableCategoryItemControl)
public:
    using SelectedCallback = std::function<void(const engine::Ref<SelectableCategoryItemControl>&)>;

    void Initialize(SelectedCallback onSelected);
    bool IsSelected() const { return m_IsSelected; }
    void SetIsSelected(bool isSelected);
    void SetSprite(const engine::Held<engine::Sprite>& sprite);
    void OnPointerClick(const engine::PointerEvent& event) override;
    const engine::Ref<engine::RectTransform>& RectFrame() const { return m_RectFrame; }

    // Plain data for the owner; the tile itself never reads it.
    VehicleShopManager::Group Group;

private:
    engine::Ref<engine::Image> m_imageBG, m_ImagePicture, m_ImageSelected;
    engine::Color m_SelectedColor;
    // Empty until Initialize looks it up on the tile's own object.
    engine::Ref<engine::RectTransform> m_RectFrame;
    bool m_IsSelected = false;
    engine::Color m_ColorBackup; ///< of the background while it is not selected
    // May be empty, in which case a click only changes the look.
    SelectedCallback m_OnSelected;
};

}
