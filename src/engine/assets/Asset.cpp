#include "engine/assets/Asset.h"

ENGINE_DESCRIBE(engine::Asset) {}

namespace engine {

void Asset::Release() {
    if (--m_Users == 0 && m_Address.empty()) delete this; // what was loaded stays until unused assets are freed
}

}
