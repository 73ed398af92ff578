#pragma once
#include "abilities/exoskeletons/PlayerExoskeletonsComponent.h"
