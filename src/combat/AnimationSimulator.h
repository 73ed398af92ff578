#pragma once
#include "combat/melee/AnimationSimulator.h"
