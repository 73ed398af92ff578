#pragma once
#include "engine/scene/Component.h"
#include "world/player/camera/ICarousel.h"

namespace App {

class AbstractShopItem;

/// The carousel of a walk-in shop: moves the focus over the goods below it, and says where the camera looks.
class GunSliderControl : public engine::Component, public ICarousel {
    ENGINE_TYPE(GunSliderControl)
public:
    /// When the screen opens: the first item takes the focus unless one has it.
    void Run();
    void Stop();
    // These wrap around.
    void MoveRight() { Move(1); }
    void MoveLeft() { Move(-1); }
    const engine::Ref<AbstractShopItem>& FocusedItem() const { return m_FocusedItem; }
    engine::Vector3 GetTargetCameraPosition() const override;
    engine::Quaternion GetTargetCameraRotation() const override;
    /// Lets the weapon of that id glow, and no other item.
    void ActivateHighlight(bool isActive, std::string_view id);

private:
    void OnObjectCreated() override;
    void Move(int direction);
    void Focus(int index);

    engine::Vector3 cameraOffset{0, 0, 1}; ///< from the camera to the focused item's parent, in the carousel's axes
    engine::List<engine::Ref<AbstractShopItem>> items;
    engine::Ref<AbstractShopItem> m_FocusedItem;
};

class SkateSliderControl final : public GunSliderControl {
    ENGINE_TYPE(SkateSliderControl)
};

}
