/*
 * Gives the engine each screen's name and number from the same list that builds the enum.
 */
#include "gui/PanelType.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::PanelType) {
#define APP_VALUE(name, number) {#name, number},
    type.values = {APP_PANEL_TYPES(APP_VALUE)};
#undef APP_VALUE
}
