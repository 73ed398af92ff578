#pragma once
#include "combat/melee/AdvancedFightController.h"
