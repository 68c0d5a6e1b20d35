/*
 * Draws with materials through OpenGL ES and skips calls that would change nothing. UseWith picks
 * the program for a shader and its variant bits, compiles it at first use, uploads view, place and
 * properties, and sets blending, culling and depth. `state` mirrors what the context has, so
 * changes to it have to pass through these functions. Start comes first, on the thread that owns
 * the context; Set and SetTexture go to the program used last. GpuObject ties a GL name to the run
 * that made it, so that names of an earlier context are neither used nor deleted.
 */
#include "engine/graphics/Gpu.h"

#include "engine/base/Log.h"
#include "engine/core/Engine.h"

#include <GLES3/gl3.h>
#include <glm/gtc/type_ptr.hpp>

#include <algorithm>
#include <atomic>
#include <thread>

namespace engine {

namespace {

constexpr int UNIT_COUNT = 16;  // what every context has
// Kept free for editing textures, so that an edit doesn't push out a picture that a draw needs.
// Compile gives out units 0 to 14.
constexpr int EDIT_UNIT = UNIT_COUNT - 1;

// What every shader starts with.
constexpr std::string_view PREAMBLE = R"(
precision highp float;
precision highp int;
precision highp sampler2DShadow;
uniform mat4 _view;
uniform mat4 _projection;
uniform mat4 _place;       // from the object to the world
uniform vec3 _eye;
uniform vec2 _pixel_size;  // of the picture
#ifdef VERTEX
#define VARYING out
layout(location = 0) in vec3 a_position;
layout(location = 1) in vec2 a_uv;
layout(location = 2) in vec4 a_color;
layout(location = 3) in vec2 a_inside;
layout(location = 4) in vec3 a_normal;
layout(location = 5) in vec4 a_tangent;
layout(location = 6) in vec4 a_joints;
layout(location = 7) in vec4 a_weights;
#else
#define VARYING in
out vec4 _result;
#endif
)";

// Follows the shader's source, which writes just Shade(); this makes a main() of it. In the vertex
// stage it comes to nothing.
constexpr std::string_view FRAGMENT_END = R"(
#ifdef FRAGMENT
void main() {
  _result = Shade();
#ifdef OPAQUE
  _result.a = 1.0;
#endif
}
#endif
)";

// Plain magenta that needs no properties, for materials without a shader and shaders that can't be
// compiled.
constexpr std::string_view BROKEN = R"(
#ifdef VERTEX
void main() { gl_Position = _projection * _view * _place * vec4(a_position, 1.0); }
#else
vec4 Shade() { return vec4(1.0, 0.0, 1.0, 1.0); }
#endif
)";

struct Uniform {
  int location = -1;
  int unit = -1;  // of textures
};

// What the context has now. Names start at 0, as in a new context; the optionals start empty, so
// that the first Change of each really reaches GL.
struct State {
  std::thread::id thread;
  const Shader::Program* program = nullptr;
  unsigned program_name = 0;
  unsigned vertex_array = 0;
  Gpu::Framebuffer framebuffer;
  int active_unit = 0;
  std::array<unsigned, UNIT_COUNT> textures{};
  std::optional<Blend> blend;
  std::optional<Cull> cull;
  std::optional<bool> mirrored;
  std::optional<bool> depth_test;
  std::optional<bool> depth_write;
};
State state;

// Counts up and is not reset, so that an object of an earlier run can't match the present one.
// `current_run` is atomic, as objects may be freed on other threads.
int starts = 0;
std::atomic<int> current_run = 0;  // 0: no renderer

void Enable(GLenum what, bool on) {
  on ? glEnable(what) : glDisable(what);
}

void ActivateUnit(int unit) {
  if (std::exchange(state.active_unit, unit) != unit)
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
}

void DrawInto(const Gpu::Framebuffer& wanted) {
  // In GL the viewport isn't part of a framebuffer, so it is compared apart: two targets of equal
  // size need a new binding but no new viewport.
  const Gpu::Framebuffer former = std::exchange(state.framebuffer, wanted);
  if (former.name != wanted.name) glBindFramebuffer(GL_FRAMEBUFFER, wanted.name);
  if (former.width != wanted.width || former.height != wanted.height)
    glViewport(0, 0, wanted.width, wanted.height);
}

template <class T, class Apply>
void Change(std::optional<T>& current, T wanted, Apply&& apply) {
  // An empty optional equals no value, so a state that isn't known yet is applied.
  if (current == wanted) return;
  current = wanted;
  apply();
}

}  // namespace

