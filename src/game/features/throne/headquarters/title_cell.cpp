/*
 * Draws one title of the kingdom as a clickable card and keeps its countdown current. OnFeed fills
 * in what stays fixed until the next feed and then calls Tick, which sets the parts that depend on
 * server time. A click goes back to whoever supplied the data, through its CallBack.
 */
#include "game/features/throne/headquarters/title_cell.h"

#include "data/config/kingdom_war.h"
#include "data/db/user_info.h"
#include "framework/assets/custom_icon_loader.h"

REGISTER_PART(HeadquarterMemberTitleItemCell);

void HeadquarterMemberTitleItemCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 216).Card().Spacing(2).Name("p_btn_slot").OnClick(&Self::OnTitleItemClick);
  card.Cover(BIND(_shame, "p_case_negative"), "sp_rounded").Tinted({0.45f, 0.1f, 0.3f, 0.18f});
  card.Text(BIND(_title, "p_text_title")).Bold().Centered();
  Pane picture = card.Stack().Size(0, 96);
  picture.Image(BIND(_titleIcon, "p_icon_title")).Size(92, 92).At(Edge::Middle);
  picture.Image(BIND(_plusIcon, "p_icon_plus"), "sp_sign_plus").Size(44, 44).At(Edge::BottomRight);
  card.Text(BIND(_playerNameText, "p_text_player_name")).Small().Centered();
  card.Text(BIND(_unappointedText, "p_text_unappointed"), "id_not_appointed").Small().Centered();
  card.Text(BIND(_cdText, "p_text_cd")).Small().Centered();
}

void HeadquarterMemberTitleItemCell::OnFeed(const HeadquarterMemberTitleData& data) {
  const auto* title = ConfigRefer::KingdomWarKingTitleConfig().Find(data.kindowWarTitleInternalId);
  SetVisible(_shame, title && !title->IsPositiveTitle());
  _title->SetText(title ? Utils::I18N(title->Name) : "");
  const auto holder = DBRefer::UserInfoDatabase().FindCell(data.uid);
  if (holder) {
    CustomIconLoader::Instance().RequestCustomIcon(_titleIcon.Get(), holder->ImagePath(), holder->icon);
    _playerNameText->SetText(holder->FullNameWithAllianceAcronym());
  } else {
    ShowSprite(_titleIcon, title ? title->Icon : "");
  }
  SetVisible(_playerNameText, holder != nullptr);
  // A uid above 0 without a database row shows neither a name nor this text: the title is held,
  // but its holder can't be named.
  SetVisible(_unappointedText, data.uid <= 0);
  Tick();
  // The repeated Tick swaps the countdown for the plus sign on a wanted vacancy: with 1 second
  // left the time shows, at 0 the plus does.
  if (data.nextAssignTitleTime > 0 && data.isShowCD) Listen().EverySecond(&Self::Tick);
}

void HeadquarterMemberTitleItemCell::Tick() {
  const int64_t left = Item().GetLeftTime();
  SetVisible(_plusIcon, Item().CanShowAdd());
  SetVisible(_cdText, Item().isShowCD && left > 0);
  _cdText->SetText(Utils::FormatSimpleTime(left));
}

void HeadquarterMemberTitleItemCell::OnTitleItemClick() {
  // CallBack is unset in a cell that only displays a title, as in HeadquarterTitleInfoUIMediator.
  if (Item().CallBack) Item().CallBack(Item());
}
