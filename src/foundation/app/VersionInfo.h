#pragma once
#include "engine/assets/Asset.h"

namespace App {

/// The number of this build, shipped with it as the resource "VersionInfo".
class VersionInfo final : public engine::Asset {
    ENGINE_TYPE(VersionInfo)
public:
    static std::string GetBuildNumber();               ///< empty without the resource
    static std::string GetAppVersionWithBuildNumber(); ///< "2.5-17"
    static bool IsCurrentVersion(std::string_view versionWithBuildNo) {
        return versionWithBuildNo == GetAppVersionWithBuildNumber();
    }

private:
    std::string BuildNumber;
};

}
