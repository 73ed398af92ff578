/*
 * Declares the record kept for one prize wheel, an id with a count of bought spins that starts at
 * zero, and the calls made on it.
 */
#pragma once
#include "engine/core/NotBuiltYet.h"

namespace App {

struct LuckyWheelSaveData {
    std::string m_ID;
    int m_SpinBoughtCount = 0;
};

/// The state of each prize wheel.
class LuckyGameSaveEntity {
public:
    LuckyWheelSaveData* FindLuckyWheelData(std::string_view) { return engine::NotBuiltYet(); }
    void Add(LuckyWheelSaveData) { engine::NotBuiltYet(); }
    void NotifyChanged() { engine::NotBuiltYet(); }
    void Save() { engine::NotBuiltYet(); }
};

}
