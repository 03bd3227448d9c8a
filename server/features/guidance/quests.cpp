// Quests and chapters. A quest's Param is the number that it asks for; its way names the building. Each chain
// shows one quest at a time.
#include <set>

#include "server/db/beast.h"
#include "server/db/chapter_quest_group.h"
#include "server/db/user_quest.h"
#include "server/features/alliance/alliances.h"
#include "server/features/beast/beasts.h"
#include "server/features/buildings/buildings.h"
#include "server/features/buildings/land.h"
#include "server/features/dungeon_run/runs.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/research.h"
#include "server/features/equipment/equipment.h"
#include "server/features/expedition/levels.h"
#include "server/features/hero/heroes.h"
#include "server/features/mail/mail.h"
#include "server/features/march/marches.h"
#include "server/features/military/rallies.h"
#include "server/op/chapter_quest.h"
#include "server/op/quest.h"
#include "server/rules/operation.h"
#include "server/table/chapter_quest_group.h"
#include "server/table/chapter_quest_main.h"
#include "server/table/equipment_group.h"
#include "server/table/goto.h"
#include "server/table/quest_main.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

constexpr int64_t Active = 0, Complete = 1, Claimed = 2;  // states of quests and chapters
// Quests of chapters and of the other chains share user_quest. This chain marks those whose row is
// in chapter_quest_main; the others have theirs in quest_main.
constexpr int64_t ChapterChain = 0;

void Advance(Call& call, const db::UserQuest& quest, int64_t done) {
  // `done` is the whole number reached, not what is added. With 5 needed, 7 shows as 5 and
  // completes the quest. While a quest is active its number can also fall; once complete or
  // claimed it is left alone.
  if (quest.status == Active) {
    auto& changed = call.Edit(quest);
    changed.show_complete_num = std::min(done, quest.show_need_total_num);
    changed.status = done >= quest.show_need_total_num ? Complete : Active;
  }
}

void CountForQuests(Call& call, std::string_view type, int64_t count) {
  for (const db::UserQuest* quest : call.All<db::UserQuest>(call.uid)) {
    if (quest->type == type) {
      // What has been counted so far is kept in the shown number itself, so a deed counts only for
      // quests that have already begun.
      Advance(call, *quest, quest->show_complete_num + count);
    }
  }
}

int64_t CountBeasts(Call& call) {
  return std::ranges::count(call.All<db::Beast>(call.uid), 1, &db::Beast::is_unlock);
}

/// A keepsake isn't made by any smith.
int64_t CountPiecesOfSuits(Call& call) {
  return std::ranges::count_if(call.All<db::UserEquipment>(call.uid), [](const db::UserEquipment* owned) {
    return Row<table::EquipmentGroup>(owned->i_equipment_group).SuitGroup != 0;
  });
}

/// For quests that ask for what somebody may have already: a building, an alliance, land, a beast, a hero,
/// equipment or a squad in the caves; and for those that ask for more researches than there are left.
void CompareState(Call& call) {
  for (const db::UserQuest* quest : call.All<db::UserQuest>(call.uid)) {
    if (quest->type == "building") {
      // The chain tells in which of the two tables the quest's row is found. Its way leads to a
      // row of goto, whose Param names the building.
      const int64_t way = quest->chain == ChapterChain
                              ? Row<table::ChapterQuestMain>(quest->i_quest).GotoIdNew
                              : Row<table::QuestMain>(quest->i_quest).GotoIdNew;
      const db::CityTile* building = BestBuilding(call, Row<table::Goto>(way).Param);
      // Without such a building the level counts as 0.
      Advance(call, *quest, building ? building->level : 0);
    } else if (quest->type == "alliance") {
      Advance(call, *quest, AllianceOf(call) != 0 ? 1 : 0);
    } else if (quest->type == "clearing") {
      Advance(call, *quest, ReclaimedAreas(call));
    } else if (quest->type == "research") {
      Advance(call, *quest,
              std::max(quest->show_complete_num, quest->show_need_total_num - ResearchesLeft(call)));
    } else if (quest->type == "taming") {
      Advance(call, *quest, CountBeasts(call));
    } else if (quest->type == "hiring") {
      Advance(call, *quest, std::ssize(call.All<db::Hero>(call.uid)));
    } else if (quest->type == "forging") {
      Advance(call, *quest, CountPiecesOfSuits(call));
    } else if (quest->type == "exploring" && IsSquadIn(call, 0)) {
      // A squad already in the caves counts as one, and never lowers what deeds have counted.
      Advance(call, *quest, std::max<int64_t>(quest->show_complete_num, 1));
    }
  }
}

