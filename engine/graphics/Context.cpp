/*
 * Opens an OpenGL ES 3.0 context that draws only into framebuffers, and makes it current on the
 * calling thread. Open tries Mesa's surfaceless platform first and then the default display; the
 * first that yields a current context is remembered for Close.
 */
#include "engine/graphics/Context.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>

#include <stdexcept>
#include <string>
#include <utility>

namespace engine {

namespace {

EGLDisplay display = EGL_NO_DISPLAY;
EGLContext context = EGL_NO_CONTEXT;

// The driver picks software drawing by itself where there is no GPU.
bool TryDisplay(EGLDisplay candidate) {
  if (candidate == EGL_NO_DISPLAY || !eglInitialize(candidate, nullptr, nullptr)) return false;
  // Without this, EGL would ask for configurations that can draw to windows, which a surfaceless
  // display may not have.
  constexpr EGLint CONFIG[] = {EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_SURFACE_TYPE, EGL_DONT_CARE,
                               EGL_NONE};
  constexpr EGLint VERSION[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_CONTEXT_MINOR_VERSION, 0, EGL_NONE};
  EGLConfig config = nullptr;
  EGLint count = 0;
  // The API has to be bound before the context is created, since it decides which kind that will
  // be.
  if (eglBindAPI(EGL_OPENGL_ES_API) && eglChooseConfig(candidate, CONFIG, &config, 1, &count) && count > 0) {
    context = eglCreateContext(candidate, config, EGL_NO_CONTEXT, VERSION);
    if (context != EGL_NO_CONTEXT && eglMakeCurrent(candidate, EGL_NO_SURFACE, EGL_NO_SURFACE, context)) {
      display = candidate;
      return true;
    }
  }
  eglTerminate(candidate);
  return false;
}

}  // namespace

void Context::Open() {
  if (TryDisplay(eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr)) ||
      TryDisplay(eglGetDisplay(EGL_DEFAULT_DISPLAY)))
    return;
  throw std::runtime_error("this machine can't draw: it has no OpenGL ES 3.0 (is a Mesa driver installed?)");
}

void Context::Close() {
  if (display == EGL_NO_DISPLAY) return;
  // Released first, because EGL puts off destroying a context for as long as it is current.
  eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
  eglDestroyContext(display, std::exchange(context, EGL_NO_CONTEXT));
  // The display stays open for the next start: it belongs to the process, as the driver does.
  display = EGL_NO_DISPLAY;
}

}  // namespace engine
