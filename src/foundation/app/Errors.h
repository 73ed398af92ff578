/*
 * Builds the message texts for two failures: an enumeration value that is not known, and an object
 * without a required interface. The functions only return the text; raising or logging it is up to
 * the caller.
 */
#pragma once
#include "engine/core/ReadableName.h"
#include "engine/core/Text.h"
#include "engine/core/Value.h"

namespace App {

struct EnumErrors {
    static constexpr const char* ERROR_FORMAT_ENUM_NOT_DEFINED = "Not defined value of Enum: {0} = {1}";
    /// For a switch that meets a value it does not know.
    template <class E>
    static std::string GetEnumNotDefinedError(E value) {
        return engine::FormatFixed(ERROR_FORMAT_ENUM_NOT_DEFINED, engine::EnumTypeOf<E>().name,
                                   engine::EnumText(value));
    }
};

struct InterfaceErrors {
    static constexpr const char* ERROR_FORMAT_INTERFACE_NOT_IMPLEMENTED =
        "Object Name: {0} does not implemets interface {1}.";
    static std::string GetNotImplemetInterfaceError(std::string_view name, const std::type_info& type) {
        const std::string full = engine::ReadableName(type);
        // Cuts off the namespaces: "App::IThing" leaves "IThing". Without a colon, rfind gives
        // npos, and adding 1 wraps it to 0, so the whole name stays. The view points into `full`,
        // which therefore has to be a named variable.
        return engine::FormatFixed(ERROR_FORMAT_INTERFACE_NOT_IMPLEMENTED, name,
                                   std::string_view(full).substr(full.rfind(':') + 1));
    }
};

}
