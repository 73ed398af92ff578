#pragma once

/// An authored field and the property that reads it. What follows the names is the field's default.
#define APP_SETTING(Type, field, Property, ...) \
    Type field{__VA_ARGS__};                    \
    const Type& Property() const { return field; }
