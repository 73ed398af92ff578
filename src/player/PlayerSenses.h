#pragma once
#include "combat/guns/AimingController.h"
