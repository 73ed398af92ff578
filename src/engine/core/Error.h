#pragma once

namespace engine {

/// What a misuse raises: a dead reference, an index outside its list, a missing key, an unreadable number.
/// The engine catches it around each of its calls into the game, logs it, and goes on with the next call.
class Error : public std::exception {
public:
    explicit Error(std::string message) : m_Message(std::move(message)) {}
    const char* what() const noexcept override { return m_Message.c_str(); }

private:
    std::string m_Message;
};

[[noreturn]] void Raise(std::string message);

}
