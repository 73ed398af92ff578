/*
 * Defines the static consent calls, which need no instance. Each body calls engine::NotBuiltYet.
 */
#include "services/ads/UMPService.h"
#include "engine/core/NotBuiltYet.h"

namespace App {

bool UMPService::IsRequiredPrivacyAdsButton() { return engine::NotBuiltYet(); }
void UMPService::ShowPrivacyOptionsForm() { engine::NotBuiltYet(); }
bool UMPService::IsGrantedConsent() { return engine::NotBuiltYet(); }

}
