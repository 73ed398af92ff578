#pragma once
#include "engine/core/Name.h"

namespace App {

/// A name that the code knows, interned at its first use. Constants of it are ready before any code runs.
class ConstantName {
public:
    constexpr explicit ConstantName(const char* text) : m_Text(text) {}
    operator engine::Name() const { return m_Name.IsEmpty() ? m_Name = engine::Name(m_Text) : m_Name; }
    constexpr const char* Text() const { return m_Text; }

private:
    const char* m_Text;
    mutable engine::Name m_Name;
};

}
