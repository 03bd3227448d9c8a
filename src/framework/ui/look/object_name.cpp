// Splits names into words.
#include "framework/ui/look/object_name.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <vector>

namespace Brimwork {

namespace {

/// Words that say what a widget is, not what it is about.
constexpr std::array<std::string_view, 34> KindWords{
    "p",     "comp",   "btn",  "button", "text",   "txt",     "label",    "lab",  "img",
    "image", "icon",   "sp",   "sprite", "toggle", "tgl",     "slider",   "bar",  "input",
    "table", "list",   "go",   "obj",    "group",  "panel",   "root",     "item", "ui",
    "dlg",   "dialog", "view", "scroll", "title",  "content", "container"};

// A capital opens a word only after something that is no capital, so a run of capitals stays
// together: "UIRoot" gives the single word "uiroot". A change between digit and non-digit parts
// words in both directions, so "Back2" gives "back" and "2".
bool BeginsWord(unsigned char before, unsigned char c) {
  return (std::isupper(c) && !std::isupper(before)) || (std::isdigit(c) != 0) != (std::isdigit(before) != 0);
}

/// In lower case; parted at underscores, capitals and numbers.
std::vector<std::string> WordsOf(std::string_view name) {
  std::vector<std::string> words;
  // Starting with an underscore makes the first letter open a word, so words.back() below has
  // something to add to. Doubled or trailing underscores leave no empty words.
  char before = '_';
  for (const char c : name) {
    if (c != '_') {
      if (before == '_' || BeginsWord(before, c)) {
        words.emplace_back();
      }
      words.back() += static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    }
    before = c;
  }
  return words;
}

}  // namespace

// Compares whole words in lower case, so the words asked for have to be in lower case too. An
// empty name has none.
bool HasWord(std::string_view name, std::initializer_list<std::string_view> words) {
  const std::vector<std::string> own = WordsOf(name);
  return std::find_first_of(own.begin(), own.end(), words.begin(), words.end()) != own.end();
}

// Kind words are dropped wherever they stand, not just in front. A name made of nothing else, such
// as "p_item_list", has an empty stem, which callers have to expect.
std::string StemOf(std::string_view name) {
  std::string stem;
  for (const std::string& word : WordsOf(name)) {
    if (std::ranges::find(KindWords, word) == KindWords.end()) {
      stem.append(stem.empty() ? "" : "_").append(word);
    }
  }
  return stem;
}

std::string CaptionOf(std::string_view name) {
  std::string caption = StemOf(name);
  std::ranges::replace(caption, '_', ' ');
  if (!caption.empty()) {
    caption.front() = static_cast<char>(std::toupper(static_cast<unsigned char>(caption.front())));
  }
  return caption;
}

}  // namespace Brimwork
