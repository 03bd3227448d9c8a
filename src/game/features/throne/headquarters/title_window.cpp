/*
 * Shows the ruler of the player's kingdom beside its positive and negative titles, and lets a
 * vacant one be picked for a waiting player. OnOpen sets the kingdom first, since the lookups that
 * follow use Given().kid. Titles come from the config, holders from the title records, and
 * portraits from the user database; AskForHolders requests what the last one lacks, and the answer
 * draws the window again. Given() also carries assignUid and hasAssigned, which decide whether
 * vacancies are offered.
 */
#include "game/features/throne/headquarters/title_window.h"

#include "data/config/kingdom_war.h"
#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/headquarters/headquater_module.h"
#include "game/features/throne/headquarters/leader_search.h"
#include "game/features/throne/wonders/wonder_module.h"
#include "net/requests/kingdom_war.h"

REGISTER_WINDOW(HeadquarterTitleUIMediator);

void HeadquarterTitleUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("throne_title_all_title").Sample([] { return HeadquarterTitleParameter(); });
  auto [ruler, titles] = window.Columns(1, 3);
  ruler.Stage().On("sp_card").Grow().Image(BIND(_chiefImage, "p_portrait_chief"));
  ruler.Heading(BIND(_chief0, "p_text_case_0"), "id_none").Centered();
  Pane names = ruler.Card().Also(BIND(_chief1, "p_text_case_1"));
  names.Heading(BIND(_chiefNameText, "p_text_chief")).Centered();
  names.Text(BIND(_chiefAllianceText, "p_text_alliance")).Centered();
  names.Text(BIND(_chiefKingdomText, "p_text_kingdom")).Small().Centered();
  Pane tabs = titles.Tabs(BIND(_toggleList, "p_toggle_group"));
  tabs.Page("throne_title_positive_title")
      .List<HeadquarterMemberTitleItemCell>(BIND(_positiveItemTable, "p_positive_item_table"), 4);
  tabs.Page("throne_title_negative_title")
      .List<HeadquarterMemberTitleItemCell>(BIND(_negativeItemTable, "p_negative_item_table"), 4);
  titles.Text("throne_title_all_tip").Name("p_text_discription").Small().Centered();
  Pane buttons = window.Foot();
  buttons.Button("id_uppercase_benefits", &Self::OnViewChiefBenefitClick)
      .Name("p_btn_view_chief_benefit")
      .Blue();
  buttons.Button(BIND(_searchBtn, "p_btn_search"), "id_uppercase_search_leader", &Self::OnSearchClick);
}

// Gives 0 while the database has no row for the throne, which ShowChief treats as no ruler.
int64_t HeadquarterTitleUIMediator::ChiefUid() const {
  const auto throne = DBRefer::WonderDatabase().FindCell(Given().kid);
  return throne ? throne->king_uid : 0;
}

void HeadquarterTitleUIMediator::OnOpen(const HeadquarterTitleParameter&) {
  Given().kid = ModuleRefer::PlayerModule().Kid();
  ShowTitleTable();
  ShowChief();
  _toggleList->Select(Given().HeadquarterTitlePageIndex);
  Listen().Success<KingdomWarAssignTitleParameter>(&Self::HasAssignUid);
  // The title taken back may have been another player's, so vacancies are offered again only when
  // the waiting player has no title left.
  Listen().Success<KingdomWarCancelTitleParameter>([this] {
    const int64_t uid = Given().assignUid;
    if (ModuleRefer::HeadquaterModule().GetTitleForUid(Given().kid, uid) == 0) RemoveUidTitle(uid);
  });
}

void HeadquarterTitleUIMediator::OnShow() {
  ListenWhileShown().Answer<KingdomWarGetTitlesInfoParameter>([this] {
    ShowTitleTable();
    ShowChief();
  });
  ListenWhileShown().On(DBRefer::WonderDatabase().OnChanged,
                        [this](const std::shared_ptr<WonderDatabaseCell>& throne) {
                          // Changes to the thrones of other kingdoms are reported here too and
                          // must not redraw this one.
                          if (throne->kid != Given().kid) return;
                          ShowTitleTable();
                          ShowChief();
                        });
}

void HeadquarterTitleUIMediator::HasAssignUid() {
  // Makes IsVacancyWanted false, so the rows rebuilt next lose their plus signs.
  Given().hasAssigned = true;
  ShowTitleTable();
}

void HeadquarterTitleUIMediator::RemoveUidTitle(int64_t uid) {
  // For another uid the flag stays, but the table is rebuilt all the same.
  if (uid == Given().assignUid) Given().hasAssigned = false;
  ShowTitleTable();
}

void HeadquarterTitleUIMediator::ShowTitleTable() {
  _positiveItemTable->SetItems(TitlesOf(ThroneTitleType::Positive));
  _negativeItemTable->SetItems(TitlesOf(ThroneTitleType::Negative));
  AskForHolders();
}

