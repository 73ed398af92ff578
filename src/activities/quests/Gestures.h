#pragma once
#include "engine/core/Ref.h"

namespace engine {
class Sceneling;
}

namespace App {

/// Has somebody move while a dialogue or a result stops the game: he explains while he speaks. It works for agents and
/// for figures that only play clips, and ends when this is destroyed.
class Gestures {
public:
    enum class Kind { Idle, Listen, Explain, Agree, Refuse, Cheer };

    explicit Gestures(engine::Ref<engine::Sceneling> person);
    Gestures(Gestures&& other) noexcept : m_Person(std::exchange(other.m_Person, {})) {}
    Gestures& operator=(Gestures&& other) noexcept;
    ~Gestures() { End(); }

    void Show(Kind kind);

private:
    void SetUnscaled(bool isUnscaled);
    void End();

    engine::Ref<engine::Sceneling> m_Person;
};

}
