// RallyDetailMediator: a rally, or the tearing down of a fortress, with all who take part on the player's
// side.
#include <set>

#include "data/config/map.h"
#include "data/db/alliance_fortress.h"
#include "game/base/march_events.h"
#include "game/base/module_refer.h"
#include "game/features/march/parameters.h"
#include "game/features/military/rally/parameters.h"
#include "game/features/military/rally/rally_slots.h"
#include "game/features/military/rally/rally_summary.h"
#include "game/features/military/wars/rally_data.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "net/requests/map.h"

// Shows one rally or demolition and keeps it current while it is on screen. OnOpen clears what an
// earlier opening left and listens for the rally's end even while the window is covered. OnShow
// goes back if that end has come, and otherwise adds the listeners that live only while shown and
// draws. Their handlers pick out what concerns this target and end in UpdateUI or in going back.
// UpdateUI also stores the target's coordinates, which the handlers for marches compare with.
class RallyDetailMediator : public Window<RallyDetailParameter> {
 public:
  using Self = RallyDetailMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const RallyDetailParameter& given) override;
  void OnShow() override;
  void OnRallyDataChange(const RallyEvent& event);
  void OnRallyDelete(const RallyEvent& event);
  void ListenToDemolition(const FakeRallyDataMarchFortress& demolition);
  void OnMarchesChanged(const MarchDatabase::RowList& marches);
  void OnMarchUpdate(const WarListEvent& event);
  void OnMarchRemove(const WarListEvent& event);
  void UpdateOrLeave();
  void UpdateUI();
  const IRallyData& Rally() const { return *Given().RallyData; }
  bool IsAbout(const RallyEvent& event) const;
  bool HaveRebelsLeft() const;

  Ref<RallySummary> _summary;
  Ref<PartList> _slots;
  // Set by UpdateUI from the leader of the defence. The handlers for marches know the target by
  // these coordinates alone.
  int32_t targetX = 0;
  int32_t targetY = 0;
  bool _hasEnded = false;  // also noticed below another window
};

REGISTER_WINDOW(RallyDetailMediator);

namespace {

/// One that is under way, or the player's against a camp before anybody has joined.
RallyDetailParameter SampleRally() {
  // The test accepts any row, so this is just the first rally at hand.
  if (const auto rally = DBRefer::RallyDatabase().First([](const RallyDatabaseCell&) { return true; })) {
    return {.RallyData = WarDataFactory::Create(rally)};
  }
  auto rally = std::make_shared<RallyDatabaseCell>();
  rally->kid = 1;
  rally->uid = ModuleRefer::PlayerModule().Uid();
  rally->alliance_id = ModuleRefer::PlayerModule().AllianceID();
  rally->type = RallyDatabaseCell::TYPE_RALLY_GVE;
  rally->i_boss = ConfigRefer::GveBossConfig().s2i("rebel_leader_1");
  rally->map_x = rally->map_y = 100;
  // With 100 of its 300 seconds gone, the sample still has 200 to count down.
  rally->time_start = ServerTime::Now() - 100;
  rally->time_end = rally->time_start + 300;
  rally->slots_num = 5;
  return {.RallyData = WarDataFactory::Create(rally)};
}

bool IsAt(int32_t x, int32_t y, int32_t otherX, int32_t otherY) {
  return x == otherX && y == otherY;
}

}  // namespace

void RallyDetailMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_rally_details").Sample(&SampleRally);
  auto [left, right] = window.Columns(3, 5);
  left.Part(BIND(_summary, "p_rally_summary"));
  right.Scroll().Repeat<RallySlot>(BIND(_slots, "p_item_content")).Empty("rally_no_defenders");
}

