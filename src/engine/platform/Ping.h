#pragma once

namespace engine {

/// One round trip to a host.
class Ping {
public:
    explicit Ping(const std::string& host);
    bool IsDone() const { return m_Milliseconds->has_value(); }
    /// -1 while there is no answer, and when the host cannot be reached.
    int Milliseconds() const { return m_Milliseconds->value_or(-1); }

private:
    std::shared_ptr<std::optional<int>> m_Milliseconds = std::make_shared<std::optional<int>>();
};

}
