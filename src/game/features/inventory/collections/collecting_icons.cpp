// What the icons of pieces show, and when they are drawn anew.
#include "game/features/inventory/collections/collecting_icons.h"

#include "data/config/collection.h"
#include "data/config/items.h"
#include "data/db/package.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/inventory/collections/collecting_module.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/kit.h"
#include "game/ui/red_point_badges.h"

// Draws the icons of pieces and the rows built from them: single icons with a notification point,
// a list of costs, and a combination with its exchange button. Each part takes its data in OnFeed,
// starts listening there and draws once; the events then call the same drawing method, which reads
// the data back through Item(). A combination's row feeds its cost list, and the list fills itself
// with icon cells. Release goes the same way down, from the row to its costs.
REGISTER_PART(CollectingBaseIconItem);
REGISTER_PART(CollectingNamedIconItem);
REGISTER_PART(CollectingCostList);
REGISTER_PART(CollectingDetailCollectedItem);
REGISTER_PART(CollectingSuitGroupItem);

// Gives back the icon it was handed, so the call can be wrapped around whatever makes an icon, as
// in Rewards.
IconOf::Data CollectingIcons::Piece(IconOf::Data icon) {
  icon->CanLock = icon->CanGray = true;
  return icon;
}

// One icon for each reward in the given order; two rewards of the same item stay two icons.
std::vector<IconOf::Data> CollectingIcons::Rewards(const std::vector<Reward>& rewards) {
  std::vector<IconOf::Data> icons;
  for (const Reward& reward : rewards) {
    icons.push_back(Piece(IconOf::Named(IconOf::Goods(reward.i_id, reward.num))));
  }
  return icons;
}

void CollectingBaseIconItem::Describe(WindowDescription<Self>& cell) {
  cell.Size(Side, Side);
  Pane place = cell.Stack().Grow();
  // Taking 8 off the side leaves a margin of 4 all round, while the point sits in the very corner
  // of the cell.
  place.Part(BIND(_icon)).Size(Side - 8, Side - 8).At(Edge::Middle);
  place.Part(BIND(_point, "p_notification")).At(Edge::TopRight, {0, 0});
}

void CollectingBaseIconItem::OnFeed(const BaseIcon::BaseIconData& icon) {
  Object().SetName(ConfigRefer::ItemlistConfig().i2s(icon.ItemId));
  Listen().Event(EventConstant::COLLECTING_USERDB_CHANGED, &Self::SetBaseIcon);
  Listen().Event<GoodsChangedEvent>(&Self::SetBaseIcon);
  SetBaseIcon();
}

// Runs on every change of goods or of the collection, so the icon and its point are always set
// together.
void CollectingBaseIconItem::SetBaseIcon() {
  Item().SetIcon(*_icon, Item().OnClick);
  const auto& collecting = ModuleRefer::CollectingModule();
  const auto* piece = CollectingModule::PieceOfItem(Item().ItemId);
  // Goods that aren't pieces have no row here and so never get a point. A piece gets one when it
  // can be unlocked or when it can be collected.
  const bool isDue = piece && (collecting.IsEnoughUnLock(piece->InternalId) ||
                               collecting.IsEnoughCollect(piece->InternalId));
  _point->FeedData(HudPriorityPointId::ID_COLLECTING_UNLOCK, isDue, 0, true);
}

void CollectingNamedIconItem::Describe(WindowDescription<Self>& cell) {
  cell.Size(132, 134);
  // The icon reaches from 2 to 92 of a height of 134, so 42 remain free below it.
  cell.Stack().Grow().Part(BIND(_icon)).Size(90, 90).At(Edge::Top, {0, 2});
}

void CollectingCostList::Describe(WindowDescription<Self>& part) {
  part.Size(0, CollectingBaseIconItem::Side);
  part.Repeat<CollectingBaseIconItem>(BIND(_icons)).Sideways();
}

