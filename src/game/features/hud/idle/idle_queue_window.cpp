// IdleQueueUIMediator: all that the player can keep busy, and the way to it.
#include "data/db/bookmark.h"
#include "data/db/city_tile.h"
#include "data/db/quest.h"
#include "game/base/event_constant.h"
#include "game/base/job_events.h"
#include "game/base/march_events.h"
#include "game/base/module_refer.h"
#include "game/features/hud/idle/idle_queue_layouts.h"
#include "game/features/hud/idle/idle_queue_module.h"
#include "game/ui/kit.h"
#include "util/ui/ui_extension.h"

// Shows the kinds of queues as layouts in one scrolling popup and keeps them current while it is
// open. Opening maps each kind to its layout, feeds the layouts, subscribes to changes and only
// then scrolls to the queue named in the hint. Events refresh just the layouts they concern, while
// a tick each second refreshes the whole map. Closing releases the layouts through the same map.
class IdleQueueUIMediator : public Window<std::optional<IdleQueueHint>> {
 public:
  using Self = IdleQueueUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const IdleQueueHint& hint) override;
  void OnClose() override;
  void ListenForChanges();
  /// Turns to the queue that the player was reminded of, unless he has seen it already.
  void Move2Cell(const IdleQueueHint& hint);

  Ref<engine::ScrollView> _scroll;
  Ref<BuildingIdleQueueLayout> _buildingLayout;
  Ref<TrainingIdleQueueLayout> _trainingLayout;
  Ref<TechIdleQueueLayout> _techLayout;
  Ref<MarchIdleQueueLayout> _marchLayout;
  Ref<IntelligenceIdleQueueLayout> _intelligenceLayout;
  Ref<DonationIdleQueueLayout> _donationLayout;
  Ref<LimitChestIdleQueueLayout> _limitTimeChestLayout;
  Ref<TimerQuestIdleQueueLayout> _timerQuestLayout;
  Ref<BeastDungeonIdleQueueLayout> _dungeonBeastLayout;
  Ref<KingdomWarIdleQueueLayout> _kingdomWarLayout;
  OrderedMap<std::string, IdleQueueLayout*> _layoutMap;  // by the kind of queue
};

REGISTER_WINDOW(IdleQueueUIMediator);

void IdleQueueUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_overview").Size(900, 620);
  Pane layouts = window.Scroll(BIND(_scroll, "p_scroll"));
  layouts.Part(BIND(_buildingLayout));
  layouts.Part(BIND(_trainingLayout));
  layouts.Part(BIND(_techLayout));
  layouts.Part(BIND(_marchLayout));
  layouts.Part(BIND(_intelligenceLayout));
  layouts.Part(BIND(_donationLayout));
  layouts.Part(BIND(_limitTimeChestLayout));
  layouts.Part(BIND(_timerQuestLayout));
  layouts.Part(BIND(_dungeonBeastLayout));
  layouts.Part(BIND(_kingdomWarLayout));
}

void IdleQueueUIMediator::OnOpen(const IdleQueueHint& hint) {
  using namespace IdleQueueConstant;
  _layoutMap = {{BUILD, _buildingLayout.Get()},
                {TRAIN, _trainingLayout.Get()},
                {TECH, _techLayout.Get()},
                {MARCH, _marchLayout.Get()},
                {INTELLIGENCE, _intelligenceLayout.Get()},
                {ALLIANCE, _donationLayout.Get()},
                {LIMITED_TIME_CHEST, _limitTimeChestLayout.Get()},
                {TIMER_QUEST, _timerQuestLayout.Get()},
                {DUNGEON_BEAST, _dungeonBeastLayout.Get()},
                {KINGDOM_WAR, _kingdomWarLayout.Get()}};
  // Feeding comes before ListenForChanges, so on this opening no event can call UpdateUI on a
  // layout that has not had its FeedData yet.
  for (const auto& [type, layout] : _layoutMap) {
    layout->FeedData({});
  }
  ListenForChanges();
  Move2Cell(hint);
}

void IdleQueueUIMediator::ListenForChanges() {
  // Takes a pointer to one of the Ref fields and gives back a handler; the field is looked up when
  // the event fires, not when the handler is made.
  const auto update = [this](auto layout) { return [this, layout] { (this->*layout)->UpdateUI(); }; };
  // The event's job is not examined, so the three layouts that a job may concern are refreshed
  // together.
  Listen().Event<JobChangedEvent>([this] {
    _buildingLayout->UpdateUI();
    _techLayout->UpdateUI();
    _trainingLayout->UpdateUI();
  });
  Listen().Event<MarchChangedEvent>(update(&Self::_marchLayout));
  Listen().Event(EventConstant::CITY_EXT_CHANGED, update(&Self::_trainingLayout));
  Listen().Event(EventConstant::ALLIANCE_TECH_CD_UPDATE, update(&Self::_donationLayout));
  Listen().Event(EventConstant::JOIN_ALLIANCE, update(&Self::_donationLayout));
  Listen().Event(EventConstant::LIMITED_TIME_CHEST_UPDATE, update(&Self::_limitTimeChestLayout));
  Listen().On(DBRefer::IntelligenceDatabase().OnBatchChanged, update(&Self::_intelligenceLayout));
  Listen().On(DBRefer::TimerQuestDatabase().OnBatchChanged, update(&Self::_timerQuestLayout));
  Listen().On(DBRefer::CityTileDatabase().OnBatchChanged, update(&Self::_dungeonBeastLayout));
  // Catches what changes with time alone. It is also the only refresh of the kingdom war layout,
  // which none of the listeners above names.
  Listen().EverySecond([this] {
    for (const auto& [type, layout] : _layoutMap) {
      layout->UpdateUI();
    }
  });
}

void IdleQueueUIMediator::OnClose() {
  for (const auto& [type, layout] : _layoutMap) {
    layout->Release();
  }
}

void IdleQueueUIMediator::Move2Cell(const IdleQueueHint& hint) {
  IdleQueueModule& module = ModuleRefer::IdleQueueModule();
  // An empty queue type means that there is nothing to point at, and a marked hint was followed
  // before; both leave the scroll position as it is.
  if (hint.queueType.empty() || module.IsTipMarked(hint)) {
    return;
  }
  // With "train" and "stable", say, the training layout is centred and then told to highlight
  // "stable". A kind that is not in the map moves nothing, yet the hint is still marked below.
  if (IdleQueueLayout* layout = _layoutMap.Get(hint.queueType)) {
    UIExtension::CenterOn(*_scroll, *engine::RectOf(layout->Object()), 1);
    layout->HighlightSlot(hint.subType);
  }
  module.MarkTip(hint);
}
