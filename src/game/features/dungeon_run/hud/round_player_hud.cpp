// Shows a fighter's health over its head.
#include "game/features/dungeon_run/hud/round_player_hud.h"

#include <algorithm>

#include "game/features/dungeon_run/hud/number_controller.h"
#include "game/ui/amount_format.h"
#include "util/mesh/u2d_slider.h"
#include "util/mesh/u2d_text_mesh.h"
#include "util/sprites/sprite_manager.h"
#include "util/ui/brim_utils.h"

// Keeps a display near a fighter's model and turns health, buffs and time into bars, texts and
// icons. RoundPlayerHud hands the work on: icons go to the buff bar, which fills its slots, and
// changes in health go to two number controllers. Health passes through HealthShown to the
// foreground slider, and when that slider's tween ends the background one follows. Initialize must
// come before the first change in health, since it hooks up that callback, and the display follows
// nothing until SetAttachPoint has given it a model.
REGISTER_COMPONENT(RoundPlayerBuffSlot);
REGISTER_COMPONENT(RoundPlayerBuffBar);
REGISTER_COMPONENT(RoundPlayerHud);

HealthShown::HealthShown(int64_t health, int64_t healthMax) {
  // Limits come first, so text and bar agree and the division never meets a zero: -5 of 0 becomes
  // 0 of 1 and an empty bar. Health above the maximum is kept in the text, so 120 of 100 fills the
  // bar but still reads as 120.
  health = std::max<int64_t>(0, health);
  healthMax = std::max<int64_t>(1, healthMax);
  text = AmountFormat::Whole(health) + "/" + AmountFormat::Whole(healthMax);
  progress = std::clamp(static_cast<float>(health) / static_cast<float>(healthMax), 0.0f, 1.0f);
}

void RoundPlayerBuffSlot::Describe(engine::ComponentDescription<RoundPlayerBuffSlot>& type) {
  type.Field("icon", &RoundPlayerBuffSlot::_icon);
}

void RoundPlayerBuffSlot::SetData(const std::string& iconPath) {
  if (_icon) {
    SpriteManager::Instance().LoadSprite(iconPath, *_icon, "sp_icon_missing");
  }
}

void RoundPlayerBuffBar::Describe(engine::ComponentDescription<RoundPlayerBuffBar>& type) {
  type.Field("slots", &RoundPlayerBuffBar::_slots);
  type.Field("etc", &RoundPlayerBuffBar::_etc);
}

void RoundPlayerBuffBar::SetBuffs(const std::vector<std::string>& icons) {
  // Goes over the slots, not the icons, so slots left from a longer list are switched off. An
  // empty list therefore clears the bar, which is what HideAll relies on.
  for (size_t i = 0; i < _slots.size(); ++i) {
    if (i < icons.size()) {
      _slots[i]->SetData(icons[i]);
    }
    _slots[i]->SetActive(i < icons.size());
  }
  const size_t shown = std::min(icons.size(), _slots.size());
  // With nothing shown the bar stays where it is; shown - 1 would wrap round to a huge index.
  if (shown > 0) {  // fewer than there is room for stand in the middle, too
    // The first and last visible slots' x add up to twice their middle, so moving the bar by minus
    // half the sum centres them. With slots at 0, 10, 20 and 30 and two icons, the sum is 10, the
    // bar goes to -5 and the icons stand at -5 and 5. This needs the slots listed in order along
    // x.
    const float ends =
        _slots.front()->Place().LocalPosition().x + _slots[shown - 1]->Place().LocalPosition().x;
    Place().SetLocalPosition({-ends / 2, 0, 0});
  }
  // The mark appears only for icons that found no slot: with four slots, a fifth icon brings it
  // up, while exactly four don't.
  BrimUtils::SetVisible(*_etc, icons.size() > _slots.size());
}

void RoundPlayerHud::Describe(engine::ComponentDescription<RoundPlayerHud>& type) {
  type.Field("healthBar", &RoundPlayerHud::_healthBar);
  type.Field("healthValue", &RoundPlayerHud::_healthValue);
  type.Field("background", &RoundPlayerHud::_background);
  type.Field("foreground", &RoundPlayerHud::_foreground);
  type.Field("buffBar", &RoundPlayerHud::_buffBar);
  type.Field("decrease", &RoundPlayerHud::_decrease);
  type.Field("increase", &RoundPlayerHud::_increase);
  type.Field("arrow", &RoundPlayerHud::p_arrow);
  type.Field("timeGo", &RoundPlayerHud::_timeGo);
  type.Field("timeValue", &RoundPlayerHud::_timeValue);
}

void RoundPlayerHud::Initialize() {
  _foreground->OnTweenFinished = To<&RoundPlayerHud::OnTweenFinished>(this);
  _buffBar->HideAll();
  _foreground->Reset();
  SetArrow(false);
}

void RoundPlayerHud::SetAttachPoint(engine::Transform* point) {
  attachPoint = point;
  // The number controllers need the model as well, to tell from its yaw whether to move a number
  // aside.
  _decrease->SetAttachPoint(point);
  _increase->SetAttachPoint(point);
}

void RoundPlayerHud::ShowHealthBar(bool visible) {
  _healthBar->SetActive(visible);
}

void RoundPlayerHud::SetArrow(bool active) {
  p_arrow->SetActive(active);
}

void RoundPlayerHud::SetHealthProgress(float progress) {
  // Moves the foreground only. The background keeps the old share until OnTweenFinished, so the
  // difference stays visible meanwhile.
  _foreground->SetProgress(progress);
}

void RoundPlayerHud::SetHealthNumber(int64_t health, int64_t healthMax) {
  const HealthShown shown(health, healthMax);
  SetHealthProgress(shown.progress);
  _healthValue->SetText(shown.text);
}

void RoundPlayerHud::SetDecreaseHealth(int64_t number, engine::Color color, NumberStyle style) {
  _decrease->Play(AmountFormat::Whole(number), color, style);
}

void RoundPlayerHud::SetIncreaseHealth(int64_t number, engine::Color color) {
  _increase->Play("+" + AmountFormat::Whole(number), color, NumberStyle::Normal);
}

void RoundPlayerHud::SetBuffs(const std::vector<std::string>& icons) {
  _buffBar->SetBuffs(icons);
}

void RoundPlayerHud::SetLeftTime(float seconds) {
  _timeGo->SetActive(seconds > 0);
  if (seconds > 0) {
    _timeValue->SetText(Format("{0:F}s", seconds));
  }
}

void RoundPlayerHud::OnTweenFinished() {
  _background->SetProgress(_foreground->progress());
}

void RoundPlayerHud::OnFrame() {
  constexpr engine::Vector3 TowardsViewer(-20, 0, -20);
  constexpr float Height = 25;  // whatever the model's
  // Until a model is attached the display simply stays where it is.
  if (attachPoint) {
    engine::Vector3 place = attachPoint->Position() + TowardsViewer;
    // Replaces the model's height instead of adding to it, so displays stay level with one
    // another: a model at (100, 3, 50) puts its display at (80, 25, 30).
    place.y = Height;
    Place().SetPosition(place);
  }
}
