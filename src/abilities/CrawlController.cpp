/*
 * Describes CrawlController to the engine, with no fields listed.
 */
#include "abilities/CrawlController.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::CrawlController) {}

void App::CrawlController::Stop() { engine::NotBuiltYet(); }
