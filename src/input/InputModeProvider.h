#pragma once

namespace App {

class InputModeProvider {
public:
    static bool IsMobilePlatform();
};

}
