#pragma once
#include "combat/melee/HitHandler.h"
