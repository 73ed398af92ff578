#pragma once
#include "engine/math/Math.h"
#include "foundation/input/buttons/AbstractMessageButton.h"
#include "foundation/records/ClothesKind.h"

namespace engine {
class Image;
}

namespace App {

/// One kind of clothes in the clothes shop. That of the kind `Character` opens the character selector.
class SelectableClothesKindButton final : public AbstractMessageButton {
    ENGINE_TYPE(SelectableClothesKindButton)
public:
    ClothesKind GetClothesKind() const { return m_ClothesKind; }
    bool IsSelected() const { return m_IsSelected; }
    void SetIsSelected(bool isSelected);

private:
    engine::Name GetMessageId() const override;
    engine::Payload GetParam() const override { return m_ClothesKind; }
    void OnPointerClick_Internal() override;

    ClothesKind m_ClothesKind{};
    engine::Ref<engine::Image> m_imageBG, m_ImagePicture, m_ImageSelected;
    engine::Color m_SelectedColor{1, 1, 1, 1}, m_ColorBackup{1, 1, 1, 1}; ///< of the background

    bool m_IsSelected = false;
};

}
