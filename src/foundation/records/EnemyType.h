/*
 * Defines the groups of people; EnemyType.cpp repeats names and numbers and must agree.
 */
#pragma once

namespace App {

enum class EnemyType : int32_t { Civil = 0, Police = 1, Rescuer = 2, Beach = 3 };

}
