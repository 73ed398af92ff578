#pragma once
#include "engine/core/Event.h"

namespace engine {

struct CloudUser {
    enum class Account : uint8_t { Unknown, Available, Restricted, None };
    std::string id;
    Account account = Account::Unknown;
};

/// A key-value store of strings, synchronized between the player's devices.
class Cloud {
public:
    enum class Change : uint8_t { Server, FirstSynchronization, Quota, Account };

    static bool IsAvailable();
    static CloudUser User();
    static std::string Text(const std::string& key); ///< empty when absent
    /// Kept on the device, and sent at the next synchronisation.
    static void SetText(const std::string& key, const std::string& text);
    static void Synchronize();

    static Event<CloudUser, std::string>& UserChanged();            ///< and an error, or null
    static Event<bool>& Synchronized();                             ///< whether it worked
    static Event<Change, std::vector<std::string>>& TextsChanged(); ///< the keys

    /// Simulates a write by another device. For tests.
    static void ChangeElsewhere(const std::string& key, const std::string& text);
};

}
