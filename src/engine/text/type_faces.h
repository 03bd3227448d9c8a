// The type faces behind a font: its own and those of the system that know what it lacks.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

typedef struct FT_FaceRec_* FT_Face;

namespace engine {

/// Opens font files of the system when a character is first needed that no earlier one has.
class TypeFaces {
 public:
  /// An own font file's bytes, or nothing for the system's faces alone.
  explicit TypeFaces(std::span<const uint8_t> file = {});
  ~TypeFaces();
  TypeFaces(const TypeFaces&) = delete;
  TypeFaces& operator=(const TypeFaces&) = delete;

  struct Found {
    FT_Face face = nullptr;  // none when the system has no fonts at all
    uint32_t glyph = 0;      // 0, a box, when no face has the character
    bool isBold = false;     // false when a bold one was asked for, but must be drawn from a normal one
  };
  Found Find(char32_t character, bool bold);
  /// Opens the system's other files beside the main thread. Those for other scripts take longest, and a name
  /// may need them at any time.
  static void OpenAhead();
  bool HasOwnFace() const { return _own != nullptr; }

 private:
  struct Candidate {
    std::string path;
    int index = 0;
    bool isBold = false;
    bool isOpened = false;
    FT_Face face = nullptr;
  };
  static std::vector<Candidate> SystemFaces();
  static FT_Face Open(const Candidate& candidate);

  std::vector<uint8_t> _file;  // FreeType reads from it as long as the face is open
  FT_Face _own = nullptr;
  std::vector<Candidate> _candidates;
};

}  // namespace engine
