// Checks the names and tags of alliances.
#include "server/features/alliance/names.h"

#include <algorithm>
#include <cctype>

#include "base/unicode.h"
#include "server/features/alliance/alliances.h"
#include "server/op/alliance.h"

namespace server {
namespace {

constexpr size_t LongestAllianceName = 20;
constexpr size_t TagLength = 3;

/// Nobody may pose as the game's staff.
constexpr std::string_view ReservedWords[] = {"admin", "moderator"};
constexpr Refusal ProhibitedName(1700241, "This name is not allowed.");
/// The client shows no box for it, but a hint below the field.
constexpr int64_t UnavailableCode = 1700011;

// `column` selects what is compared, the name or the tag. The search covers the alliances of all
// kingdoms and ignores case.
bool IsInUse(Call& call, std::string db::Alliance::*column, std::string_view text) {
  return std::ranges::any_of(call.All<db::Alliance>(), [&](const db::Alliance* alliance) {
    return ToLower(alliance->*column) == ToLower(text);
  });
}

}  // namespace

std::string_view WithoutOuterBlanks(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n";
  // A text of nothing but blanks gives npos here, which the minimum turns into the whole length.
  // In the next line npos + 1 wraps to 0, so the result is empty there too.
  text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
  return text.substr(0, text.find_last_not_of(blanks) + 1);
}

// An empty search, or one of blanks alone, finds every text.
bool IsFoundIn(std::string_view wanted, std::string_view text) {
  return ToLower(text).find(ToLower(WithoutOuterBlanks(wanted))) != std::string::npos;
}

const std::string& WithinLimit(const std::string& text, int64_t limit) {
  constexpr int64_t lastCharacter = 3;  // the client counts before it adds one
  // Up to two bytes more than the limit pass: at 302, a text of 304 bytes is accepted and one of
  // 305 refused.
  Require(std::ssize(text) < limit + lastCharacter, "This text is too long.");
  return text;
}

std::string FreeAllianceName(Call& call, std::string_view typed) {
  std::string name;
  for (const char c : WithoutOuterBlanks(typed)) {
    // Going byte by byte can't split a character, since these three are ASCII and never occur
    // inside a longer UTF-8 sequence.
    name += c == '[' ? "【" : c == ']' ? "】" : c == '\n' ? "" : std::string(1, c);
  }
  // The length is taken after the replacement, where each bracket counts three bytes: "[AB]" has
  // become 8.
  Require(!name.empty() && name.size() <= LongestAllianceName, "A name has 1 to 20 letters.");
  for (const std::string_view word : ReservedWords) {
    Require(!IsFoundIn(word, name), ProhibitedName);
  }
  Require(name.find('<') == std::string::npos, ProhibitedName);  // it begins a tag
  Require(!IsInUse(call, &db::Alliance::name, name), "Another alliance has this name.");
  return name;
}

void RequireFreeTag(Call& call, std::string_view tag) {
  // The parameter is unsigned because isalnum is undefined for negative values, which the bytes of
  // non-ASCII characters can have as plain char.
  const auto isAllowed = [](unsigned char c) { return std::isalnum(c) != 0; };
  Require(tag.size() == TagLength && std::ranges::all_of(tag, isAllowed),
          "A tag has three letters or digits.");
  Require(!IsInUse(call, &db::Alliance::acronym, tag), "Another alliance has this tag.");
}

// "Iron Wolves" gives IRO. A name with too few usable characters is filled up at random, and a tag
// that is taken has one random place changed at a time until it is free.
std::string TagFor(Call& call, std::string_view name) {
  std::string tag(name);
  std::erase_if(tag, [](unsigned char c) { return std::isalnum(c) == 0; });
  std::ranges::transform(tag, tag.begin(), [](unsigned char c) { return std::toupper(c); });
  const auto anyLetter = [&call] { return static_cast<char>('A' + call.Random(26)); };
  while (tag.size() < TagLength) {  // many names have no Latin letters
    tag += anyLetter();
  }
  tag.resize(TagLength);
  while (IsInUse(call, &db::Alliance::acronym, tag)) {
    tag[static_cast<size_t>(call.Random(TagLength))] = anyLetter();
  }
  return tag;
}

OPERATION(Alliance, CheckNameAvailable) {
  Require(in.type == "name" || in.type == "acronym", refusal::BadArgument);
  // A trial run of the checks that founding and renaming use; the cleaned name is thrown away. A
  // refusal with code 0 gets UnavailableCode, while ProhibitedName keeps its own.
  try {
    if (in.type == "name") {
      FreeAllianceName(call, in.name);
    } else {
      RequireFreeTag(call, in.name);
    }
  } catch (const Refused& refused) {
    throw Refused(refused.code != 0 ? refused.code : UnavailableCode, refused.text);
  }
}

}  // namespace server