void RallyDetailMediator::OnOpen(const RallyDetailParameter&) {
  _hasEnded = false;
  // UpdateUI asks the old rows which members are unfolded, so rows of an earlier rally must not be
  // left here.
  _slots->Clear();
  // Registered for as long as the window is open, not only while shown, so OnShow can act on an
  // end that came in between. The |= keeps a noted end when another rally is removed later.
  Listen().Event<RallyEvent>(RallyEvent::RALLY_REMOVE,
                             [this](const RallyEvent& event) { _hasEnded |= IsAbout(event); });
}

/// Rebels have no rally, and their marches are numbered apart from the rallies.
bool RallyDetailMediator::IsAbout(const RallyEvent& event) const {
  return !MarchOf(Rally()) && Rally().Is(event.RallyId);
}

// True once the rebels' march has stopped marching or its row is gone. Where MarchOf gives no
// march, the answer is false and _hasEnded decides alone.
bool RallyDetailMediator::HaveRebelsLeft() const {
  const MarchRow rebels = MarchOf(Rally());
  return rebels && (rebels->state != MarchDatabaseCell::EnumState::marching ||
                    !DBRefer::MarchDatabase().GetMarch(rebels->march_id));
}

void RallyDetailMediator::OnShow() {
  Window::OnShow();
  // Checked before the listeners are added and anything is drawn, since the window would only show
  // something that is over.
  if (_hasEnded || HaveRebelsLeft()) {
    UIManager::Instance().BackToPrevious();
    return;
  }
  Listeners& listen = ListenWhileShown();
  listen.Event<RallyEvent>(RallyEvent::RALLY_UPDATE, &Self::OnRallyDataChange);
  listen.Event<RallyEvent>(RallyEvent::RALLY_REMOVE, &Self::OnRallyDelete);
  // Changes of a demolition arrive as events about single marches, those of a defence as batches
  // from the march database. For other rallies the two rally events above are enough.
  if (const auto* demolition = dynamic_cast<const FakeRallyDataMarchFortress*>(&Rally())) {
    ListenToDemolition(*demolition);
  } else if (Rally().IsDefense()) {
    listen.On(DBRefer::MarchDatabase().OnBatchChanged, &Self::OnMarchesChanged);
  }
  UpdateUI();
}

void RallyDetailMediator::ListenToDemolition(const FakeRallyDataMarchFortress& demolition) {
  ListenWhileShown().Event<WarListEvent>(WarListEvent::MARCH_UPDATE, &Self::OnMarchUpdate);
  ListenWhileShown().Event<WarListEvent>(WarListEvent::MARCH_REMOVE, &Self::OnMarchRemove);
  const RallyDatabaseCell& place = *demolition.RallyCell();
  SendRequest(MapGetBuildingInfoParameter(place.kid, place.map_x, place.map_y))
      .Then(this, [this](const BaseServiceResponse& response) {
        // The capacity comes after the first drawing, so only the summary is refreshed and the
        // rows stay. An answer without the field leaves the summary as it is.
        if (response.payload.Has("capacity")) {
          _summary->fakeFortressCapacity = response.payload["capacity"].AsLong();
          _summary->Refresh();
        }
      });
}

void RallyDetailMediator::OnRallyDataChange(const RallyEvent& event) {
  if (IsAbout(event)) {
    UpdateUI();
  }
}

void RallyDetailMediator::OnRallyDelete(const RallyEvent& event) {
  if (IsAbout(event)) {
    UIManager::Instance().BackToPrevious();
  }
}

/// Defenders come and go without a change of the rally. Whoever turns back begins his way home elsewhere.
void RallyDetailMediator::OnMarchesChanged(const MarchDatabase::RowList& marches) {
  if (HaveRebelsLeft()) {
    UIManager::Instance().BackToPrevious();
  } else if (std::ranges::any_of(marches, [this](const MarchRow& march) {
               // One matching march is enough, and the whole batch leads to a single redraw. A
               // march on its way home counts wherever it starts, the others only if they start or
               // end at the target.
               return march->state == MarchDatabaseCell::EnumState::goHome ||
                      IsAt(march->end_x, march->end_y, targetX, targetY) ||
                      IsAt(march->start_x, march->start_y, targetX, targetY);
             })) {
    UpdateUI();
  }
}

