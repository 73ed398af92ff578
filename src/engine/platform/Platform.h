#pragma once
#include "engine/core/Event.h"

namespace engine {

/// The device and the running application.
class Platform {
public:
    static int SystemMemory();   ///< MB
    static int GraphicsMemory(); ///< MB; a phone's is half of the system's
    static int Cores();
    static const std::string& Processor();
    static const std::string& Language(); ///< "de" or "pt-BR"
    static const std::string& ApplicationId();
    static const std::string& ApplicationVersion();
    static bool IsOnline();
    static bool IsOnMobileData(); ///< each megabyte may cost the player money
    /// Keeps the screen on without input.
    static void KeepAwake(bool isOn);

    /// The folder for the game's files: a temporary one until the program opens the player's.
    static const std::filesystem::path& DataFolder();
    static void OpenDataFolder();
    static bool LosesData(); ///< there was no such folder
    /// False when another running game uses the folder: two would overwrite each other's progress.
    static bool LockDataFolder();

    /// A web page, a mail or a page of the phone's shop. False when the link is anything else.
    static bool OpenLink(const std::string& link);
    /// Replaces what opens links, for tests.
    static void SetLinkOpener(std::function<bool(const std::string&)> opener);

    static Event<>& Paused(); ///< sent to the background
    static Event<>& Resumed();
    static bool IsPaused(); ///< since the one, until the other
    static Event<>& LowMemory();
};

}
