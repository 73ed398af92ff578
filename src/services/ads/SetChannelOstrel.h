#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

/// Decides by the graphics quality whether the billboards of the city may show videos.
class SetChannelOstrel final : public GameplayManager {
    ENGINE_TYPE(SetChannelOstrel)
public:
    void SetChannel();
};

}
