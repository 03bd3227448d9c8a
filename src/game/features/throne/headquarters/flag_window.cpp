// HeadquarterFlagUIMediator: the chief chooses the kingdom's flag.
#include "data/config/game_configs.h"
#include "data/config/kingdom_war.h"
#include "data/db/row_time.h"
#include "game/base/game_config_name_constant.h"
#include "game/features/throne/parameters.h"
#include "game/ui/kit.h"
#include "net/requests/kingdom_war.h"

// Lets one flag be picked from the list the server sends and submits it after a question. The
// window owns the choice in _activeFlag; cells only report taps and are fed again from _flags
// after each change. A cooldown, counted from the time given at opening, blocks both choosing and
// confirming. Tick keeps the countdown and the button in step with it, every second and after each
// redraw.
struct HeadquarterFlagItemData {
  int32_t flagInternalId = 0;
  bool isSelected = false;
};

class HeadquarterFlagItemCell : public ListCell<HeadquarterFlagItemData> {
 public:
  using Self = HeadquarterFlagItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const HeadquarterFlagItemData& data) override;
  void OnToggleClick();

  Ref<engine::Image> _flagImage;
  Ref<engine::Image> _selObj;
};

class HeadquarterFlagUIMediator : public Window<HeadquarterFlagParameter> {
 public:
  using Self = HeadquarterFlagUIMediator;
  static void Describe(WindowDescription<Self>& window);

  /// Another tap on the chosen flag takes the choice back.
  void OnFlagClicked(int32_t flag);

 private:
  void OnOpen(const HeadquarterFlagParameter& given) override;
  void ShowFlags();
  void Tick();
  void OnConfrimClick();
  // Worked out afresh at each call, so taps and the button follow the clock without a stored
  // countdown.
  int64_t CoolDownLeftTime() const { return RowTime::Until(Given().cooldownTime); }

  // Kept from the server's answer so that a tap can rebuild the cells without another request.
  std::vector<int32_t> _flags;
  int32_t _activeFlag = 0;  // 0 for none
  Ref<TableView> _itemTable;
  Ref<engine::Text> _cdText;
  Ref<engine::Button> _confirmBtn;
};

REGISTER_PART(HeadquarterFlagItemCell);
REGISTER_WINDOW(HeadquarterFlagUIMediator);

void HeadquarterFlagItemCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 170).Card().Name("p_toggle_flag").OnClick(&Self::OnToggleClick);
  card.Cover(BIND(_selObj, "p_selected"), "sp_card_on");
  card.Row().Centered().Image(BIND(_flagImage, "p_icon_flag")).Size(130, 130);
}

void HeadquarterFlagItemCell::OnFeed(const HeadquarterFlagItemData& data) {
  const auto* flag = ConfigRefer::KingdomWarFlagConfig().Find(data.flagInternalId);
  // A flag that the config doesn't know gets an empty sprite name instead of a null access.
  ShowSprite(_flagImage, flag ? flag->Icon() : "");
  SetVisible(_selObj, data.isSelected);
}

void HeadquarterFlagItemCell::OnToggleClick() {
  if (auto* window = FindWindow<HeadquarterFlagUIMediator>()) window->OnFlagClicked(Item().flagInternalId);
}

void HeadquarterFlagUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_zone_flag").Size(760, 440).Sample([] { return HeadquarterFlagParameter(); });
  window.Text("throne_flag_select_tip").Name("p_text_discription").Small().Centered();
  window.List<HeadquarterFlagItemCell>(BIND(_itemTable, "p_item_table"), 4);
  Pane foot = window.Foot();
  foot.Text(BIND(_cdText, "p_text_cd")).Fit();
  foot.Button(BIND(_confirmBtn, "p_btn_confirm"), "id_uppercase_confirm", &Self::OnConfrimClick);
}

void HeadquarterFlagUIMediator::OnOpen(const HeadquarterFlagParameter& given) {
  // Negative ids become 0, the value the rest of the window takes for no choice.
  _activeFlag = std::max(0, given.kingdomFlgInternalId);
  Listen().EverySecond(&Self::Tick);
  // Sets the text and the button at once; otherwise they would be wrong until the first second has
  // passed.
  Tick();
  SendRequest(KingdomWarGetFlagListParameter(), Lockable::Screen())
      .Then(this, [this](const BaseServiceResponse& response) {
        _flags.clear();
        for (const Json& flag : response.payload["list"].Items()) _flags.push_back(flag.AsInt());
        ShowFlags();
      });
}

void HeadquarterFlagUIMediator::ShowFlags() {
  std::vector<HeadquarterFlagItemData> items;
  for (const int32_t flag : _flags) {
    items.push_back({flag, flag == _activeFlag});
  }
  _itemTable->SetItems(items);
  // The button depends on _activeFlag, so it has to follow a new choice without waiting for the
  // next second.
  Tick();
}

void HeadquarterFlagUIMediator::OnFlagClicked(int32_t flag) {
  if (CoolDownLeftTime() == 0) {
    // With flag 3 chosen, a tap on 3 gives 0 and a tap on 5 gives 5. Taps during the cooldown
    // change nothing.
    _activeFlag = flag == _activeFlag ? 0 : flag;
    ShowFlags();
  }
}

void HeadquarterFlagUIMediator::Tick() {
  const int64_t left = CoolDownLeftTime();
  SetVisible(_cdText, left > 0);
  _cdText->SetText(left > 0 ? Utils::I18N("id_cooldown") + " " + Utils::FormatSimpleTime(left) : "");
  // Both conditions are needed: 90 seconds left disable the button whatever is chosen, and so does
  // an ended cooldown with no flag.
  BrimGUIUtils::ButtonEnable(*_confirmBtn, left == 0 && _activeFlag != 0);
}

void HeadquarterFlagUIMediator::OnConfrimClick() {
  // Checked again here because the button's state is only as recent as the last Tick.
  if (CoolDownLeftTime() > 0 || _activeFlag == 0) return;
  // The config value is in seconds and the question names full hours: 86400 gives 24, and 5400 is
  // cut to 1.
  const int32_t hours =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::KINGDOM_FLAG_CHANGE_CD, 0) / 3600;
  Ask("id_uppercase_zone_flag", "throne_flag_select_confirm", "0", hours).OnYes(this, [this] {
    // The flag is read when the player says yes. The window closes on success and on failure
    // alike.
    SendRequest(KingdomWarSetKingdomFlagParameter(_activeFlag), Lockable::Screen())
        .Then(this, &Self::CloseSelf)
        .Else(this, &Self::CloseSelf);
  });
}
