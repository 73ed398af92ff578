#pragma once
#include "foundation/gui/AbstractSnippet.h"
#include "foundation/gui/GlobalVars.h"

namespace App {

/// A small display inside a shared HUD item. It redraws only what changed in the global vars.
class BaseSnippet : public AbstractSnippet {
    ENGINE_TYPE(BaseSnippet)
};

}
