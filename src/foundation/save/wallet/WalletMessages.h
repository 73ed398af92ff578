#pragma once
#include "foundation/app/ConstantName.h"

namespace App {

/// Follows each purchase.
inline constinit const ConstantName WalletPaid{"wallet.paid"};

}
