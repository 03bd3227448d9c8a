// The source of the shaders of flat things, and compiling shaders.
#include "engine/render/shader.h"

#include <GLES2/gl2.h>

#include <string>

#include "engine/log.h"

namespace engine {

namespace {

// Textures and vertex colours arrive multiplied by their alpha. Additive drawing is then nothing but a vertex
// colour with alpha 0, and both kinds of blending share one draw call.
constexpr const char* VertexSource = R"(
attribute vec3 aPosition;
attribute vec4 aColor;
attribute vec2 aUv;
uniform mat4 uViewProjection;
varying vec4 vColor;
varying vec2 vUv;
#ifdef GLOW
attribute vec3 aNormal;
attribute vec2 aGlowSize;
attribute vec4 aTangent;
varying vec3 vGlowColor;
varying vec2 vGlowSize;
varying vec4 vGlyph;
#endif
#ifdef SIDE
attribute vec4 aTangent;
varying vec4 vSide;
#endif
void main() {
  gl_Position = uViewProjection * vec4(aPosition, 1.0);
  vColor = aColor;
  vUv = aUv;
#ifdef GLOW
  vGlowColor = aNormal;
  vGlowSize = aGlowSize;
  vGlyph = aTangent;
#endif
#ifdef SIDE
  vSide = aTangent;
#endif
}
)";

// FOG, BLUR and GLOW are whole branches of their own; GRAY, SIDE and DISSOLVE, and the colour
// taken from ALPHA_TEXTURE, belong to the last branch alone. SIDE swaps magenta for the side's
// colour: (1, 0, 1) gives magenta = 1 and becomes vSide.rgb, while a grey has none and stays.
// DISSOLVE cuts the texture into 96 by 96 grains, each with a fixed number from 0 to 1; a grain
// goes once uDissolve exceeds its number, and its alpha goes with it.
constexpr const char* FragmentSource = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
varying vec4 vColor;
varying vec2 vUv;
uniform sampler2D uTexture;
#if defined(ALPHA_TEXTURE) || defined(FOG)
uniform sampler2D uSecond;
#endif
uniform float uFactor;
uniform float uDissolve;
uniform vec2 uTexelSize;
#ifdef SIDE
varying vec4 vSide;  // the side's colour, and the flash
#endif
#ifdef GLOW
varying vec3 vGlowColor;
varying vec2 vGlowSize;
varying vec4 vGlyph;
float GlyphAlpha(vec2 uv) {  // neighbours in the atlas are not part of this glyph
  vec2 inside = step(vGlyph.xy, uv) * step(uv, vGlyph.zw);
  return texture2D(uTexture, uv).a * inside.x * inside.y;
}
#endif
void main() {
#if defined(FOG)
  float fog = mix(texture2D(uTexture, vUv).a, texture2D(uSecond, vUv).a, uFactor);
  gl_FragColor = vColor * fog;
#elif defined(BLUR)
  vec4 sum = vec4(0.0);
  for (int x = -1; x <= 1; ++x) {
    for (int y = -1; y <= 1; ++y) {
      sum += texture2D(uTexture, vUv + vec2(float(x), float(y)) * uTexelSize);
    }
  }
  gl_FragColor = vColor * sum / 9.0;
#elif defined(GLOW)
  float halo = 0.0;
  for (int x = -1; x <= 1; ++x) {
    for (int y = -1; y <= 1; ++y) {
      halo = max(halo, GlyphAlpha(vUv + vec2(float(x), float(y)) * vGlowSize * uTexelSize));
    }
  }
  vec4 text = vColor * GlyphAlpha(vUv);
  gl_FragColor = text + vec4(vGlowColor, 1.0) * halo * vColor.a * (1.0 - text.a);
#else
  vec4 color = texture2D(uTexture, vUv, -0.5);  // a picture that is only a little too large stays sharp
#ifdef ALPHA_TEXTURE
  color = vec4(color.rgb, 1.0) * texture2D(uSecond, vUv).r;
#endif
#ifdef SIDE
  float magenta = max(min(color.r, color.b) - color.g, 0.0);
  color.rgb += magenta * (vSide.rgb - vec3(1.0, 0.0, 1.0));
  // A flash covers the picture with the vertex colour, which otherwise tints it.
  vec3 tint = mix(vColor.rgb, vec3(vColor.a), sign(vSide.a));
  color = vec4(mix(color.rgb * tint, vColor.rgb * color.a, vSide.a), color.a * vColor.a);
#else
  color *= vColor;
#endif
#ifdef GRAY
  color.rgb = vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114)));
