/*
 * Passes on the platform's own answer to whether it is online.
 */
#pragma once
#include "engine/platform/Platform.h"

namespace App {

struct InternetUtil {
    static bool IsConnected() { return engine::Platform::IsOnline(); }
};

}