// The combination's id is left unnamed because Draw takes it from Item(), as it must when an event
// calls it.
void CollectingCostList::OnFeed(const int32_t&) {
  Listen().On(DBRefer::PackageDatabase().OnChanged, &Self::Draw);
  Listen().Event(EventConstant::COLLECTING_USERDB_CHANGED, &Self::Draw);
  Draw();
}

void CollectingCostList::Draw() {
  // Clearing comes before the search, so an unknown combination leaves an empty list and not the
  // costs of the one before.
  _icons->Clear();
  const auto* combination = ConfigRefer::CollectCombineConfig().Find(Item());
  if (combination == nullptr) {
    return;
  }
  for (const auto& [piece, count] : combination->CombineCost) {
    const auto state = ModuleRefer::CollectingModule().GetStateByID(CollectingModule::PieceOfItem(piece));
    const int64_t owned = DBRefer::PackageDatabase().GetUserItemCount(piece);
    // Owning enough isn't sufficient, the piece must be collected too. With 3 needed and 5 owned,
    // a collected piece shows "5/3"; a locked one goes through GetNumberString, which is given the
    // state to word it.
    const bool isEnough = state == CollectingModule::CollectState::Collect && owned >= count;
    _icons->Add<CollectingBaseIconItem>().Feed(CollectingIcons::Piece(IconOf::Item(
        piece, isEnough ? AmountFormat::Whole(owned) + "/" + AmountFormat::Whole(count)  // green is its frame
                        : CollectingModule::GetNumberString(owned, count, state, true))));
  }
}

void CollectingCostList::Release() {
  // Listening ends first, so that no event can fill the list again after it was cleared.
  Listen().End();
  _icons->Clear();
  Part::Release();
}

void CollectingDetailCollectedItem::Describe(WindowDescription<Self>& row) {
  Pane card = row.CardRow();
  card.Paragraph(BIND(_name)).Bold().Size(150, 0);
  card.Part(BIND(_costs));
  card.Button("treasure_egg_exchange_button", &Self::buttonExchangeCallBack).Name("p_btn_exchange");
}

// Without a row the name is empty. The costs get the id all the same and deal with an unknown one
// themselves.
void CollectingDetailCollectedItem::OnFeed(const CollectingExchangeParameter& combination) {
  const auto* row = ConfigRefer::CollectCombineConfig().Find(combination.i_combine);
  _name->SetText(row ? Utils::I18N(row->Name) : "");
  _costs->Feed(combination.i_combine);
}

void CollectingDetailCollectedItem::Release() {
  // The costs may not be there yet when the row is released. They go before the row itself, which
  // ends their listening along with it.
  if (_costs) {
    _costs->Release();
  }
  ListCell::Release();
}

void CollectingSuitGroupItem::Describe(WindowDescription<Self>& row) {
  // Takes over the other row's layout and finds its button by name to put a point on it. The name
  // must match the one given in CollectingDetailCollectedItem::Describe.
  Pane button = row.Base<CollectingDetailCollectedItem>().In("p_btn_exchange");
  button.Part(BIND(_point, "p_exchange_notification")).At(Edge::TopRight, {-6, -6});
}

void CollectingSuitGroupItem::OnFeed(const CollectingExchangeParameter& combination) {
  // The inherited part fills the name and the costs; what follows adds just the point.
  CollectingDetailCollectedItem::OnFeed(combination);
  Listen().Event(EventConstant::COLLECTING_USERDB_CHANGED, &Self::ShowPoint);
  Listen().Event<GoodsChangedEvent>(&Self::ShowPoint);
  ShowPoint();
}

// Uses the same test as the exchange window's button, so the point shows when that button would
// not be gray.
void CollectingSuitGroupItem::ShowPoint() {
  _point->FeedData(HudPriorityPointId::ID_COLLECTING_EXCHANGE, 0,
                   ModuleRefer::CollectingModule().IsEnoughExchange(Item().i_combine), true);
}
