/*
 * Describes the holder of shared elements and the element record it contains.
 */
#include "gui/SharedGui.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::AnyGuiItem) { type.Field("uiTransform", &AnyGuiItem::uiTransform); }
ENGINE_DESCRIBE(App::SharedGui) { type.Field("playerLevelSnippet", &SharedGui::playerLevelSnippet); }
