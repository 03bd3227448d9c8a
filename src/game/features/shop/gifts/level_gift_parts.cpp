// Markers, and the panel of the chosen gift.
#include "game/features/shop/gifts/level_gift_parts.h"

#include "data/config/gifts.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/icons/named_icon.h"
#include "game/ui/sound_when_done.h"

// Builds the markers on the strip of levels and the card below it that shows the gift of one
// level. A list cell feeds its entry to one of its two marker parts, and the marker asks
// LevelGiftModule for the gift, its state and the package's time. A click on a marker goes back
// through the entry's onChosen, so the selection is kept by whoever made the entries and not here.
// The card is fed a bare level, either directly or halfway through a flip, and it sends the claim
// itself.
REGISTER_PART(LevelGiftItemComponent);
REGISTER_PART(LevelGiftItemCell);
REGISTER_PART(LevelGiftBottomComponent);

void LevelGiftItemComponent::Describe(WindowDescription<Self>& part) {
  Pane marker = part.Stack().Name("p_btn_level").Size(190, 210).At(Edge::TopLeft, {0, 0});
  marker.OnClick(&Self::OnLevelClick).Cover({}, "sp_card");
  marker.Cover(BIND(_activityCase), "sp_shop_backdrop_gold");
  marker.Image(BIND(_levelEffect), "sp_glow").Size(190, 190).At(Edge::Top, {0, 0});
  marker.Image(BIND(_picture)).Size(160, 160).At(Edge::Top);
  marker.Text(BIND(_levelText)).Size(170, 34).At(Edge::Bottom).Bold().Centered();
  marker.Cover(BIND(_selection), "sp_card_on");
  marker.Image(BIND(_claimedMark, "p_claimed"), "sp_sign_check")
      .Size(44, 44)
      .At(Edge::TopRight)
      .Tinted({0.2f, 0.6f, 0.15f, 1});
  marker.Image(BIND(_readyMark, "p_ready"), "sp_icon_gift").Size(52, 52).At(Edge::TopRight);
  part.Image(BIND(_arrow), "sp_icon_arrow_right").Size(44, 44).At(Edge::TopRight, {8, 84});
  Pane package = part.Button(BIND(_packageButton, "p_btn_level_package"), "", &Self::OnLevelIapClick);
  package.Yellow().Size(190, 48).At(Edge::BottomLeft, {0, 0}).Caption(BIND(_packageTime));
  package.Image("sp_icon_shop").Size(40, 40).At(Edge::Left, {-10, 0});
}

void LevelGiftItemComponent::OnFeed(const LevelGiftEntry& entry) {
  const LevelGiftConfigCell* gift = LevelGiftModule::GetGift(entry.level);
  const LevelGiftState state = LevelGiftModule::GetGiftState(entry.level);
  const int32_t reached = ModuleRefer::PlayerModule().StrongholdLevel();
  _levelText->SetText(Utils::I18N("id_lv_num", "1", entry.level));
  const bool isActivity = gift && gift->IsActiveLevelGift();
  SetVisible(_activityCase, isActivity);
  SetVisible(_claimedMark, state == LevelGiftState::LevelGift_Opened);
  SetVisible(_readyMark, state == LevelGiftState::LevelGift_Ready);
  ShowSprite(_selection, "sp_base_level_gift_chose");
  SetVisible(_selection, entry.isSelected);
  // The glow marks the level that comes next: with the stronghold at 7, only marker 8 has it.
  SetVisible(_levelEffect, reached + 1 == entry.level);
  // Each can be seen on its card: one is golden, the others are light.
  _levelEffect->SetColor(isActivity ? engine::Color(1, 1, 1) : engine::Color(1, 0.35f, 0));
  ShowOrHideSprite(_picture, gift ? gift->StrongholdImage : "");
  SetVisible(_arrow, entry.level < LevelGiftModule::MaxLevel());
  // The arrow points on to the next marker, so the last one has none. With the stronghold at 7,
  // the arrows of 1 to 7 keep their colour and those from 8 on are grey.
  SetGray(_arrow, reached < entry.level);
  // Only a first guess from the gift's state. OnTick has to run after it, since it hides the
  // button again when the level has no package time left.
  SetVisible(_packageButton, state != LevelGiftState::LevelGift_Close);
  OnTick();
}

// Can hide the button but never shows it; only OnFeed brings it back.
void LevelGiftItemComponent::OnTick() {
  const int64_t left = ModuleRefer::LevelGiftModule().GetLevelPackageLeftTime(Item().level);
  _packageTime->SetText(left > 0 ? Utils::FormatSimpleTime(left) : "");
  if (left <= 0) {
    SetVisible(_packageButton, false);
  }
}

void LevelGiftItemComponent::OnLevelClick() {
  if (const LevelGiftEntry entry = Item(); !entry.isSelected) {  // a copy: choosing feeds all markers again
    entry.onChosen(entry.level);
  }
}

void LevelGiftItemComponent::OnLevelIapClick() {
  ModuleRefer::LevelGiftModule().GoLevelPackage(Item().level);
}

