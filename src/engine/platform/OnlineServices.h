#pragma once

namespace engine {

/// Initialization shared by the platform's online services.
class OnlineServices {
public:
    /// `error` is empty when it went well.
    static void Initialize(const std::string& environment, std::function<void(const std::string& error)> done);
    static bool IsInitialized();
};

}