template <class Quest>
void BeginQuest(Call& call, const Quest& row, int64_t chain) {
  // The status and the number reached aren't touched. Whoever begins a quest in a row that exists
  // already has to reset them, as GoOnWithChapter does with the number.
  auto& quest = call.Own<db::UserQuest>(row.InternalId);
  quest.chain = chain;
  quest.type = row.Type;
  // A Param that holds no number asks for 1.
  quest.show_need_total_num = Json(row.Param).AsLong(1);
}

/// The quest that comes behind `priority` in a chain; null at its end.
const table::QuestMain* NextInChain(int64_t chain, int64_t priority) {
  const table::QuestMain* next = nullptr;
  for (const auto& quest : Rows<table::QuestMain>()) {
    const bool isLater = quest.Chain == chain && quest.Priority > priority;
    // Takes the lowest Priority above the given one, so the rows may stand in any order: of 10, 30
    // and 20, the one behind 10 is 20.
    next = isLater && (!next || quest.Priority < next->Priority) ? &quest : next;
  }
  return next;
}

/// Whoever had done all main quests goes on with those that have come since: the next thing to be built.
void GoOnWithMainQuests(Call& call) {
  constexpr int64_t MainChain = 1;
  // A main quest that is still there, even one complete but not collected, means that the chain
  // isn't at its end.
  if (std::ranges::any_of(call.All<db::UserQuest>(call.uid),
                          [](const db::UserQuest* quest) { return quest->chain == MainChain; })) {
    return;
  }
  for (const auto* quest = NextInChain(MainChain, 0); quest;
       quest = NextInChain(MainChain, quest->Priority)) {
    const db::CityTile* building =
        quest->Type == "building" ? BestBuilding(call, Row<table::Goto>(quest->GotoIdNew).Param) : nullptr;
    // Quests of other types are passed over, and so are those for a building that the player
    // doesn't have. With a building of level 5 and quests for 4 and 6, the one for 6 is begun.
    if (building && building->level < Json(quest->Param).AsLong()) {
      BeginQuest(call, *quest, MainChain);
      return CompareState(call);
    }
  }
}

void BeginChapter(Call& call, const table::ChapterQuestGroup& chapter) {
  auto& row = call.Own<db::ChapterQuestGroup>();
  row.i_chapter_quest_group = chapter.InternalId;
  row.status = Active;
  // The quests of the former chapter have to go first: CollectQuestReward looks at all quests of
  // this chain to tell whether the chapter is done.
  for (const db::UserQuest* quest : call.All<db::UserQuest>(call.uid)) {
    if (quest->chain == ChapterChain) {
      call.Remove(*quest);
    }
  }
  for (const auto& quest : Rows<table::ChapterQuestMain>()) {
    if (quest.Chapter == chapter.InternalId && quest.IsUse == 1) {
      BeginQuest(call, quest, ChapterChain);
    }
  }
  // Quests that ask for something the player has already are complete from the start.
  CompareState(call);
}

