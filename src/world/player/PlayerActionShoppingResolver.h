/*
 * Declares the effects that a shop's zone can have and the resolver that drives them together.
 * Initialize fills the list of controllers and has to come first, since the other calls merely
 * pass through that list. Update reaches the controllers only between Activate and Deactivate.
 */
#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/math/Shapes.h"

namespace App {

class GameplayDirector;

/// One effect of a zone on the characters inside.
class IActionController {
public:
    enum class ControllerType : int32_t { PeaceZoneController = 10, PlayerStayOnPositionController = 11 };

    virtual ~IActionController() = default;
    virtual ControllerType Type() const = 0;
    virtual void Initialize(const engine::Ref<GameplayDirector>& gameplayDirector, const engine::Bounds& bounds) = 0;
    virtual void Activate() = 0;
    virtual void Update(float time) = 0;
    virtual void Deactivate() = 0;
};

/// Runs the controllers of a shop's zone.
class PlayerActionShoppingResolver {
public:
    /// Once.
    void Initialize(const engine::Ref<GameplayDirector>& gameplayDirector, const engine::Bounds& bounds);
    void Activate();
    void Deactivate();
    /// Seconds since the start.
    void Update(float time);

private:
    // Initialize drops controllers whose type is not listed here, so a new one needs an entry here
    // as well as its creation there.
    static constexpr std::array m_ActivatedControllerTypes{
        IActionController::ControllerType::PeaceZoneController,
        IActionController::ControllerType::PlayerStayOnPositionController};

    bool m_IsInitialize = false, m_IsActivate = false;
    engine::List<std::shared_ptr<IActionController>> m_Controllers;
};

}
