// PveCityBattleResultUIMediator: how a battle of the expedition has ended, told like a battle in a mail.
#include "data/config/city_pve.h"
#include "data/db/mail.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/expedition/parameters.h"
#include "game/features/mail/components/mail_builder.h"
#include "game/features/mail/mail_module.h"
#include "game/startup/missed_results.h"
#include "game/ui/kit.h"

// Shows the outcome of one expedition battle in the shape of a battle mail. OnOpen makes a mail
// cell from the given time and outcome, and MailBuilder fills the location line and the body from
// that cell and the report token. PlaceOfBattle puts the name of the level in front; the victory
// window uses it too. Closing raises BATTLE_RESULT_CLOSE and may open the guide.
class PveCityBattleResultUIMediator : public Window<PveCityBattleResultParameter> {
 public:
  using Self = PveCityBattleResultUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const PveCityBattleResultParameter& given) override;
  void OnClose() override;

  Ref<engine::Text> _title;
  Ref<engine::Text> _location;
  Ref<engine::SceneObject> _root;
};

REGISTER_WINDOW(PveCityBattleResultUIMediator);

void PveCityBattleResultUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title, "p_text_title")).Size(960, 0).Sample([] {
    // Begins empty, so that the first mail with data is longer; without war mails the sample keeps
    // this empty report.
    Json report = Json::Array();  // a mail tells of battles alike: the longest one
    for (const auto& mail : ModuleRefer::MailModule().GetMailList(MailModule::WAR)) {
      if (mail->GetData().Size() > report.Size()) report = mail->GetData();
    }
    // Being marked as scripted, the sample skips the seen note and needs no level id.
    return PveCityBattleResultParameter{
        .battleTime = ServerTime::Now(), .isWin = true, .isAnimationPVE = true, .token = report};
  });
  window.Text(BIND(_location, "p_text_location")).Centered();
  Pane body = window.Scroll().Column(BIND(_root, "p_root"));
  body.Paragraph("expedition_no_report").Name("p_no_content_hint").Centered();
  window.Foot().Button("id_uppercase_confirm", &Self::CloseSelf);
}

void PveCityBattleResultUIMediator::OnOpen(const PveCityBattleResultParameter& given) {
  if (!given.isAnimationPVE) {
    MissedResults::NoteSeen(MissedResults::Battle);
  }
  constexpr int32_t VictoryMail = 2800015, DefeatMail = 2800016;
  const auto mail = std::make_shared<MailDatabaseCell>();
  mail->i_mail = given.isWin ? VictoryMail : DefeatMail;
  mail->ctime = given.battleTime;
  const MailBuilder report(*_root, mail);
  _title->SetText(Utils::I18N(given.isWin ? "mail_battle_victory_title" : "mail_battle_defeat_title"));
  report.BuildLocationAndTime(*_location);
  if (!given.isAnimationPVE) {
    // Has to come after BuildLocationAndTime, as it reads back the text written there and sets the
    // place before it.
    _location->SetText(PlaceOfBattle(given.battleInternalId, given.specaialId) + " " + _location->GetText());
  }
  report.BuildComponents(given.token, false);
}

std::string PlaceOfBattle(int32_t level, int32_t specialLevel) {
  // A positive specialLevel skips the lookup, so row stays null and the treasure text is used. An
  // unknown main level ends up there as well. For chapter 3 and priority 5 the text gets 3 for "0"
  // and 5 for "1"; a row without a chapter gives 0.
  const auto* row = specialLevel > 0 ? nullptr : ConfigRefer::CityPveMainConfig().Find(level);
  const auto* chapter = row ? row->Chapter2Cell() : nullptr;
  return Utils::I18N("id_battle_at") +
         (row ? Utils::I18N("trial_expedition_num_battle_num", "0", chapter ? chapter->ChapterNumber : 0, "1",
                            row->Priority)
              : Utils::I18N("id_uppercase_trail_treasure"));
}

void PveCityBattleResultUIMediator::OnClose() {
  RaiseEvent(EventConstant::BATTLE_RESULT_CLOSE);
  CityPVEModule& expedition = ModuleRefer::CityPVEModule();
  // The time is tested first, so the flag is cleared only while the special level has time left.
  // The exchange reads and clears it in one go, and the guide opens once for each time it is set.
  if (expedition.GetSpecialLeftTime() > 0 &&
      std::exchange(expedition.CurrentInfo().needDisplayGuide, false)) {
    Open<CityPVEGuideUIMediator>();
  }
}
