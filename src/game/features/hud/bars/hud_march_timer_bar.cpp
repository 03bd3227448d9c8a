// The player's marches at the side of the kingdom map, and the hint that is shown while troops fight in the
// city.
#include "data/config/beast.h"
#include "game/base/module_refer.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/military/rally/rally_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"

namespace {

// The one button a row offers. None stands for a state in which the player can do nothing with the
// march.
enum class MarchRowButton { None, Recall, SpeedUp, View };

/// Null leaves a sprite as it is.
struct MarchRowLook {
  const char* icon = nullptr;
  const char* fill = nullptr;
  MarchRowButton button = MarchRowButton::None;
};

// Depends on the march alone and changes nothing, so a row can ask again each second. A new state
// needs a case here, or it falls to the default and its row keeps the old pictures with its
// buttons disabled.
MarchRowLook LookOfMarch(const MarchDatabaseCell& march) {
  using enum MarchDatabaseCell::EnumState;
  using enum MarchRowButton;
  using Type = MarchDatabaseCell::EnumType;
  const char* const usual = "sp_march_queue_bar_a";
  const char* const working = "sp_march_queue_bar_b";
  switch (march.state) {
    case dig:
      // Shares its icon with encamping; the other bar tells the two apart.
      return {"sp_icon_march_queue_encamping", working, Recall};
    case encamping:
      return {"sp_icon_march_queue_encamping", usual, Recall};
    case marching:
      // Only here does the type matter as well as the state: reinforcing and trading troops have
      // their own icons, others on the way get the plain one.
      return {march.type == Type::reinforce ? "sp_icon_march_queue_reinforcing"
              : march.type == Type::trade   ? "sp_icon_march_queue_trading"
                                            : "sp_icon_march_queue_marching",
              usual, SpeedUp};
    case holding_wonder:
    case holding_mini_wonder:
    case holding_super_mine:
    case reinforcing:
    case repairing:
    case building:
    case defending:
      return {"sp_icon_march_queue_reinforcing", usual, Recall};
    case gathering:
    case gathering_super_mine:
      return {"sp_icon_march_queue_gathering", working, Recall};
    case rallying:
      return {"sp_icon_march_queue_rallying", usual, View};
    case rally_attacking:
      // Icon and bar stay null, so a row that was rallying before goes on with that look and only
      // its button is set.
      return {.button = View};
    case goHome:
      return {"sp_icon_march_queue_returning", usual, SpeedUp};
    case demolishing:
      return {nullptr, usual, Recall};
    default:
      // No sprite and no button: the row stays as it was last drawn, but can't be used.
      return {};
  }
}

}  // namespace

// One march in the list. SetData hands it over and draws it, and later calls of UpdateUI read the
// same MarchRow again, so a change is seen here only if it reaches the held row. UpdateUI and the
// clicks use it unchecked; SetData has to come first.
class HudMarchTimerRenderer : public BaseComponent {
 public:
  using Self = HudMarchTimerRenderer;
  static void Describe(WindowDescription<Self>& part);

  void SetData(MarchRow march);
  void UpdateUI();

 private:
  void OnView();
  void ShowButton(MarchRowButton wanted);
  void OnResponse() { MarchUtils::MarchGoto(_marchCell); }
  void OnSpeedup() { Open<MarchSpeedUpMediator>({.march = _marchCell}); }
  void OnCallback() {
    ModuleRefer::MarchModule().RecallMarch(_marchCell->kid, _marchCell->march_id, _callback);
  }

  Ref<engine::Slider> _slider;
  Ref<engine::Image> _type;
  Ref<engine::Image> _dino;
  Ref<engine::Text> _descriptionText;
  Ref<engine::Text> _durationText;
  Ref<engine::Button> _speedup;
  Ref<engine::Button> _callback;
  Ref<engine::Button> _view;
  MarchRow _marchCell;
};

REGISTER_PART(HudMarchTimerRenderer);

