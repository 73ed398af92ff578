/*
 * Implements `IGameConfig` twice from the same list: as an asset with authored fields, and as a
 * plain object with setters that is filled from another configuration.
 */
#pragma once
#include "foundation/settings/IGameConfig.h"

namespace App {

/// The authored configuration of one title.
class GameConfigDataform final : public engine::Asset, public IGameConfig {
    ENGINE_TYPE(GameConfigDataform)
public:
    // The same field that `TitleName()` returns.
    const std::string& GetTitlte() const { return TitleAndorid; }
#define APP_PROPERTY(Type, Property, field, ...) \
    const Type& Property() const override { return field; }
    APP_GAME_CONFIG(APP_PROPERTY)
#undef APP_PROPERTY

private:
// The optional default lands in the braces: `numberOfGarages{11}`, while entries without one get
// `{}`.
#define APP_FIELD(Type, Property, field, ...) Type field{__VA_ARGS__};
    APP_GAME_CONFIG(APP_FIELD)
#undef APP_FIELD
    std::string TitleIOS, TitleSwitch;
};

/// A copy of a configuration that outlives its asset.
class GameConfigData final : public engine::Object, public IGameConfig {
public:
    explicit GameConfigData(const IGameConfig& config);
// Takes the value by copy and moves it in, so callers may pass temporaries cheaply.
#define APP_PROPERTY(Type, Property, field, ...)                   \
    const Type& Property() const override { return m_##Property; } \
    void Set##Property(Type value) { m_##Property = std::move(value); }
    APP_GAME_CONFIG(APP_PROPERTY)
#undef APP_PROPERTY

private:
// Defaults are left out because the only constructor assigns each member.
#define APP_FIELD(Type, Property, field, ...) Type m_##Property;
    APP_GAME_CONFIG(APP_FIELD)
#undef APP_FIELD
};

}
