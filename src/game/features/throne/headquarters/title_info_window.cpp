// HeadquarterTitleInfoUIMediator: a title with its holder, what it brings him, and what can be done about it.
#include "data/config/kingdom_war.h"
#include "data/db/contact.h"
#include "data/db/user_info.h"
#include "framework/assets/custom_icon_loader.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/parameters.h"
#include "game/features/player/player_module.h"
#include "game/features/player/profile/parameters.h"
#include "game/features/throne/headquarters/headquater_module.h"
#include "game/features/throne/headquarters/title_cell.h"
#include "game/features/throne/parameters.h"
#include "game/ui/benefits/benefit_rows.h"
#include "net/requests/kingdom_war.h"

// What the chief's part is fed: just a title and its holder, since this part has no cooldown and
// takes no clicks.
struct HeadquarterChiefTitleData {
  int32_t kindowWarTitleInternalId = 0;
  int64_t uid = 0;
};

class HeadquarterChiefTitleItemCell : public Part<HeadquarterChiefTitleData> {
 public:
  using Self = HeadquarterChiefTitleItemCell;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const HeadquarterChiefTitleData& data) override;

  Ref<engine::Image> _chiefIcon;
  Ref<engine::Text> _chiefTitleText;
  Ref<engine::Text> _chiefNameText;
};

// Serves both to view a title and to confirm an appointment: a nonzero assignUid in the parameter
// means that a player waits to be appointed, while uid is the present holder. OnOpen draws from
// local data; OnShow may ask the server about the holder, and RefreshUI draws again on the answer.
class HeadquarterTitleInfoUIMediator : public Window<HeadquarterTitleInfoParameter> {
 public:
  using Self = HeadquarterTitleInfoUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const HeadquarterTitleInfoParameter& given) override;
  void OnShow() override;
  void RefreshUI();
  void ShowTitleIcon();
  void ShowBtnInfo();

  void OnViewClick();
  void OnChatClick();
  void OnRemoveClick();
  void OnCancelClick();
  void OnAssignClick();

  // Null for an id that the config lacks, so callers check before they use it.
  const KingdomWarKingTitleConfigCell* TitleConfigCell() const {
    return ConfigRefer::KingdomWarKingTitleConfig().Find(Given().kindowWarTitleInternalId);
  }
  // False as well when the contact database has no entry for the holder.
  bool IsFriend() const {
    const auto contact = DBRefer::ContactDatabase().GetContact(Given().uid);
    return contact && contact->IsFriend();
  }
  /// Another kingdom has the same titles.
  bool IsOfOwnKingdom() const {
    // The record of the player's own kingdom must name the same holder. If title 3 is held there
    // by 50 and this window shows title 3 with 70, the result is false and no remove button
    // appears.
    const auto records = ModuleRefer::HeadquaterModule().GetTitleRecord(ModuleRefer::PlayerModule().Kid());
    const TitleRecord* record = records.Find(Given().kindowWarTitleInternalId);
    return record && record->uid == Given().uid;
  }
  static void Log(const char* action) { NLogger::LogChannel(HeadquaterModule::ChannelName, action); }

  Ref<engine::Text> _titleText;
  // _chiefInfo and _titleInfo share a column; ShowTitleIcon makes exactly one of them visible.
  Ref<HeadquarterChiefTitleItemCell> _chiefInfo;
  Ref<HeadquarterMemberTitleItemCell> _titleInfo;
  Ref<PartList> _itemTable;
  Ref<engine::SceneObject> _viewBtnAll;
  Ref<engine::SceneObject> _assignBtnAll;
  Ref<engine::Button> _viewBtn;
  Ref<engine::Button> _chatBtn;
  Ref<engine::Text> _chatTex;
  Ref<engine::Button> _removeBtn;
  Ref<engine::Button> _cancelBtn;
  Ref<engine::Button> _assignBtn;
};

REGISTER_PART(HeadquarterChiefTitleItemCell);
REGISTER_WINDOW(HeadquarterTitleInfoUIMediator);

void HeadquarterChiefTitleItemCell::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  card.Text(BIND(_chiefTitleText, "p_text_chief")).Bold().Centered();
  card.Row().Centered().Image(BIND(_chiefIcon, "p_avater_chief")).Size(120, 120);
  card.Text(BIND(_chiefNameText, "p_text_chief_name")).Centered();
}

