#pragma once

namespace App {

/// What the player answered about personal adverts.
class UMPService {
public:
    static void ShowPrivacyOptionsForm();
    static bool IsRequiredPrivacyAdsButton();
    static bool IsGrantedConsent();
};

}
