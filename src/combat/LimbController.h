#pragma once
#include "combat/melee/LimbController.h"
