#pragma once
#include "engine/math/Shapes.h"
#include "foundation/app/gameplay/GameplayObject.h"

namespace App {

class PlayerActionShoppingResolver;

/// A box at a shop's counter: while it is active the hero stands still, and nobody in it attacks him.
class PlayerActionZone final : public GameplayObject, public IUpdatableComponent {
    ENGINE_TYPE(PlayerActionZone)
public:
    struct Box {
        ENGINE_RECORD(Box)
        engine::Vector3 m_Center, m_Size;
    };

    PlayerActionZone();
    ~PlayerActionZone() override;

    void Activate();
    void Deactivate();

    bool CanUpdate() const override { return m_IsActive; }
    void Update(float deltaTime) override;

private:
    void OnInitialize() override;

    Box m_Bounds;                    ///< metres from the zone's position, along the axes of the world
    engine::Bounds m_BoundsRelative; ///< in the world
    bool m_IsActive = false;
    std::unique_ptr<PlayerActionShoppingResolver> m_PlayerActionShoppingResolver;
};

}
