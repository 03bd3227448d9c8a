// Finding the system's font files.
#include "engine/text/type_faces.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <filesystem>
#include <future>
#include <map>
#include <mutex>
#include <set>

#include "engine/assets/background_work.h"
#include "engine/log.h"

namespace engine {

namespace {

/// Never closed: fonts of static storage end after everything else.
FT_Library Library() {
  // Made once, on first use, even if several threads get here together; a failure is therefore
  // logged once.
  static const FT_Library library = [] {
    FT_Library made = nullptr;
    if (FT_Init_FreeType(&made) != 0) {
      Log(LogKind::Error, "the font library cannot be started");
    }
    return made;
  }();
  return library;
}

/// Any thread may open and close faces, but only one at a time.
std::mutex isOpening;

/// None when the file can't be read.
FT_Face OpenFile(const std::string& path, int index) {
  const std::lock_guard lock(isOpening);
  FT_Face face = nullptr;
  return FT_New_Face(Library(), path.c_str(), index, &face) == 0 ? face : nullptr;
}

void Close(FT_Face face) {
  // Candidates that were never needed, or whose file could not be read, have no face.
  if (face != nullptr) {
    const std::lock_guard lock(isOpening);
    FT_Done_Face(face);
  }
}

/// A face is measured for a script when its first letter is loaded, which can take longer than a frame. The
/// letters of the languages' names lie far apart in their files, and a list shows them all at once.
void MeasureScripts(FT_Face face) {
  constexpr std::u32string_view Letters =
      U"aяα中あ한اกאअবதతગਕಕമଓසខမລአქհދཀᠮ"  // one of each script
      U"日本語국어简体文繁體لعربية";
  constexpr FT_UInt AnySize = 24;
  // A size must be set before glyphs can be loaded. A face that refuses it, as one with fixed
  // bitmap sizes may, is left unmeasured.
  if (face == nullptr || FT_Set_Pixel_Sizes(face, 0, AnySize) != 0) {
    return;
  }
  for (const char32_t letter : Letters) {
    if (const FT_UInt glyph = FT_Get_Char_Index(face, letter)) {
      // The glyph itself is not used, nor is a failure of interest: what counts is the measuring
      // that FreeType does on the way and keeps with the face.
      FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP);
    }
  }
}

using FacesByPath = std::map<std::string, FT_Face>;

/// Faces that somebody has opened, and those that are being opened ahead.
struct OpenFaces {
  // Paths are never taken out again, so OpenAhead leaves alone what was opened or scheduled
  // before. The background work touches none of these members; it hands its faces over through the
  // future.
  std::set<std::string> known;
  std::future<FacesByPath> ahead;
  FacesByPath waiting;  // for whoever needs them first
};

OpenFaces& Opened() {
  // Never destroyed: fonts of static storage end later.
  static OpenFaces& faces = *std::make_unique<OpenFaces>().release();
  return faces;
}

/// Looked for in this order; a collection's index chooses its simplified Chinese face.
struct Wanted {
  const char* normal;
  const char* bold;
  int index = 0;
};
// Find takes the first face that has a character, so a face with many scripts placed early takes
// letters away from the special ones below it.
constexpr Wanted WantedFaces[] = {
    {"NotoSans-Regular.ttf", "NotoSans-Bold.ttf"},
    {"Roboto-Regular.ttf", "Roboto-Bold.ttf"},
    {"DejaVuSans.ttf", "DejaVuSans-Bold.ttf"},
    {"NotoSansArabic-Regular.ttf", "NotoSansArabic-Bold.ttf"},
    {"NotoNaskhArabic-Regular.ttf", "NotoNaskhArabic-Bold.ttf"},
    {"NotoSansCJK-Regular.ttc", "NotoSansCJK-Bold.ttc", 2},
    {"NotoSansThai-Regular.ttf", "NotoSansThai-Bold.ttf"},
    {"NotoSansHebrew-Regular.ttf", "NotoSansHebrew-Bold.ttf"},
    {"NotoSansDevanagari-Regular.ttf", "NotoSansDevanagari-Bold.ttf"},
    {"NotoSansBengali-Regular.ttf", "NotoSansBengali-Bold.ttf"},
    {"NotoSansTamil-Regular.ttf", "NotoSansTamil-Bold.ttf"},
    {"NotoSansTelugu-Regular.ttf", "NotoSansTelugu-Bold.ttf"},
    {"NotoSansGujarati-Regular.ttf", "NotoSansGujarati-Bold.ttf"},
    {"NotoSansGurmukhi-Regular.ttf", "NotoSansGurmukhi-Bold.ttf"},
    {"NotoSansKannada-Regular.ttf", "NotoSansKannada-Bold.ttf"},
    {"NotoSansMalayalam-Regular.ttf", "NotoSansMalayalam-Bold.ttf"},
    {"NotoSansOriya-Regular.ttf", "NotoSansOriya-Bold.ttf"},
    {"NotoSansSinhala-Regular.ttf", "NotoSansSinhala-Bold.ttf"},
    {"NotoSansKhmer-Regular.ttf", "NotoSansKhmer-Bold.ttf"},
    {"NotoSansMyanmar-Regular.ttf", "NotoSansMyanmar-Bold.ttf"},
    {"NotoSansLao-Regular.ttf", "NotoSansLao-Bold.ttf"},
    {"NotoSansEthiopic-Regular.ttf", "NotoSansEthiopic-Bold.ttf"},
    {"NotoSansGeorgian-Regular.ttf", "NotoSansGeorgian-Bold.ttf"},
    {"NotoSansArmenian-Regular.ttf", "NotoSansArmenian-Bold.ttf"},
    {"NotoSansThaana-Regular.ttf", "NotoSansThaana-Bold.ttf"},
    {"NotoSerifTibetan-Regular.ttf", "NotoSerifTibetan-Bold.ttf"},
    {"NotoSansMongolian-Regular.ttf", ""},
    {"NotoSansSymbols-Regular.ttf", "NotoSansSymbols-Bold.ttf"},
    {"NotoSansSymbols2-Regular.ttf", ""},
    {"DroidSansFallbackFull.ttf", ""},
    {"DroidSansFallback.ttf", ""},
    {"NotoColorEmoji.ttf", ""},
};

std::unordered_map<std::string, std::string> FindFontFiles() {
  std::unordered_map<std::string, std::string> files;
  for (const char* folder : {"/usr/share/fonts", "/usr/local/share/fonts", "/system/fonts"}) {
    std::error_code error;
    // A folder that doesn't exist sets the error and is skipped; an error on the way ends the walk
    // through that folder only.
    for (std::filesystem::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error)) {
      // emplace keeps the first entry, so of two files with the same name the one found first
      // wins.
      files.emplace(entry->path().filename().string(), entry->path().string());
    }
  }
  return files;
}

}  // namespace