void RallyDetailMediator::OnMarchUpdate(const WarListEvent& event) {
  const MarchDatabaseCell& march = *event.March;
  const bool isGoingThere = IsAt(march.end_x, march.end_y, targetX, targetY);
  // Somebody who is tearing down the place is still there, so the list can't have run empty
  // through him and a redraw will do.
  if (march.IsInFortressDemolishing() && isGoingThere) {
    UpdateUI();
  } else if (march.state == MarchDatabaseCell::EnumState::goHome &&
             (isGoingThere || IsAt(march.start_x, march.start_y, targetX, targetY))) {
    // Whoever goes home may have been the last one, so here the window may have to close.
    UpdateOrLeave();
  }
}

void RallyDetailMediator::OnMarchRemove(const WarListEvent& event) {
  const MarchDatabaseCell& march = *event.March;
  if (march.IsInFortressDemolishing() && IsAt(march.end_x, march.end_y, targetX, targetY)) {
    UpdateOrLeave();
  }
}

void RallyDetailMediator::UpdateOrLeave() {
  // Used for demolitions, which are over for this window when nobody attacks any more.
  if (Rally().GetAttackMembers().empty()) {
    UIManager::Instance().BackToPrevious();
  } else {
    UpdateUI();
  }
}

void RallyDetailMediator::UpdateUI() {
  using Kind = RallySlotData::Kind;
  const auto& rally = Given().RallyData;
  const WarMember target = rally->GetDefendLeader();
  targetX = target.X;
  targetY = target.Y;
  _summary->Feed(rally);

  // Only one side is listed: the defenders if the rally is a defence, else the attackers.
  WarMembers members = rally->IsDefense() ? rally->GetDefendMembers() : rally->GetAttackMembers();
  // Oldest march first. Members without a march count as 0 and come before the rest, and the
  // stable sort keeps equal ones in their order: times of 30, none and 10 become none, 10, 30.
  std::ranges::stable_sort(
      members, {}, [](const WarMember& member) { return member.MarchCell ? member.MarchCell->ctime : 0; });
  // Has to be gathered before SetItems replaces the rows. It goes by uid and not by position, so a
  // row stays unfolded when others join or leave above it.
  std::set<int64_t> open;
  for (size_t i = 0; i < _slots->Count(); ++i) {
    open.insert(_slots->At<RallySlot>(i).OpenMember());
  }
  std::vector<RallySlotData> slots;
  // Numbers the rows from 1 in the order they are added, so members come first, then free places,
  // then the lock.
  const auto add = [&](Kind kind, const WarMember& member = {}) {
    slots.push_back({.rally = rally,
                     .index = static_cast<int32_t>(slots.size()) + 1,
                     .kind = kind,
                     .member = member,
                     .isOpen = kind == Kind::Member && open.contains(member.Uid)});
  };
  for (const WarMember& member : members) {
    if (member.MarchCell) {  // a city's lord and a monster have none
      add(Kind::Member, member);
    }
  }
  const int64_t places = rally->IsDefense() ? rally->GetDefendMaxSlots() : rally->GetAttackMaxSlots();
  // Members without a row of their own take up a place too: 5 places and 3 members leave 2 empty
  // rows, even if one of the three was skipped above. The signed size matters, since with more
  // members than places the difference is negative and the loop doesn't run.
  for (int64_t free = places - std::ssize(members); free > 0; --free) {
    add(Kind::Empty);
  }
  const bool isDemolition = dynamic_cast<const FakeRallyDataMarchFortress*>(rally.get()) != nullptr;
  // Only an attack by rally whose slots aren't limited ends with a locked row.
  if (!rally->IsDefense() && !rally->IsSlotLimited() && !isDemolition) {
    add(Kind::Lock);
  }
  _slots->SetItems(slots);
}
