#pragma once
#include "engine/core/Event.h"
#include "engine/math/Vector.h"

namespace engine {

enum class AdvertKind : uint8_t { Interstitial, Rewarded, Banner };
enum class AdvertNews : uint8_t {
    Ready,
    LoadFailed, ///< a rewarded advert that is no longer available fails too
    Opened,
    ShowFailed,
    Completed, ///< an interstitial was shown, a rewarded one earned its reward
    Closed
};

/// Full-screen adverts, which freeze the game loop, and a banner at the top of the screen.
class Adverts {
public:
    static void Initialize(const std::string& appKey);
    static bool IsInitialized();
    static void SetConsent(bool isGranted);
    static void SetMetadata(const std::string& key, const std::string& value);

    static void Load(AdvertKind kind);
    static bool IsReady(AdvertKind kind);
    /// A banner stays until it is hidden.
    static void Show(AdvertKind kind);
    static void HideBanner();
    static bool IsBannerShown();

    static Event<>& Initialized();
    static Event<AdvertKind, AdvertNews, std::string>& Told(); ///< and an error text
};

/// Advert textures for surfaces in the world.
class BillboardAdverts {
public:
    struct Audience {
        bool hasConsent = true;
        int age = 21;
        bool isMale = true;
    };
    struct Content {
        std::string place;
        std::filesystem::path picture;
    };

    static void Initialize(const Audience& audience);
    static bool IsInitialized();
    /// So many contents at one time, and so many requests.
    static void SetLimits(int contents, int requests);
    static void Request(const std::string& place);
    static void Release(const std::string& place);
    /// A tap on it, 0..1 from the lower left.
    static void Interact(const std::string& place, Vector2 point);

    static Event<Content>& Loaded();
    static Event<std::string>& Failed(); ///< the place
    static Event<std::string>& Empty();  ///< there is no advert for the place now
};

/// Spoken adverts with a small icon on the screen.
class AudioAdverts {
public:
    static void Initialize(const std::string& appKey);
    static bool IsInitialized();
    static bool IsAvailable(const std::string& place);
    static void Show(const std::string& place);
    static void SetPaused(bool isPaused);

    static Event<bool, std::string>& Initialized(); ///< whether it worked, and an error text
    static Event<std::string>& Closed();            ///< the place
};

}
