// Parsing a glTF binary, and reading numbers from its buffer.
#include "engine/model/gltf_file.h"

#include "base/json.h"

namespace engine {

namespace {

constexpr size_t GlbHeaderSize = 20;  // magic, version, length; the first chunk's length and type
constexpr size_t ChunkHeaderSize = 8;

// Copies bytewise, because a number in the file may start at an address that its type is not
// aligned for.
template <class T>
T Unaligned(const void* bytes) {
  T value;
  std::memcpy(&value, bytes, sizeof(T));
  return value;
}

/// The library reads past the end of a file whose last chunk is a little too long, follows any nesting until
/// the stack ends, and opens whatever file a model names.
void CheckBeforeParsing(std::string_view bytes) {
  // The size is tested first, so that the header fields read here and below lie inside the bytes.
  if (bytes.size() < GlbHeaderSize || !bytes.starts_with("glTF") || Unaligned<uint32_t>(&bytes[4]) != 2) {
    throw BrokenModel("it is no glTF 2.0 binary");
  }
  const size_t textSize = Unaligned<uint32_t>(&bytes[12]);
  // With 100 bytes of text the first chunk ends at 120. If 8 more bytes exist, they are the next
  // chunk's header, and a length of 40 in it moves the end to 168.
  size_t end = GlbHeaderSize + textSize;
  if (end + ChunkHeaderSize <= bytes.size()) {
    end += ChunkHeaderSize + Unaligned<uint32_t>(&bytes[end]);
  }
  if (end > bytes.size() || Unaligned<uint32_t>(&bytes[8]) != bytes.size()) {
    throw BrokenModel("its length is not what its header says");
  }
  std::string problem;
  // The text can be cut out only now, after the check that the first chunk ends within the bytes.
  const Json text = Json::Parse(bytes.substr(GlbHeaderSize, textSize), &problem);
  if (!text.IsObject()) {
    throw BrokenModel("its description is garbled: " + problem);
  }
  // Any uri is refused, even one that carries its data inline. Buffers and pictures must lie in
  // the binary itself, where Bytes() finds them.
  for (const char* list : {"buffers", "images"}) {
    if (std::ranges::any_of(text[list].Items(), [](const Json& entry) { return entry.Has("uri"); })) {
      throw BrokenModel("it names other files");
    }
  }
  if (std::ranges::any_of(text["buffers"].Items(),
                          [](const Json& buffer) { return buffer["byteLength"].AsLong() <= 0; })) {
    throw BrokenModel("a buffer is empty");
  }
}

template <class T>
float Whole(const uint8_t* bytes, bool isNormalized) {
  const auto value = static_cast<float>(Unaligned<T>(bytes));
  // Signed types have one more negative value than positive ones: as int8_t, 127 gives 1, while
  // -128 / 127 is about -1.008 and is raised to -1.
  return isNormalized ? std::max(value / static_cast<float>(std::numeric_limits<T>::max()), -1.f) : value;
}

float NumberOf(const uint8_t* bytes, const tinygltf::Accessor& accessor) {
  switch (accessor.componentType) {
    case TINYGLTF_COMPONENT_TYPE_BYTE:
      return Whole<int8_t>(bytes, accessor.normalized);
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
      return Whole<uint8_t>(bytes, accessor.normalized);
    case TINYGLTF_COMPONENT_TYPE_SHORT:
      return Whole<int16_t>(bytes, accessor.normalized);
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
      return Whole<uint16_t>(bytes, accessor.normalized);
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:
      return Whole<uint32_t>(bytes, false);
    case TINYGLTF_COMPONENT_TYPE_FLOAT:
      return Unaligned<float>(bytes);
    default:
      throw BrokenModel("an accessor has numbers of an unknown kind");
  }
}

}  // namespace

GltfFile::GltfFile(std::string_view bytes) {
  CheckBeforeParsing(bytes);
  tinygltf::TinyGLTF parser;
  // Keeps the extras as JSON text, which the code for clips, meshes and scenes parses with Json.
  parser.SetStoreOriginalJSONForExtrasAndExtensions(true);
  // Pictures are decoded when a material asks for them, after their place has been checked.
  parser.SetImageLoader([](auto...) { return true; }, nullptr);
  std::string problem;
  std::string warnings;
  if (!parser.LoadBinaryFromMemory(&_model, &problem, &warnings,
                                   reinterpret_cast<const uint8_t*>(bytes.data()),
                                   static_cast<unsigned>(bytes.size()))) {
    throw BrokenModel(problem.substr(0, problem.find('\n')));
  }
  // An extension that the file requires makes it unusable; one that it merely uses is noted as
  // left out.
  if (!_model.extensionsRequired.empty()) {
    throw BrokenModel("it needs the extension " + _model.extensionsRequired.front());
  }
  _leftOut.insert(_model.extensionsUsed.begin(), _model.extensionsUsed.end());
}

// The span points into _model, so it must not be used after this file is gone.
std::span<const uint8_t> GltfFile::Bytes(int bufferView) const {
  const tinygltf::BufferView& view = At(_model.bufferViews, bufferView, "buffer view");
  const std::span<const uint8_t> buffer = At(_model.buffers, view.buffer, "buffer").data;
  // Written as a subtraction because offset plus length could overflow; the first test keeps the
  // difference from wrapping. In a buffer of 100 bytes, offset 60 allows a length of 40, not 41.
  if (view.byteOffset > buffer.size() || view.byteLength > buffer.size() - view.byteOffset) {
    throw BrokenModel("a buffer view reaches beyond its buffer");
  }
  return buffer.subspan(view.byteOffset, view.byteLength);
}

std::vector<float> GltfFile::Numbers(int index, int width) const {
  const tinygltf::Accessor& accessor = At(_model.accessors, index, "accessor");
  const std::string name = "accessor " + std::to_string(index);
  const int numberSize = tinygltf::GetComponentSizeInBytes(static_cast<uint32_t>(accessor.componentType));
  if (tinygltf::GetNumComponentsInType(static_cast<uint32_t>(accessor.type)) != width || numberSize <= 0 ||
      accessor.sparse.isSparse) {
    throw BrokenModel(name + " is of the wrong kind");
  }
  const std::span<const uint8_t> bytes = Bytes(accessor.bufferView);
  const auto size = static_cast<size_t>(numberSize * width);
  // A byteStride of 0 means closely packed: elements of three floats then lie 12 bytes apart.
  // Bytes() has already checked the index of the view.
  const size_t stride = std::max(_model.bufferViews[accessor.bufferView].byteStride, size);
  // The last element needs its size, not a whole stride: 3 elements of 12 bytes, 32 apart from
  // offset 12, end at 12 + 64 + 12 = 88. Refusing a count of 0 keeps count - 1 from wrapping.
  if (accessor.count == 0 || accessor.count > bytes.size() || accessor.byteOffset > bytes.size() ||
      accessor.byteOffset + (accessor.count - 1) * stride + size > bytes.size()) {
    throw BrokenModel(name + " reaches beyond its buffer view");
  }
  std::vector<float> numbers(accessor.count * width);
  float* next = numbers.data();
  for (size_t i = 0; i < accessor.count; ++i) {
    const uint8_t* element = bytes.data() + accessor.byteOffset + i * stride;
    for (int n = 0; n < width; ++n, ++next) {
      *next = NumberOf(element + n * numberSize, accessor);
      if (!std::isfinite(*next)) {
        throw BrokenModel(name + " holds something that is no number");
      }
    }
  }
  return numbers;
}

// Flips x before and after the transform, so that it takes mirrored points to mirrored points. A
// translation of (2, 3, 4) becomes (-2, 3, 4).
Matrix Mirrored(const Matrix& matrix) {
  Matrix mirror(1);
  mirror[0][0] = -1;
  return mirror * matrix * mirror;
}

Quaternion MirroredRotation(const Vector4& rotation) {
  // The constructor takes w first. Mirroring x keeps turns about x and reverses those about y and
  // z.
  return glm::normalize(Quaternion(rotation.w, rotation.x, -rotation.y, -rotation.z));
}

}  // namespace engine
