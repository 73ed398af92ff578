/*
 * Describes the change-tracking base to the engine, with no fields of its own.
 */
#include "foundation/save/NotifyPropertyChangedBase.h"

ENGINE_DESCRIBE(App::NotifyPropertyChangedBase) {}