// One compiled variant of a shader. GL keeps uniforms per program, so the last view and place are
// remembered here and not in `state`.
struct Shader::Program {
  struct Property {
    // Points into the shader's own map of properties, so the entry has to stay there as long as
    // the program is used.
    const std::pair<const std::string, PropertyValue>* standard;
    Uniform uniform;
  };

  GpuObject object;
  std::map<std::string, Uniform, std::less<>> uniforms;
  std::vector<Property> properties;
  // The last values that the program got.
  std::optional<View> view;
  std::optional<Mat4> place;

  // GL ignores values sent to location -1, so callers needn't ask whether the program has the
  // uniform.
  int Location(std::string_view name) const {
    const auto found = uniforms.find(name);
    return found == uniforms.end() ? -1 : found->second.location;
  }
};

namespace {

std::string InfoLog(GLuint object, bool is_program) {
  // A longer log is cut off at this size.
  std::string text(2000, '\0');
  GLsizei length = 0;
  (is_program ? glGetProgramInfoLog : glGetShaderInfoLog)(object, static_cast<GLsizei>(text.size()), &length,
                                                          text.data());
  text.resize(static_cast<size_t>(length));
  while (!text.empty() && (text.back() == '\n' || text.back() == '\0')) text.pop_back();
  return text;
}

// Properties needn't be declared in the source: their defaults tell the type.
std::string Declarations(const Shader& shader) {
  std::string text;
  for (const auto& [name, value] : shader.properties) {
    // In the order of PropertyValue's alternatives; SetProperties switches on the same index. A
    // default of 0.5f for `_gloss` gives "uniform float _gloss;".
    constexpr std::array<const char*, 4> TYPES{"int", "float", "vec4", "sampler2D"};
    text += std::string("uniform ") + TYPES[value.index()] + " " + name + ";\n";
  }
  return text;
}

// Calls visit(name, number) for each texture that materials may leave out.
template <class Visit>
void ForEachOptional(const Shader& shader, Visit&& visit) {
  // Numbers follow the order of the properties. TexturesOf and CompileStage both count through
  // here, so that a bit means the same texture to both. The numbers must stay below the bits in
  // VARIANTS.
  uint32_t number = 0;
  for (const auto& [name, standard] : shader.properties)
    if (const auto* texture = std::get_if<std::shared_ptr<Texture>>(&standard); texture && !*texture)
      visit(name, number++);
}

const Texture* GivenFor(std::string_view property, std::span<const Gpu::Given> given) {
  for (const Gpu::Given& each : given)
    if (each.property == property) return each.texture;
  return nullptr;
}

// Beside the textures' bits and what a draw needs. Holes are what the material itself says.
constexpr uint32_t PLACED = 1u << 31, HAS_HOLES = 1u << 27;
constexpr std::pair<uint32_t, const char*> VARIANTS[] = {{PLACED, "PLACED"},
                                                         {HAS_HOLES, "HAS_HOLES"},
                                                         {Gpu::NEEDS_FOG, "NEEDS_FOG"},
                                                         {Gpu::NEEDS_LAMPS, "NEEDS_LAMPS"},
                                                         {Gpu::NEEDS_SHADOW, "NEEDS_SHADOW"}};

// A bit for each such texture that there is.
uint32_t TexturesOf(const Shader& shader, const Material& material, std::span<const Gpu::Given> given) {
  uint32_t textures = 0;
  ForEachOptional(shader, [&](const std::string& name, uint32_t number) {
    // A texture that the material sets to null counts as left out, unless the draw gives one.
    const auto own = material.Properties().find(name);
    const auto* texture =
        own == material.Properties().end() ? nullptr : std::get_if<std::shared_ptr<Texture>>(&own->second);
    if ((texture && *texture) || GivenFor(name, given) != nullptr) textures |= 1u << number;
  });
  return textures;
}

GLuint CompileStage(GLenum stage, const Shader& shader, uint32_t variant, std::string_view source) {
  // The version has to be the first line, and the defines must precede PREAMBLE, which chooses by
  // VERTEX. The declarations come before the source that uses them.
  std::string text = "#version 300 es\n";
  text += stage == GL_VERTEX_SHADER ? "#define VERTEX\n" : "#define FRAGMENT\n";
  if (shader.blend == Blend::Opaque) text += "#define OPAQUE\n";
  for (const auto& [bit, name] : VARIANTS)
    if (variant & bit) text += std::string("#define ") + name + "\n";
  // A bit becomes a define such as HAS_glow_tex; the property's name brings the underscore.
  ForEachOptional(shader, [&](const std::string& name, uint32_t number) {
    if (variant >> number & 1u) text += "#define HAS" + name + "\n";
  });
  text += PREAMBLE;
  text += Declarations(shader);
  text += source;
  text += FRAGMENT_END;
  const GLuint compiled = glCreateShader(stage);
  const char* start = text.c_str();
  glShaderSource(compiled, 1, &start, nullptr);
  glCompileShader(compiled);
  GLint good = 0;
  glGetShaderiv(compiled, GL_COMPILE_STATUS, &good);
  if (good) return compiled;
  const std::string reason = InfoLog(compiled, false);
  glDeleteShader(compiled);
  throw std::runtime_error(reason);
}

void UseProgram(const Shader::Program& program) {
  if (state.program == &program) return;
  // The name is kept beside the pointer, so that Delete can tell by it whether the program in use
  // is the one that goes.
  state.program = &program;
  state.program_name = program.object.Name();
  glUseProgram(state.program_name);
}

std::shared_ptr<Shader::Program> Compile(const Shader& shader, uint32_t variant, std::string_view source) {
  auto program = std::make_shared<Shader::Program>();
  // Owned from here on, so that a throw further down deletes the program.
  program->object = GpuObject(GpuObject::Kind::Program);
  const GLuint name = program->object.Name();
  for (const GLenum stage : {GL_VERTEX_SHADER, GL_FRAGMENT_SHADER}) {
    const GLuint compiled = CompileStage(stage, shader, variant, source);
    glAttachShader(name, compiled);
    glDeleteShader(compiled);  // lives as long as the program
  }
  glLinkProgram(name);
  GLint good = 0;
  glGetProgramiv(name, GL_LINK_STATUS, &good);
  if (!good) throw std::runtime_error(InfoLog(name, true));

  // The glUniform1i below writes to the program in use.
  UseProgram(*program);
  GLint count = 0;
  glGetProgramiv(name, GL_ACTIVE_UNIFORMS, &count);
  int next_unit = 0;
  for (GLint i = 0; i < count; ++i) {
    std::array<char, 200> text{};
    GLint size = 0;
    GLenum type = 0;
    glGetActiveUniform(name, static_cast<GLuint>(i), static_cast<GLsizei>(text.size()), nullptr, &size, &type,
                       text.data());
    const std::string uniform_name(text.data());
    Uniform uniform{glGetUniformLocation(name, uniform_name.c_str())};
    if (type == GL_SAMPLER_2D || type == GL_SAMPLER_CUBE || type == GL_SAMPLER_2D_SHADOW) {
      // Units are handed out once, while the program is made. A sixteenth sampler would need
      // EDIT_UNIT.
      if (next_unit == EDIT_UNIT) throw std::runtime_error("too many textures");
      uniform.unit = next_unit++;
      glUniform1i(uniform.location, uniform.unit);
    }
    // GL names an array by its first element: "_lamps[0]" would be kept as "_lamps", which is how
    // Gpu::Set can ask for it.
    program->uniforms.emplace(uniform_name.substr(0, uniform_name.find('[')), uniform);
  }
  // Properties that the compiled program doesn't use have no uniform and are left out, which
  // spares their upload.
  for (const auto& property : shader.properties)
    if (const auto found = program->uniforms.find(property.first); found != program->uniforms.end())
      program->properties.push_back({&property, found->second});
  return program;
}

Shader::Program& ProgramOf(const Shader& shader, uint32_t variant) {
  std::shared_ptr<Shader::Program>& program = shader.programs[variant];
  // The object is tested as well as the pointer, since a kept program can outlast the run it was
  // made in.
  if (program && program->object) return *program;
  try {
    program = Compile(shader, variant, shader.source);
  } catch (const std::exception& error) {
    // The replacement is kept under the same variant, so that the error is told once and not at
    // each draw. BROKEN uses no property, so its program holds no pointer into the temporary
    // Shader.
    Log::Error("the shader \"" + shader.Name() + "\" can't be compiled: " + error.what());
    program = Compile(Shader(), 0, BROKEN);
  }
  return *program;
}

const Shader& MissingShader() {
  static const Shader& missing = []() -> const Shader& {
    auto& shader = *new Shader;
    shader.source = BROKEN;
    shader.cull = Cull::Off;
    return shader;
  }();
  return missing;
}

void SetBlend(Blend blend) {
  // Replace differs from Opaque in the shader: without OPAQUE, the alpha that Shade() returns is
  // written as it is.
  Enable(GL_BLEND, blend != Blend::Opaque && blend != Blend::Replace);
  // Colours are straight, pictures hold them multiplied with their alpha: so pictures with a see-through
  // background come out right. (RenderTarget::ReadPixels divides again.)
  if (blend == Blend::Alpha)
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  if (blend == Blend::Premultiplied) glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  // Additive and Multiply leave the target's alpha alone. Additive weighs by the source's alpha:
  // 0.5 at alpha 0.5 adds 0.25.
  if (blend == Blend::Additive) glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
  if (blend == Blend::Multiply) glBlendFuncSeparate(GL_DST_COLOR, GL_ZERO, GL_ZERO, GL_ONE);
}

void SetCull(Cull cull) {
  Enable(GL_CULL_FACE, cull != Cull::Off);
  if (cull != Cull::Off) glCullFace(cull == Cull::Back ? GL_BACK : GL_FRONT);
}

void SetView(Shader::Program& program, const View& view) {
  // Without a former view everything differs, so a new program gets the whole view; later calls
  // send just the parts that changed. The program must be in use already.
  const auto differs = [&](auto View::*part) { return !program.view || (*program.view).*part != view.*part; };
  if (differs(&View::view))
    glUniformMatrix4fv(program.Location("_view"), 1, GL_FALSE, glm::value_ptr(view.view));
  if (differs(&View::projection))
    glUniformMatrix4fv(program.Location("_projection"), 1, GL_FALSE, glm::value_ptr(view.projection));
  if (differs(&View::eye)) glUniform3fv(program.Location("_eye"), 1, glm::value_ptr(view.eye));
  if (differs(&View::pixel_size))
    glUniform2fv(program.Location("_pixel_size"), 1, glm::value_ptr(view.pixel_size));
  program.view = view;
}

// A number set as the other kind of number counts as well.
template <class T>
T NumberIn(const PropertyValue& value) {
  // For a float property 2 gives 2.0, for a whole one 1.7f gives 1. A value that is no number
  // gives 0.
  if (const int* whole = std::get_if<int>(&value)) return static_cast<T>(*whole);
  const float* real = std::get_if<float>(&value);
  return real ? static_cast<T>(*real) : T{};
}

void SetProperties(const Shader::Program& program, const Material& material,
                   std::span<const Gpu::Given> given) {
  for (const auto& [standard, uniform] : program.properties) {
    const auto& [name, standard_value] = *standard;
    const auto own = material.Properties().find(name);
    const PropertyValue& value = own == material.Properties().end() ? standard_value : own->second;
    // The default's type decides, since the uniform was declared by it. A vector of the wrong type
    // falls back to the default.
    switch (standard_value.index()) {
      case 0:
        glUniform1i(uniform.location, NumberIn<int>(value));
        break;
      case 1:
        glUniform1f(uniform.location, NumberIn<float>(value));
        break;
      case 2: {
        const Vec4* vector = std::get_if<Vec4>(&value);
        glUniform4fv(uniform.location, 1, glm::value_ptr(vector ? *vector : std::get<Vec4>(standard_value)));
        break;
      }
      default: {
        const auto* set = std::get_if<std::shared_ptr<Texture>>(&value);
        const Texture* texture = set ? set->get() : nullptr;
        // What the draw gives wins over the material's own texture. White fills a gap, as it
        // leaves a product unchanged.
        if (const Texture* other = GivenFor(name, given)) texture = other;
        if (texture == nullptr) texture = Texture::White().get();
        Gpu::BindTexture(uniform.unit, texture->GpuName());
      }
    }
  }
}

}  // namespace

