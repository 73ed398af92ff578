#pragma once
#include "combat/guns/AimAssist.h"
