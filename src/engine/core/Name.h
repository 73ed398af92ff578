#pragma once

namespace engine {

/// An interned string of four bytes: message ids, tags, parameter names. Compared and hashed as an integer. Creating
/// one costs a look-up, so keep it.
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
    /// Ordered by first use, not alphabetically.
    friend auto operator<=>(Name, Name) = default;

private:
    uint32_t m_Id = 0;
};

}

template <>
struct std::hash<engine::Name> {
    size_t operator()(engine::Name name) const noexcept { return name.Id() * 0x9E3779B97F4A7C15ull; }
};
