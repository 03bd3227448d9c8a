// LordTalentMediator: the two talent trees, with the unspent points, the two schemes and the reset.
#include <array>

#include "data/config/game_configs.h"
#include "data/config/lord.h"
#include "data/db/user_info.h"
#include "game/base/economy_events.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/inventory/items/parameters.h"
#include "game/features/inventory/talents/lord_talent_module.h"
#include "game/features/inventory/talents/parameters.h"
#include "game/features/inventory/talents/talent_cell.h"
#include "game/features/player/vip/parameters.h"
#include "game/features/player/vip/vip_module.h"
#include "game/ui/do_when_free.h"
#include "game/ui/kit.h"
#include "game/ui/message_boxes.h"
#include "game/ui/topology/topology_page.h"
#include "game/ui/whereabouts.h"

// Runs the talent window with its two trees, the unspent points, the scheme buttons and the reset.
// OnOpen sets up the trees and requests the data; the rest is filled in by OnDataReady, which also
// starts listening for changes. After that, events from the talent module and changes to the
// player's row drive the refreshes. A click on a scheme button passes the VIP check in the button
// itself, then reaches the window through clickHandler, which sends the request.
struct TalentButtonListInfo {
  int32_t id = -1;  // the scheme's number
  bool selected = false;
  Delegate<void(int32_t scheme, Lockable button)> clickHandler;
};

/// The button of one scheme. Switching is a right of VIPs.
class TalentGroupToggleButton : public Part<TalentButtonListInfo> {
 public:
  using Self = TalentGroupToggleButton;
  static void Describe(WindowDescription<Self>& part) {
    part.Size(0, 60);
    Pane looks =
        part.Stack(BIND(_switchBtn, "p_btn_switch")).Grow().OnClick(&Self::OnSwitchBtn).Centered().Bold();
    looks.Row().On("sp_btn_wood").Light().Text(BIND(_normalText));
    looks.Row(BIND(_selectedGo, "p_quick_switch_selected")).On("sp_card_on").Text(BIND(_selectedText));
  }

 private:
  void OnFeed(const TalentButtonListInfo& info) override {
    // The marked look lies in the same stack as the normal one, so both carry the number and
    // feeding only has to switch the marked one on or off.
    _normalText->SetText(std::to_string(info.id));
    _selectedText->SetText(std::to_string(info.id));
    SetVisible(_selectedGo, info.selected);
  }

  void OnSwitchBtn() {
    // The scheme already marked needs no request, and a button that hasn't been fed has no handler
    // to call.
    if (!HasItem() || Item().selected) {
      return;
    }
    const int32_t level =
        ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::DOUBLE_TALENT_VIP_LEVEL, 0);
    // Both conditions count: with a required level of 3, a player at level 5 whose VIP time is not
    // active still gets the offer. If the level isn't configured it is 0, and only the active
    // state decides.
    if (ModuleRefer::VipModule().UserVipLevel() >= level && ModuleRefer::VipModule().IsVipActive()) {
      // The handler leads to ShowSchemes, which feeds a new item while the old item's delegate is
      // still running. The copy keeps the delegate and the id alive until the call returns.
      const TalentButtonListInfo info = Item();  // the handler feeds this button anew
      info.clickHandler(info.id, _switchBtn);
    } else {
      OfferVip(level);
    }
  }

  static void OfferVip(int32_t level) {
    Open<MessageBoxOneMediator>({.Title = Utils::I18N("id_uppercase_activate_vip"),
                                 .Content = Utils::I18N("id_activate_vip_tip", "0", level),
                                 .ButtonText = Utils::I18N("id_uppercase_activate"),
                                 .ConfirmCallback = [] { Open<VipUIMediator>(); }});
  }

  Ref<engine::Button> _switchBtn;
  Ref<engine::Text> _normalText;
  Ref<engine::SceneObject> _selectedGo;
  Ref<engine::Text> _selectedText;
};

// Trees and schemes are numbered from 1 but tabs from 0, so each step between a tab and its tree
// adds or takes away one.
class LordTalentMediator : public Window<std::optional<LordTalentParameter>> {
 public:
  using Self = LordTalentMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // The order is that of the tabs and trees: index 0 is the title of tree 1.
  static constexpr std::array Titles{"talents_war_title", "talents_economy_title"};

