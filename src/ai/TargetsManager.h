#pragma once

namespace App {

/// Whom a character is after.
class TargetsManager {
public:
    static void ClearStaticCache();
};

}
