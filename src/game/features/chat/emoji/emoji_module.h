// EmojiModule: the pictures that players write as "#001" and texts show in place of it.
//
//   ModuleRefer::EmojiModule().ShowText(*_textMessage, message.GetText());
#pragma once

#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

#include "engine/ui/widgets_fwd.h"
#include "framework/core/module_manager.h"

/// "#" and three digits name the emoji, its sprite and what stands for it in texts.
struct Emoji {
  explicit Emoji(const std::string& name) : id(name), sprite(name), code(name) {}

  std::string id;
  std::string sprite;
  std::string code;
};

enum class EmojiType { All = 0, Common = 1 };

class EmojiModule : public BaseModule {
 public:
  static constexpr int EMOJI_COUNT = 100;
  static constexpr size_t EMOJI_PER_PAGE = 24;

  const std::vector<Emoji>& GetAllEmojiList() const { return _emojiList; }
  /// Those that the player has used, the newest first.
  std::vector<Emoji> GetCommonList() const;
  std::vector<Emoji> GetEmojiListByType(EmojiType type) const;
  bool IsEmoji(const std::string& id) const { return _emojiDict.contains(id); }
  void AddToCommon(const std::string& id);
  /// The text with pictures of that size in place of their codes. What stands inside a rich-text tag stays.
  std::string ConvertEmoji(std::string_view inputText, float size) const;
  /// The same, as large as the label's letters are.
  void ShowText(engine::Text& label, std::string_view text) const;

  void OnRegister() override;
  void OnRemove() override {}

 private:
  std::vector<Emoji> _emojiList;
  std::unordered_set<std::string> _emojiDict;
};
