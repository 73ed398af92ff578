#pragma once
#include "engine/scene/Component.h"

namespace App {

/// One kind of clothes, in the clothes shop.
class SelectableClothesKindButton final : public engine::Component {
    ENGINE_TYPE(SelectableClothesKindButton)
};

}