bool Gpu::IsRunning() {
  return current_run != 0;
}

void Gpu::Start() {
  // Forgets what was known of an earlier context, and remembers this thread as the one that may
  // delete at once.
  state = {.thread = std::this_thread::get_id()};
  current_run = ++starts;
  glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
  // Lets equal depths pass, so that a surface can be drawn a second time over itself.
  glDepthFunc(GL_LEQUAL);
}

void Gpu::Stop() {
  // Deletes nothing. From here on Name() gives 0 for the objects made so far.
  current_run = 0;
}

bool Gpu::IsSoftware() {
  // Needs a current context. The names below are those of drivers that draw on the processor.
  const std::string name(reinterpret_cast<const char*>(glGetString(GL_RENDERER)));
  return std::ranges::any_of(std::array{"llvmpipe", "softpipe", "SWR", "SwiftShader"},
                             [&](const char* driver) { return name.find(driver) != std::string::npos; });
}

int Gpu::Run() {
  return current_run;
}

void Gpu::Use(const Material& material, const View& view, const Mat4& place, std::span<const Given> given,
              uint32_t needs) {
  UseWith(material, view, place, given, needs);
}

void Gpu::UsePlaced(const Material& material, const View& view, std::span<const Given> given,
                    uint32_t needs) {
  // There is no single place here: the shader gets the identity and the define PLACED, and the
  // front face is chosen as for an object that isn't mirrored.
  UseWith(material, view, Mat4(1), given, needs | PLACED);
}

