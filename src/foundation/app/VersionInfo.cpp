/*
 * Reads the build number from a shipped asset and joins it to the platform's application version.
 */
#include "foundation/app/VersionInfo.h"
#include "engine/assets/Assets.h"
#include "engine/platform/Platform.h"

ENGINE_DESCRIBE(App::VersionInfo) { ENGINE_FIELD(BuildNumber); }

namespace App {

std::string VersionInfo::GetBuildNumber() {
    // A missing asset yields an empty string, so "2.5" then becomes "2.5-".
    if (!engine::Assets::Exists("VersionInfo")) return {};
    const auto info = engine::Assets::Load<VersionInfo>("VersionInfo");
    return info ? info->BuildNumber : std::string();
}

std::string VersionInfo::GetAppVersionWithBuildNumber() {
    return engine::Platform::ApplicationVersion() + "-" + GetBuildNumber();
}

}
