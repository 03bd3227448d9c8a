// CityPveFirstWinUIMediator: a victory, whose rewards appear one after the other and then fly to the bag.
// PveCityChestRewardUIMediator: the chest at the end of a chapter.
#include "data/config/city_pve.h"
#include "engine/animation/tween.h"
#include "engine/ui/canvas.h"
#include "framework/core/sound_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/expedition/parameters.h"
#include "game/features/shop/fly_in.h"
#include "game/startup/missed_results.h"
#include "game/ui/icons/icon_cells.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "game/ui/sound_when_done.h"

// ---- Victory ----

class CityPveFirstWinUIMediator : public Window<CityPveFirstWinParameter> {
 public:
  using Self = CityPveFirstWinUIMediator;
  // Also the delay before the first one, so five rewards are all visible after about one second.
  static constexpr float interval = 0.2f;  // seconds between two rewards
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const CityPveFirstWinParameter& given) override;
  void OnClose() override;
  void ShowNext();

  // What the icons show and what flies to the bag on closing. It is a copy, because a first win
  // replaces the given list.
  std::vector<Reward> _rewards;
  Ref<engine::Text> _location;
  Ref<engine::Image> _glow;
  Ref<engine::Image> _picture;
  Ref<PartList> _icons;
  // The index of the next icon to reveal, which is also the number revealed so far.
  size_t _shownIcons = 0;
};
REGISTER_WINDOW(CityPveFirstWinUIMediator);

void CityPveFirstWinUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_victory").Size(1080, 0).Sample([] {
    // With isFirstWin set, the rewards come from the first config row, so none need to be given
    // here.
    return CityPveFirstWinParameter{.isFirstWin = true,
                                    .cityPveMainId = ConfigRefer::CityPveMainConfig().Rows()[0]->InternalId};
  });
  window.Text(BIND(_location, "p_text_location")).Centered();
  Pane stage = window.Stage().Size(0, 220).Stack();
  stage.Image(BIND(_glow, "p_glow"), "sp_glow").Size(260, 260).At(Edge::Middle, {});
  stage.Image(BIND(_picture, "p_icon_victory"), "sp_expedition_victory").Size(190, 190).At(Edge::Middle, {});
  window.Heading("id_rewards").Centered();
  window.Card().Size(0, 150).Repeat<BaseIcon>(BIND(_icons, "p_rewards")).Sideways().Spacing(30).Size(0, 92);
  window.Foot().Button("id_uppercase_claim", &Self::CloseSelf).Name("p_btn_confirm");
}

void CityPveFirstWinUIMediator::OnOpen(const CityPveFirstWinParameter& given) {
  MissedResults::NoteSeen(MissedResults::Battle);
  const auto* level = ConfigRefer::CityPveMainConfig().Find(given.cityPveMainId);
  _location->SetText(PlaceOfBattle(given.cityPveMainId, given.specialLevel));
  _rewards = given.rewards;
  // A first win replaces the given rewards instead of adding to them: two kill rewards and one
  // resource make three icons, in that order. If the level is not in the config, the given rewards
  // stay.
  if (given.isFirstWin && level) {
    _rewards = level->KillRewards;
    _rewards.insert(_rewards.end(), level->KillResourceRewards.begin(), level->KillResourceRewards.end());
  }
  // The list and the counter are reset together, since ShowNext uses the counter as an index into
  // the list.
  _icons->Clear();
  _shownIcons = 0;
  for (const Reward& reward : _rewards) {  // each has its place from the start: the row would leap aside
    auto& icon = _icons->Add<BaseIcon>();
    icon.FeedData(IconOf::Named(IconOf::Goods(reward.i_id, reward.num)));
    // An alpha of 0 hides the icon without taking it out of the row. GetOrAdd also makes sure of
    // the CanvasGroup, which ShowNext uses without a check.
    icon.Object().GetOrAdd<engine::CanvasGroup>().alpha = 0;
  }
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_BATTLE_VICTORY);
  // Starts at a fifth of its size; OutBack then grows it slightly past full size before it settles
  // at 1.
  _picture->Place().SetLocalScale(engine::Vector3(0.2f));
  engine::TweenScale(_picture->Place(), engine::Vector3(1), 0.5f).SetEase(engine::Ease::OutBack);
  // Each loop adds half a turn in 8 seconds to where the last one ended, so the glow turns on
  // without a jump, once around in 16 seconds.
  engine::TweenLocalRotationBy(_glow->Place(), {0, 0, 180}, 8).SetLoops(-1, engine::Tween::Loop::Incremental);
  Listen().After(interval, &Self::ShowNext);
}

