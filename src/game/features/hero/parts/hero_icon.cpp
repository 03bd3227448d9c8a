// Fills the hero icon for each kind of data.
#include "game/features/hero/parts/hero_icon.h"

#include "data/config/hero.h"
#include "data/config/hero_council.h"
#include "data/config/hero_recruit.h"
#include "data/config/items.h"
#include "data/db/research.h"
#include "framework/core/n_logger.h"
#include "game/features/hero/council/council_slot.h"
#include "game/features/hero/parts/cell_data.h"
#include "game/ui/kit.h"

// Draws one icon for several kinds of data: heroes, hero chips, handbook entries, council seats
// and candidates for a seat. FeedData finds out which kind it was given and hands it to the
// matching Show method. All of them write to the same images and texts, so each also switches off
// parts that another kind may have left visible. The click action is kept apart from the data and
// has to be set after each feed.
REGISTER_PART(HeroIcon);

namespace {

// The image of the hero's seat type, or an empty name if there is no hero or no such type.
std::string SeatMark(const HeroConfigCell* hero) {
  const auto* seat = hero ? hero->ParliamentType2Cell() : nullptr;
  return seat ? seat->ImageChip : "";
}

}  // namespace

void HeroIcon::Describe(WindowDescription<Self>& part) {
  part.Prefab(Prefab).Size(112, 112);
  // The same stack is bound both as the button and as the icon's base, so the whole area takes the
  // click.
  Pane icon =
      part.Stack(BIND(_button, "p_btn_hero")).Also(BIND(_heroBaseGO)).Grow().OnClick(&Self::OnClicked);
  icon.Light().Bold().Centered();
  icon.Cover(BIND(_heroFrame, "p_frame_hero"), "sp_hero_frame_1");
  icon.Image(BIND(_heroIcon, "p_icon_hero")).Size(94, 94).At(Edge::Middle, {0, 0});
  icon.Image(BIND(_heroCornerMarkLeft)).Size(34, 34).At(Edge::TopLeft, {-2, -2});
  icon.Image(BIND(_heroCornerMarkRight)).Size(34, 34).At(Edge::TopRight, {-2, -2}).Hidden();
  Pane level = icon.Row(BIND(_bottomGO)).On("sp_price_plate").Size(106, 28).At(Edge::Bottom, {0, 3});
  level.Text(BIND(_valueBottom)).Small();
  Pane status = icon.Stack(BIND(_statusGO)).Size(76, 26).At(Edge::TopRight, {3, 3}).Hidden();
  status.Cover({}, "sp_hero_status");
  status.Text(BIND(_textAppointed)).Small().Size(64, 20).At(Edge::Middle, {0, 0});
  icon.Text(BIND(_textName)).Small().Size(108, 24).At(Edge::Top, {0, 4}).Hidden();
}

// Clears the click action first, so one meant for earlier data can't fire for the new; callers set
// theirs afterwards. The kinds are tried in turn and the first match draws. A candidate must hold
// a hero, as its pointer is followed unchecked.
void HeroIcon::FeedData(const DataObject& data) {
  Bind();
  SetClickCallback({});
  if (const auto* item = data.As<BaseHeroicItemData>()) {
    ShowItem(*item);
  } else if (const auto* entry = data.As<HeroHandbookCellData>()) {
    ShowHandbook(*entry);
  } else if (const auto* seat = data.As<HeroicParliamentSlotCellData>()) {
    ShowSeat(*seat);
  } else if (const auto* candidate = data.As<HeroicParliamentAssignHeroSlotCellData>()) {
    ShowHero(*candidate->data);
    ShowStatus(candidate->data->IsInParliament());
  }
}

// The button is enabled only while there is an action; an empty delegate turns it off.
void HeroIcon::SetClickCallback(Delegate<void()> action) {
  _onClickCallback = std::move(action);
  _button->SetEnabled(static_cast<bool>(_onClickCallback));
}

// Feeding the icon from within the action empties the member, so a local copy is called and stays
// alive until the action returns.
void HeroIcon::OnClicked() {
  if (const auto action = _onClickCallback) {  // it may feed the icon again
    action();
  }
}

// Drops the action before the base releases the part, along with whatever the action holds on to.
void HeroIcon::Release() {
  _onClickCallback = {};
  BaseComponent::Release();
}

