#include "engine/core/Text.h"

namespace engine {
namespace {

std::string ToText(const TextArgument& argument) {
    return std::visit([]<class T>(const T& value) -> std::string {
        if constexpr (std::is_same_v<T, std::string_view>) return std::string(value);
        else if constexpr (std::is_same_v<T, TimeSpan>) return std::to_string(value.TotalSeconds());
        else {
            std::ostringstream out;
            out << value;
            return out.str();
        }
    }, argument);
}

}

std::string FormatText(std::string_view pattern, std::span<const TextArgument> arguments) {
    std::string text;
    for (size_t i = 0; i < pattern.size(); ++i) {
        const size_t end = pattern[i] == '{' ? pattern.find('}', i) : std::string_view::npos;
        const size_t index = end == std::string_view::npos ? arguments.size() : size_t(std::atoi(std::string(pattern.substr(i + 1, end - i - 1)).c_str()));
        if (index >= arguments.size()) { text += pattern[i]; continue; }
        text += ToText(arguments[index]);
        i = end;
    }
    return text;
}

}
