/*
 * Throws an Error that carries the given message; never returns.
 */
#include "engine/core/Error.h"

namespace engine {

void Raise(std::string message) { throw Error(std::move(message)); }

}
