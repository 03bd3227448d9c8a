// One chat message: in a group or in private, typed by a player or made by the server as a notice.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/json.h"

class ChatMessageResponse {
 public:
  enum class ModType { Normal = 0, AsMod = 1, ToMod = 2 };

  // The names travel, and so do ids as decimal texts.
  ModType mod_type = ModType::Normal;
  bool is_system = false;  // `text` then holds {"cmd", "param"}
  std::string source_channel;
  std::string target_channel;
  std::string timestamp;        // server time in milliseconds
  std::string first_timestamp;  // of a line that went out once more: it may have arrived before
  std::string uid;
  std::string kid;
  std::string allianceId;
  std::string name;
  std::string full_name;  // with the alliance's acronym
  std::string portrait;
  std::string custom_portrait;
  std::string language;
  int32_t vip = 0;
  bool vip_active = false;
  int32_t useFunction = -1;  // the button beside a notice: -1 none, 0 a profile or item, 1 a shared report
  std::string functionKey;   // its caption
  std::string text;

  static ChatMessageResponse Read(const Json& payload);
  Json Write() const;

  int64_t SourceChannel() const { return Number(source_channel); }
  int64_t TargetChannel() const { return Number(target_channel); }
  int64_t Timestamp() const { return Number(timestamp); }
  int64_t Uid() const { return Number(uid); }
  int64_t Kid() const { return Number(kid); }
  int64_t AllianceId() const { return Number(allianceId); }

  /// The same line once more: one that is pushed while the history is on its way comes with that as well.
  bool IsRepeatOf(const ChatMessageResponse& known) const {
    return FirstTimestamp() == known.FirstTimestamp() && uid == known.uid && text == known.text;
  }
  /// It goes out again, and is as new as any other to those who get it.
  void Renew();

  /// False for notices that this client doesn't know.
  bool IsSupportType() const;
  std::string GetSubCmd() const { return SubParam()["cmd"].AsText(); }
  const Json& GetSubParam() const { return SubParam()["param"]; }
  /// What the player reads. Also sets the button beside it.
  std::string GetText();
  std::string GetFullText() { return full_name + ": " + GetText(); }
  /// The caption of a rally's link.
  std::string GetShareText() const;
  bool GetShareIconShow() const;

  /// The text of a key with its arguments, which may be keys themselves.
  static std::string GetChangeArrayContent(const std::string& key, const std::vector<std::string>& t_params,
                                           bool params_iskey);

 private:
  static int64_t Number(const std::string& text);
  const std::string& FirstTimestamp() const { return first_timestamp.empty() ? timestamp : first_timestamp; }
  const Json& SubParam() const;
  std::string NoticeText(const std::string& command, const Json& param) const;

  mutable Json _parsed;  // `text` as the notice that it holds
};

namespace ChatHelper {

/// A message of the local player: {"cmd": "chat_message", "payload": ..}.
struct ChatPacket {
  ChatMessageResponse payload;
  Json Write() const;
  /// What travels: {"cmds": [packet]}
  Json Envelope() const { return Json::Object({{"cmds", Json::Array({Write()})}}); }
};
ChatPacket MakeChatPacket(int64_t channel, const std::string& text, bool isSystem,
                          ChatMessageResponse::ModType modType);

}  // namespace ChatHelper
