#pragma once

namespace engine {

/// An interned text of four bytes: message ids, tags, parameter names. Compared and hashed as a number.
/// Make one once from a text and keep it; making it costs a look-up.
class Name {
public:
    constexpr Name() = default;
    Name(std::string_view text);
    Name(const char* text) : Name(std::string_view(text)) {}
    Name(const std::string& text) : Name(std::string_view(text)) {}

    const std::string& Text() const;
    bool IsEmpty() const { return m_Id == 0; }
    uint32_t Id() const { return m_Id; }

    friend bool operator==(Name, Name) = default;
    /// The order in which the texts were first seen, not the alphabet's.
    friend auto operator<=>(Name, Name) = default;

private:
    uint32_t m_Id = 0;
};

}

template <>
struct std::hash<engine::Name> {
    size_t operator()(engine::Name name) const noexcept { return name.Id() * 0x9E3779B97F4A7C15ull; }
};