// Reveals one icon and books its own next call. Three rewards appear at 0.2, 0.4 and 0.6 seconds;
// the call at 0.8 finds the counter equal to the count and books no more. With no rewards the
// first call already ends the chain.
void CityPveFirstWinUIMediator::ShowNext() {
  if (_shownIcons < _icons->Count()) {
    _icons->At<BaseIcon>(_shownIcons++).Object().Get<engine::CanvasGroup>()->alpha = 1;
    Listen().After(interval, [this] { ShowNext(); });
  }
}

// The whole list flies, even if the window is closed before each icon has been revealed. The event
// is raised with or without rewards.
void CityPveFirstWinUIMediator::OnClose() {
  if (!_rewards.empty()) {
    FlyIn(_rewards);
  }
  RaiseEvent(EventConstant::BATTLE_RESULT_CLOSE);
}

// ---- The chest ----

class PveCityChestRewardUIMediator : public Window<PVECityRewardParameter> {
 public:
  using Self = PveCityChestRewardUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const PVECityRewardParameter& given) override;
  // Shuts the way out by the escape key while an answer is due, as Wait does for the close button.
  bool IsPreventESC() override { return _isWaitingResp; }
  /// Until the server has answered, the window stays open.
  void Wait(bool isWaiting);
  void OnClaimClick();

  // Set through Wait alone, so that it agrees with the close button. It also keeps a second tap
  // from sending another claim.
  bool _isWaitingResp = false;
  Ref<engine::Button> _closeBtn;
  Ref<TableView> _rewards;
  Ref<engine::Text> _lockedHint;
  Ref<engine::Button> _claimBtn;
};
REGISTER_WINDOW(PveCityChestRewardUIMediator);

void PveCityChestRewardUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_expedition_chest").Size(760, 0).Sample([] {
    return PVECityRewardParameter{.chapterConfig = ConfigRefer::CityPveMainConfig().Rows()[0]};
  });
  window.CloseButton(BIND(_closeBtn, "p_comp_btn_close"));
  window.Stage().Size(0, 180).Image("sp_expedition_chest");
  window.List<TableViewBaseIconComponent>(BIND(_rewards, "p_table_reward"))
      .Sideways()
      .Centered()
      .Size(0, 160);
  window.Paragraph(BIND(_lockedHint, "p_text_locked"), "expedition_chest_locked_tip").Centered();
  window.Foot().Button(BIND(_claimBtn, "p_btn_claim"), "id_uppercase_claim", &Self::OnClaimClick);
}

void PveCityChestRewardUIMediator::OnOpen(const PVECityRewardParameter& given) {
  const auto* chapter = given.chapterConfig ? given.chapterConfig->Chapter2Cell() : nullptr;
  // Without a level or its chapter there is nothing to show. OnClaimClick relies on this check
  // when it uses chapterConfig without one of its own.
  if (chapter == nullptr) {
    CloseSelf();
    return;
  }
  std::vector<IconOf::Data> icons;
  // Items come first and resources after them, in a single row.
  for (const auto* rewards : {&chapter->ChapterRewardItemlist, &chapter->ChapterRewardResource}) {
    for (const Reward& reward : *rewards) {
      icons.push_back(IconOf::Named(IconOf::Goods(reward.i_id, reward.num)));
    }
  }
  _rewards->SetItems(icons);
  // Exactly one of the two is visible: the claim button for an earned chest, the hint for a locked
  // one.
  SetVisible(_claimBtn, !given.locked);
  SetVisible(_lockedHint, given.locked);
  Wait(false);
}

void PveCityChestRewardUIMediator::Wait(bool isWaiting) {
  _isWaitingResp = isWaiting;
  _closeBtn->SetEnabled(!isWaiting);
}

void PveCityChestRewardUIMediator::OnClaimClick() {
  if (!_isWaitingResp) {
    const SentRequest request =
        PlayWhenDone(PrefabPathConstant::SFX_CLAIM,
                     ModuleRefer::CityPVEModule().SendOpenChest(Given().chapterConfig->Chapter, _claimBtn));
    // Waits only if the request was really sent. With another result the window can still be
    // closed and the button tapped again.
    Wait(request.Result() == ServiceResult::Sent);
    // Success closes the window; a failure ends the wait, so the player can try again or leave.
    request.Then(this, &Self::CloseSelf).Else(this, [this] { Wait(false); });
  }
}
