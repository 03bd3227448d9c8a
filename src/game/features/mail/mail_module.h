// MailModule: mails, how many are unread, what can be done with them, and the texts that they are made of.
//
// Mails are rows of MailDatabase. Those for the kingdom or the alliance are copied there, so that everything
// looks the same to the rest of the game.
#pragma once

#include <cstdint>
#include <list>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/delegate.h"
#include "base/ref.h"
#include "data/mail_data.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "framework/service/service_response.h"
#include "util/coordinate.h"

namespace engine {
class RectTransform;
class Text;
}  // namespace engine
class AllianceMailDatabaseCell;
class KingdomMailDatabaseCell;
class MailDatabaseCell;

class MailModule : public BaseModule {
 public:
  using Mail = std::shared_ptr<IMailData>;
  using MailIds = std::vector<int64_t>;
  using Lock = Ref<engine::RectTransform>;

  /// The numbers are those of the rows. FAVORITE gathers marked mails of all categories.
  enum MailCatalogType : int64_t { MESSAGE = 0, WAR = 1, ALLIANCE = 2, SYSTEM = 3, REPORT = 4, FAVORITE = 5 };

  /// The number of unread mails of a category has gone down.
  Signal<int64_t> OnMailRead;
  /// The tab of the list that the player has looked at last.
  int64_t ShownCatalog = MESSAGE;

  // Lists, the newest first.
  std::vector<Mail> GetMailList(int64_t category) const;
  std::vector<Mail> GetFavoriteMailList() const;
  Mail GetMail(int64_t uid, int64_t mailId) const;

  /// How far the category's pages have come: older mails are asked for from here. Mails that come in another way,
  /// such as alone or among the favourites, don't count.
  int64_t GetLastMailId(int64_t category) const;
  bool IsMailExist(int64_t category) const { return GetLastMailId(category) > 0; }
  void LoadMailList(int64_t lastMailId, int64_t category, Lock lockable);

  int64_t GetUnreadMailCount(int64_t category) const;
  int64_t GetUnreadMailTotalCount() const;
  void UpdateHudRedPoint() const;
  void ClearData();

  // What a player does with his mails. Batches take only those that need it out of the list.
  void ReadMail(const Mail& mail);
  std::optional<SentRequest> ReadMailList(int64_t category, MailIds mails, Lock lockable);
  std::optional<SentRequest> BatchGiftMailList(int64_t category, MailIds mails, Lock lockable);
  void GainGiftAttachment(int64_t category, int64_t mailId, Lock lockable);
  /// Shows what mails have given.
  void CollectGainAttachment(const std::vector<Mail>& mails) const;
  /// Whether the gift waits until the player has followed the mail's link.
  bool IsGainAttachmentDisable(const IMailData& mail) const;
  bool IsGainAttachmentEnabled(int64_t mailId) const;
  void SetGainAttachmentEnabled(int64_t mailId);
  bool IsMailCanFavorite(int32_t configId) const;
  /// Marks a mail or takes the mark away.
  void MailTagFavorite(int64_t category, int64_t mailId, Lock lockable);
  std::optional<SentRequest> BatchUnTagFavoriteMailList(const std::map<int64_t, int64_t>& categories,
                                                        Lock lockable);
  void ShowFavoriteToast(bool isFavorite) const;
  /// Whether one of them is kept: a favourite, or one with a gift.
  bool IsMailCannotDelete(const MailIds& mails) const;
  /// Asks first.
  void DeleteMailList(int64_t category, const MailIds& mails, Lock lockable);

  /// A letter that the player has begun and not sent. It waits until he writes to the same recipients again, or,
  /// without any, until he writes the next one.
  struct Draft {
    int64_t allianceId = 0;  // to all its members; otherwise to these players
    std::vector<std::string> names;
    std::string text;
    /// While this lives, the letter is on its way: a restart of the game ends that, too.
    std::weak_ptr<Managed> carrier;
    // As it has gone out last: it may have arrived although its answer is lost.
    std::string sentText;
    int64_t sentTime = 0;
  };
  /// The latest comes last.
  std::list<std::shared_ptr<Draft>>& Drafts();
  /// Writes them to the device, where the next start of the game finds them.
  void KeepDrafts();
  /// Windows add what is being written in them: nothing tells them of a game that is killed.
  Signal<std::list<std::shared_ptr<Draft>>&> OnKeepDrafts;

