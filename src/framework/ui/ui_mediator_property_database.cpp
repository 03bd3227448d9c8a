// Reads and writes the window registry file.
#include "framework/ui/ui_mediator_property_database.h"

#include <algorithm>
#include <fstream>
#include <iterator>

#include "framework/core/n_logger.h"

namespace Brimwork {
namespace {

// Loads window registrations from comma-separated text into one list and writes that list back.
// LoadFromCSVFile hands the whole text to LoadFromCSVText, which takes the first filled line as
// the header and passes each later one through ParseAllValueInLine and SetValues to
// AddUIMediatorProperty. Loading adds to what the list already holds, and a name that is there
// stays as it was. Saving uses GetHeaders for both the header and the order of the cells.
std::string_view TakeLine(std::string_view& text) {
  const size_t end = text.find('\n');
  std::string_view line = text.substr(0, end);
  // Without a line break end is npos, and npos + 1 wraps to 0: the same text would come back and
  // the caller's loop would not end.
  text = end == std::string_view::npos ? std::string_view() : text.substr(end + 1);
  // The file is read as binary, so a Windows line end leaves its \r here; kept, it would turn a
  // last cell of true into false.
  if (!line.empty() && line.back() == '\r') {
    line.remove_suffix(1);
  }
  return line;
}

}  // namespace

void UIMediatorPropertyDatabase::LoadFromCSVText(std::string_view text) {
  constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";
  // Left in place, the mark would stick to the first header name, and that column would match no
  // field.
  if (text.starts_with(ByteOrderMark)) {
    text.remove_prefix(ByteOrderMark.size());
  }
  std::vector<std::string> header;
  while (!text.empty()) {
    const std::string_view line = TakeLine(text);
    if (line.empty()) {
      continue;
    }
    if (header.empty()) {
      header = ParseAllValueInLine(line);
      continue;
    }
    UIMediatorProperty property;
    if (property.SetValues(header, ParseAllValueInLine(line))) {
      AddUIMediatorProperty(std::move(property));
    } else {
      NLogger::ErrorChannel("UIManager", "unknown window type, line skipped: {0}", line);
    }
  }
}

void UIMediatorPropertyDatabase::LoadFromCSVFile(const std::string& path) {
  const std::string& source = path.empty() ? DEFAULT_CSV_FILE_PATH : path;
  std::ifstream file(source, std::ios::binary);
  if (!file) {
    NLogger::Error("{0} do not exist.", source);
    return;
  }
  LoadFromCSVText(std::string(std::istreambuf_iterator<char>(file), {}));
}

void UIMediatorPropertyDatabase::SaveToCsvFile(const std::string& path) const {
  const std::vector<std::string> headers = UIMediatorProperty::GetHeaders();
  std::ofstream file(path.empty() ? DEFAULT_CSV_FILE_PATH : path, std::ios::binary);
  file << SerializeAllValueToLine(headers) << '\n';
  for (const UIMediatorProperty& property : _allProperties) {
    file << SerializeAllValueToLine(property.GetValues(headers)) << '\n';
  }
  // A failed open leaves the stream in its failed state, as a failed write does, so one check at
  // the end covers both.
  if (!file.flush()) {
    NLogger::Error("{0} cannot be written.", path);
  }
}

void UIMediatorPropertyDatabase::AddUIMediatorProperty(UIMediatorProperty property) {
  const auto same =
      std::find_if(_allProperties.begin(), _allProperties.end(),
                   [&](const UIMediatorProperty& other) { return other.UIName() == property.UIName(); });
  if (same != _allProperties.end()) {
    NLogger::Error("{0} is registered twice: {1} is kept, {2} is skipped.", property.UIName(),
                   same->PrefabPath(), property.PrefabPath());
    return;
  }
  _allProperties.push_back(std::move(property));
}

bool UIMediatorPropertyDatabase::ContainsUIMediatorProperty(std::string_view name) const {
  return std::any_of(_allProperties.begin(), _allProperties.end(),
                     [&](const UIMediatorProperty& property) { return property.UIName() == name; });
}

void UIMediatorPropertyDatabase::RemoveUIMediatorProperty(std::string_view name) {
  std::erase_if(_allProperties,
                [&](const UIMediatorProperty& property) { return property.UIName() == name; });
}

std::vector<std::string> UIMediatorPropertyDatabase::ParseAllValueInLine(std::string_view line) {
  std::vector<std::string> values;
  while (!line.empty()) {
    const size_t end = std::min(line.find(','), line.size());
    if (end > 0) {
      values.emplace_back(line.substr(0, end));
    }
    // Steps over the cell and its comma; the last cell has no comma, so min stops at the end. For
    // a,b it removes 2 characters, then 1.
    line.remove_prefix(std::min(end + 1, line.size()));
  }
  return values;
}

std::string UIMediatorPropertyDatabase::SerializeAllValueToLine(const std::vector<std::string>& values) {
  std::string line;
  for (const std::string& value : values) {
    // Compares addresses, not texts, so that a later value equal to the first still gets its
    // comma.
    if (&value != &values.front()) {
      line += ',';
    }
    line += value;
  }
  return line;
}

}  // namespace Brimwork
