#pragma once
#include "app/scene/PlaceData.h"

namespace App {

/// Where a portal leaves from and where it arrives.
struct PortalData {
    std::shared_ptr<PlaceData> From, To;
};

}
