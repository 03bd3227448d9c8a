// HeroicParliamentSkillUseUIMediator: uses the skill of a seat in the council.
// HeroicParliamentSkillResultUIMediator: what the skill has brought, or which work it has shortened.
#include "base/parse_number.h"
#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/hero.h"
#include "data/config/hero_council.h"
#include "data/config/research.h"
#include "data/config/troops.h"
#include "framework/core/n_logger.h"
#include "game/base/job_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hero/council/council_slot.h"
#include "game/features/hero/council/skill_icon.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/hero_samples.h"
#include "game/features/hero/parameters.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/march/march_module.h"
#include "game/ui/base_icon.h"
#include "game/ui/do_when_free.h"
#include "game/ui/notices/game_popup_module.h"

namespace {

using SkillType = HeroParliamentSkillTypeConfigCell;

/// What the seat's skill does; its own words when nobody sits there.
std::string SkillText(const HeroicParliamentSlotData& slot) {
  // The hero's own text wins, because the strength of the skill depends on who sits here.
  if (const auto* hero = slot.HeroConfigCell()) {
    return hero->LocParliamentSkill();
  }
  const auto* type = slot.ParliamentSkillTypeConfigCell();
  return type ? type->LocEmptyDesc() : "";
}

// Carries what is needed to find the picture. The end of the cool-down and the wish for a name
// keep their defaults, 0 and false, unless the caller sets them.
std::shared_ptr<HeroicSkillIcon::HeroicParliamentSkillIconData> IconDataOf(
    const HeroicParliamentSlotData& slot) {
  const auto data = std::make_shared<HeroicSkillIcon::HeroicParliamentSkillIconData>();
  data->skillId = slot.SkillId();
  data->skillType = slot.SkillType();
  return data;
}

/// The key of the reason why a skill would do nothing now; empty when it would.
std::string ReasonAgainst(const SkillType* type) {
  // Each kind of skill is checked against the work it would speed up, so that the player doesn't
  // spend a cool-down on nothing. The result is a key for I18N, not finished text.
  const JobModule& jobs = ModuleRefer::JobModule();
  const std::string id = type ? type->Id : "";
  // Has no condition: this kind can be used at any time.
  if (id == SkillType::PRODUCTION_SPEEDUP) return "";
  if (id == SkillType::GATHER_SPEEDUP)
    return ModuleRefer::MarchModule().HasGatherTroops() ? "" : "toast_hero_skill_no_gather";
  // Refused once the progress reaches 1: at 0.8 there is still something to gain, at 1 there
  // isn't.
  if (id == SkillType::CONSCRIPTION_SPEEDUP)
    return ModuleRefer::ResourceModule().reservistProgress() < 1 ? ""
                                                                 : "toast_hero_skill_no_enlistment_limit";
  if (id == SkillType::TRAIN_SPEEDUP) return jobs.HasTrainJob() ? "" : "toast_hero_skill_no_train";
  if (id == SkillType::BUILD_SPEEDUP) return jobs.HasBuildJob() ? "" : "toast_hero_skill_no_build";
  if (id == SkillType::RESEARCH_SPEEDUP) return jobs.HasResearchJob() ? "" : "toast_hero_skill_no_research";
  // Reached for an id that isn't listed above, and also for a missing type, whose id is empty. The
  // text returned next isn't empty, so the skill counts as refused and no request goes out.
  NLogger::Error("unknown HeroParliamentSkillTypeConfigCell.Id:" + id);
  return "xx_unknown_skill_type:" + id;  // not content
}

}  // namespace

// Explains the skill of one seat and sends the order to use it. It keeps no state of its own: the
// slot comes with the parameter and is read again at each update, so changes of the seat show
// while the window is open.
class HeroicParliamentSkillUseUIMediator : public Window<HeroicParliamentSkillUseParameter> {
 public:
  using Self = HeroicParliamentSkillUseUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const HeroicParliamentSkillUseParameter& given) override;
  void ShowSkill();
  void OnTick();
  void OnUse();

  Ref<engine::Text> _popupTitleText;
  Ref<engine::Text> _textSkill;
  Ref<HeroicSkillIcon> _skillIcon;
  Ref<engine::SceneObject> _hintCd;
  Ref<engine::Text> _textCd;
  Ref<engine::SceneObject> _hintNotAssigned;
  Ref<engine::Button> _btnUse;
};

