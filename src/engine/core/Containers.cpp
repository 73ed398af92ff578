/*
 * Builds the messages for failed lookups and insertions in containers and raises them as errors.
 */
#include "engine/core/List.h"
#include "engine/core/Map.h"

namespace engine {

void RaiseIndex(size_t index, size_t count) {
    // The cast shows an index of -1 as -1 and not as a huge unsigned number.
    Raise("Index " + std::to_string(ptrdiff_t(index)) + " lies outside a list of " + std::to_string(count));
}
void RaiseMissingKey(const std::string& key) { Raise("Key '" + key + "' is missing"); }
void RaiseDoubleKey(const std::string& key) { Raise("Key '" + key + "' is there already"); }

}
