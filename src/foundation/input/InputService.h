#pragma once
#include "engine/scene/Component.h"

namespace App {

/// A part of a scene's input. It finds what it needs when it is created or first asked, whichever comes first.
class InputService : public engine::Component {
    ENGINE_TYPE(InputService)
public:
    void Init() {
        if (!std::exchange(m_initialized, true)) OnInit();
    }
    void Reinit() {
        m_initialized = false;
        Init();
    }

protected:
    virtual void OnInit() = 0;

private:
    void OnObjectCreated() override { Init(); }

    bool m_initialized = false;
};

}
