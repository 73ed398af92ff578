#pragma once
#include "abilities/exoskeletons/ExoskeletonController.h"