void LevelGiftItemCell::Describe(WindowDescription<Self>& cell) {
  cell.Size(Width, Height);
  cell.Image("shop_art/sp_shop_road").Size(Width + 6, Height).At(Edge::TopLeft, {0, 0});
  // Both places are 262 high in a cell of 356, so the lower marker stands 356 - 262 = 94 below the
  // upper one.
  cell.Part(BIND(_upLevel)).Size(Width, 262).At(Edge::Top, {0, 0});
  cell.Part(BIND(_bottomLevel)).Size(Width, 262).At(Edge::Bottom, {0, 0});
}

void LevelGiftItemCell::OnFeed(const LevelGiftEntry& entry) {
  const bool isOdd = entry.level % 2 != 0;
  SetVisible(_upLevel, isOdd);
  SetVisible(_bottomLevel, !isOdd);
  // Level 5 goes to the upper place and level 6 to the lower. The other marker is hidden and isn't
  // fed, so it must not be ticked either.
  const Ref<LevelGiftItemComponent> marker = isOdd ? _upLevel : _bottomLevel;
  marker->Feed(entry);
  Listen().EveryFrame([marker] { marker->OnTick(); });
}

void LevelGiftBottomComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.CardRow(BIND(_flip)).Grow();
  card.Image(BIND(_character)).Size(170, 172);
  Pane about = card.Column().Share(1);
  about.Heading(BIND(_title, "p_text_title")).Large();
  about.Paragraph(BIND(_description));
  card.Repeat<NamedIcon>(BIND(_rewards)).Sideways().Size(500, 126);
  card.Button(BIND(_claimButton, "p_btn_claim"), "", &Self::OnClaimClick)
      .Green()
      .Size(190, 0)
      .Caption(BIND(_claimCaption));
  card.Button(BIND(_gotoButton, "p_btn_goto"), "id_uppercase_go_to", &Self::OnViewClick).Size(190, 0);
}

void LevelGiftBottomComponent::OnFeed(const int32_t& level) {
  const LevelGiftConfigCell* gift = LevelGiftModule::GetGift(level);
  SetVisible(_flip, gift != nullptr);
  // The whole card is hidden for such a level, so what it showed before can stay in its fields.
  if (gift == nullptr) {
    return;
  }
  const bool isActivity = gift->IsActiveLevelGift();
  ShowSprite(_character, gift->HeadIcon);
  _title->SetText(isActivity ? Utils::I18N(gift->Title) : Utils::I18N("id_available_at_hq_num", "0", level));
  _description->SetText(Utils::I18N(isActivity ? gift->Content : "base_development_description"));
  // Icons are added one by one below; without this the last gift's rewards would stay in front of
  // them.
  _rewards->Clear();
  for (const Reward& reward : gift->Reward) {
    _rewards->Add<NamedIcon>().Feed(IconOf::Goods(reward.i_id, reward.num));
  }

  const LevelGiftState state = LevelGiftModule::GetGiftState(level);
  const bool isClaimed = state == LevelGiftState::LevelGift_Opened;
  // Only a claimed activity gift with somewhere to go swaps the claim button for the other one.
  // Any other claimed gift keeps the claim button, disabled and captioned as claimed.
  const bool leadsOn = isActivity && gift->Goto != 0 && isClaimed;
  SetVisible(_gotoButton, leadsOn);
  SetVisible(_claimButton, !leadsOn);
  BrimGUIUtils::ButtonEnable(*_claimButton, state == LevelGiftState::LevelGift_Ready);
  _claimCaption->SetText(Utils::I18N(isClaimed ? "id_uppercase_claimed" : "id_uppercase_claim"));
}

// Squeezes the card's height to 0, feeds the new level while nothing can be seen, then opens it
// again: 0.1 s each way. Until the halfway point Item() is still the old level.
void LevelGiftBottomComponent::FlipTo(int32_t level) {
  // The index of the axis to scale, not a size.
  constexpr int Height = 1;
  constexpr float HalfFlip = 0.1f;
  // A second choice may come during a turn. Two tweens would then pull at the same height, and the
  // earlier one could still feed its level after the later choice.
  _turn.Stop();
  _turn = engine::TweenScaleAxis(*_flip, Height, 0, HalfFlip).OnComplete([this, level] {
    Feed(level);
    _turn = engine::TweenScaleAxis(*_flip, Height, 1, HalfFlip);
  });
}

void LevelGiftBottomComponent::OnClaimClick() {
  // While the card turns over it still shows the gift that has just been claimed.
  if (LevelGiftModule::GetGiftState(Item()) == LevelGiftState::LevelGift_Ready) {
    PlayWhenDone(PrefabPathConstant::SFX_CLAIM, ModuleRefer::LevelGiftModule().Claim(Item(), _claimButton));
  }
}

void LevelGiftBottomComponent::OnViewClick() {
  // Relies on OnFeed, which shows this button only for a level that has a gift with a Goto other
  // than 0.
  ModuleRefer::GuideModule().Execute(LevelGiftModule::GetGift(Item())->Goto);
}
