#pragma once

namespace engine {

/// Thrown on misuse: a dead reference, an index out of range, a missing key, an unparsable number. The engine catches
/// it around each callback into the game, logs it and continues with the next callback.
class Error : public std::exception {
public:
    explicit Error(std::string message) : m_Message(std::move(message)) {}
    const char* what() const noexcept override { return m_Message.c_str(); }

private:
    std::string m_Message;
};

[[noreturn]] void Raise(std::string message);

}
