/*
 * Passes the sensor's initialization on to engine::NotBuiltYet.
 */
#include "ai/EarsSensor.h"
#include "engine/core/NotBuiltYet.h"

void App::EarsSensor::OnInitialize() { engine::NotBuiltYet(); }