// A chief who is not in the database looks the same as a vacant throne: the text for none and the
// title's own icon.
void HeadquarterChiefTitleItemCell::OnFeed(const HeadquarterChiefTitleData& data) {
  const auto* title = ConfigRefer::KingdomWarKingTitleConfig().Find(data.kindowWarTitleInternalId);
  const auto chief = DBRefer::UserInfoDatabase().FindCell(data.uid);
  _chiefTitleText->SetText(title ? Utils::I18N(title->Name) : "");
  _chiefNameText->SetText(chief ? chief->FullNameWithAllianceAcronym() : Utils::I18N("id_none"));
  if (chief) {
    CustomIconLoader::Instance().RequestCustomIcon(_chiefIcon.Get(), chief->ImagePath(), chief->icon);
  } else {
    ShowSprite(_chiefIcon, title ? title->Icon : "");
  }
}

void HeadquarterTitleInfoUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_titleText, "p_dlg_title_text")).Size(760, 0).Sample([] {
    return HeadquarterTitleInfoParameter{
        .kindowWarTitleInternalId = ConfigRefer::KingdomWarKingTitleConfig().s2i("title_marshal"),
        .uid = 102};
  });
  auto [holder, facts] = window.Columns(2, 3);
  holder.Part(BIND(_chiefInfo, "p_info_chief"));
  holder.Part(BIND(_titleInfo, "p_info_normal"));
  facts.Card().Repeat<BenefitInfoComponent>(BIND(_itemTable, "p_item_table"));
  Pane view = window.Foot().Row(BIND(_viewBtnAll, "p_view_btns"));
  view.Button(BIND(_removeBtn, "p_btn_remove"), "id_uppercase_remove", &Self::OnRemoveClick).Red();
  view.Button(BIND(_chatBtn, "p_btn_chat"), "id_uppercase_chat", &Self::OnChatClick)
      .Blue()
      .Caption(BIND(_chatTex, "p_text_chat"));
  view.Button(BIND(_viewBtn, "p_btn_view"), "id_uppercase_view", &Self::OnViewClick).Green();
  Pane assign = window.Foot().Row(BIND(_assignBtnAll, "p_assign_btns"));
  assign.Button(BIND(_cancelBtn, "p_btn_cancel"), "id_uppercase_cancel", &Self::OnCancelClick).Red();
  assign.Button(BIND(_assignBtn, "p_btn_assign"), "id_uppercase_confirm", &Self::OnAssignClick).Green();
}

void HeadquarterTitleInfoUIMediator::OnOpen(const HeadquarterTitleInfoParameter&) {
  // The heading depends on the config alone, so RefreshUI does not set it again.
  const auto* title = TitleConfigCell();
  _titleText->SetText(title ? Utils::I18N(title->Name) : "");
  RefreshUI();
}

void HeadquarterTitleInfoUIMediator::OnShow() {
  // Registered before the request below goes out, so that its answer leads to RefreshUI.
  ListenWhileShown().Answer<KingdomWarGetTitlesInfoParameter>(&Self::RefreshUI);
  const auto holder = DBRefer::UserInfoDatabase().FindCell(Given().uid);
  // The request needs the holder's kingdom, which comes from the database row, so without a row
  // nothing is asked. A row that already has a portrait needs no request either.
  if (holder && !holder->HasPortraitIcon()) {
    SendRequest(KingdomWarGetTitlesInfoParameter(holder->kid), Lockable::Screen());
  }
}

void HeadquarterTitleInfoUIMediator::RefreshUI() {
  ShowTitleIcon();
  ShowBtnInfo();
  const auto* title = TitleConfigCell();
  // An unknown title empties the table instead of leaving earlier rows in it.
  _itemTable->SetItems(title ? title->Benefits : std::vector<Benefit>());
}

void HeadquarterTitleInfoUIMediator::ShowTitleIcon() {
  const auto* title = TitleConfigCell();
  // An unknown title counts as not chief, which also keeps the null pointer out of the branch that
  // reads InternalId.
  const bool isChief = title && title->IsChiefTitle();
  SetVisible(_chiefInfo, isChief);
  SetVisible(_titleInfo, !isChief);
  if (isChief) {
    _chiefInfo->Feed({title->InternalId, Given().uid});
  } else {
    // tryShowAdd, isShowCD and CallBack keep their defaults, so the cell shows no plus sign or
    // countdown here and ignores clicks, unlike the same cell in the list of titles.
    _titleInfo->Feed({.kindowWarTitleInternalId = Given().kindowWarTitleInternalId,
                      .uid = Given().uid,
                      .nextAssignTitleTime = Given().nextAssignTitleTime});
  }
}

