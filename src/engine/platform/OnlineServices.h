#pragma once

namespace engine {

/// The core on which the platform's other online services stand.
class OnlineServices {
public:
    /// `error` is empty when it went well.
    static void Initialize(const std::string& environment, std::function<void(const std::string& error)> done);
    static bool IsInitialized();
};

}