  void OnOpen() override;
  void OnClose() override;
  void OnDataReady();
  int32_t FirstTree() const;
  void ShowSchemes(int32_t marked);
  void RefreshDynamicElements();
  void OnTreeChosen(int tab);
  void OnSchemeClicked(int32_t scheme, Lockable button);
  void ResetTalentButtonClick();
  void OnTalentChange(const TalentEvent& event);
  void OnTalentGroupChange();

  Ref<TabPages> _toogleTreeList;
  Ref<TopologyPage> _treeOne;
  Ref<TopologyPage> _treeTwo;
  Ref<engine::Text> _remainPoints;
  Ref<TalentGroupToggleButton> _toggleButton0;
  Ref<TalentGroupToggleButton> _toggleButton1;
  Ref<engine::Button> _resetBtn;
  // Set once by OnDataReady and not cleared again. Until then OnTreeChosen ignores the tabs.
  bool _isReady = false;
};

REGISTER_PART(TalentGroupToggleButton);
REGISTER_WINDOW(LordTalentMediator);

void LordTalentMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_talents");
  Pane row = window.Row().Grow();
  Pane side = row.Column().Size(210, 0).Grow();
  Pane tabs = side.Tabs(BIND(_toogleTreeList, "p_toggle_tree"), &Self::OnTreeChosen).Upright();
  tabs.Tab(Titles[0], "p_tab_1_nml").Tab(Titles[1], "p_tab_2_nml");
  Pane points = side.Card().Centered();
  points.Image("sp_icon_talent_point").Size(56, 56);
  points.Text(BIND(_remainPoints, "p_text_talent_points")).Bold();
  Pane schemes = side.Card().Centered();
  schemes.Text("talents_scheme_title").Small().Bold();
  Pane buttons = schemes.Grid(2);
  buttons.Part(BIND(_toggleButton0, "p_btn_quick_switch_1"));
  buttons.Part(BIND(_toggleButton1, "p_btn_quick_switch_2"));
  side.Button(BIND(_resetBtn, "p_btn_reset"), "id_uppercase_reset", &Self::ResetTalentButtonClick)
      .Red()
      .Size(210, 64);
  Pane trees = row.Stack().Grow();
  trees.Part(BIND(_treeOne, "p_talent_tree_1")).Grow();
  trees.Part(BIND(_treeTwo, "p_talent_tree_2")).Grow().Hidden();
}

void LordTalentMediator::OnOpen() {
  const auto& talents = ModuleRefer::TalentModule();
  _treeOne->SetUp(talents.GetTreeData(1), LordTalentCell::Prefab);
  _treeTwo->SetUp(talents.GetTreeData(2), LordTalentCell::Prefab);
  // Listening starts before the request, so an answer that comes within FetchData is not missed.
  Listen().Event(TalentEvent::TALENT_DATA_READY, &Self::OnDataReady);
  ModuleRefer::TalentModule().FetchData(this);
}

void LordTalentMediator::OnClose() {
  _treeOne->Release();
  _treeTwo->Release();
}

void LordTalentMediator::OnDataReady() {
  // The ready event may come more than once. A second pass would add every listener below again
  // and throw the player back to the first choice of tab.
  if (std::exchange(_isReady, true)) {
    return;
  }
  ShowSchemes(ModuleRefer::TalentModule().SchemeInForce());
  RefreshDynamicElements();
  // Comes after _isReady is set, since OnTreeChosen drops any choice made before that. Tree 2
  // becomes tab 1.
  _toogleTreeList->Select(FirstTree() - 1);
  Listen().Event<TalentEvent>(TalentEvent::TALENT_CHANGED, &Self::OnTalentChange);
  Listen().Event(TalentEvent::TALENT_GROUP_CHANGED, &Self::OnTalentGroupChange);
  Listen().On(DBRefer::UserInfoDatabase().OnModify,
              &Self::RefreshDynamicElements);  // a new level gives points
}

/// A guide's talent comes first, then the tree that the window was opened with.
int32_t LordTalentMediator::FirstTree() const {
  if (const auto* advised =
          ConfigRefer::LordTalentGroupConfig().Find(ModuleRefer::GuideModule().TargetType)) {
    return advised->Tree;
  }
  const auto& talents = ModuleRefer::TalentModule();
  // Without a given tree, the one with more points opens: 3 against 8 gives tree 2, while a tie
  // such as 5 against 5 gives tree 1.
  return Given().TreeId != 0 ? Given().TreeId : talents.GetTalentPoint(1) < talents.GetTalentPoint(2) ? 2 : 1;
}

