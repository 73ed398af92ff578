#pragma once

namespace engine {

enum class PackStatus : int {
    Unknown,
    Pending,
    Downloading,
    Transferring,
    Completed,
    Failed,
    Canceled,
    WaitingForWifi,
    NotInstalled
};
enum class PackError : int {
    NoError = 0,
    AppUnavailable = -1,
    PackUnavailable = -2,
    InvalidRequest = -3,
    DownloadNotFound = -4,
    ApiNotAvailable = -5,
    NetworkError = -6,
    AccessDenied = -7,
    InsufficientStorage = -10,
    PlayStoreNotFound = -11,
    NetworkUnrestricted = -12,
    AppNotOwned = -13,
    InternalError = -100
};

struct PackState {
    std::string name;
    PackStatus status = PackStatus::Unknown;
    uint64_t size = 0, downloaded = 0; ///< bytes
    float transferred = 0;             ///< 0..1, of the unpacking after the download
    PackError error = PackError::NoError;
};

/// Content downloaded after installation.
class AssetPacks {
public:
    using Names = std::vector<std::string>;

    static Names CoreNames(); ///< packs without which nothing runs
    static void Query(const Names& names, std::function<void(std::vector<PackState>)> done);
    /// Reports each pack's progress; the last report is completed, failed or cancelled. For a pack already downloading,
    /// only the newest request gets reports.
    static void Download(const Names& names, std::function<void(const PackState&)> told);
    static void Cancel(const Names& names);
    /// Asks the player whether mobile data may be used.
    static void RequestMobileData(std::function<void(bool isAllowed)> done);
    /// Where a pack lies; empty while it is not on the device.
    static std::filesystem::path Folder(const std::string& name);
};

}
