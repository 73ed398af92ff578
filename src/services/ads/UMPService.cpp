#include "services/ads/UMPService.h"
#include "engine/core/NotBuiltYet.h"

namespace App {

bool UMPService::IsGrantedConsent() { return engine::NotBuiltYet(); }

}