// Feeds both buttons together, so at most one is marked. A number other than 1 or 2, such as the 0
// of a missing player row, marks neither.
void LordTalentMediator::ShowSchemes(int32_t marked) {
  const auto onClick = Weakly<int32_t, Lockable>(this, &Self::OnSchemeClicked);
  _toggleButton0->Feed({1, marked == 1, onClick});
  _toggleButton1->Feed({2, marked == 2, onClick});
}

void LordTalentMediator::RefreshDynamicElements() {
  const auto& talents = ModuleRefer::TalentModule();
  _remainPoints->SetText(Utils::I18N("talents_points_num", "0", talents.UnspentPoints()));
  // Reset needs at least one talent learned in the scheme in force, so this has to be worked out
  // again after each change of talents or scheme.
  BrimGUIUtils::ButtonEnable(*_resetBtn, talents.IsCanReset());
  for (int tab = 0; tab < std::ssize(Titles); ++tab) {
    _toogleTreeList->SetCaption(
        tab, Utils::I18N(Titles[tab]) + " " + std::to_string(talents.GetTalentPoint(tab + 1)));
  }
}

void LordTalentMediator::OnTreeChosen(int tab) {
  if (_isReady) {
    // Both pages are told, so the one left behind stops being shown as the other appears.
    _treeOne->SetShown(tab == 0);
    _treeTwo->SetShown(tab == 1);
    // Focus follows SetShown, when the chosen page is already on display. Without a guide target
    // the page isn't moved.
    if (const std::string& wanted = ModuleRefer::GuideModule().TargetType; !wanted.empty()) {
      (tab == 0 ? _treeOne : _treeTwo)->Focus(ConfigRefer::LordTalentGroupConfig().s2i(wanted));
    }
  }
}

/// The button is marked at once. If the server refuses, the mark goes back to the scheme in force.
void LordTalentMediator::OnSchemeClicked(int32_t scheme, Lockable button) {
  const SentRequest request = ModuleRefer::TalentModule().ChangeGroup(scheme, button);
  // An ignored request changes nothing, so the mark stays and no callbacks are attached.
  if (request.Result() == ServiceResult::Ignored) {
    return;
  }
  ShowSchemes(scheme);
  request.Then(this, [] { Toast("toast_quick_talent_success"); });
  // Reads the scheme when the refusal arrives and not when the button was clicked, so the mark
  // matches what is in force by then. Success needs no such step, as OnTalentGroupChange feeds the
  // buttons.
  request.Else(this, [this] { ShowSchemes(ModuleRefer::TalentModule().SchemeInForce()); });
}

/// An order under way may bring the other set or give the points back: the question is about what the player
/// sees by then.
void LordTalentMediator::ResetTalentButtonClick() {
  DoWhenFree(*this, _resetBtn, [here = Whereabouts()] {
    // Checked when the wait is over: the question opens only if the player is still in the same
    // place and still has something to reset.
    if (here.IsSame() && ModuleRefer::TalentModule().IsCanReset()) {
      Open<SingleItemUseOrBuyMediator>({.ItemId = "item_lord_talent_reset",
                                        .Title = Utils::I18N("id_uppercase_reset_talents"),
                                        .UseButtonLabel = Utils::I18N("id_uppercase_reset")});
    }
  });
}

// One talent touches one group, so only that group is refreshed in its tree. The points and
// captions depend on sums and are worked out anew.
void LordTalentMediator::OnTalentChange(const TalentEvent& event) {
  (event.TreeId == 1 ? _treeOne : _treeTwo)->Tree().Refresh(event.TalentGroupId);
  RefreshDynamicElements();
}

void LordTalentMediator::OnTalentGroupChange() {
  // The other scheme can differ in any group, so both trees are refreshed whole.
  _treeOne->Tree().Refresh();
  _treeTwo->Tree().Refresh();
  ShowSchemes(ModuleRefer::TalentModule().SchemeInForce());
  RefreshDynamicElements();
}
