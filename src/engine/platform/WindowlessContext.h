#pragma once

namespace engine {

/// Graphics without a window, for the thread that opens it.
class WindowlessContext {
public:
    WindowlessContext(); ///< throws when the driver has none
    ~WindowlessContext();
    WindowlessContext(const WindowlessContext&) = delete;
    WindowlessContext& operator=(const WindowlessContext&) = delete;

private:
    void* m_Context = nullptr;
};

}
