// IdleQueueUIMediator: all that the player can keep busy, and the way to it.
#include "data/db/bookmark.h"
#include "data/db/city_tile.h"
#include "data/db/quest.h"
#include "game/base/event_constant.h"
#include "game/base/job_events.h"
#include "game/base/march_events.h"
#include "game/base/module_refer.h"
#include "game/features/hud/idle/idle_queue.h"
#include "game/features/hud/idle/idle_queue_module.h"
#include "game/ui/kit.h"
#include "util/ui/ui_extension.h"

class IdleQueueSlot : public Part<IdleQueue> {
 public:
  using Self = IdleQueueSlot;
  static void Describe(WindowDescription<Self>& part);

  void UpdateUI();
  bool IsShown() const { return _state.isShown; }
  bool IsOf(const std::string& subType) const { return Item().subType == subType; }
  void Highlight() { SetVisible(_higilight, true); }

 private:
  void OnFeed(const IdleQueue&) override;
  void OnGotoClick();

  Ref<engine::Text> _name;
  Ref<engine::SceneObject> _caseNormal;
  Ref<engine::Text> _desc;
  Ref<engine::Image> _iconTick;
  Ref<engine::SceneObject> _caseOngoing;
  Ref<engine::Text> _target;
  Ref<engine::Slider> _slider;
  Ref<engine::Text> _timeValue;
  Ref<engine::Button> _gotoButton;
  Ref<engine::Text> _gotoLabel;
  Ref<engine::SceneObject> _higilight;
  IdleQueueState _state;
};

REGISTER_PART(IdleQueueSlot);

void IdleQueueSlot::Describe(WindowDescription<Self>& part) {
  Pane row = part.CardRow().On("sp_card_dark");
  row.Cover(BIND(_higilight, "p_highlight"), "sp_card_on").Hidden();
  row.Text(BIND(_name, "p_text_name")).Bold().Share(1);
  Pane present = row.Stack().Size(0, 48).Share(2);
  Pane normal = present.Row(BIND(_caseNormal, "p_case_normal")).Grow();
  normal.Text(BIND(_desc, "p_text_status"));
  normal.Image(BIND(_iconTick, "p_icon_tick"), "sp_sign_check").Size(32, 32);
  Pane ongoing = present.Column(BIND(_caseOngoing, "p_case_ongoing")).Grow().Spacing(0).Small();
  ongoing.Text(BIND(_target, "p_text_target")).Size(0, 20);
  ongoing.Bar(BIND(_slider, "p_progress_bar")).Size(0, 26).Caption(BIND(_timeValue, "p_value_time"));
  row.Stack().Size(130, 48).Button(BIND(_gotoButton, "p_btn_goto"), "", &Self::OnGotoClick)
      .Size(130, 48)
      .Caption(BIND(_gotoLabel, "p_text_goto"));
}

void IdleQueueSlot::OnFeed(const IdleQueue&) {
  SetVisible(_higilight, false);
  UpdateUI();
}

void IdleQueueSlot::UpdateUI() {
  _state = Item().Read();
  SetVisible(*this, _state.isShown);
  if (!_state.isShown) {
    return;
  }
  _name->SetText(_state.title);
  _desc->SetText(_state.status);
  SetVisible(_iconTick, _state.isTicked);
  SetVisible(_caseNormal, !_state.progress);
  SetVisible(_caseOngoing, _state.progress.has_value());
  if (_state.progress) {
    SetVisible(_target, !_state.progress->target.empty());
    _target->SetText(_state.progress->target);
    _slider->SetValue(_state.progress->done);
    _timeValue->SetText(_state.progress->timeLeft);
  }
  SetVisible(_gotoButton, _state.go != nullptr);
  _gotoLabel->SetText(Utils::I18N(_state.goLabel));
}

void IdleQueueSlot::OnGotoClick() {
  const auto go = _state.go;  // it may close the window
  go(engine::RectOf(_gotoButton->Object()));
}

class IdleQueueLayout : public Part<IdleQueueGroup> {
 public:
  using Self = IdleQueueLayout;
  static void Describe(WindowDescription<Self>& part);

  void UpdateUI();
  void HighlightSlot(const std::string& subType);
  const std::string& QueueType() const { return _type; }