std::vector<TypeFaces::Candidate> TypeFaces::SystemFaces() {
  // The folders are searched once per run. Callers get copies, so each TypeFaces keeps its own
  // record of which faces it has opened.
  static const std::vector<Candidate> faces = [] {
    const auto files = FindFontFiles();
    std::vector<Candidate> result;
    for (const Wanted& wanted : WantedFaces) {
      // Bold goes before normal, so that a search for bold letters meets the real bold face first
      // and falls back to the normal one.
      if (const auto bold = files.find(wanted.bold); bold != files.end()) {
        result.push_back({bold->second, wanted.index, true});
      }
      if (const auto normal = files.find(wanted.normal); normal != files.end()) {
        result.push_back({normal->second, wanted.index, false});
      }
    }
    if (result.empty()) {
      Log(LogKind::Error, "the system has no fonts: texts stay empty");
    }
    return result;
  }();
  return faces;
}

TypeFaces::TypeFaces(std::span<const uint8_t> file)
    : _file(file.begin(), file.end()), _candidates(SystemFaces()) {
  if (!_file.empty()) {
    const std::lock_guard lock(isOpening);
    // If the bytes are no usable font, _own stays null and the system's faces do all the work.
    FT_New_Memory_Face(Library(), _file.data(), static_cast<FT_Long>(_file.size()), 0, &_own);
  }
}

TypeFaces::~TypeFaces() {
  // Runs before the members are destroyed, so the bytes in _file outlive the face that reads them.
  Close(_own);
  for (const Candidate& candidate : _candidates) {
    Close(candidate.face);
  }
}

void TypeFaces::OpenAhead() {
  std::vector<Candidate> due = SystemFaces();
  // The test also registers each path, so files already known drop out and a second call finds
  // nothing to do.
  std::erase_if(due, [](const Candidate& face) { return !Opened().known.insert(face.path).second; });
  if (!due.empty()) {
    Opened().ahead = BackgroundWork::Start([due = std::move(due)] {
      FacesByPath faces;
      for (const Candidate& face : due) {
        // A file that can't be opened is stored as null, and Open passes that on without trying
        // again.
        MeasureScripts(faces.emplace(face.path, OpenFile(face.path, face.index)).first->second);
      }
      return faces;
    });
  }
}

FT_Face TypeFaces::Open(const Candidate& candidate) {
  OpenFaces& opened = Opened();
  if (opened.ahead.valid()) {
    // Waits until all files are opened and measured, not just the one wanted. get() leaves the
    // future invalid, so this happens once for each start.
    opened.waiting = opened.ahead.get();
  }
  // Taken out of the map, because a face belongs to the TypeFaces that closes it. Another one that
  // wants the same path opens the file anew.
  if (const auto waiting = opened.waiting.extract(candidate.path)) {
    return waiting.mapped();
  }
  opened.known.insert(candidate.path);
  return OpenFile(candidate.path, candidate.index);
}

TypeFaces::Found TypeFaces::Find(char32_t character, bool bold) {
  // The own face is asked first, even for bold letters when it is not bold itself; the result then
  // says so.
  if (_own != nullptr) {
    if (const uint32_t glyph = FT_Get_Char_Index(_own, character)) {
      return {_own, glyph, (_own->style_flags & FT_STYLE_FLAG_BOLD) != 0};
    }
  }
  // The answer when no face has the character: glyph 0 of the own face, or else of the first
  // system face that could be opened.
  Found last{_own, 0, false};
  for (Candidate& candidate : _candidates) {
    // Bold faces never serve normal text, but normal ones may serve bold text, with isBold false
    // in the result.
    if (candidate.isBold && !bold) {
      continue;
    }
    if (!candidate.isOpened) {
      // Set before the result is known, so a file that fails to open is not tried again for every
      // character.
      candidate.isOpened = true;
      candidate.face = Open(candidate);
    }
    if (candidate.face != nullptr) {
      if (const uint32_t glyph = FT_Get_Char_Index(candidate.face, character)) {
        return {candidate.face, glyph, candidate.isBold};
      }
      last.face = last.face ? last.face : candidate.face;
    }
  }
  return last;
}

}  // namespace engine