REGISTER_WINDOW(HeroicParliamentSkillUseUIMediator);

void HeroicParliamentSkillUseUIMediator::Describe(WindowDescription<Self>& window) {
  // The sample gives the window a seat to show when no caller passes one.
  window.Popup().Title(BIND(_popupTitleText)).Sample([] {
    return HeroicParliamentSkillUseParameter{.data = HeroSamples::Seat()};
  });
  Pane row = window.CardRow();
  row.Part(BIND(_skillIcon)).Size(112, 96);
  row.Paragraph(BIND(_textSkill)).Lines(3);
  window.Column(BIND(_hintCd)).Centered().Text(BIND(_textCd)).Bold();
  window.Column(BIND(_hintNotAssigned)).Centered().Paragraph("hero_council_skill_needs_hero");
  window.Foot().Button(BIND(_btnUse, "p_btn_use"), "id_uppercase_use", &Self::OnUse);
}

void HeroicParliamentSkillUseUIMediator::OnOpen(const HeroicParliamentSkillUseParameter&) {
  ShowSkill();
  Listen().Event<HeroicEvent_TitleChanged>(&Self::ShowSkill);  // by an order of before it opened
  // Runs for as long as the window is open, whether or not the seat is cooling down, so a
  // cool-down that starts meanwhile is shown too.
  Listen().EverySecond(&Self::OnTick);
}

// Fills in what depends on who sits here. It runs at opening and again when titles change, as
// another hero brings another text.
void HeroicParliamentSkillUseUIMediator::ShowSkill() {
  const HeroicParliamentSlotData& slot = *Given().data;
  // The icon gets no end time and isn't ticked here; the remaining time stands in the hint below
  // it instead.
  _skillIcon->FeedData(IconDataOf(slot));
  const auto* type = slot.ParliamentSkillTypeConfigCell();
  _popupTitleText->SetText(type ? type->LocName() : "");
  _textSkill->SetText(SkillText(slot));
  SetVisible(_hintNotAssigned, !slot.IsAssignedHero());
  // The button depends on the hero as well, so it is set right away and doesn't wait for the next
  // second.
  OnTick();
}

void HeroicParliamentSkillUseUIMediator::OnTick() {
  const HeroicParliamentSlotData& slot = *Given().data;
  SetVisible(_hintCd, slot.IsInCD());
  // Also written when the cool-down is over and the difference is 0 or less, but the line above
  // has hidden the hint by then.
  _textCd->SetText(Utils::I18N("id_cooldown_num", "0", Utils::FormatSimpleTime(slot.SkillCdLeft())));
  // Needs a hero in the seat and a finished cool-down, the same two conditions that decide the
  // colour of the icon on the seat's card.
  BrimGUIUtils::ButtonEnable(*_btnUse, slot.IsAssignedHero() && !slot.IsInCD());
}

// Works in three steps: refuse with a reason, wait until the button is free, then check once more
// and send. The answer closes this window and queues the one with the result.
void HeroicParliamentSkillUseUIMediator::OnUse() {
  // Asked at the click and not at opening, because jobs and marches can start or end while the
  // window is open.
  const std::string reason = ReasonAgainst(Given().data->ParliamentSkillTypeConfigCell());
  if (!reason.empty()) {
    return Toast(Utils::I18N(reason));
  }
  // An order under way may give the seat to somebody else, whose skill does more or less.
  DoWhenFree(_btnUse, [seat = Given().data, skill = Given().data->SkillId(), button = _btnUse,
                       close = Weakly(this, &Self::CloseSelf)] {
    // Compares with the skill the player saw when clicking. If the seat was emptied meanwhile,
    // SkillId is 0 and differs; if the skill was used meanwhile, the cool-down is running. Either
    // way nothing is sent.
    if (seat->SkillId() != skill || seat->IsInCD()) {
      return;
    }
    HeroModule& heroes = ModuleRefer::HeroModule();
    // The button goes along as the locker of the request. The answer is tied to the module and not
    // to this window, so the result can still be shown if the player has closed the window before
    // it arrives.
    heroes.UseParliamentSkill(seat->ParliamentType, button)
        .Then(&heroes, [seat, close](const BaseServiceResponse& response) {
          close();
          // The result is queued with the council window as its place, and not opened directly.
          // The payload is handed on unread, since its form depends on the kind of skill.
          ModuleRefer::GamePopupModule().ShowAwaited(
              UINameConstant::HeroicParliamentMainUIMediator,
              UINameConstant::HeroicParliamentSkillResultUIMediator,
              AsParameter(HeroicParliamentSkillResultParameter{.payload = response.payload, .data = seat}));
        });
  });
}

