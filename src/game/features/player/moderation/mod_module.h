// ModModule: chat moderators, for players who look for one and for the moderators themselves.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/base/generic_event.h"

struct ModGetMoreEvent : NamedEvent<ModGetMoreEvent> {
  static constexpr const char* NAME = "ModGetMoreEvent";
};
struct ModMuteChangedEvent : NamedEvent<ModMuteChangedEvent> {
  static constexpr const char* NAME = "ModMuteEvent";
};
struct ModLanguageChangedEvent : NamedEvent<ModLanguageChangedEvent> {
  static constexpr const char* NAME = "ModLanguageChangedEvent";
};

class ModModule : public BaseModule {
 public:
  static constexpr const char* ICON_MOD = "sp_icon_avatar_mod";  // in place of a moderator's portrait

  /// The other side of a moderator conversation.
  struct ContactData {
    int64_t uid = 0;
    int64_t timestamp = 0;
  };
  struct MuteTime {
    int32_t minutes = 0;
    std::string label;
  };

  bool IsMod() const;
  /// Whether the player writes as a moderator now.
  bool IsModChat() const { return IsMod() && _isModChat; }
  void SwitchModChat() { _isModChat = !_isModChat; }

  std::string CurrentLanguage() const;
  const std::vector<std::string>& Localizations() const;
  SentRequest SetLanguage(const std::string& locale, Lockable locker);

  int32_t CanContactMax() const;
  int32_t MaxMuteTime() const;  // minutes
  /// Whether the player may look for one more moderator.
  bool CanRequireMore() const;
  bool IsContactsChanged() const { return _isContactsDirty; }
  /// Pinned conversations first, then the latest.
  const std::vector<ContactData>& GetChatList();
  static int64_t TryGetTargetChannel(int64_t uid);

  void MoreMod();
  /// Opens the moderators that the player knows, after finding one if there is none.
  void ConcatMod();
  void Reply();
  void Duty();
  void SetQuestionnaireUrl(std::string url);
  void Questionnaire();

  /// Tells the server of a message that follows.
  void Contact(int64_t toUid);
  SentRequest Report(int64_t uid, const std::string& content);
  SentRequest Mute(int64_t uid, int64_t minutes, Lockable locker);
  void StopMute(int64_t uid, Lockable locker);
  std::vector<MuteTime> GetMuteTimeData() const;
  static std::string FormatMuteTime(int32_t minutes);

  void OnRegister() override;

 private:
  SentRequest Search();

  std::vector<ContactData> _contacts;
  bool _isContactsDirty = true;
  bool _isModChat = false;
  std::string _questionnaireUrl;
};
