// A parsed glTF binary, with checked access: the library takes every index and offset on trust.
#pragma once

#include <tiny_gltf.h>

#include <set>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/vector.h"

namespace engine {

/// Says why a model can't be used.
struct BrokenModel : std::runtime_error {
  using std::runtime_error::runtime_error;
};

/// Whatever is wrong with the file, every operation throws BrokenModel.
class GltfFile {
 public:
  explicit GltfFile(std::string_view bytes);

  const tinygltf::Model* operator->() const { return &_model; }

  template <class T>
  static const T& At(const std::vector<T>& list, int64_t index, std::string_view what) {
    if (index < 0 || static_cast<size_t>(index) >= list.size()) {
      throw BrokenModel("there is no " + std::string(what) + " " + std::to_string(index));
    }
    return list[static_cast<size_t>(index)];
  }

  std::span<const uint8_t> Bytes(int bufferView) const;
  /// The finite numbers of an accessor whose elements have `width` of them.
  std::vector<float> Numbers(int accessor, int width) const;
  /// The elements of an accessor as vectors or matrices.
  template <class T>
  std::vector<T> Read(int accessor) const {
    constexpr size_t width = sizeof(T) / sizeof(float);
    const std::vector<float> numbers = Numbers(accessor, width);
    std::vector<T> elements(numbers.size() / width);
    std::memcpy(static_cast<void*>(elements.data()), numbers.data(), numbers.size() * sizeof(float));
    return elements;
  }

  /// Notes something that the file holds and the engine doesn't show.
  void LeaveOut(std::string what) { _leftOut.insert(std::move(what)); }
  const std::set<std::string>& LeftOut() const { return _leftOut; }

 private:
  tinygltf::Model _model;
  std::set<std::string> _leftOut;
};

// From glTF's right-handed space to the engine's.
inline Vector3 Mirrored(const Vector3& vector) {
  return {-vector.x, vector.y, vector.z};
}
Matrix Mirrored(const Matrix& matrix);
/// Of a rotation as glTF writes it: x, y, z, w.
Quaternion MirroredRotation(const Vector4& rotation);

}  // namespace engine
