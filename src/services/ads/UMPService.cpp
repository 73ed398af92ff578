#include "services/ads/UMPService.h"
#include "engine/core/NotBuiltYet.h"

namespace App {

void UMPService::ShowPrivacyOptionsForm() { engine::NotBuiltYet(); }
bool UMPService::IsGrantedConsent() { return engine::NotBuiltYet(); }

}
