#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/Log.h"
#include "engine/core/Records.h"

/// A catalogue of these records, as they are stored: enumerations by number.
template <class T>
engine::Held<T> Make(std::string_view json) {
    engine::Held<T> asset = engine::NewAsset<T>("Test");
    EXPECT_TRUE(engine::Records::Restore(*asset, json)) << json;
    return asset;
}

/// What is logged as an error meanwhile, a line each.
struct Errors {
    Errors() {
        engine::Log::SetSink([this](engine::LogLevel level, const std::string& line) {
            if (level == engine::LogLevel::Error) said += line + "\n";
        });
    }
    ~Errors() { engine::Log::SetSink({}); }
    std::string said;
};
