// Shows skills by their rows.
#include "game/features/hero/council/skill_icon.h"

#include "data/config/hero_council.h"
#include "data/config/hero_recruit.h"
#include "framework/core/n_logger.h"

// Shows one skill with a picture, an optional name and a countdown. The data fed to it decides how
// to look itself up: OnFeedData calls its virtual SetIcon, which finds the config row and calls
// back into Show. Feeding leaves the countdown hidden; it appears when the owner calls OnTick,
// which has to be repeated each second to keep it moving.
REGISTER_PART(HeroicSkillIcon);

void HeroicSkillIcon::Describe(WindowDescription<Self>& part) {
  part.Prefab(Prefab).Size(112, 112);
  Pane icon =
      part.Stack(BIND(_button, "p_btn_skill")).Grow().OnClick(&Self::OnClickButton).Light().Bold().Centered();
  icon.Image(BIND(_skillFrame), "sp_hero_skill_frame").Size(84, 84).At(Edge::Top, {0, 0});
  // The 13 centres the picture in the frame from top to bottom: (84 - 58) / 2.
  icon.Image(BIND(_skillIcon, "p_icon_skill")).Size(58, 58).At(Edge::Top, {0, 13});
  // Lies across the middle of the frame as well: (84 - 28) / 2 = 28.
  Pane time = icon.Row(BIND(_cdGO)).On("sp_price_plate").Size(108, 28).At(Edge::Top, {0, 28});
  time.Text(BIND(_valueCd)).Small();
  Pane name = icon.Stack(BIND(_namePlate)).Size(116, 26).At(Edge::Bottom, {0, 0});
  name.Cover({}, "sp_price_plate");
  name.Text(BIND(_textName)).Small().Size(108, 24).At(Edge::Middle, {0, 0});
}

void HeroicSkillIcon::OnFeedData(const DataObject& data) {
  _iconData = data.Shared<HeroicSkillIconData>();
  if (_iconData) {
    _iconData->SetIcon(*this);
  } else {
    NLogger::Error("skill icon data is null");
  }
}

void HeroicSkillIcon::HeroicParliamentSkillIconData::SetIcon(HeroicSkillIcon& icon) {
  if (const auto* type = ConfigRefer::HeroParliamentSkillTypeConfig().Find(skillType)) {
    icon.Show(type->Image, isShowName ? type->LocName() : "");
  } else {
    NLogger::Error("HeroParliamentSkillConfig NOT FOUND:skillTypeId={0}", skillType);
  }
  // Hidden until the owner ticks, so an owner that doesn't tick shows no countdown at all.
  SetVisible(icon._cdGO, false);
}

void HeroicSkillIcon::HeroicMineSkillIconData::SetIcon(HeroicSkillIcon& icon) {
  if (const auto* skill = ConfigRefer::HeroMineSkillConfig().Find(skillId)) {
    icon.Show(skill->Image, skill->LocName());
  } else {
    NLogger::Error("HeroMineSkillConfig NOT FOUND:skillTypeId={0}", skillId);
  }
  SetVisible(icon._cdGO, false);
}

void HeroicSkillIcon::Show(std::string_view sprite, const std::string& name) {
  ShowSprite(_skillIcon, sprite);
  _textName->SetText(name);
  // Without a name the plate would remain as an empty bar under the icon.
  SetVisible(_namePlate, !name.empty());
}

// With an end at 1000 and the time at 940 the plate shows 60 seconds. From 1000 on it is hidden,
// which also covers an end of 0.
void HeroicSkillIcon::ShowCoolDown(int64_t cdEndAt) {
  const int64_t remaining = cdEndAt - ServerTime::Now();
  SetVisible(_cdGO, remaining > 0);
  if (remaining > 0) {
    _valueCd->SetText(Utils::FormatSimpleTime(remaining));
  }
}

void HeroicSkillIcon::OnTick() {
  if (_iconData) {
    _iconData->OnTick(*this);
  }
}

// The leading colons pick the free function; without them the calls would look for this member
// instead.
void HeroicSkillIcon::SetGray(bool toGray) {
  ::SetGray(_skillFrame, toGray);
  ::SetGray(_skillIcon, toGray);
}

void HeroicSkillIcon::OnClickButton() {
  // The local copy keeps the data, and with it the delegate, alive while the callback runs, even
  // if the callback feeds the icon something else.
  if (const auto data = _iconData; data && data->onClick) {
    data->onClick();
  }
}

void HeroicSkillIcon::Release() {
  BaseComponent::Release();
  ReleaseSprite(_skillIcon);
  ReleaseSprite(_skillFrame);
}
