#pragma once
#include "engine/effects/IBeamEffect.h"

namespace App {

using engine::IBeamEffect;

}
