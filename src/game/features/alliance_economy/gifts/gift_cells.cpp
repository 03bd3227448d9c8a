// Fills the rows and icons of gifts.
#include "game/features/alliance_economy/gifts/gift_cells.h"

#include "data/config/drop.h"
#include "data/db/alliance_gift.h"
#include "data/db/user_info.h"
#include "game/features/alliance_economy/economy_kit.h"
#include "game/ui/icons/icon_of.h"

// Draws the rows of the gift lists and the icons of their contents. A row takes an
// AlliancePackageData, looks up who sent the gift, counts its time down and opens the claim or the
// send window when tapped. IconsOf turns possible drops into the data that GiftContentCell shows,
// so windows can pass a module's answer straight to a list.
REGISTER_PART(AlliancePackageTableCell);
REGISTER_PART(GiftContentCell);

void AlliancePackageTableCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 112).CardRow().Name("p_btn_slot").OnClick(&Self::OnClick);
  card.Image(BIND(_packageIcon, "p_icon_chest")).Size(80, 80);
  Pane texts = card.Column();
  texts.Heading(BIND(_packageName, "p_text_name"));
  texts.Text(BIND(_packageTime, "p_text_time"));
  card.Image("sp_sign_right").Size(28, 28);
}

void AlliancePackageTableCell::OnFeed(const AlliancePackageData& gift) {
  ShowSprite(_packageIcon, gift.icon);
  _packageName->SetText(NameOf(gift));
  // Gifts to send have an expireTime of 0, so they show no time and start no countdown.
  SetVisible(_packageTime, gift.expireTime > 0);
  if (gift.expireTime > 0) {
    ShowTimeLeft();
    Listen().EverySecond(&Self::ShowTimeLeft);
  }
}

// A gift to send bears its item's name. A received one is named after its sender, or after the
// chest when it is of the Glory type or its row has gone.
std::string AlliancePackageTableCell::NameOf(const AlliancePackageData& gift) const {
  if (!gift.claim) {
    return Utils::I18N(gift.packageName);
  }
  const auto row =
      DBRefer::AllianceIapGiftReceivedDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), gift.id);
  if (!row || row->gift_type == AlliancePackageData::Glory) {
    return Utils::I18N("alliance_pack_glory_pack");
  }
  const auto sender = DBRefer::UserInfoDatabase().FindCell(row->from_uid);
  // A sender without a row in the user table is shown as anonymous.
  return sender ? Utils::I18N("alliance_pack_sender_name", "0", sender->name)
                : Utils::I18N("alliance_pack_sender_anonymous");
}

void AlliancePackageTableCell::ShowTimeLeft() {
  constexpr int64_t Hurry = 300;  // seconds
  const int64_t left = Item().expireTime - ServerTime::Now();
  // The last 300 seconds are red: 301 left is still green, 300 is red, and so is a gift that has
  // run out.
  _packageTime->SetText(
      BrimGUIUtils::GetColoredText(left <= Hurry ? BadColor : GoodColor, Utils::FormatSimpleTime(left)));
}

void AlliancePackageTableCell::OnClick() {
  // The same flag that chose the name chooses the window, so one cell class serves both lists.
  Item().claim ? Open<AlliancePackageClaimMediator>({.packageData = Item()})
               : Open<AlliancePackageSendMediator>({.packageData = Item()});
}

void GiftContentCell::Describe(WindowDescription<Self>& cell) {
  cell.Size(128, 144).Part(BIND(_icon)).Size(92, 92).At(Edge::Top, {0, 0});
}

void GiftContentCell::OnFeed(const BaseIcon::BaseIconData& /*thing*/) {
  // The data draws itself into the icon, which spares the cell from telling items and resources
  // apart.
  Item().SetIcon(*_icon);
}

// Makes one icon per drop in the given order, without amounts. Duplicates stay, and an empty list
// gives an empty one.
std::vector<std::shared_ptr<BaseIcon::BaseIconData>> IconsOf(
    const AlliancePackageModule::Contents& contents) {
  std::vector<std::shared_ptr<BaseIcon::BaseIconData>> icons;
  for (const DropMainConfigCell* drop : contents) {
    icons.push_back(IconOf::Named(IconOf::Goods(drop->ItemId)));
  }
  return icons;
}
