/*
 * Makes an OpenGL ES 3.2 context current without a surface, on Mesa's surfaceless EGL platform.
 * The contexts share one display, which a count under a mutex opens for the first user and
 * terminates after the last. The destructor unbinds the calling thread, so it belongs on the
 * thread that constructed the object.
 */
#include "engine/platform/WindowlessContext.h"

#include "engine/core/Error.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>

namespace engine {
namespace {

/// Of all these contexts. The system closes it for everybody at once.
struct Display {
    std::mutex mutex;
    EGLDisplay handle = EGL_NO_DISPLAY;
    int users = 0;

    void Open() {
        const std::lock_guard lock(mutex);
        if (!users) handle = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        // Only the first user initializes the display. A failure raises before the count goes up,
        // so no Close is due for it.
        if (handle == EGL_NO_DISPLAY || (!users && !eglInitialize(handle, nullptr, nullptr)))
            Raise("No graphics without a window on this machine");
        ++users;
    }
    void Close() {
        const std::lock_guard lock(mutex);
        if (!--users) eglTerminate(handle);
    }
};
Display s_Display;

}

WindowlessContext::WindowlessContext() {
    s_Display.Open();
    eglBindAPI(EGL_OPENGL_ES_API);
    // A surface type of 0 asks for nothing; left out, EGL would by default look for configurations
    // that can draw to windows.
    const EGLint wanted[] = {EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_SURFACE_TYPE, 0, EGL_NONE};
    const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_CONTEXT_MINOR_VERSION, 2, EGL_NONE};
    EGLConfig config;
    EGLint found = 0;
    eglChooseConfig(s_Display.handle, wanted, &config, 1, &found);
    if (found) m_Context = eglCreateContext(s_Display.handle, config, EGL_NO_CONTEXT, version);
    if (m_Context && eglMakeCurrent(s_Display.handle, EGL_NO_SURFACE, EGL_NO_SURFACE, m_Context)) return;
    if (m_Context) eglDestroyContext(s_Display.handle, m_Context);
    // A constructor that throws gets no destructor call, so the share of the display is given back
    // here.
    s_Display.Close();
    Raise("The graphics driver has no OpenGL ES 3.2");
}

WindowlessContext::~WindowlessContext() {
    // EGL puts off destroying a context while it is current, so it is unbound first.
    eglMakeCurrent(s_Display.handle, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroyContext(s_Display.handle, m_Context);
    eglReleaseThread();
    s_Display.Close();
}

}
