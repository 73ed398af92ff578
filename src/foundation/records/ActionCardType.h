#pragma once

namespace App {

/// What lies under a card.
enum class ActionCardType : int32_t { Default = 0, Empty = 1, Win = 2, Malicious = 3, SearchingNumber = 4 };

}