// One resource that the skill has brought, with its id and amount.
struct HeroicParliamentSkillResultGainCellData {
  int32_t id = 0;
  int64_t quantity = 0;
};

class HeroicParliamentSkillResultGainCell : public ListCell<HeroicParliamentSkillResultGainCellData> {
 public:
  using Self = HeroicParliamentSkillResultGainCell;
  static void Describe(WindowDescription<Self>& cell) {
    cell.Size(0, 150).Column().Centered().Part(BIND(_baseIcon)).Size(112, 112);
  }

 private:
  void OnFeed(const HeroicParliamentSkillResultGainCellData& gain) override {
    const auto icon = std::make_shared<BaseIcon::ResourceIconData>();
    icon->ItemId = gain.id;
    icon->ItemCount = gain.quantity;
    // Turns on both the name and the amount; the assignment sets the two flags at once.
    icon->IsShowName = icon->IsShowCount = true;
    _baseIcon->FeedData(icon);
  }

  Ref<BaseIcon> _baseIcon;
};

REGISTER_PART(HeroicParliamentSkillResultGainCell);

// Lists the gains and remembers them, so that they can be played later, when the player confirms.
class HeroicParliamentSkillResultGainComponent : public Part<HeroicParliamentSkillResultParameter> {
 public:
  using Self = HeroicParliamentSkillResultGainComponent;
  static void Describe(WindowDescription<Self>& part);

  /// The gains fly to where the player keeps them.
  void PlayGains() const;

 private:
  void OnFeed(const HeroicParliamentSkillResultParameter& result) override;

  Ref<TableView> _tableView;
  // Filled by OnFeed and read by PlayGains; it stays empty as long as no valid result has been
  // fed.
  OrderedMap<int32_t, int64_t> _gainItems;
};

REGISTER_PART(HeroicParliamentSkillResultGainComponent);

void HeroicParliamentSkillResultGainComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  card.Heading("hero_skill_gains");
  card.List<HeroicParliamentSkillResultGainCell>(BIND(_tableView), 4).Centered().Size(0, 170);
}

// Reads the payload as an object whose keys are resource ids and whose values are amounts: {"3":
// 500} becomes a cell with id 3 and quantity 500.
void HeroicParliamentSkillResultGainComponent::OnFeed(const HeroicParliamentSkillResultParameter& result) {
  // Walking through the members makes sense for an object alone, so anything else is logged and
  // the table isn't fed.
  if (!result.payload.IsObject()) {
    NLogger::Error("HeroicParliamentSkillResultGainComponent event data invalid:");
    return;
  }
  // A second feed must not add its gains to those of the first.
  _gainItems.clear();
  std::vector<HeroicParliamentSkillResultGainCellData> cells;
  for (const Json::Member& gain : result.payload.Members()) {
    cells.push_back({ParseInt(gain.Key()), gain.value.AsLong()});
    // Stores the same pair for the animation. The id is taken from the cell just added, so the key
    // is parsed once.
    _gainItems[cells.back().id] = cells.back().quantity;
  }
  _tableView->SetItems(cells);
}

// Has to run after OnFeed, which collects the gains.
void HeroicParliamentSkillResultGainComponent::PlayGains() const {
  // With nothing gained there is nothing to fly, and the overlay isn't opened.
  if (_gainItems.empty()) {
    return;
  }
  HudItemCollectionParameter gains;
  for (const auto& [resource, amount] : _gainItems) {
    gains.AddResource(resource, amount);
  }
  // The parameter is moved into the call, so gains must not be used after this line.
  Open<HudItemCollectionMediator>(std::move(gains));
}

/// A job that the skill has shortened. Server seconds.
struct HeroicParliamentSkillResultSpeedupCellData {
  // The order of the fields matters: the component below fills this struct by position, without
  // names.
  int64_t jobId = 0;
  int32_t type = 0;
  // When the job would have ended without the skill; the next field is when it ends now. Both are
  // points in time, not durations.
  int64_t from = 0;
  int64_t to = 0;
  // Tells what the job works on. Which key it holds depends on the type, as NameOf shows.
  Json trace;
};