// Chips are told apart by their dynamic type, since they show a quantity where heroes show a
// level. The badge appears for every status other than Default, always with the same text.
void HeroIcon::ShowItem(const BaseHeroicItemData& item) {
  if (const auto* chip = dynamic_cast<const HeroicChipItemData*>(&item)) {
    ShowChip(*chip);
  } else {
    ShowHero(item);
  }
  ShowStatus(item.Status != HeroicStatus::Default);
}

void HeroIcon::ShowStatus(bool isAppointed) {
  SetVisible(_statusGO, isAppointed);
  _textAppointed->SetText(Utils::I18N("hero_appointed_status"));
}

void HeroIcon::ShowPortrait(const HeroConfigCell& hero) {
  ShowSprite(_heroFrame, hero.Frame);
  ShowSprite(_heroIcon, hero.SpIcon);
  ShowSprite(_heroCornerMarkLeft, SeatMark(&hero));
  // Only chips use the right mark, so it is hidden in case the icon showed a chip before.
  SetVisible(_heroCornerMarkRight, false);
}

// Level and portrait come from separate config rows, and each is drawn only if its row is found.
void HeroIcon::ShowHero(const BaseHeroicItemData& hero) {
  SetVisible(_textName, hero.IsShowName);
  SetVisible(_heroCornerMarkLeft, hero.ShowLeftCornerMark());
  if (const auto* level = hero.HeroMainCongfigCell()) {
    _valueBottom->SetText(Utils::I18N("id_lv_num", "1", level->Level));
  }
  if (hero.HeroConfigCell) {
    _textName->SetText(hero.HeroConfigCell->LocName());
    ShowPortrait(*hero.HeroConfigCell);
  }
}

// Frame, picture and right mark come from the chip's item, while the left mark comes from the hero
// it belongs to. The plate at the bottom holds the quantity.
void HeroIcon::ShowChip(const HeroicChipItemData& chip) {
  SetVisible(_textName, chip.IsShowName);
  _valueBottom->SetText(chip.GetQuantityDisplayText());
  ShowSprite(_heroCornerMarkLeft, SeatMark(chip.HeroConfigCell));
  SetVisible(_heroCornerMarkRight, true);
  if (const auto* item = chip.ItemConfigCell) {
    _textName->SetText(item->LocName());
    ShowSprite(_heroFrame, item->Image);
    ShowSprite(_heroIcon, item->ImageCentral);
    ShowSprite(_heroCornerMarkRight, item->ImageChip);
  }
}

// An entry is only a picture in its frame, so name, plate, badge and both marks are hidden first.
void HeroIcon::ShowHandbook(const HeroHandbookCellData& entry) {
  for (engine::SceneObject* extra : {&_textName->Object(), _bottomGO.Get(), _statusGO.Get(),
                                     &_heroCornerMarkLeft->Object(), &_heroCornerMarkRight->Object()}) {
    extra->SetActive(false);
  }
  if (const auto* hero = entry.data->HeroConfigCell) {
    const bool isGained = entry.data->IsGained();
    ShowSprite(_heroIcon, hero->SpIcon);
    // Heroes not yet gained use a second frame sprite named after the first: "sp_hero_frame_1"
    // would become "sp_hero_frame_1_empty". Each frame in the config therefore needs such a twin.
    ShowSprite(_heroFrame, isGained ? hero->Frame : hero->Frame + "_empty");
    // Called for both outcomes, so an icon reused for a gained hero loses the grey of the entry
    // before.
    SetGray(_heroIcon, !isGained);
  }
}

// A seat without a database row ends here, with name and badge hidden and nothing else drawn. For
// a taken one, a missing config row is logged with its ids instead of being followed, and the
// level and the portrait are checked separately, so one can still show without the other.
void HeroIcon::ShowSeat(const HeroicParliamentSlotCellData& seat) {
  SetVisible(_textName, false);
  ShowStatus(false);
  const auto& row = seat.data->DBCell();
  if (!row) {
    return;
  }
  if (const auto* level = seat.data->HeroMainCongfigCell()) {
    _valueBottom->SetText(Utils::I18N("id_lv_num", "1", level->Level));
  } else {
    NLogger::Error("HeroMainCongfigCell is null for hero id:{0},configId:{1},mainId;{2}", row->hero_id,
                   row->i_hero, row->i_hero_main);
  }
  if (const auto* hero = seat.data->HeroConfigCell()) {
    ShowPortrait(*hero);
  } else {
    NLogger::Error("HeroConfigCell is null for hero id:{0},configId:{1}", row->hero_id, row->i_hero);
  }
}