// Goes through the config rather than the records, so that a title without a holder gets a row as
// well. The chief title is left out, and so are titles of the wanted kind past the eighth.
std::vector<HeadquarterMemberTitleData> HeadquarterTitleUIMediator::TitlesOf(ThroneTitleType type) const {
  constexpr size_t TitlesOnPage = 8;
  const auto records = ModuleRefer::HeadquaterModule().GetTitleRecord(Given().kid);
  std::vector<HeadquarterMemberTitleData> titles;
  for (const auto* title : ConfigRefer::KingdomWarKingTitleConfig().Rows()) {
    if (title->IsPositiveTitle() != (type == ThroneTitleType::Positive) || title->IsChiefTitle() ||
        titles.size() == TitlesOnPage) {
      continue;
    }
    HeadquarterMemberTitleData& data = titles.emplace_back();
    data.kindowWarTitleInternalId = title->InternalId;
    if (const TitleRecord* record = records.Find(title->InternalId)) {
      data.uid = record->uid;
      data.nextAssignTitleTime = record->cd;
    }
    // Without a record uid is still -1, and a record may hold 0; both count as vacant. The
    // cooldown is left out here: a vacancy with 60 seconds to go is marked too, but CanShowAdd
    // holds back its plus sign until the time is over.
    data.tryShowAdd = data.uid <= 0 && IsVacancyWanted();
    data.isShowCD = Given().assignUid != 0;
    // This method is const and OnTitleItemClick is not, hence the const_cast.
    data.CallBack =
        Weakly<const HeadquarterMemberTitleData&>(const_cast<Self*>(this), &Self::OnTitleItemClick);
  }
  return titles;
}

void HeadquarterTitleUIMediator::AskForHolders() {
  std::vector<int64_t> unknown;
  // Collects a holder whose row is missing as well as one whose row has no portrait; a uid of 0
  // means nobody.
  const auto check = [&unknown](int64_t uid) {
    const auto holder = DBRefer::UserInfoDatabase().FindCell(uid);
    if (uid != 0 && (!holder || !holder->HasPortraitIcon())) unknown.push_back(uid);
  };
  check(ChiefUid());
  for (const auto& [title, record] : ModuleRefer::HeadquaterModule().GetTitleRecord(Given().kid))
    check(record.uid);
  // The answer runs ShowTitleTable and so this method again; comparing with the last list stops an
  // endless exchange. If 7 and 9 are missing, it asks; when only 9 remains it asks once more, and
  // if 9 is still missing after that, it stays quiet.
  if (!unknown.empty() && unknown != _askedFor) {
    _askedFor = unknown;
    SendRequest(KingdomWarGetTitlesInfoParameter(Given().kid), Lockable::Screen());
  }
}

void HeadquarterTitleUIMediator::ShowChief() {
  const WonderModule& thrones = ModuleRefer::WonderModule();
  const HeadquaterModule& headquarters = ModuleRefer::HeadquaterModule();
  const int64_t uid = ChiefUid();
  SetVisible(_chief0, uid <= 0);
  _chief1->SetActive(uid > 0);
  const auto chief = DBRefer::UserInfoDatabase().FindCell(uid);
  if (chief) {
    ShowSprite(_chiefImage, chief->PortraitPath());
  } else {
    // Also reached for a ruler whose user row is missing; the block with the names is visible
    // then, as it depends on uid alone.
    ShowSprite(_chiefImage, "sp_portrait_no_chief");
  }
  _chiefKingdomText->SetText(headquarters.GetZoneName(Given().kid));
  _chiefAllianceText->SetText(headquarters.GetChiefAllianceName(Given().kid));
  if (const auto wonder = thrones.GetWonder(Given().kid)) {
    _chiefNameText->SetText(thrones.GetKingDisplayText(wonder.get(), false).value_or(""));
  }
  // The search is for the chief, and only while no player is already waiting for a title.
  SetVisible(_searchBtn, Given().assignUid == 0 && uid == ModuleRefer::PlayerModule().Uid());
}

// hasAssigned is read again at the click, since tryShowAdd dates from when the row was built. An
// assignUid of 0 opens the info window for viewing only.
void HeadquarterTitleUIMediator::OnTitleItemClick(const HeadquarterMemberTitleData& data) {
  Open<HeadquarterTitleInfoUIMediator>(
      {.kindowWarTitleInternalId = data.kindowWarTitleInternalId,
       .uid = data.uid,
       .nextAssignTitleTime = data.nextAssignTitleTime,
       .assignUid = data.tryShowAdd && !Given().hasAssigned ? Given().assignUid : 0});
}

void HeadquarterTitleUIMediator::OnViewChiefBenefitClick() {
  Open<HeadquarterTitleInfoUIMediator>(
      {.kindowWarTitleInternalId = ConfigRefer::KingdomWarKingTitleConfig().GetKingTitleInternalId(),
       .uid = ChiefUid()});
}

void HeadquarterTitleUIMediator::OnSearchClick() {
  OpenLeaderSearch();
}
