// Tokens, lines and display order of Arabic texts.
#include "framework/ui/arabic_shaping_utils.h"

#include <re2/re2.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <stdexcept>

#include "base/unicode.h"
#include "engine/text/arabic_letters.h"
#include "engine/text/display_order.h"
#include "engine/text/rich_text.h"
#include "engine/ui/text.h"
#include "framework/ui/inline_image.h"
#include "util/localization/localization.h"

namespace Brimwork {

ArabicSetting ArabicSetting::Of(engine::Text& widget, std::u16string content) {
  const engine::Vector2 size = widget.Rectangle().Size();
  // Lines are found for the size at which they are drawn, or the generator would break them once more.
  const bool shrinks = widget.BestFit();
  return {.content = std::move(content),
          .rectSize = size,
          .spacing = widget.LineSpacing(),
          .preferredWidth = widget.PreferredWidth(),
          .preferredHeight = widget.PreferredHeight(),
          .pixelsPerUnit = widget.PixelsPerUnit(),
          .maxFontSize = shrinks ? widget.BestFitMaxSize() : widget.FontSize(),
          .minFontSize = shrinks ? widget.BestFitMinSize() : widget.FontSize(),
          .textGenerator = &widget.CachedTextGenerator(),
          .textSetting = widget.GetGenerationSettings(size),
          .font = widget.GetFont(),
          .singleLine = widget.HorizontalOverflow() == engine::HorizontalWrapMode::Overflow};
}

}  // namespace Brimwork

