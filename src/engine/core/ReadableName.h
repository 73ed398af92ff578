#pragma once

namespace engine {

/// "App::Lantern", for messages.
std::string ReadableName(const std::type_info& type);

}
