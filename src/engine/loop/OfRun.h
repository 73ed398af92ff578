#pragma once
#include "engine/loop/Loop.h"

namespace engine {

/// A static variable that begins anew with each run of the game: tests start many runs in one process.
template <class T>
class OfRun {
public:
    constexpr OfRun() = default;
    constexpr OfRun(T initial) : m_Initial(initial), m_Value(initial) {}

    T& operator*() {
        if (std::exchange(m_Run, Loop::RunsBefore()) != Loop::RunsBefore()) m_Value = m_Initial;
        return m_Value;
    }
    T* operator->() { return &**this; }

private:
    T m_Initial{}, m_Value{};
    int m_Run = 0;
};

}