// One line per job: its name, the time that was left before, and the time left now.
class HeroicParliamentSkillResultSpeedupCell : public ListCell<HeroicParliamentSkillResultSpeedupCellData> {
 public:
  using Self = HeroicParliamentSkillResultSpeedupCell;
  // Shown in place of a name when the job can't be traced to a config row.
  static constexpr const char* ERROR = "xx_error";
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const HeroicParliamentSkillResultSpeedupCellData& job) override;
  static std::string NameOf(const HeroicParliamentSkillResultSpeedupCellData& job);

  Ref<engine::Text> _textBenefit;
  Ref<engine::Text> _valueBenefit0;
  Ref<engine::Text> _valueBenefit1;
};

REGISTER_PART(HeroicParliamentSkillResultSpeedupCell);

void HeroicParliamentSkillResultSpeedupCell::Describe(WindowDescription<Self>& cell) {
  Pane row = cell.Size(0, 46).Row();
  row.Text(BIND(_textBenefit));
  row.Text(BIND(_valueBenefit0)).AlignRight().Size(140, 0);
  row.Image("sp_sign_right").Size(18, 18);
  row.Text(BIND(_valueBenefit1)).Bold().AlignRight().Size(140, 0);
}

void HeroicParliamentSkillResultSpeedupCell::OnFeed(const HeroicParliamentSkillResultSpeedupCellData& job) {
  // Taken once, so that both times in the line are measured from the same moment.
  const int64_t now = ServerTime::Now();
  _textBenefit->SetText(NameOf(job));
  // With the time at 1000, an old end at 4600 and a new one at 2800, the line reads 3600 seconds,
  // then 1800.
  _valueBenefit0->SetText(Utils::FormatSimpleTime(job.from - now));
  // An end that is already reached, even exactly now, is shown as completed instead of a time of
  // zero or below.
  _valueBenefit1->SetText(job.to <= now ? Utils::I18N("id_completed")
                                        : Utils::FormatSimpleTime(job.to - now));
}

// Follows the config rows from the id in the trace to something with a name. Each link may be
// missing, so each is tested before the next one is used, and a break anywhere ends in ERROR.
std::string HeroicParliamentSkillResultSpeedupCell::NameOf(
    const HeroicParliamentSkillResultSpeedupCellData& job) {
  // Checked first because the lookups below read keys from the trace.
  if (!job.trace.IsObject() || job.trace.IsEmpty()) {
    NLogger::Error("trace is null:");
    return ERROR;
  }
  if (job.type == UserJobConstant::RESEARCH) {
    const auto* research = ConfigRefer::ResearchMainConfig().Find(job.trace["i_research"].AsInt());
    const auto* group = research ? research->Group2Cell() : nullptr;
    // Research is named after its group, not after the single row, and returns here because it has
    // no building.
    return group ? group->LocName() : ERROR;
  }
  // Stays null for a type of job that neither branch below handles, which then gives ERROR at the
  // end.
  const BuildingTypeConfigCell* building = nullptr;
  // Training is named after the building that does it: from the unit to its class, on to the
  // parent type, and from there to the building type.
  if (job.type == UserJobConstant::TRAIN_TROOP) {
    const auto* unit = ConfigRefer::UnitStatsConfig().Find(job.trace["i_troop"].AsInt());
    const auto* unitClass = unit ? unit->TroopClass2Cell() : nullptr;
    const auto* type = unitClass ? unitClass->ParentType2Cell() : nullptr;
    building = type ? type->BuildingType2Cell() : nullptr;
  } else if (job.type == UserJobConstant::BUILDING_CONSTRUCTION) {
    // The trace names one row of the buildings table; the name comes from the type that this row
    // belongs to.
    const auto* level = ConfigRefer::BuildingsConfig().Find(job.trace["i_building"].AsInt());
    building = level ? level->Type2Cell() : nullptr;
  }
  return building ? building->LocName() : ERROR;
}

