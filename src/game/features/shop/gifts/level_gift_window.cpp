// LevelGiftUIMediator: the road through all levels of the stronghold, and the gift of the chosen one.
#include "data/config/gifts.h"
#include "engine/ui/scroll_view.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/player/profile/parameters.h"
#include "game/features/shop/gifts/level_gift_parts.h"
#include "game/features/shop/gifts/parameters.h"
#include "net/requests/city.h"
#include "sdk/pl_bi.h"
#include "util/ui/ui_extension.h"

// Shows a marker for every level from 1 to the highest and, below them, the gift of the chosen
// level. _activeLevel is the state they share: SetActiveLevelGift changes it, builds the strip
// anew and hands the level to the card. Opening the window, debugLevel and the answer to a claim
// go through FocusOnLevelGift, which scrolls as well, while a tap on a marker changes the choice
// and leaves the strip where it is. The card sends the claim, but its answer is handled here.
class LevelGiftUIMediator : public Window<> {
 public:
  using Self = LevelGiftUIMediator;
  static void Describe(WindowDescription<Self>& window);

  /// Set from outside to bring a level into view.
  int32_t debugLevel = -1;

 private:
  void OnOpen() override;
  void OnClose() override { _strip->clear(); }
  void FocusOnLevelGift(int32_t level, bool animate);
  void SetActiveLevelGift(int32_t level);
  void ShowStrip();
  void OnGetGiftCliam(bool success, const BaseServiceResponse& response);
  void OnPowerUpClick();

  Ref<TableView> _strip;
  Ref<LevelGiftBottomComponent> _detail;

  Ref<engine::ScrollView> _scrollView;
  // 0 until the first level is set. Levels start at 1, so SetActiveLevelGift can tell by it that
  // the window has just opened.
  int32_t _activeLevel = 0;
};

REGISTER_WINDOW(LevelGiftUIMediator);

void LevelGiftUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_base_development");
  window.Header().Button("base_power_monitor_progress_button", &Self::OnPowerUpClick).Yellow();
  // Both keep their height, so on a tablet they lie in the middle.
  Pane middle = window.Column().Grow().Spacing(0);
  middle.Space();
  Pane both = middle.Column();
  both.List<LevelGiftItemCell>(BIND(_strip)).Sideways().On("sp_shop_meadow");
  both.Part(BIND(_detail)).Size(0, 200);
  middle.Space();
}

void LevelGiftUIMediator::OnOpen() {
  _scrollView = _strip->Object().GetInChildren<engine::ScrollView>(true);
  LevelGiftModule& gifts = ModuleRefer::LevelGiftModule();
  FocusOnLevelGift(gifts.GetFirstActiveLevelGift(), false);
  gifts.SetReminded();
  RaiseEvent(EventConstant::LEVEL_GIFT_HUD_POINT_UPDATE);
  RaiseEvent(EventConstant::LEVEL_GIFT_HEAD_CLOSE);
  Listen().Answer<CityRewardLevelGiftParameter>(&Self::OnGetGiftCliam);
  Listen().EveryFrame([this] {
    if (debugLevel != -1) {
      // The exchange puts -1 back at once, so a level set from outside is scrolled to once and not
      // on every frame.
      FocusOnLevelGift(std::exchange(debugLevel, -1), true);
    }
  });
}

/// Brings the level to the middle, as far as the strip goes.
void LevelGiftUIMediator::FocusOnLevelGift(int32_t level, bool animate) {
  constexpr float Seconds = 1;
  SetActiveLevelGift(level);
  const float step = LevelGiftItemCell::Width + _strip->spacing.x;
  const float view = engine::RectOf(_scrollView->Object())->GetRect().width;
  // The furthest scroll: the length of all cells, without the spacing after the last one, less
  // what is in view.
  const float end = step * static_cast<float>(LevelGiftModule::MaxLevel()) - _strip->spacing.x - view;
  const float middle = step * static_cast<float>(level - 1) + (LevelGiftItemCell::Width - view) / 2;
  // With 20 levels, no spacing and a view of 1000, end is 4000. Level 10 gives 2250 - 375 = 1875,
  // level 1 gives -375 and becomes 0, level 20 gives 4375 and becomes 4000. The inner max is
  // needed because a strip shorter than the view has a negative end, and std::clamp requires its
  // bounds in order.
  const float x = -std::clamp(middle, 0.0f, std::max(0.0f, end));
  engine::RectTransform& content = *_scrollView->content;
  if (animate) {
    // Takes the way still to go, not the goal: from -500 to -1875 it is -1375.
    UIExtension::Glide(*_scrollView, {x - content.LocalPosition().x, 0}, Seconds);
  } else {
    content.SetLocalPosition({x, content.LocalPosition().y, 0});
  }
}

void LevelGiftUIMediator::SetActiveLevelGift(int32_t level) {
  const bool isFirstEnter = std::exchange(_activeLevel, level) == 0;
  // Each entry carries its own isSelected, so the old and the new marker change only when the
  // strip is fed again.
  ShowStrip();
  if (isFirstEnter) {
    _detail->Feed(level);
  } else {
    _detail->FlipTo(level);
  }
}

void LevelGiftUIMediator::ShowStrip() {
  std::vector<LevelGiftEntry> entries;
  for (int32_t level = 1, last = LevelGiftModule::MaxLevel(); level <= last; ++level) {
    entries.push_back({level, level == _activeLevel, To<&Self::SetActiveLevelGift>(this)});
  }
  _strip->SetItems(entries);
}

/// Leads on to the next gift, unless the player has chosen another one or gone on to another window by now.
void LevelGiftUIMediator::OnGetGiftCliam(bool, const BaseServiceResponse& response) {
  const auto* claimed = response.UserDataAs<int32_t>();
  if (!Object().ActiveSelf()) {
    ShowStrip();
    // Fed directly, as nobody would see the card turn.
    _detail->Feed(_activeLevel);
  } else if (claimed && *claimed != _activeLevel) {
    // The card shows another gift by now, so only the markers are out of date.
    ShowStrip();
  } else {
    FocusOnLevelGift(LevelGiftModule::GetNextActiveLevelGift(_activeLevel), true);
  }
}

void LevelGiftUIMediator::OnPowerUpClick() {
  PLBI::GetInstance().traceEvent("powerup", {},
                                 Json::Object({{"type", "level_gift"}, {"statistic_type", "enter"}}));
  Open<PowerUpUIMediator>();
}