namespace Brimwork::ArabicShapingUtils {
namespace {

using Words = std::vector<WordInfo>;

/// Opening and closing tags, in pairs.
constexpr std::array<std::u16string_view, 10> FuncTag{
    u"<i>", u"</i>", u"<b>", u"</b>", u"<size=", u"</size>", u"<color=", u"</color>", u"<a href=", u"</a>"};
constexpr std::u16string_view CloseTag = u"{}[]()<>";
constexpr char16_t LineFeed = u'\n';
constexpr char16_t LeftToRight = u'\u200E';
constexpr char16_t RightToLeft = u'\u200F';

/// Brackets and Arabic quotation marks turn round with their text; others stay.
char16_t Mirrored(char16_t mark) {
  constexpr std::u16string_view Pairs = u"{}[]()<>\u00AB\u00BB\u2039\u203A";
  const size_t place = Pairs.find(mark);
  return place == std::u16string_view::npos ? mark : Pairs[place ^ 1];
}

bool IsPunctuation(char16_t ch) {
  static const RE2 punctuation(R"(\p{P})");
  const bool belongsToNumber = ch == u'%' || ch == u'#';
  return !belongsToNumber && RE2::FullMatch(ToUtf8({&ch, 1}), punctuation);
}

/// The other half of a tag's pair; empty for what is no known tag. A tag with a value counts up to its '='.
std::u16string_view AnalysisWithTag(std::u16string_view tag) {
  const size_t equals = tag.find(u'=');
  const auto entry = std::find(FuncTag.begin(), FuncTag.end(),
                               tag.substr(0, equals == std::u16string_view::npos ? tag.size() : equals + 1));
  return entry == FuncTag.end() ? std::u16string_view()
                                : FuncTag[static_cast<size_t>(entry - FuncTag.begin()) ^ 1];
}

WordInfo WordGenerator(std::u16string_view characters, std::u16string_view tag) {
  WordInfo word;
  word.chart_type = GetCharType(characters.front());
  word.tag = tag;
  word.content =
      word.chart_type == CharType::RTL ? engine::JoinArabicLetters(characters) : std::u16string(characters);
  if (const auto images = FindInlineImageTags(characters); !images.empty()) {
    word.width = images.front().size;
  }
  return word;
}

void AnalysisSentence(std::u16string_view text, size_t begin, size_t end, Words& words,
                      std::u16string_view tag);

/// Numbers run to the right in all scripts, also with Arabic or Persian digits.
bool IsDigit(char16_t ch) {
  return (ch >= u'0' && ch <= u'9') || (ch >= 0x0660 && ch <= 0x0669) || (ch >= 0x06F0 && ch <= 0x06F9);
}

/// The colon of 12:30 and the comma of 10,000 don't end a word: a line must not begin with them.
bool IsInNumber(std::u16string_view text, size_t at) {
  constexpr char16_t ArabicComma = u'\u060C';
  const bool isSeparator = GetCharType(text[at]) == CharType::PTT || text[at] == ArabicComma;
  return isSeparator && at + 1 < text.size() && IsDigit(text[at - 1]) && IsDigit(text[at + 1]);
}

/// Chinese and Japanese have no blanks between their words: a line may begin with any letter.
bool IsWordByItself(char16_t ch) {
  return ch > 0x3000 && ch < 0xAC00 && GetCharType(ch) == CharType::LTR;
}

/// Takes the run of characters of one class at a place. Returns the place behind it. Each line feed and each
/// punctuation mark is taken alone: in "?!", too, the first one stands on the right.
size_t SplitBySpace(std::u16string_view text, size_t at, Words& words, std::u16string_view tag) {
  const CharType type = GetCharType(text[at]);
  const auto isAlone = [](char16_t ch) { return ch == LineFeed || IsWordByItself(ch); };
  const bool isWhole = type == CharType::PTT || isAlone(text[at]);
  const auto isSame = [&](char16_t ch) { return !isWhole && !isAlone(ch) && GetCharType(ch) == type; };
  size_t next = at + 1;
  while (next < text.size() && (isSame(text[next]) || IsInNumber(text, next))) {
    ++next;
  }
  words.push_back(WordGenerator(text.substr(at, next - at), tag));
  return next;
}

/// Takes a bracket, a tag that stands alone, or all that a pair of tags encloses. Returns the place behind
/// it.
size_t SplitByTag(std::u16string_view text, size_t at, Words& words, std::u16string_view tag) {
  if (text[at] != u'<') {
    words.push_back(WordGenerator(text.substr(at, 1), tag));
    return at + 1;
  }
  const size_t behind = IndexOf(text, u">", at).value_or(at) + 1;
  const std::u16string_view found = text.substr(at, behind - at);
  const std::u16string_view partner = AnalysisWithTag(found);
  const std::optional<size_t> partnerAt = partner.empty() ? std::nullopt : IndexOf(text, partner, behind);
  if (!partnerAt) {
    words.push_back(WordGenerator(found, tag));
    return behind;
  }
  // Tags inside end inside: a text of other players can't make this go deeper than there are kinds of tags.
  AnalysisSentence(text.substr(0, *partnerAt), behind, *partnerAt, words, found);
  return *partnerAt + partner.size();
}

/// Splits the part from `begin` up to, not including, `end` into tokens.
void AnalysisSentence(std::u16string_view text, size_t begin, size_t end, Words& words,
                      std::u16string_view tag) {
  for (size_t at = begin; at < end;) {
    at = GetCharType(text[at]) == CharType::TAG ? SplitByTag(text, at, words, tag)
                                                : SplitBySpace(text, at, words, tag);
  }
}

float GetGlyphWidth(const WordInfo& word, const ArabicSetting& settings) {
  if (word.width > 0) {
    return word.width;
  }
  const auto size = static_cast<float>(settings.textSetting.fontSize);
  float width = 0;
  for (const engine::RichCharacter& letter : engine::ReadRichText(word.content, {}, false)) {
    if (letter.character != 0) {  // stands behind one of two units, such as an emoji
      width += settings.font->Advance(letter.character, size, settings.textSetting.fontStyle);
    }
  }
  return width;
}

bool EndsParagraph(const WordInfo& word) {
  return word.content.front() == LineFeed;
}

/// Whether a line may begin with that token. Brackets, quotation marks and numbers end no word; pictures do.
bool MayBegin(const Words& words, size_t at) {
  const auto isBetweenWords = [](const WordInfo& word) {
    return word.chart_type == CharType::SPL || word.width > 0 || EndsParagraph(word);
  };
  return at == 0 || isBetweenWords(words[at]) || isBetweenWords(words[at - 1]) ||
         IsWordByItself(words[at].content.front());
}

/// Walks the tokens and reports each line's first token and the one after its last. A paragraph's last line has
/// its line feed, too. A false answer ends the walk.
template <class OnLine>
void WalkLines(const Words& words, const std::vector<float>& widths, float areaWidth, OnLine&& onLine) {
  size_t first = 0;
  float remaining = areaWidth;
  for (size_t k = 0; k < widths.size(); ++k) {
    remaining -= widths[k];
    if (remaining > 0 && k + 1 < widths.size() && !EndsParagraph(words[k])) {
      continue;
    }
    const bool movesOn = remaining < 0 && k > first;
    size_t end = movesOn ? k : k + 1;
    for (size_t before = end; end < words.size() && !MayBegin(words, end); end = before) {
      if (--before == first) {  // it doesn't fit into a line of its own
        end = movesOn ? k : k + 1;
        break;
      }
    }
    if (end < words.size() && !EndsParagraph(words[end - 1]) && EndsParagraph(words[end])) {
      ++end;  // a line that is just full needs no empty one behind it
    }
    if (!onLine(first, end)) {
      return;
    }
    first = end;
    k = end - 1;
    remaining = areaWidth;
  }
}

/// Breaks the tokens into lines at the font size of the settings.
bool WrapText(const Words& words, bool isFinal, glm::vec2 area, const ArabicSetting& settings, int& lineCount,
              std::vector<Words>& lines) {
  lineCount = 0;
  const auto fontSize = static_cast<float>(settings.textSetting.fontSize);
  // Lines that the widget would cut off don't count.
  const float lineHeight =
      std::max(fontSize + settings.spacing, fontSize * (engine::Font::Ascent + engine::Font::Descent));
  if (settings.preferredWidth < 1 || lineHeight < 1 || settings.preferredHeight < 1 || area.x <= 0 ||
      area.y <= 0) {
    return false;
  }
  const int maxLines = static_cast<int>(std::floor(std::min(10000.f, area.y / lineHeight) + 0.01f));
  if (maxLines == 0) {
    return false;
  }
  std::vector<float> widths;
  for (const WordInfo& word : words) {
    widths.push_back(EndsParagraph(word) ? 0 : GetGlyphWidth(word, settings));
  }
  int count = 0;
  bool hasFailed = false;
  WalkLines(words, widths, area.x, [&](size_t, size_t) {
    hasFailed = static_cast<size_t>(++count) >= words.size();
    return !hasFailed;
  });
  const bool isTooWide = std::ranges::any_of(widths, [&](float width) { return width > area.x; });
  if (hasFailed || ((count > maxLines || isTooWide) && !isFinal)) {
    return false;
  }
  lineCount = count;
  if (count >= 2) {
    WalkLines(words, widths, area.x, [&](size_t first, size_t end) {
      if (end > words.size() || first >= end) {
        throw std::logic_error("generate font is wrong: i:" + std::to_string(end - 1) + " start:" +
                               std::to_string(first) + " words:" + std::to_string(words.size()) + "!");
      }
      lines.emplace_back(words.begin() + static_cast<std::ptrdiff_t>(first),
                         words.begin() + static_cast<std::ptrdiff_t>(end));
      return true;
    });
  }
  return true;
}

/// Finds the largest font size at which the tokens fit.
void FixeMutileLine(const Words& words, ArabicSetting settings, int& lineCount, std::vector<Words>& lines) {
  const glm::vec2 area = GetViewFiexedSize(settings);
  lineCount = 0;
  for (int size = settings.maxFontSize; size >= settings.minFontSize; --size) {
    settings.textSetting.fontSize = size;
    if (WrapText(words, size == settings.minFontSize, area, settings, lineCount, lines)) {
      return;
    }
  }
}

void MoveToFront(Words& words, size_t first, size_t end) {
  const auto at = [&words](size_t index) { return words.begin() + static_cast<std::ptrdiff_t>(index); };
  std::rotate(words.begin(), at(first), at(end));
}

/// Puts a line into display order. Runs of one direction move to the front as they end, so that the first one
/// ends up rightmost.
void ReverseLine(Words& words) {
  const auto mirror = [&words](size_t first, size_t end) {
    for (; first < end; ++first) {
      if (words[first].content.size() == 1 && words[first].content != u"<") {
        words[first].content = Mirrored(words[first].content.front());
      }
    }
  };
  mirror(0, words.size());
  struct Run {
    CharType type;
    std::optional<size_t> start;
  };
  std::array<Run, 3> runs{{{CharType::RTL, {}}, {CharType::LTR, {}}, {CharType::TAG, {}}}};
  const auto standsBetween = [](CharType type) { return type == CharType::SPL || type == CharType::PTT; };
  const auto close = [&](Run& run, size_t end) {
    size_t first = *run.start;
    run.start.reset();
    if (run.type != CharType::LTR) {
      std::reverse(words.begin() + static_cast<std::ptrdiff_t>(first),
                   words.begin() + static_cast<std::ptrdiff_t>(end));
      MoveToFront(words, first, end);
      return;
    }
    // Blanks and punctuation behind the run belong to its left side.
    size_t last = end;
    while (last > first + 1 && standsBetween(words[last - 1].chart_type)) {
      --last;
    }
    mirror(first, last);  // back: they run to the right
    MoveToFront(words, first, last);
    for (; last < end; ++last) {
      MoveToFront(words, last, last + 1);
    }
  };
  if (words.size() > 1 && standsBetween(words.front().chart_type)) {
    runs.front().start = 0;  // such as the dash of a list and the blank behind it
  }
  for (size_t k = 0; k < words.size(); ++k) {
    const CharType type = words[k].chart_type;
    const bool isLast = k + 1 == words.size();
    if (!isLast && standsBetween(type)) {
      continue;
    }
    for (Run& run : runs) {
      if (run.type == type && !run.start && !isLast) {
        run.start = k;
      } else if (run.type != type && run.start) {
        close(run, k);
      }
    }
    if (!isLast || type == CharType::SPL) {
      continue;
    }
    const auto own = std::find_if(runs.begin(), runs.end(), [&](const Run& run) { return run.type == type; });
    if (own != runs.end() && own->start) {
      close(*own, k + 1);
    } else {
      MoveToFront(words, k, k + 1);
    }
  }
}

/// Emoji have none.
bool HasLatinLetters(const WordInfo& word) {
  return word.chart_type == CharType::LTR && !engine::BeginsOnTheRight(word.content + u'\u05D0');
}

/// One unit for each token, of the same direction.
std::u16string Directions(const Words& words) {
  constexpr char16_t Sign = u'\u263A';
  std::u16string units;
  for (const WordInfo& word : words) {
    const char16_t first = word.content.front();
    const bool isEmoji = first >= 0xD800 && first < 0xE000;
    units += word.chart_type == CharType::RTL ? u'\u05D0'
             : !isEmoji                       ? first
             : HasLatinLetters(word)          ? u'A'
                                              : Sign;
  }
  return units;
}

/// How many more words begin with Arabic letters than with Latin ones. A web address is one word.
int CountMoreArabicWords(const Words& words) {
  int more = 0;
  bool isInWord = false;
  for (const WordInfo& word : words) {
    const bool isArabic = word.chart_type == CharType::RTL;
    const bool isLatin = HasLatinLetters(word) && !IsDigit(word.content.front());
    if (word.chart_type == CharType::SPL || EndsParagraph(word)) {
      isInWord = false;
    } else if (!isInWord && (isArabic || isLatin)) {
      isInWord = true;
      more += isArabic ? 1 : -1;
    }
  }
  return more;
}

/// As its first letter does. But what is expected to begin on the other side may only have a name in other letters
/// in front, so then the greater part of the words decides, unless a mark does.
bool BeginsOnTheRight(const Words& words, bool isExpected) {
  const std::u16string directions = Directions(words);
  const bool isFirstArabic = engine::BeginsOnTheRight(directions);
  const bool isMarked = directions.starts_with(LeftToRight);
  return isFirstArabic == isExpected || isMarked ? isFirstArabic : CountMoreArabicWords(words) >= 0;
}

/// The game's own sentences begin as its language does.
bool BeginsOnTheRight(const Words& words) {
  return BeginsOnTheRight(words, Localization::Instance().CurrentLanguage() == "ar");
}

/// Does the same to a line of a text that begins on the left: only Arabic words, and what stands between them, run
/// to the left.
void ReverseWordsInLine(Words& words) {
  // The mark is for lines that begin with an Arabic word.
  const engine::DisplayOrder order(LeftToRight + Directions(words), std::array{0});
  Words ordered;
  for (int shown = 1; shown <= static_cast<int>(words.size()); ++shown) {
    WordInfo& word = words[static_cast<size_t>(order.Source(shown)) - 1];
    if (word.content.size() == 1 && word.chart_type != CharType::RTL) {
      word.content = order.Text()[static_cast<size_t>(shown)];  // may be mirrored
    }
    ordered.push_back(std::move(word));
  }
  words = std::move(ordered);
}

/// Builds a line's text, with each tag opened and closed around the tokens that carry it.
std::u16string Concat(const Words& words) {
  std::u16string text;
  std::u16string_view open;
  for (const WordInfo& word : words) {
    if (open != word.tag) {
      const std::u16string_view closing = AnalysisWithTag(open);
      if (open.empty() || !closing.empty()) {
        text += closing;
        text += word.tag;
        open = word.tag;
      }
    }
    if (!word.content.empty() && word.content.front() != u'\0') {
      text += word.content;
    }
  }
  text += AnalysisWithTag(open);
  text += u'\n';
  return text;
}

std::u16string Trimmed(std::u16string_view text, bool isSingleLine) {
  std::u16string result;
  for (const char16_t ch : text) {
    const bool endsLine = ch == LineFeed && !isSingleLine;
    while (endsLine && result.ends_with(u' ')) {
      result.pop_back();  // with no room left, it would begin a line of its own
    }
    result += ch == u'\r' || ch == u'\u00A0' || (ch == LineFeed && !endsLine) ? u' ' : ch;
  }
  constexpr std::u16string_view BlankLetters = u" \t\n\u3000";
  const size_t first = result.find_first_not_of(BlankLetters);
  return first == std::u16string::npos
             ? std::u16string()
             : result.substr(first, result.find_last_not_of(BlankLetters) + 1 - first);
}

std::vector<Words> Paragraphs(const Words& words) {
  std::vector<Words> paragraphs(1);
  for (const WordInfo& word : words) {
    paragraphs.back().push_back(word);
    if (EndsParagraph(word)) {
      paragraphs.emplace_back();
    }
  }
  return paragraphs;
}

}  // namespace

bool IsArabicChar(char16_t ch) {
  const bool isInBlock =
      (ch >= 0x0590 && ch <= 0x08FF) || (ch >= 0xFB1D && ch <= 0xFDFF) || (ch >= 0xFE70 && ch <= 0xFEFF);
  const bool isSignOfNumbers = ch >= 0x066A && ch <= 0x066C;  // percent, and what stands between digits
  return isInBlock && !isSignOfNumbers && !IsDigit(ch);
}

bool IsArabicString(std::u16string_view content) {
  return std::any_of(content.begin(), content.end(), &IsArabicChar);
}

bool BeginsOnTheRight(std::u16string_view content) {
  Words words;
  AnalysisSentence(content, 0, content.size(), words, {});
  return IsArabicString(content) && BeginsOnTheRight(words);
}

CharType GetCharType(char16_t ch) {
  if (IsArabicChar(ch) || ch == RightToLeft) {
    return CharType::RTL;
  }
  if (ch == u' ') {
    return CharType::SPL;
  }
  if (CloseTag.find(ch) != std::u16string_view::npos) {
    return CharType::TAG;
  }
  return IsPunctuation(ch) ? CharType::PTT : CharType::LTR;
}

std::optional<size_t> IndexOf(std::u16string_view content, std::u16string_view split, size_t from) {
  const size_t place = content.find(split, from);
  return place == std::u16string_view::npos ? std::nullopt : std::optional(place);
}

engine::TextAnchor AnchorOf(int lineCount, engine::TextAnchor wanted) {
  constexpr int Columns = 3;
  const int anchor = static_cast<int>(wanted);
  const bool isLeft = anchor % Columns == 0;
  return lineCount >= 2 && isLeft ? static_cast<engine::TextAnchor>(anchor + Columns - 1) : wanted;
}

glm::vec2 GetViewFiexedSize(const ArabicSetting& settings) {
  return settings.rectSize * settings.pixelsPerUnit / settings.textSetting.scaleFactor;
}

std::u16string FixArabic(const ArabicSetting& arabicSetting, int& lineCount) {
  const std::u16string content = Trimmed(arabicSetting.content, arabicSetting.singleLine);
  Words words;
  AnalysisSentence(content, 0, content.size(), words, {});
  const bool isFromRight = BeginsOnTheRight(words);
  const std::vector<Words> paragraphs = Paragraphs(words);
  std::vector<Words> lines;
  FixeMutileLine(words, arabicSetting, lineCount, lines);
  if (arabicSetting.singleLine || lineCount < 2 || lines.empty()) {
    lines = paragraphs;
  }
  std::u16string result;
  auto paragraph = paragraphs.begin();
  bool isBroken = false;
  for (Words& line : lines) {
    if (isBroken && line.size() > 1 && line.front().chart_type == CharType::SPL) {
      line.erase(line.begin());
    }
    isBroken = line.empty() || !EndsParagraph(line.back());
    if (!isBroken) {
      line.pop_back();
    }
    BeginsOnTheRight(*paragraph, isFromRight) ? ReverseLine(line) : ReverseWordsInLine(line);
    result += Concat(line);
    paragraph += !isBroken;
  }
  if (!isFromRight) {
    lineCount = std::min(lineCount, 1);
  }
  result.pop_back();
  return result;
}

}  // namespace Brimwork::ArabicShapingUtils