/// A chapter may have got other quests since it was begun. What is done stays done, and nobody who has
/// completed it has to go back.
void GoOnWithChapter(Call& call) {
  // For each quest of the chapter in use, this adds a missing row, starts one again whose type has
  // changed, and leaves the rest as it is.
  const auto chapter = call.Own<db::ChapterQuestGroup>();
  for (const auto& row : Rows<table::ChapterQuestMain>()) {
    if (row.Chapter != chapter.i_chapter_quest_group || row.IsUse != 1) {
      continue;
    }
    const auto* quest = call.Find<db::UserQuest>(call.uid, row.InternalId);
    if (quest == nullptr) {
      BeginQuest(call, row, ChapterChain);
      // In a chapter still active the new quest is open. In one that is complete or claimed it
      // counts as claimed, so it neither asks for anything nor gives a reward.
      call.Own<db::UserQuest>(row.InternalId).status = chapter.status == Active ? Active : Claimed;
    } else if (quest->status == Active && quest->type != row.Type) {
      // What was counted for the former type means nothing for the new one, so the number starts
      // again from 0 before the new type and goal are set.
      call.Edit(*quest).show_complete_num = 0;
      BeginQuest(call, row, ChapterChain);
    }
    // The client shows a way to whatever isn't complete.
    if (const auto& known = call.Get<db::UserQuest>(call.uid, row.InternalId); known.status == Claimed) {
      // A quest added as claimed just above has a number of 0, which would show as unfinished.
      call.Edit(known).show_complete_num = known.show_need_total_num;
    }
  }
  CompareState(call);
}

/// Whoever knows the game has the first chapters behind him.
void BeginQuests(Call& call, Account account) {
  std::set<int64_t> chains;
  for (const auto& quest : Rows<table::QuestMain>()) {
    // insert succeeds only for the first row of a chain, so each chain is begun once. Its
    // priorities have to lie above 0 for the search from 0 to find the first quest.
    if (chains.insert(quest.Chain).second) {
      BeginQuest(call, *NextInChain(quest.Chain, 0), quest.Chain);
    }
  }
  BeginChapter(call,
               Row<table::ChapterQuestGroup>(ByAccount(account, "chapter_1", "chapter_3", "chapter_3")));
}

void Claim(int64_t& status) {
  // Takes the status by reference and marks it, so a second claim is refused. Callers claim before
  // they grant.
  Require(status != Claimed, refusal::AlreadyDone);
  Require(status == Complete, "This isn't finished yet.");
  status = Claimed;
}

// The last stage, because BeginChapter compares the quests with what the lord owns, and other
// handlers for new players give him some of that, such as his first equipment.
const OnNewPlayer beginQuests(&BeginQuests, OnNewPlayer::Stage::Last);
const OnLogin goOnWithMainQuests(&GoOnWithMainQuests);
const OnLogin goOnWithChapter(&GoOnWithChapter);
/// What quests count, each by its type.
constexpr std::pair<DeedKind, std::string_view> CountedDeeds[] = {
    {deed::Trained, "training"},     {deed::Researched, "research"}, {deed::Slain, "hunting"},
    {deed::Collected, "harvest"},    {deed::Gathered, "gathering"},  {deed::Summoned, "summoning"},
    {deed::WonLevel, "city_pve"},    {deed::Explored, "exploring"},  {deed::HelpedAllies, "helping"},
    {deed::CalledRally, "rallying"},
};

void CountDeed(Call& call, const Deed& deed) {
  // Deeds that aren't in the table are passed over. The count comes with the deed, so one report
  // can advance a quest by several steps.
  for (const auto& [kind, questType] : CountedDeeds) {
    if (kind == deed.kind) {
      CountForQuests(call, questType, deed.count);
    }
  }
}

const OnDeed countDeeds(&CountDeed);
// These deeds aren't counted: the quests look at what the player has now. The change therefore has
// to be made before the deed is reported.
const OnDeed questsOfBuildings(deed::Built, [](Call& call, const Deed&) { CompareState(call); });
const OnDeed questsOfLand(deed::Cleared, [](Call& call, const Deed&) { CompareState(call); });
const OnDeed questsOfAlliances(deed::JoinedAlliance, [](Call& call, const Deed&) { CompareState(call); });
const OnDeed questsOfBeasts(deed::Tamed, [](Call& call, const Deed&) { CompareState(call); });
const OnDeed questsOfHeroes(deed::GainedHero, [](Call& call, const Deed&) { CompareState(call); });
const OnDeed questsOfEquipment(deed::Forged, [](Call& call, const Deed&) { CompareState(call); });

}  // namespace

OPERATION(Quest, GetUserQuestList) {
  for (const db::UserQuest* quest : call.All<db::UserQuest>(call.uid)) {
    call.Show(*quest);
  }
}

