#pragma once
#include "engine/scene/Component.h"
#include "foundation/app/scene/IInitializeOnCommand.h"

namespace App {

class IOnStartChildsInitialize {
public:
    virtual ~IOnStartChildsInitialize() = default;
    /// Every part that it depends on is ready.
    virtual bool IsChildsInitialized() const = 0;
};

namespace HairDresser {

/// A component that the salon waits for. It is ready from its first frame on, once its parts are.
template <class Base = engine::Component>
class SalonPiece : public Base, public IOnStartInitialize, public IOnStartChildsInitialize {
public:
    bool IsOnStartInitialized() const override { return isOnStartInitialized && IsChildsInitialized(); }
    bool IsChildsInitialized() const override { return true; }
    void OnStartInitialize() override { isOnStartInitialized = true; }

private:
    void OnFirstFrame() override {
        if (!isOnStartInitialized) OnStartInitialize();
    }

    bool isOnStartInitialized = false;
};

}

}
