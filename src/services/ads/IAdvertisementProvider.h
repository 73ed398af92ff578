#pragma once

namespace App {

/// The scene's advertisement service.
class IAdvertisementProvider {
public:
    virtual ~IAdvertisementProvider() = default;
    /// No advert was shown yet, or the interval between two has passed in real time.
    virtual bool IsIntervalAlreadyPassed() const = 0;
};

}