bool Gpu::HasHoles(const Material& material) {
  return material.GetFloat("_cutoff") > 0 || material.GetFloat("_is_alpha") > 0;
}

void Gpu::UseWith(const Material& material, const View& view, const Mat4& place, std::span<const Given> given,
                  uint32_t more) {
  const Shader& shader = material.GetShader() ? *material.GetShader() : MissingShader();
  if (HasHoles(material)) more |= HAS_HOLES;
  // This may compile, which switches the program, so UseProgram has to follow before uniforms are
  // sent.
  Shader::Program& program = ProgramOf(shader, TexturesOf(shader, material, given) | more);
  UseProgram(program);
  SetView(program, view);
  if (program.place != place) {
    glUniformMatrix4fv(program.Location("_place"), 1, GL_FALSE, glm::value_ptr(place));
    program.place = place;
  }
  SetProperties(program, material, given);
  Change(state.blend, shader.blend, [&] { SetBlend(shader.blend); });
  Change(state.cull, shader.cull, [&] { SetCull(shader.cull); });
  // A place that mirrors turns the order of the corners round: a scale of (-1, 1, 1) has the
  // determinant -1, so the front is then counter-clockwise. Without culling it stays false, which
  // spares switches.
  const bool mirrored = shader.cull != Cull::Off && glm::determinant(glm::mat3(place)) < 0;
  Change(state.mirrored, mirrored, [&] { glFrontFace(mirrored ? GL_CCW : GL_CW); });
  Change(state.depth_test, shader.depth_test, [&] { Enable(GL_DEPTH_TEST, shader.depth_test); });
  Change(state.depth_write, shader.depth_write, [&] { glDepthMask(shader.depth_write); });
}

