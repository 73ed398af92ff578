#pragma once

namespace engine {

/// Shared by the services of this folder. Each wraps a device or store service; here each has a local implementation
/// that responds in a later frame, on the main thread.
class Services {
public:
    /// Called once a frame, also while a full-screen advert freezes the rest of the loop.
    static void Tick(float seconds);
    static bool IsLoopFrozen();

    /// Configuration of the local implementations, for tests and developers.
    struct StandIns {
        float delay = 0.2f; ///< seconds until an answer
        bool isOnline = true, isOnMobileData = false;
        float bytesPerSecond = 20e6f; ///< of downloads

        bool hasAccount = true; ///< at the cloud store
        bool signsIn = true;    ///< to the game services
        bool hasAdverts = true;
        bool hasUnaskedAdverts =
            false;                  ///< interstitials, banners and audio adverts; off, so that nothing interrupts play
        bool watchesAdverts = true; ///< to the end
        float advertSeconds = 3;
        std::filesystem::path billboards; ///< images for the city's billboards
        bool needsConsent = false, givesConsent = true;
        bool allowsNotifications = true;
        std::filesystem::path packs; ///< one folder for each asset pack; content/Packs unless set
        std::vector<std::string> corePacks;
        std::set<std::string> refusedPacks, brokenPacks; ///< unavailable; fail half-way
        std::filesystem::path remoteFiles;
    };
    static StandIns& Local();
};

}
