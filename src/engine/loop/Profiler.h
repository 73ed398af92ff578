#pragma once

namespace engine {

class Object;

/// Where the time of each frame goes: nested scopes of the main thread, summed by class and hook. A scope costs one
/// test while it is off.
class Profiler {
public:
    /// From the next frame on. Switching it on again goes on counting.
    static void SetOn(bool isOn);
    static void Clear();

    /// What passes until the end of its block counts for the object's class and `what`.
    class Scope {
    public:
        Scope(const Object* object, const char* what) : m_IsOpen(s_IsCounting && Open(object, what)) {}
        ~Scope() {
            if (m_IsOpen) [[unlikely]]
                Close();
        }
        Scope(const Scope&) = delete;

    private:
        bool m_IsOpen;
    };
    /// Whether scopes count now, for callers where naming the object is costly.
    static bool IsCounting() { return s_IsCounting; }

    struct Part {
        std::string name;                             ///< "VehicleSpawner: Update"
        int depth = 0;                                ///< of nesting
        double calls = 0;                             ///< a frame
        double milliseconds = 0, ownMilliseconds = 0; ///< with and without the parts inside it
    };
    struct Frame {
        double start = 0;        ///< seconds since the program's start
        std::vector<Part> parts; ///< the whole frame first; each is followed by those inside it, slowest first
        double Milliseconds() const { return parts.empty() ? 0 : parts.front().milliseconds; }
    };
    /// The slowest ones, slowest first.
    static const std::vector<Frame>& SlowestFrames();
    static Frame Average();
    /// Excludes this frame, such as one behind a loading screen.
    static void SkipFrame();
    /// The average and the slowest frames as text.
    static void Print(std::ostream& out);
    static void Print(std::ostream& out, const Frame& frame);

private:
    friend class Loop;
    static bool Open(const Object* object, const char* what);
    static void Close();
    static void BeginFrame();
    static void EndFrame();

    static bool s_IsCounting;
};

}
