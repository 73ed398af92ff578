/*
 * Registers the details renderer, without described fields; its distance comes through
 * SetRenderDistance.
 */
#include "rendering/world/details/DetailsInstancedRenderer.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::DetailsInstancedRenderer) {}

void App::DetailsInstancedRenderer::SetRenderDistance(float) { engine::NotBuiltYet(); }
