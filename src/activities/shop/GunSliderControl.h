#pragma once
#include "engine/scene/Component.h"
#include "world/player/camera/ICarousel.h"

namespace App {

class AbstractShopItem;
class PlayerSaveEntity;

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
    /// To the nearest item of the next row, if there is one.
    void MoveUp() { ChangeRow(1); }
    void MoveDown() { ChangeRow(-1); }
    /// The item that is seen there, if there is one.
    void FocusAt(engine::Vector2 screenPoint);
    /// To the first of the next kind of weapon, or of the last one.
    void ChangeKind(int direction);
    /// The best that he can pay and does not have, or else what the slider begins with.
    void FocusAffordable(const PlayerSaveEntity& player);
    const engine::Ref<AbstractShopItem>& FocusedItem() const { return m_FocusedItem; }
    engine::Vector3 GetTargetCameraPosition() const override;
    engine::Quaternion GetTargetCameraRotation() const override;
    /// Lets the weapon of that id glow, and no other item.
    void ActivateHighlight(bool isActive, std::string_view id);

private:
    void OnObjectCreated() override;
    void Move(int direction);
    void ChangeRow(float up);
    void Focus(int index);

    engine::Vector3 cameraOffset{0, 0, 1}; ///< from the camera to the focused item's parent, in the carousel's axes
    engine::List<engine::Ref<AbstractShopItem>> items;
    engine::Ref<AbstractShopItem> m_FocusedItem;
};

class SkateSliderControl final : public GunSliderControl {
    ENGINE_TYPE(SkateSliderControl)
};

}
