// ChooseChestUIMediator: the altar at which choice chests are turned into what the player has picked.
#include "base/parse_number.h"
#include "data/config/items.h"
#include "data/config/lottery.h"
#include "data/db/package.h"
#include "framework/core/sound_manager.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/daily/chests/altar_slot.h"
#include "game/features/daily/chests/choose_module.h"
#include "game/features/daily/chests/parameters.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/inventory/items/parameters.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/window_effects.h"
#include "net/requests/item.h"
#include "util/ui/ui_extension.h"

// Turns choice chests into the picked items and holds the result back until both the effect and
// the server are done. The picks live in ChooseModule: the selection window writes them there and
// raises an event, on which ShowAltar builds the places anew. Convert sends the request and starts
// the effect together, and the end of each leads to TryShowResult, which acts when neither
// _isAwaited nor _isPlaying is left. If the window closes earlier, the reward is told through
// ChooseModule, by OnClose when it has already arrived and by TellResult when it comes later.
class ChooseChestUIMediator : public Window<ChooseChestParameter> {
 public:
  using Self = ChooseChestUIMediator;
  static void Describe(WindowDescription<Self>& window);

  /// What a conversion has given is shown as soon as its effect is over.
  void TakeResult(Amounts reward);

 private:
  void OnOpen(const ChooseChestParameter& given) override;
  void OnClose() override;
  void ShowCount();
  void ShowButtons();
  void ShowAltar();
  void ClearAltar();
  void ShowSlots(bool isShown);
  void OnConvertButtonCallBack();
  void OnBatchConvertButtonCallBack();
  void Convert(int64_t amount, Lockable lockable);
  void PlayCollectionEffect();
  void TryShowResult();
  // Either flag alone keeps the buttons off and the result back.
  bool IsConverting() const { return _isPlaying || _isAwaited; }
  // A reference to the module's own list, so clearing it in OnClose clears it for the selection
  // window too.
  static ChooseModule::Picks& SelectedList() { return ModuleRefer::ChooseModule().SelectedList(); }

  Ref<BaseIcon> item_icon;
  Ref<engine::Text> item_count_value;
  Ref<engine::RectTransform> item_root;
  Ref<engine::RectTransform> item_left_root;
  Ref<engine::RectTransform> item_right_root;
  // The pattern that ShowAltar copies; it is not shown itself.
  Ref<ChooseAnimaitonItem> item_template;
  Ref<engine::SceneObject> effect_state_w;
  Ref<engine::SceneObject> effect_state_s;
  Ref<engine::RectTransform> _effectRoot;
  Ref<engine::Button> convert_button;
  Ref<engine::Button> batch_convert_button;

  int32_t group_id = 0;
  // The copies made by ShowAltar. This window has to destroy them, which ClearAltar does.
  std::vector<Ref<ChooseAnimaitonItem>> chooseAnimationItemList;
  EffectCreater effect_collection;
  // The amount window opened for a batch, kept so that its callback can close it.
  int _useWindow = 0;
  bool _isPlaying = false;  // the effect
  bool _isAwaited = false;  // the server's answer
  Amounts _reward;          // until it is shown
};

REGISTER_WINDOW(ChooseChestUIMediator);

namespace {

/// To a player who has left the altar, too.
void TellResult(const BaseServiceResponse& response) {
  Amounts reward;
  // The keys are item numbers written as text: a member "101" with the value 5 becomes reward[101]
  // = 5. A key that is not a number is passed over.
  for (const Json::Member& member : response.payload["reward"].Members()) {
    if (const auto item = ToInt(member.Key())) {
      reward[*item] = member.value.AsLong();
    }
  }
  // The window is looked up when the answer comes and not captured with the request, because the
  // player may have closed it in between.
  if (auto* altar = FindWindow<ChooseChestUIMediator>()) {
    altar->TakeResult(std::move(reward));
  } else {
    ModuleRefer::ChooseModule().Tell(std::move(reward));
  }
}

}  // namespace

void ChooseChestUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_quantum_converter").Sample([] {
    return ChooseChestParameter{ConfigRefer::ItemlistConfig().s2i("item_chest_wishes")};
  });
  Pane stage = window.Stage().Grow();
  Pane altar = stage.Stack(BIND(item_root, "p_content_center")).Size(640, 380);
  altar.Image(BIND(effect_state_w, "vfx_ui_altar_item_w"), "sp_glow")
      .Size(380, 380)
      .At(Edge::Middle, {0, 0})
      .Tinted({0.55f, 0.8f, 1, 0.8f});
  altar.Image(BIND(effect_state_s, "vfx_ui_altar_item_s"), "sp_glow")
      .Size(460, 460)
      .At(Edge::Middle, {0, 0})
      .Tinted({1, 0.85f, 0.3f, 1});
  // The order of these layers gives the depth: the right root comes before the altar's picture and
  // the left root after it, so a place that moves to the right root passes behind the altar.
  // Swapping them would turn the circle inside out.
  altar.Slot(BIND(item_right_root, "p_right_root")).Size(2, 2).At(Edge::Middle, {0, 0});
  altar.Image("daily_art/sp_altar").Size(250, 290).At(Edge::Middle, {0, 0});
  altar.Slot(BIND(_effectRoot, "p_effect_root")).Size(2, 2).At(Edge::Middle, {0, 0});
  altar.Slot(BIND(item_left_root, "p_left_root")).Size(2, 2).At(Edge::Middle, {0, 0});
  altar.Part(BIND(item_template, "p_animation_slot")).Size(112, 112).At(Edge::Middle, {0, 0}).Hidden();
  Pane chest = stage.CardRow().Size(230, 100).At(Edge::TopLeft, {12, 12});
  chest.Part(BIND(item_icon, "p_icon_currency")).Size(80, 80);
  chest.Text(BIND(item_count_value, "p_value_currency")).Large().Bold().Centered();
  window.Text("convert_tap_slots_tip").Centered();
  Pane foot = window.Foot();
  foot.Button(BIND(batch_convert_button, "p_btn_batch_convert"), "id_uppercase_rapid_convert",
              &Self::OnBatchConvertButtonCallBack);
  foot.Button(BIND(convert_button, "p_btn_convert"), "id_uppercase_convert", &Self::OnConvertButtonCallBack);
}

void ChooseChestUIMediator::OnOpen(const ChooseChestParameter& given) {
  const ItemlistConfigCell* chest = ConfigRefer::ItemlistConfig().Find(given.item_id);
  // Para1 of a chest item is the key of its choice group. An unknown item and an item without a
  // group both end in the branch below, since the places need the group to open the choice.
  const auto* group = chest ? ConfigRefer::ChooseChestGroupConfig().Find(chest->Para1) : nullptr;
  if (group == nullptr) {
    NLogger::Error("no choice chest {0}", given.item_id);
    CloseSelf();
    return;
  }
  group_id = group->InternalId;
  const auto icon = IconOf::Item(given.item_id);
  icon->UiTipsType = BaseIcon::BaseIconData::UITipsType::None;
  item_icon->FeedData(icon);
  ShowAltar();
  ShowCount();
  // Subscribed after the early return, so a window that closes itself does not react to picks or
  // package changes without a group.
  Listen().Event(EventConstant::CHOOSE_CHEST_CONFIRM, &Self::ShowAltar);
  Listen().On(DBRefer::PackageDatabase().OnBatchChanged, &Self::ShowCount);
}

void ChooseChestUIMediator::OnClose() {
  ClearAltar();
  // The picks are dropped with the window, and the next visit starts with an empty altar.
  SelectedList().clear();
  // A reward is still here when the answer came before the end of the effect. Its callback is
  // bound weakly to this window, so this is the last chance to tell the player.
  if (!_reward.empty()) {
    ModuleRefer::ChooseModule().Tell(std::exchange(_reward, {}));
  }
}

void ChooseChestUIMediator::ShowCount() {
  const int64_t count = DBRefer::PackageDatabase().GetUserItemCount(Given().item_id);
  item_count_value->SetText("×" + AmountFormat::Whole(count));
  // This also runs when the package changes in the middle of a conversion. Without IsConverting in
  // the condition, the new count would switch the buttons on again before the result is shown.
  BrimGUIUtils::ButtonEnable(*convert_button, count > 0 && !IsConverting());
  BrimGUIUtils::ButtonEnable(*batch_convert_button, count > 0 && !IsConverting());
  // Has to follow the two calls above, because it greys only buttons that are enabled.
  ShowButtons();
}

/// Without a wish they are grey, and a tap says what is missing.
void ChooseChestUIMediator::ShowButtons() {
  for (const Ref<engine::Button>& button : {convert_button, batch_convert_button}) {
    if (button->IsEnabled()) {
      SetGray(button, SelectedList().empty());
    }
  }
}

void ChooseChestUIMediator::ClearAltar() {
  for (const auto& slot : chooseAnimationItemList) {
    // The part is released while its object still exists; after Destroy the slot must not be used,
    // which is why the list is emptied below.
    slot->Release();
    engine::Destroy(&slot->Object());
  }
  chooseAnimationItemList.clear();
}

