#pragma once
#include "app/BaseBehaviour.h"
#include "engine/assets/Assets.h"

namespace engine { class Blueprint; }

namespace App {

/// Where a character holds things.
class HandPropsHolder final : public BaseBehaviour {
    ENGINE_TYPE(HandPropsHolder)
public:
    const engine::AssetLink<engine::Blueprint>& BlueprintRef() const { return m_BlueprintRef; }

private:
    engine::AssetLink<engine::Blueprint> m_BlueprintRef;    ///< of the thing
};

}
