#pragma once
#include "engine/assets/Assets.h"
#include "foundation/app/BaseBehaviour.h"

namespace engine {
class Blueprint;
}

namespace App {

enum class HandPropsType : int32_t { MobilePhone = 1 };

/// On a character's hand: where it holds one kind of thing.
class HandPropsHolder final : public BaseBehaviour {
    ENGINE_TYPE(HandPropsHolder)
public:
    HandPropsType Type() const { return m_Type; }
    const engine::AssetLink<engine::Blueprint>& BlueprintRef() const { return m_BlueprintRef; }

private:
    HandPropsType m_Type = HandPropsType::MobilePhone;
    engine::AssetLink<engine::Blueprint> m_BlueprintRef; ///< of the thing, with a `HandProp`
};

}
