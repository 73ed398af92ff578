/*
 * Declares the slots that hold cloud data. The settings slot owns its entity, and a null pointer
 * is how it says that it has no data.
 */
#pragma once
#include "engine/core/NotBuiltYet.h"
#include "save/SettingsSaveEntity.h"
#include "save/cloud/CloudInfoSaveEntity.h"

namespace App {

class SlotBase;

/// The options as the cloud has them.
class SettingsSlot {
public:
    std::unique_ptr<SettingsSaveEntity> Settings;
    bool HasData() const { return bool(Settings); }
};

class CloudSaveSlots {
public:
    SlotBase* FindItem(SlotType) const { return engine::NotBuiltYet(); }
};

}