OPERATION(Quest, CollectUserQuestReward) {
  const auto& row = Row<table::QuestMain>(in.i_quest);
  auto& quest = call.Edit<db::UserQuest>(call.uid, in.i_quest);
  Claim(quest.status);
  // The row is gone after this, so the reward and the next quest are taken from the table's row.
  // The removal also keeps a chain to one quest at a time.
  call.Remove(quest);
  Grant(call, row.RewardItem + row.RewardResource);
  if (const auto* next = NextInChain(row.Chain, row.Priority)) {
    BeginQuest(call, *next, next->Chain);
    // The next quest may already be fulfilled, for example by a building that is high enough.
    CompareState(call);
  }
}

namespace {

/// The visit to a page can't be checked.
void CompleteVisit(Call& call, int64_t id) {
  // Without this check, any quest could be completed by this request.
  Require(Row<table::QuestMain>(id).Type == "social_contact", refusal::BadArgument);
  const auto& quest = call.Get<db::UserQuest>(call.uid, id);
  // The full number completes the quest. One already complete or claimed stays as it is, and the
  // reward still has to be collected.
  Advance(call, quest, quest.show_need_total_num);
}

}  // namespace

OPERATION(Quest, CompleteSocialQuest) {
  CompleteVisit(call, in.i_quest);
}

OPERATION(Quest, JumpToFacebook) {
  CompleteVisit(call, in.i_quest);
}

OPERATION(ChapterQuest, CollectQuestReward) {
  const auto& row = Row<table::ChapterQuestMain>(in.i_quest);
  // Unlike a main quest, it stays as a claimed row until the next chapter begins. If it were
  // removed, GoOnWithChapter would take it for a new quest at the next login and begin it again.
  Claim(call.Edit<db::UserQuest>(call.uid, in.i_quest).status);
  Grant(call, IdOf<table::ResourceMain>("resource_gold"), row.RewardGold);
  if (row.Id == "chapter_quest_1_25") {  // with this quest the client tells of a letter
    constexpr int64_t Gold = 2000, Energy = 3000;
    AttachGift(call, DeliverMail(call, "first_letter"),
               {{IdOf<table::ResourceMain>("resource_gold"), Gold},
                {IdOf<table::ResourceMain>("resource_energy"), Energy}});
  }
  // Complete but unclaimed quests count as open too, so the chapter is done only when the reward
  // of its last quest has been collected.
  const auto isOpen = [](const db::UserQuest* quest) {
    return quest->chain == ChapterChain && quest->status != Claimed;
  };
  if (std::ranges::none_of(call.All<db::UserQuest>(call.uid), isOpen)) {
    call.Own<db::ChapterQuestGroup>().status = Complete;
  }
}

OPERATION(ChapterQuest, CollectChapterReward) {
  auto& chapter = call.Own<db::ChapterQuestGroup>();
  const auto& row = Row<table::ChapterQuestGroup>(chapter.i_chapter_quest_group);
  // Claimed before anything is granted, and refused unless CollectQuestReward has marked the
  // chapter complete.
  Claim(chapter.status);
  Grant(call, row.RewardItem);
  Grant(call, row.RewardResource);
  // A beast that the player has already is replaced by experience for stars. A RewardBeast of 0
  // means that the chapter brings none.
  if (call.Find<db::Beast>(call.uid, row.RewardBeast)) {
    Grant(call, IdOf<table::ResourceMain>("resource_beast_star_exp"), WholeConstant("doubled_beast_genes"));
  } else if (row.RewardBeast != 0) {
    Grant(call, row.RewardBeast, 1);
  }
  // Chapters follow one another by Priority without gaps: after 3 only 4 is looked for. If there
  // is none, the chapter stays claimed and its quests remain.
  const int64_t number = row.Priority + 1;
  if (const auto* next = FindRow<table::ChapterQuestGroup>(
          [number](const table::ChapterQuestGroup& chapter) { return chapter.Priority == number; })) {
    BeginChapter(call, *next);
  }
}

}  // namespace server