void Gpu::Set(std::string_view uniform, int value) {
  // Needs an earlier Use, as `state.program` is null before it. The value goes to that program
  // alone.
  glUniform1i(state.program->Location(uniform), value);
}
void Gpu::Set(std::string_view uniform, float value) {
  glUniform1f(state.program->Location(uniform), value);
}

void Gpu::Set(std::string_view uniform, std::span<const Vec4> values) {
  // front() of an empty span is undefined, so nothing is sent.
  if (!values.empty())
    glUniform4fv(state.program->Location(uniform), static_cast<GLsizei>(values.size()),
                 glm::value_ptr(values.front()));
}

void Gpu::Set(std::string_view uniform, std::span<const Mat4> values) {
  if (!values.empty())
    glUniformMatrix4fv(state.program->Location(uniform), static_cast<GLsizei>(values.size()), GL_FALSE,
                       glm::value_ptr(values.front()));
}

void Gpu::SetTexture(std::string_view uniform, unsigned gpu_name) {
  const auto found = state.program->uniforms.find(uniform);
  // A name that the program doesn't have, or that is no sampler, is passed over.
  if (found != state.program->uniforms.end() && found->second.unit >= 0)
    BindTexture(found->second.unit, gpu_name);
}

void Gpu::BindVertexArray(unsigned name) {
  if (std::exchange(state.vertex_array, name) != name) glBindVertexArray(name);
}

void Gpu::BindTexture(int unit, unsigned name) {
  unsigned& bound = state.textures[static_cast<size_t>(unit)];
  // Returns without switching units, so the active unit may be another one afterwards.
  if (bound == name) return;
  ActivateUnit(unit);
  glBindTexture(GL_TEXTURE_2D, name);
  bound = name;
}

void Gpu::EditTexture(unsigned name) {
  // Activated apart, because BindTexture leaves the unit alone when the texture is already bound
  // there, and edits go to the active unit.
  ActivateUnit(EDIT_UNIT);
  BindTexture(EDIT_UNIT, name);
}

