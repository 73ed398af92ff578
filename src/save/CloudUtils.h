/*
 * Answers whether cloud saving is on, which is always true.
 */
#pragma once

namespace App {

struct CloudUtils {
    static bool IsCloudEnable() { return true; }
};

}
