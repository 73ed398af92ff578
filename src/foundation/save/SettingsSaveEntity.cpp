/*
 * Loads, saves, deletes and logs the game's options by expanding the list `APP_OPTIONS` with a
 * different macro each time, next to `CloudSaveEnabled`, which handles its own entry.
 */
#include "foundation/save/SettingsSaveEntity.h"
#include "engine/core/Log.h"
#include "engine/platform/Platform.h"

namespace App {

void SettingsSaveEntity::LoadData() {
    CloudSaveEnabled.Load();
// The field's name is also its key in the store, so renaming a field loses the player's setting.
#define APP_OPTION(Type, field, ...) field = Get<Type>(#field, __VA_ARGS__);
    APP_OPTIONS(APP_OPTION)
#undef APP_OPTION
}

void SettingsSaveEntity::SaveData() {
    CloudSaveEnabled.Save();
#define APP_OPTION(Type, field, ...) SaveParam(#field, field);
    APP_OPTIONS(APP_OPTION)
#undef APP_OPTION
}

// Writes this one entry at once and notifies; other options and the change marks stay as they are.
void SettingsSaveEntity::SaveDayNightRotate() {
    SaveParam("dayNightRotate", dayNightRotate);
    OnNotifyPropertySaved();
}

void SettingsSaveEntity::DeleteData() {
    CloudSaveEnabled.Delete();
#define APP_OPTION(Type, field, ...) DeleteParam(#field);
    APP_OPTIONS(APP_OPTION)
#undef APP_OPTION
    for (const char* former : {"starting500USD", "cloudDataMerged"}) DeleteParam(former);
}

void SettingsSaveEntity::Dump() {
    std::string line = EntityKey + " cloudSaveEnabled: " + engine::Records::Store(CloudSaveEnabled.Value());
#define APP_OPTION(Type, field, ...) line += ", " #field ": " + engine::Records::Store(field);
    APP_OPTIONS(APP_OPTION)
#undef APP_OPTION
    engine::Log::Info("{0}", line);
}

}
