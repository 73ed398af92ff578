#pragma once
#include "engine/core/Ref.h"

namespace App {

class GameplayDirector;

/// The mobile shop brings each vehicle free of charge for the first time, as a shop in the city hands it over.
namespace FirstDelivery {
bool IsFree(const engine::Ref<GameplayDirector>& director, const std::string& vehicleID);
void Use(const engine::Ref<GameplayDirector>& director, const std::string& vehicleID);
}

}
