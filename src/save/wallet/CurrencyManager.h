/*
 * Declares a static purchase call that is handed the player's save entity, so callers need no
 * wallet instance.
 */
#pragma once
#include "engine/core/NotBuiltYet.h"
#include "save/CurrencyType.h"

namespace App {

class PlayerSaveEntity;

/// The player's wallet.
class CurrencyManager {
public:
    static bool TryBuy(PlayerSaveEntity&, int, CurrencyType, const std::string&) { return engine::NotBuiltYet(); }
};

}
