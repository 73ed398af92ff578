#pragma once

namespace App {

/// What the player answered about personal adverts.
class UMPService {
public:
    static void ShowPrivacyOptionsForm();
    static bool IsGrantedConsent();
};

}
