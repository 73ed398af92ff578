#pragma once
#include "foundation/app/ConstantName.h"

namespace App {

/// Follows each purchase; the data is what was bought, as `CurrencyManager::TryBuy` was told.
inline constinit const ConstantName WalletPaid{"wallet.paid"};

}
