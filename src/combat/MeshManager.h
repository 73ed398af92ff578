#pragma once
#include "combat/melee/MeshManager.h"