 private:
  void OnFeed(const IdleQueueGroup& group) override;

  Ref<engine::Image> _icon;
  Ref<engine::Text> _title;
  Ref<PartList> _slots;
  std::string _type;
};

REGISTER_PART(IdleQueueLayout);

void IdleQueueLayout::Describe(WindowDescription<Self>& part) {
  Pane card = part.CardRow();
  Pane head = card.Column().Size(150, 0).Centered().Spacing(0);
  head.Image(BIND(_icon, "p_icon_type")).Size(72, 72);
  head.Text(BIND(_title, "p_text_title")).Bold().Size(150, 26);
  card.Column().Repeat<IdleQueueSlot>(BIND(_slots, "p_slots")).Spacing(6);
}

void IdleQueueLayout::OnFeed(const IdleQueueGroup& group) {
  _type = group.type;
  ShowSprite(_icon, group.icon);
  _title->SetText(Utils::I18N(group.title));
  _slots->SetItems(group.queues);
  UpdateUI();
}

void IdleQueueLayout::UpdateUI() {
  bool isAnyShown = false;
  for (size_t index = 0; index < _slots->Count(); ++index) {
    auto& slot = _slots->At<IdleQueueSlot>(index);
    slot.UpdateUI();
    isAnyShown = isAnyShown || slot.IsShown();
  }
  SetVisible(*this, isAnyShown);
}

void IdleQueueLayout::HighlightSlot(const std::string& subType) {
  for (size_t index = 0; index < _slots->Count(); ++index) {
    auto& slot = _slots->At<IdleQueueSlot>(index);
    if (slot.IsOf(subType)) {
      slot.Highlight();
    }
  }
}

class IdleQueueUIMediator : public Window<std::optional<IdleQueueHint>> {
 public:
  using Self = IdleQueueUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const IdleQueueHint& hint) override;
  void UpdateUI();
  /// Turns to the queue that the player was reminded of, unless he has seen it already.
  void Move2Cell(const IdleQueueHint& hint);

  Ref<engine::ScrollView> _scroll;
  Ref<PartList> _layouts;
};

REGISTER_WINDOW(IdleQueueUIMediator);

void IdleQueueUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_overview").Size(900, 620);
  window.Scroll(BIND(_scroll, "p_scroll")).Repeat<IdleQueueLayout>(BIND(_layouts, "p_layouts"));
}

void IdleQueueUIMediator::OnOpen(const IdleQueueHint& hint) {
  _layouts->SetItems(IdleQueueGroup::All());
  Listen().EverySecond(&Self::UpdateUI);
  Listen().Event<JobChangedEvent>(&Self::UpdateUI);
  Listen().Event<MarchChangedEvent>(&Self::UpdateUI);
  for (const char* event : {EventConstant::CITY_EXT_CHANGED, EventConstant::ALLIANCE_TECH_CD_UPDATE,
                            EventConstant::LIMITED_TIME_CHEST_UPDATE}) {
    Listen().Event(event, &Self::UpdateUI);
  }
  Listen().On(DBRefer::IntelligenceDatabase().OnBatchChanged, &Self::UpdateUI);
  Listen().On(DBRefer::TimerQuestDatabase().OnBatchChanged, &Self::UpdateUI);
  Listen().On(DBRefer::CityTileDatabase().OnBatchChanged, &Self::UpdateUI);
  Move2Cell(hint);
}

void IdleQueueUIMediator::UpdateUI() {
  for (size_t index = 0; index < _layouts->Count(); ++index) {
    _layouts->At<IdleQueueLayout>(index).UpdateUI();
  }
}

void IdleQueueUIMediator::Move2Cell(const IdleQueueHint& hint) {
  IdleQueueModule& module = ModuleRefer::IdleQueueModule();
  if (hint.queueType.empty() || module.IsTipMarked(hint)) {
    return;
  }
  for (size_t index = 0; index < _layouts->Count(); ++index) {
    auto& layout = _layouts->At<IdleQueueLayout>(index);
    if (layout.QueueType() == hint.queueType) {
      UIExtension::CenterOn(*_scroll, *engine::RectOf(layout.Object()), 1);
      layout.HighlightSlot(hint.subType);
    }
  }
  module.MarkTip(hint);
}