void HeadquarterTitleInfoUIMediator::ShowBtnInfo() {
  const HeadquarterTitleInfoParameter& given = Given();
  const bool isAssigning = given.assignUid != 0;
  // The cooldown matters only during an appointment. With nextAssignTitleTime 60 seconds ahead and
  // assignUid set, both button rows are hidden; with assignUid 0 the same title still offers its
  // view row if it has a holder.
  const bool isCooling = isAssigning && given.nextAssignTitleTime > ServerTime::Now();
  const bool isChief = ModuleRefer::HeadquaterModule().GetRoleInHeadquater() == RoleInHeadquater::CHIEF;
  const auto* title = TitleConfigCell();
  _viewBtnAll->SetActive(given.uid > 0 && !isCooling);
  _assignBtnAll->SetActive(isAssigning && !isCooling);
  // Offered to the chief alone, not for the chief title itself, and only where the holder on
  // display is the one recorded in the player's kingdom.
  SetVisible(_removeBtn, isChief && title && !title->IsChiefTitle() && IsOfOwnKingdom());
  SetVisible(_chatBtn, given.uid != ModuleRefer::PlayerModule().Uid());
  // The caption follows the same IsFriend test as OnChatClick, so the two must change together.
  _chatTex->SetText(Utils::I18N(IsFriend() ? "id_uppercase_chat" : "id_uppercase_add_contact"));
  SetVisible(_cancelBtn, isChief);
  SetVisible(_assignBtn, isChief);
}

void HeadquarterTitleInfoUIMediator::OnViewClick() {
  Log("OnViewClick");
  ModuleRefer::PlayerModule().ViewPlayerInfo(Given().uid, engine::RectOf(_viewBtn->Object()));
}

void HeadquarterTitleInfoUIMediator::OnChatClick() {
  Log("OnChatClick");
  const auto holder = DBRefer::UserInfoDatabase().FindCell(Given().uid);
  // One who is no friend yet is sent a contact request instead. A friend's chat opens only when
  // the holder's row is present, since the channel comes from it.
  if (!IsFriend()) {
    ModuleRefer::ContactsChatModule().SendAddContact(Given().uid, _chatBtn);
  } else if (holder) {
    Open<ContactsChatUIMediator>({.targetChannel = holder->chat_channel, .targetUid = holder->uid});
  }
}

void HeadquarterTitleInfoUIMediator::OnRemoveClick() {
  Log("OnRemoveClick");
  const auto* title = TitleConfigCell();
  if (title == nullptr) return;
  const auto holder = DBRefer::UserInfoDatabase().FindCell(Given().uid);
  const bool isHonour = title->IsPositiveTitle();
  // Nothing is sent until the player answers yes. The wording depends on whether the title is an
  // honour or a disgrace, and the holder's name stays empty without a database row.
  Ask(isHonour ? "throne_title_remove_positive_title" : "throne_title_remove_negative_title",
      isHonour ? "throne_title_remove_positive_description" : "throne_title_remove_negative_description", "0",
      holder ? holder->name : "", "1", Utils::I18N(title->Name))
      .OnYes(this, [this, id = title->InternalId] {
        // The window closes on success and on failure alike, so a refused removal has to be
        // started again from the list.
        SendRequest(KingdomWarCancelTitleParameter(id), Lockable::Screen())
            .Then(this, &Self::CloseSelf)
            .Else(this, &Self::CloseSelf);
      });
}

// Sends nothing, so hasAssigned in the list of titles stays as it was.
void HeadquarterTitleInfoUIMediator::OnCancelClick() {
  Log("OnCancelClick");
  CloseSelf();
}

void HeadquarterTitleInfoUIMediator::OnAssignClick() {
  Log("OnAssignClick");
  // assignUid is the player who receives the title, not uid, the holder on display. An open
  // HeadquarterTitleUIMediator listens for the success, sets hasAssigned and stops offering
  // vacancies.
  SendRequest(KingdomWarAssignTitleParameter(Given().assignUid, Given().kindowWarTitleInternalId),
              Lockable::Screen())
      .Then(this, &Self::CloseSelf)
      .Else(this, &Self::CloseSelf);
}