/// One place for each pick, or some empty ones.
void ChooseChestUIMediator::ShowAltar() {
  constexpr size_t default_count = 4;
  // Also called after each confirmed choice, so the old places have to go first or they would pile
  // up.
  ClearAltar();
  const ChooseModule::Picks& picks = SelectedList();
  const size_t count = picks.empty() ? default_count : picks.size();
  for (size_t index = 0; index < count; ++index) {
    engine::SceneObject& copy = engine::Instantiate(item_template->Object(), item_root.Get());
    // The copy comes from a hidden template and has to be switched on.
    copy.SetActive(true);
    auto* slot = copy.Get<ChooseAnimaitonItem>();
    // The offsets spread the places evenly: four of them start at 0.25, 0.5, 0.75 and 1, two at
    // 0.5 and 1. Counting from index + 1 puts the last one at exactly 1, the end of the round,
    // which is the same point as 0.
    slot->Feed(ChooseAnimationData{
        .group_id = group_id,
        .bengin_offset = static_cast<float>(index + 1) / static_cast<float>(count),
        .configCell = picks.empty() ? nullptr : picks[index],
        .left_root = item_left_root.Get(),
        .right_root = item_right_root.Get(),
    });
    chooseAnimationItemList.emplace_back(slot);
  }
  ShowButtons();
  // One of the two glows is on: the first while nothing is picked, the second once there are
  // picks.
  SetVisible(effect_state_w, picks.empty());
  SetVisible(effect_state_s, !picks.empty());
}

void ChooseChestUIMediator::ShowSlots(bool isShown) {
  SetVisible(effect_state_w, isShown);
  SetVisible(effect_state_s, false);
  for (const auto& slot : chooseAnimationItemList) {
    slot->SetBaseActive(isShown);
  }
}

void ChooseChestUIMediator::OnConvertButtonCallBack() {
  // A grey button can still be tapped, so the empty list has to be caught here before a request
  // goes out.
  if (SelectedList().empty()) {
    Toast("toast_convert_target_not_selected");
  } else {
    Convert(1, convert_button);
  }
}

void ChooseChestUIMediator::OnBatchConvertButtonCallBack() {
  if (SelectedList().empty()) {
    Toast("toast_convert_target_not_selected");
    return;
  }
  // The button handed over by the amount window is ignored, as that window closes in the next
  // step; Convert gets this window's own batch button to lock instead.
  const auto convert = [this](int32_t, int64_t amount, Lockable) {
    UIManager::Instance().Close(_useWindow);
    Convert(amount, batch_convert_button);
  };
  // The callback is wrapped in Weakly because it captures this window, which may be gone when the
  // player confirms the amount. The upper limit is the count at the moment of opening.
  _useWindow =
      Open<InventoryUseMediator>({.itemId = Given().item_id,
                                  .maxCount = DBRefer::PackageDatabase().GetUserItemCount(Given().item_id),
                                  .callback = Weakly<int32_t, int64_t, Lockable>(this, convert)});
}

/// The chests are opened at once: who leaves during the effect has converted them all the same.
void ChooseChestUIMediator::Convert(int64_t amount, Lockable lockable) {
  std::vector<int32_t> rewards;
  // The server gets the item number of each pick, in the order of the list, and one amount of
  // chests for all of them.
  for (const ChooseChestMainConfigCell* pick : SelectedList()) {
    rewards.push_back(pick->Item);
  }
  const auto request = std::make_shared<ItemUseChooseChestParameter>(Given().item_id, amount, rewards);
  // Set before the request is made, so an answer cannot be overwritten by it, and before the
  // effect starts, where ShowCount reads it to switch the buttons off.
  _isAwaited = true;
  // Success is bound to the module, which outlives this window, so the reward is told even after
  // the player has left. Failure is bound to the window: the empty reward merely ends the waiting,
  // and with the window closed there is nothing to end.
  ModuleRefer::InventoryModule()
      .UseItemNotBagView(request, lockable, Given().item_id)
      .Then(&ModuleRefer::ChooseModule(), &TellResult)
      .Else(this, [this] { TakeResult({}); });
  PlayCollectionEffect();
}

void ChooseChestUIMediator::PlayCollectionEffect() {
  // Has to come before ShowCount, which disables the buttons on account of it.
  _isPlaying = true;
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_CITY_SUMMON_ITEM);
  ShowSlots(false);
  ShowCount();
  // Weakly drops the callback when the window has closed during the effect; OnClose has then dealt
  // with the reward.
  PlayWindowEffect(effect_collection, PrefabPathConstant::VFX_UI_BEAST_DETAILS_GATHER, *_effectRoot,
                   Weakly(this, [this] {
                     _isPlaying = false;
                     TryShowResult();
                   }));
}

void ChooseChestUIMediator::TakeResult(Amounts reward) {
  // Cleared for an empty reward as well, otherwise a failed request would leave the altar hidden
  // and the buttons off.
  _isAwaited = false;
  _reward = std::move(reward);
  TryShowResult();
}

void ChooseChestUIMediator::TryShowResult() {
  // Called twice in a conversion, by the answer and by the end of the effect, in either order. The
  // first call finds the other flag still set and returns; the second one shows the result.
  if (IsConverting()) {
    return;
  }
  ShowSlots(true);
  ShowCount();
  if (!_reward.empty()) {
    // The exchange empties _reward as it hands it over, so OnClose does not tell the same reward
    // again. After a failure it is empty, and the altar comes back without a result window.
    Open<ChooseChestRewardUIMediator>({.reward = std::exchange(_reward, {}), .use_item_id = Given().item_id});
  }
}