void HudMarchTimerRenderer::Describe(WindowDescription<Self>& part) {
  Pane row =
      part.Row().On("sp_panel_dark").Light().Spacing(6).Name("p_btn_march_queue").OnClick(&Self::OnResponse);
  Pane icons = row.Stack().Size(44, 44);
  icons.Image(BIND(_type, "p_icon_march_type"), "sp_icon_march_queue_marching").Size(40, 40);
  icons.Image(BIND(_dino, "p_icon_dino")).Size(28, 28).At(Edge::BottomRight, {-6, -6});
  Pane timer = row.Column().Grow().Spacing(0).Small();
  timer.Text(BIND(_descriptionText, "p_text_discription")).Size(0, 22);
  timer.Bar(BIND(_slider, "p_progress_bar_march_queue"))
      .Size(0, 24)
      .Caption(BIND(_durationText, "p_text_duration"));
  // The three buttons lie on one another in a space of 104 by 46. Speeding up starts out visible
  // and the others hidden, until ShowButton chooses.
  Pane buttons = row.Stack().Size(104, 46).Small();
  buttons.Button(BIND(_speedup, "p_btn_speed_up"), "id_uppercase_march_speedup", &Self::OnSpeedup)
      .Green()
      .Size(104, 46);
  buttons.Button(BIND(_callback, "p_btn_call_back"), "id_uppercase_recall", &Self::OnCallback)
      .Size(104, 46)
      .Hidden();
  buttons.Button(BIND(_view, "p_btn_view"), "id_uppercase_view", &Self::OnView).Size(104, 46).Hidden();
}

void HudMarchTimerRenderer::OnView() {
  // A march without a rally has no detail to open, so the click does nothing.
  if (_marchCell->rally_id > 0) {
    ModuleRefer::RallyModule().OpenRallyDetail(_marchCell->rally_id, _view);
  }
}

void HudMarchTimerRenderer::SetData(MarchRow march) {
  _marchCell = std::move(march);
  UpdateUI();
}

void HudMarchTimerRenderer::UpdateUI() {
  const MarchDatabaseCell& march = *_marchCell;
  const MarchRowLook look = LookOfMarch(march);
  _slider->SetValue(MarchUtils::GetTimerProgress(_marchCell));
  _durationText->SetText(MarchUtils::GetTimerClock(_marchCell));
  _descriptionText->SetText(march.GetTimerDescription(_descriptionText->GetText()));
  if (look.icon != nullptr) {
    ShowSprite(_type, look.icon);
  }
  if (look.fill != nullptr) {
    ShowSprite(Ref<engine::Image>(_slider->fillRect->Get<engine::Image>()), look.fill);
  }
  // No beast, or an id the config doesn't know, both end in null and hide the small picture. It
  // must be hidden explicitly, since the same row may have shown a beast before.
  const auto* beast = march.i_beast > 0 ? ConfigRefer::BeastConfig().Find(march.i_beast) : nullptr;
  SetVisible(_dino, beast != nullptr);
  if (beast != nullptr) {
    ShowSprite(_dino, beast->ImageChip);
  }
  ShowButton(look.button);
}

// With None the three are disabled but their visibility is left alone, so the last one shown stays
// in place, greyed out or not as the kit draws it. With Recall all are enabled and just _callback
// is visible.
void HudMarchTimerRenderer::ShowButton(MarchRowButton wanted) {
  using enum MarchRowButton;
  for (const auto& [button, kind] : {std::pair(_callback, Recall), {_speedup, SpeedUp}, {_view, View}}) {
    BrimGUIUtils::ButtonEnable(*button, wanted != None);
    if (wanted != None) {
      SetVisible(button, kind == wanted);
    }
  }
}

// Lists the player's own marches. Layout decides which rows exist and is run when a march comes or
// goes or the list is folded; Tick merely redraws the rows there are. Keeping the two apart spares
// rebuilding the list each second.
class HudMarchTimerBarMediator : public Window<> {
 public:
  using Self = HudMarchTimerBarMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  /// Rows that are shown while the list is collapsed.
  static constexpr size_t DEFAULT_ITEM_COUNT = 2;
  /// Further rows stand in a second column: below the first lie other buttons.
  static constexpr size_t ColumnLength = 3;

  void OnOpen() override;
  void OnMarchAddedOrDeleted(const MarchRow& march);
  void OnMarchModified(const MarchRow& march);
  void Layout();
  void Tick();
  void OnFold();

  static inline bool _collapsed = true;  // for the whole run of the game

  // The rows of both columns in order, the first column's before the second's. Layout clears it
  // together with the columns, so that no row is kept that has left the window.
  std::vector<Ref<HudMarchTimerRenderer>> _rows;
  Ref<PartList> _column;
  Ref<PartList> _secondColumn;
  Ref<engine::SceneObject> _slack;
  Ref<engine::Button> _collapseButton;
  Ref<engine::Button> _expandButton;
  Ref<engine::Text> _expandText;
};

REGISTER_WINDOW(HudMarchTimerBarMediator);

void HudMarchTimerBarMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Priority(10).Scene("KingdomScene");
  Pane list = window.Column().Name("p_anchor").Size(350, 0).At(Edge::TopLeft, {8, 122}).Spacing(4);
  list.Repeat<HudMarchTimerRenderer>(BIND(_column)).Spacing(4);
  // Begins at 366, which is 8 beyond the end of the first column: 8 + 350 = 358.
  Pane more = window.Column().Size(350, 0).At(Edge::TopLeft, {366, 122});
  more.Repeat<HudMarchTimerRenderer>(BIND(_secondColumn)).Spacing(4);
  Pane slack = list.Row(BIND(_slack, "p_slack")).Small();
  slack.Button(BIND(_collapseButton, "p_btn_collapse"), "id_collapse", &Self::OnFold).Size(140, 40);
  // The caption is empty here because Layout writes the number of hidden marches into it.
  slack.Button(BIND(_expandButton, "p_btn_expand"), "", &Self::OnFold)
      .Size(140, 40)
      .Caption(BIND(_expandText, "p_text_expand"));
}

void HudMarchTimerBarMediator::OnOpen() {
  Listen().EverySecond(&Self::Tick);
  Listen().On(DBRefer::MarchDatabase().OnAdd, &Self::OnMarchAddedOrDeleted);
  Listen().On(DBRefer::MarchDatabase().OnDelete, &Self::OnMarchAddedOrDeleted);
  Listen().On(DBRefer::MarchDatabase().OnModify, &Self::OnMarchModified);
  Layout();
}

void HudMarchTimerBarMediator::OnMarchAddedOrDeleted(const MarchRow& march) {
  // The database also reports marches of other players, which must not rebuild this list.
  if (march->uid == ModuleRefer::PlayerModule().Uid()) {
    Layout();
  }
}

/// Its new goal doesn't wait for the next second.
void HudMarchTimerBarMediator::OnMarchModified(const MarchRow& march) {
  if (march->uid == ModuleRefer::PlayerModule().Uid()) {
    Tick();
  }
}

// Rebuilds the rows from the database instead of patching them, so it may be called after whatever
// change.
void HudMarchTimerBarMediator::Layout() {
  auto marches =
      DBRefer::MarchDatabase().All([uid = ModuleRefer::PlayerModule().Uid()](const MarchDatabaseCell& march) {
        // Marches of the type rally_attack get no row and don't count towards the number on the
        // button either.
        return march.uid == uid && march.type != MarchDatabaseCell::EnumType::rally_attack;
      });
  std::ranges::sort(marches, {}, &MarchDatabaseCell::march_id);  // the oldest first
  // Has to be emptied before the loop, where its size decides both whether a march still fits and
  // in which column it goes.
  _rows.clear();
  _column->Clear();
  _secondColumn->Clear();
  for (const MarchRow& march : marches) {
    // With five marches, the collapsed list stops at two rows. Expanded, rows 0 to 2 go to the
    // first column and rows 3 and 4 to the second.
    if (!_collapsed || _rows.size() < DEFAULT_ITEM_COUNT) {
      const auto& column = _rows.size() < ColumnLength ? _column : _secondColumn;
      _rows.emplace_back(&column->Add<HudMarchTimerRenderer>())->SetData(march);
    }
  }
  // Two marches or fewer fit even when collapsed, so there is nothing to fold and both buttons go.
  SetVisible(_slack, marches.size() > DEFAULT_ITEM_COUNT);
  SetVisible(_expandButton, _collapsed);
  SetVisible(_collapseButton, !_collapsed);
  // Five marches with two rows give 3. When expanded it comes to 0, but then the button is hidden.
  _expandText->SetText(Utils::I18N("id_num_more", "0", marches.size() - _rows.size()));
}

void HudMarchTimerBarMediator::Tick() {
  for (const auto& row : _rows) {
    row->UpdateUI();
  }
}

void HudMarchTimerBarMediator::OnFold() {
  // Layout reads the flag, so it is turned over first.
  _collapsed = !_collapsed;
  Layout();
}

// Has neither state nor handlers: the hint shows as long as the window is open, and whoever opens
// it has to close it.
class HudCityMarchMediator : public Window<> {
 public:
  using Self = HudCityMarchMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Layer(UIMediatorType::Hud);
    Pane hint = window.Row().On("sp_panel_dark").Light().Size(460, 0).At(Edge::Top, {0, 110});
    hint.Image("sp_icon_attack").Size(44, 44);
    hint.Text("march_city_fight_hint").Large();
  }
};

REGISTER_WINDOW(HudCityMarchMediator);