#endif
#ifdef DISSOLVE
  vec2 grain = floor(vUv * 96.0);
  color *= step(uDissolve, fract(sin(dot(grain, vec2(12.9898, 78.233))) * 43758.5453));
#endif
  gl_FragColor = color;
#endif
}
)";

/// The compiler warns of a shader that is missing here.
const char* DefineOf(Shader shader) {
  // Each define ends its own line, because Link puts the text directly in front of the source.
  switch (shader) {
    case Shader::Default:
      break;
    case Shader::Gray:
      return "#define GRAY\n";
    case Shader::Glow:
      return "#define GLOW\n";
    case Shader::Fog:
      return "#define FOG\n";
    case Shader::Blur:
      return "#define BLUR\n";
    case Shader::Side:
      return "#define SIDE\n";
  }
  return "";
}

// A shader that failed is logged and still returned, so LinkProgram takes the same steps either
// way and ends with a program that doesn't link.
uint32_t Compile(GLenum kind, const std::string& source) {
  const uint32_t shader = glCreateShader(kind);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint isCompiled = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &isCompiled);
  if (!isCompiled) {
    // Starts empty, so there is a valid string to log even if the driver writes nothing; longer
    // messages are cut to fit.
    char message[1024] = "";
    glGetShaderInfoLog(shader, sizeof(message), nullptr, message);
    Log(LogKind::Error, std::string("a shader does not compile: ") + message);
  }
  return shader;
}

ShaderProgram Link(const std::string& defines) {
  ShaderProgram result;
  // Both halves get the same defines, or their varyings would not match. The names stand in the
  // order of ShaderPrograms::Attribute, whose values are used as places.
  result.program = LinkProgram(defines + VertexSource, defines + FragmentSource,
                               {"aPosition", "aColor", "aUv", "aNormal", "aGlowSize", "aTangent"});
  // This sets the program that is current, which LinkProgram has just seen to. The units stay with
  // the program, so once is enough; a variant without uSecond has location -1, which OpenGL
  // ignores.
  glUniform1i(glGetUniformLocation(result.program, "uTexture"), ShaderPrograms::MainTexture);
  glUniform1i(glGetUniformLocation(result.program, "uSecond"), ShaderPrograms::SecondTexture);
  result.viewProjection = glGetUniformLocation(result.program, "uViewProjection");
  result.factor = glGetUniformLocation(result.program, "uFactor");
  result.dissolve = glGetUniformLocation(result.program, "uDissolve");
  result.texelSize = glGetUniformLocation(result.program, "uTexelSize");
  return result;
}

}  // namespace

uint32_t LinkProgram(const std::string& vertexSource, const std::string& fragmentSource,
                     std::initializer_list<const char*> attributes) {
  const uint32_t vertex = Compile(GL_VERTEX_SHADER, vertexSource);
  const uint32_t fragment = Compile(GL_FRAGMENT_SHADER, fragmentSource);
  const uint32_t program = glCreateProgram();
  glAttachShader(program, vertex);
  glAttachShader(program, fragment);
  for (GLuint place = 0; const char* attribute : attributes) {
    // Places count only from the next link on, so this has to come before glLinkProgram. Names
    // that a variant doesn't declare do no harm: aTangent keeps place 5 whether or not the others
    // are used.
    glBindAttribLocation(program, place++, attribute);
  }
  glLinkProgram(program);
  // Attached shaders are only marked here; OpenGL frees them together with the program.
  glDeleteShader(vertex);
  glDeleteShader(fragment);
  glUseProgram(program);
  return program;
}

// The OpenGL context must still be current when this runs.
ShaderPrograms::~ShaderPrograms() {
  for (const auto& [key, program] : _programs) {
    glDeleteProgram(program.program);
  }
}

const ShaderProgram& ShaderPrograms::Get(Shader shader, bool hasAlphaTexture, bool dissolves) {
  // The two flags fill the lowest two bits, so no two variants share a key: a shader of value 1
  // with an alpha texture that doesn't dissolve gets 1 * 4 + 2 + 0 = 6.
  const int key = static_cast<int>(shader) * 4 + hasAlphaTexture * 2 + dissolves;
  const auto found = _programs.find(key);
  if (found != _programs.end()) {
    return found->second;
  }
  std::string defines = DefineOf(shader);
  defines += hasAlphaTexture ? "#define ALPHA_TEXTURE\n" : "";
  defines += dissolves ? "#define DISSOLVE\n" : "";
  // References into a std::map stay valid as others are added, so callers may keep the result. A
  // program that failed is kept too, and is not compiled again on each call.
  return _programs[key] = Link(defines);
}

}  // namespace engine