void Gpu::Clear(std::optional<Color> color, bool depth, bool keeps_to_clip) {
  // glClear keeps to the scissor, so the test is switched off for a clear of the whole target and
  // on again at the end.
  const bool clipped = !keeps_to_clip && glIsEnabled(GL_SCISSOR_TEST);
  if (clipped) glDisable(GL_SCISSOR_TEST);
  // With depth writes off, glClear would leave the depth as it is. Going through Change keeps
  // `state` true.
  if (depth) Change(state.depth_write, true, [] { glDepthMask(GL_TRUE); });
  // Multiplied with alpha, as pictures hold their colours: (1, 0.5, 0) at alpha 0.5 becomes (0.5,
  // 0.25, 0).
  if (color) glClearColor(color->r * color->a, color->g * color->a, color->b * color->a, color->a);
  glClear((color ? GL_COLOR_BUFFER_BIT : 0u) | (depth ? GL_DEPTH_BUFFER_BIT : 0u));
  if (clipped) glEnable(GL_SCISSOR_TEST);
}

// Scopes may nest. Each puts back what it found, so they have to end in reverse order.
Gpu::FramebufferScope::FramebufferScope(unsigned name, int width, int height) : _former(state.framebuffer) {
  DrawInto({name, width, height});
}

Gpu::FramebufferScope::~FramebufferScope() {
  DrawInto(_former);
}

void Gpu::Delete(GpuObject::Kind kind, unsigned name) {
  // GL unbinds what it deletes, and gives its name to the next object.
  switch (kind) {
    case GpuObject::Kind::Texture:
      // A texture can be bound to several units. Left as it was, an entry would make BindTexture
      // take a new texture of the same name for bound.
      for (unsigned& bound : state.textures)
        if (bound == name) bound = 0;
      return glDeleteTextures(1, &name);
    case GpuObject::Kind::Buffer:
      return glDeleteBuffers(1, &name);
    case GpuObject::Kind::VertexArray:
      if (state.vertex_array == name) state.vertex_array = 0;
      return glDeleteVertexArrays(1, &name);
    case GpuObject::Kind::Framebuffer:
      if (state.framebuffer.name == name) state.framebuffer = {};
      return glDeleteFramebuffers(1, &name);
    case GpuObject::Kind::Renderbuffer:
      return glDeleteRenderbuffers(1, &name);
    case GpuObject::Kind::Program:
      // GL merely marks a program for deletion while it is in use, so it is put down first.
      // Clearing the pointer also keeps a later Program at the same address from passing for the
      // current one.
      if (state.program_name == name) {
        glUseProgram(0);
        state.program = nullptr;
        state.program_name = 0;
      }
      return glDeleteProgram(name);
  }
}

GpuObject::GpuObject(Kind kind) : _kind(kind), _run(Gpu::Run()) {
  // Made without a renderer, the object stays nameless, and starting one later doesn't change
  // that.
  if (_run == 0) return;
  switch (kind) {
    case Kind::Texture:
      glGenTextures(1, &_name);
      break;
    case Kind::Buffer:
      glGenBuffers(1, &_name);
      break;
    case Kind::VertexArray:
      glGenVertexArrays(1, &_name);
      break;
    case Kind::Framebuffer:
      glGenFramebuffers(1, &_name);
      break;
    case Kind::Renderbuffer:
      glGenRenderbuffers(1, &_name);
      break;
    case Kind::Program:
      _name = glCreateProgram();
      break;
  }
}

GpuObject& GpuObject::operator=(GpuObject&& other) noexcept {
  if (this == &other) return *this;
  // The old name is freed first. Without the test above, an object moved to itself would lose its
  // name.
  Free();
  _kind = other._kind;
  _run = other._run;
  // Leaves the other without a name, so that it deletes nothing.
  _name = std::exchange(other._name, 0);
  return *this;
}

unsigned GpuObject::Name() const {
  // A name means something just in the run that made it; a new context may give the same number to
  // something else.
  return _run == Gpu::Run() ? _name : 0;
}

void GpuObject::Free() {
  const unsigned name = Name();
  _name = 0;
  if (name == 0) return;
  if (std::this_thread::get_id() == state.thread) return Gpu::Delete(_kind, name);
  // On another thread the deletion is posted. The lambda takes copies, as the object may be gone
  // by then, and compares the run again, since the renderer may have been restarted in between.
  Engine::Post([kind = _kind, name, run = _run] {
    if (run == Gpu::Run()) Gpu::Delete(kind, name);
  });
}

}  // namespace engine
