/*
 * Declares the manager that takes a typed code and answers through a success or an error callback.
 */
#pragma once
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

/// Redeems promo codes.
class PromoCodeManager final : public GameplayManager {
    ENGINE_TYPE(PromoCodeManager)
public:
    using Answer = std::function<void(const std::string& message)>;
    void TryReceivePromo(const std::string& code, const Answer& onSuccess, const Answer& onError);
};

}