// The counterpart of the gain component for skills that shorten work. It keeps nothing after
// feeding, as there is nothing to play on confirming.
class HeroicParliamentSkillResultSpeedupComponent : public Part<HeroicParliamentSkillResultParameter> {
 public:
  using Self = HeroicParliamentSkillResultSpeedupComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card();
    card.Heading("hero_skill_shortened");
    card.List<HeroicParliamentSkillResultSpeedupCell>(BIND(_tableView)).Size(0, 170);
  }

 private:
  void OnFeed(const HeroicParliamentSkillResultParameter& result) override;

  Ref<TableView> _tableView;
};

REGISTER_PART(HeroicParliamentSkillResultSpeedupComponent);

// Reads the payload as an object whose keys are job ids and whose values describe the change of
// each job.
void HeroicParliamentSkillResultSpeedupComponent::OnFeed(const HeroicParliamentSkillResultParameter& result) {
  if (!result.payload.IsObject()) {
    NLogger::Error("HeroicParliamentSkillResultSpeedupComponent event data invalid:");
    return;
  }
  std::vector<HeroicParliamentSkillResultSpeedupCellData> cells;
  for (const Json::Member& job : result.payload.Members()) {
    // Filled in the order of the struct's fields: id, type, from, to, trace. A key that isn't a
    // number gives the id 0, and the job is still listed.
    cells.push_back({ToLong(job.Key()).value_or(0), job.value["event_type"].AsInt(),
                     job.value["from"].AsLong(), job.value["to"].AsLong(), job.value["trace"]});
  }
  _tableView->SetItems(cells);
}

// Shows the answer to a used skill. The same payload is read in one of two ways, and the skill
// type of the seat decides which.
class HeroicParliamentSkillResultUIMediator : public Window<HeroicParliamentSkillResultParameter> {
 public:
  using Self = HeroicParliamentSkillResultUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const HeroicParliamentSkillResultParameter& given) override;
  void OnConfirm();

  Ref<HeroicSkillIcon> _skillIcon;
  Ref<engine::Text> _textSkill;
  Ref<StateSwitch> _results;
  Ref<HeroicParliamentSkillResultGainComponent> _resultGain;
  Ref<HeroicParliamentSkillResultSpeedupComponent> _resultSpeedUp;
};

REGISTER_WINDOW(HeroicParliamentSkillResultUIMediator);

void HeroicParliamentSkillResultUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("hero_skill_result_title").Sample(&HeroSamples::SkillResult);
  Pane row = window.CardRow();
  row.Part(BIND(_skillIcon)).Size(124, 118);
  row.Paragraph(BIND(_textSkill)).Lines(3);
  // The order of the two parts sets their numbers: 0 for the gains, 1 for the shortened jobs.
  // OnOpen and OnConfirm rely on it.
  Pane results = window.States(BIND(_results));
  results.Part(BIND(_resultGain));
  results.Part(BIND(_resultSpeedUp));
  window.Foot().Button("id_uppercase_confirm", &Self::OnConfirm);
}

void HeroicParliamentSkillResultUIMediator::OnOpen(const HeroicParliamentSkillResultParameter& given) {
  const auto* type = given.data->ParliamentSkillTypeConfigCell();
  // Without a type row the result is treated as gains.
  const bool isSpeedUp = type && type->IsSpeedUp();
  _results->Show(isSpeedUp ? 1 : 0);
  if (isSpeedUp) {
    // Just the part on show is fed. The other would read a payload of the wrong form, with job ids
    // taken for resources or amounts for jobs.
    _resultSpeedUp->Feed(given);
  } else {
    _resultGain->Feed(given);
  }
  // Read from the seat when this window opens, so the text is that of whoever sits there at this
  // moment.
  _textSkill->SetText(SkillText(*given.data));
  const auto icon = IconDataOf(*given.data);
  // Copied once here. IconDataOf leaves it at 0, and with that the ticks would show no countdown.
  icon->cdEndAt = given.data->SkillCdEndAt();
  icon->isShowName = true;
  _skillIcon->FeedData(icon);
  // Decided once at opening. The first countdown appears with the first tick, as feeding the icon
  // hides it.
  if (given.data->IsInCD()) {
    Listen().EverySecond([this] { _skillIcon->OnTick(); });
  }
}

void HeroicParliamentSkillResultUIMediator::OnConfirm() {
  // State 0 is the gains. Shortened jobs have nothing to fly to the player's stores.
  if (_results->Shown() == 0) {
    _resultGain->PlayGains();
  }
  // Comes after PlayGains, which still needs the part of this window that holds the gains.
  CloseSelf();
}
