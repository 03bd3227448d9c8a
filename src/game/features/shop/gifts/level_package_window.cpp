// RecommendLevelGiftIapUIMediator: tells the player that a package is on offer for the level that he has
// reached.
#include "engine/animation/tween.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/gifts/level_gift_module.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/ui/kit.h"

// Tells of the latest level package in a popup, counts down its time and leads on to it. OnOpen
// first notes the reached level as told, then either closes at once or starts to listen and asks
// for the catalogue. Each catalogue update fetches the package of _level anew, and Tick shows its
// time on every frame, with a missing package counting as no time left. _level itself stays as it
// was at opening.
class RecommendLevelGiftIapUIMediator : public Window<> {
 public:
  using Self = RecommendLevelGiftIapUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateLevelPackageCache();
  void Tick();
  void OnViewPackageClick();
  void OnCloseClick();

  Ref<engine::RectTransform> _content;
  Ref<engine::Text> _slogan;
  Ref<engine::Text> _time;
  Ref<engine::Button> _viewButton;

  int32_t _level = 0;
  std::shared_ptr<IAPPackageData> _levelPackage;  // null once its time is over
};

REGISTER_WINDOW(RecommendLevelGiftIapUIMediator);

void RecommendLevelGiftIapUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Plain();
  Pane panel = window.Card(BIND(_content)).On("sp_panel_dark").Size(640, 0).At(Edge::Middle).Centered();
  Pane stage = panel.Stage().Size(0, 280);
  stage.Cover({}, "sp_shop_backdrop_gold");
  stage.Image("shop_art/sp_shop_package_level");
  panel.Heading(BIND(_slogan, "p_text_slogan")).Large();
  panel.Paragraph("base_development_support_description");
  panel.Figure("base_development_duration", BIND(_time, "p_value_time"), "sp_icon_time");
  panel.Foot().Button(BIND(_viewButton, "p_btn_view"), "id_uppercase_go_to", &Self::OnViewPackageClick);
  panel.IconButton({}, "sp_icon_close", &Self::OnCloseClick)
      .Name("p_btn_close")
      .Size(56, 56)
      .At(Edge::TopRight);
}

void RecommendLevelGiftIapUIMediator::OnOpen() {
  const int32_t reached = ModuleRefer::PlayerModule().StrongholdLevel();
  // Has to be read before the next line overwrites it, as the check below compares with the old
  // value.
  const int32_t told = LevelGiftModule::LastNotifyLevel();
  LevelGiftModule::SetLastNotifyLevel(reached);
  _level = ModuleRefer::LevelGiftModule().GetLatestPackage();
  // The package may have been bought while the news waited. An older one is none.
  if (_level == -1 || (told < reached && _level <= told)) {
    // Told at 5 and now at 8, a package of level 5 or lower is old news, while one of 6 to 8 is
    // shown. When the level told equals the one reached, only a missing package closes the popup.
    CloseSelf();
    return;
  }
  // Listens before it asks for the list, so that no update can slip by in between.
  Listen().Event(EventConstant::IAP_LIST_UPDATE, &Self::UpdateLevelPackageCache);
  Listen().EveryFrame(&Self::Tick);
  ModuleRefer::IAPModule().LoadIAPList(true);
  // Shows what the module knows already; the list that was just asked for may come later.
  UpdateLevelPackageCache();
}

void RecommendLevelGiftIapUIMediator::UpdateLevelPackageCache() {
  _levelPackage = ModuleRefer::LevelGiftModule().GetLevelPackage(_level);
  _slogan->SetText(Utils::I18N("base_development_congrats_description", "0", _level));
  Tick();
}

void RecommendLevelGiftIapUIMediator::Tick() {
  const int64_t left = _levelPackage ? _levelPackage->GetLeftTime() : 0;
  _time->SetText(Utils::FormatSimpleTime(left));
  BrimGUIUtils::ButtonEnable(*_viewButton, left > 0);
}

/// As a popup it would cover the package's window.
void RecommendLevelGiftIapUIMediator::OnViewPackageClick() {
  // Not null here, since Tick enables the button only while the package has time left.
  LevelGiftModule::GoLevelPackage(_levelPackage);
  CloseSelf();
}

/// The offer shrinks into the button under which it can be found later.
void RecommendLevelGiftIapUIMediator::OnCloseClick() {
  constexpr float FlightSeconds = 0.3f;
  const auto target =
      UIManager::Instance().FindGameObject(UINameConstant::HudResourceBarMediator, "p_btn_iap");
  // Without the button on screen there is nowhere to fly to, so the popup just closes.
  if (!target) {
    CloseSelf();
    return;
  }
  // Size and place change side by side over the same 0.3 s. The window closes after just that
  // time; closing sooner would cut the flight short.
  engine::TweenScale(*_content, engine::Vector3(0.01f), FlightSeconds);
  engine::TweenPosition(*_content, target->Place().Position(), FlightSeconds);
  Listen().After(FlightSeconds, &Self::CloseSelf);
}