  // Writing. Names that the player has written to or heard from are suggested later.
  /// Sends nothing without recipients or a text.
  std::optional<SentRequest> SendUserMail(const std::vector<int64_t>& uids, const std::string& content,
                                          Lock lockable);
  SentRequest SendAllianceMail(const std::string& content, Lock lockable);
  /// Asks for the players of these names, unless there are none.
  std::optional<SentRequest> ValidateMailContact(const std::vector<std::string>& names, Lock lockable);
  void RecordSuggestionName(const std::string& name);
  std::vector<std::string> GetSuggestionName(const std::string& input) const;

  // Sharing.
  void SendShareMial(int64_t mailId);
  void SendGetShareMial(int64_t sharer, int64_t mailId, Lock lockable);
  SentRequest SendGetMailRequest(int64_t mailId, const Lockable& lockable);

  void OnRegister() override;
  void OnRemove() override;

  // Texts of a mail from its configuration and the arguments that the server sent.
  static std::string GetLocTitle(int32_t i_mail, const Json& param);
  static std::string GetLocBody(int32_t i_mail, const Json& param);
  /// The arguments of "title" or "subject", by their number.
  static std::map<std::string, std::string> GetParamByKey(std::string_view key, const Json& param);
  /// The text of keys[name], filled with GetParamByKey(name). Without that key the widget stays as it is.
  static void FillText(engine::Text& text, const char* name, const Json& data);
  /// The place that a mail speaks of.
  static std::optional<Coordinate> TryGetCoordinate(const Json& param);

  // The sender.
  static std::string GetFromName(const Json& from_info);
  static int64_t GetFromUid(const Json& from_info);
  static std::string GetFromUserPortrait(const Json& from_info);
  static std::string GetFromUserPortraitPath(const Json& from_info);
  static std::string GetFromUserIcon(const Json& from_info);

 private:
  void OnMailAdd(const std::shared_ptr<MailDatabaseCell>& row);
  void OnMailModify(const std::shared_ptr<MailDatabaseCell>& row);
  void OnMailDelete(const std::shared_ptr<MailDatabaseCell>& row);
  void OnMailChanged(const std::shared_ptr<MailDatabaseCell>& row);
  void OnMailListLoaded(const BaseServiceResponse& response);
  void OnAllianceMailAdd(const std::shared_ptr<AllianceMailDatabaseCell>& row);
  void OnKingdomMailAdd(const std::shared_ptr<KingdomMailDatabaseCell>& row);
  void OnInitCallResponse(bool success, const BaseServiceResponse& response);
  void OnBatchTagReadCallback(bool success, const BaseServiceResponse& response);
  void OnMailGainAttachmentCallback(bool success, const BaseServiceResponse& response);
  void OnGiftGained(const BaseServiceResponse& response);
  void OnGetShareMailCallBack(bool success, const BaseServiceResponse& response);
  void OnShareMailCallBack(bool success, const BaseServiceResponse& response);

  void RecordMailRead(int64_t category, int64_t count);
  /// A mail counts once, when its own row turns read or goes.
  void CountRead(const MailDatabaseCell& row);
  std::shared_ptr<MailDatabaseCell> Own(int64_t mailId) const;
  static void OpenShareMail(const Mail& mail);

  std::optional<std::list<std::shared_ptr<Draft>>> _drafts;  // none before they are read

  std::map<int64_t, int64_t> _lastMailIdDict;          // by category
  int64_t _lastArrival = 0;                            // the server's stamp on the last mails that have come
  std::set<std::pair<int64_t, int64_t>> _unreadMails;  // uid and mail id of those that are known
  int64_t _unreadInitTotal = 0;                        // what the server counted at the login
  std::map<int64_t, int64_t> _mailUnreadDict;          // by category: counted at the login, and come since
  std::map<int64_t, int64_t> _mailReadDict;            // read or deleted since
  int64_t _mailUnreadInitTime = 0;                     // seconds; only later mails count
};
