// Members donate to technologies: each has up to three offers for each of them, which change as he gives.
#include "server/features/alliance_economy/donations.h"

#include "server/db/donation_offers.h"
#include "server/db/donation_wait.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_economy/technology.h"
#include "server/features/alliance_economy/treasury.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/prices.h"
#include "server/op/alliance_tech.h"
#include "server/table/alliance_levels.h"
#include "server/table/alliance_research_donate.h"
#include "server/table/alliance_research_group.h"
#include "server/table/alliance_research_tier.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

using DonationRules = table::AllianceResearchDonate;
using Tier = table::AllianceResearchTier;

// Sells members their donation offers, which belong to a player and a group of technologies and
// are priced by the group's tier and the offer's place. A donation is checked, lengthens the wait
// and is paid; then it feeds the technology, the player's honour, the fund, the alliance's
// experience and the rankings. Only after that may the offers change, and the answer shows the new
// ones. The wait is a single one for each player, whichever technology he gives to.
const Tier& TierOf(int64_t group) {
  return Row<Tier>(Row<table::AllianceResearchGroup>(group).TierId);
}

// Places count from 1 and are sought by their number, not by the row's id. A place without a row
// is refused.
const DonationRules& RulesOfPlace(int64_t place) {
  const auto* rules = FindRow<DonationRules>([place](const auto& row) { return row.DonateLevel == place; });
  Require(rules != nullptr, refusal::NotFound);
  return *rules;
}

// ---- Offers ----

bool Happens(Call& call, double chance) {
  // Draws from 0 to 9999, so a chance of 0.25 holds for 0 to 2499. With 0 it can't happen, with 1
  // it must, and differences below 0.0001 are lost.
  constexpr int64_t Steps = 10000;
  return static_cast<double>(call.Random(Steps)) < chance * Steps;
}

int64_t AnyResource(Call& call, const table::AllianceResearchMain& level) {
  // A weighted draw: with weights 50, 30 and 20 a pick of 60 falls to 10, then to -20, and the
  // second resource is chosen. If there are no weights, the 1 keeps the range valid, the loop
  // finds nothing, and the initial resource is taken.
  int64_t pick = call.Random(std::max<int64_t>(1, Sum(level.ChangeResourceWeight)));
  for (const auto& [resource, weight] : level.ChangeResourceWeight) {
    if ((pick -= weight) < 0) {
      return resource;
    }
  }
  return level.InitResource;
}

DonationOffer OfferOf(int64_t group, int64_t place, int64_t resource) {
  // The ratio is a percentage and the fraction is dropped: 25 at a ratio of 150 costs 37.
  return {resource, TierOf(group).DonateResourceValue.Get(resource) * RulesOfPlace(place).RewardRatio / 100};
}

// Pointers to the table's columns let one loop treat both later places alike. The first place
// isn't listed, because it doesn't close.
struct PlaceChances {
  int64_t place;
  double DonationRules::*open;
  double DonationRules::*close;
  double DonationRules::*forDiamonds;
};
constexpr PlaceChances LaterPlaces[] = {
    {2, &DonationRules::Open2Chance, &DonationRules::Close2Chance, &DonationRules::Open2DiamondChance},
    {3, &DonationRules::Open3Chance, &DonationRules::Close3Chance, &DonationRules::Open3DiamondChance}};

/// After a donation in one place the others may open or close, and the first one may want something else.
void ChangeOffers(Call& call, db::DonationOffers& own, const table::AllianceResearchMain& level,
                  int64_t usedPlace) {
  // The chances are those of the place just used, so where a player gives decides what he may be
  // offered next.
  const DonationRules& rules = RulesOfPlace(usedPlace);
  if (Happens(call, level.ChangeChance)) {
    own.offers[1] = OfferOf(own.i_research_group, 1, AnyResource(call, level));
  }
  for (const auto& [place, open, close, forDiamonds] : LaterPlaces) {
    // Each later place gets either the chance to close or the chance to open, not both, so one
    // that closes now can't reopen before the next donation. One that stays open keeps its
    // resource and price.
    if (own.offers.contains(place)) {
      if (Happens(call, rules.*close)) {
        own.offers.erase(place);
      }
    } else if (Happens(call, rules.*open)) {
      const int64_t resource = Happens(call, rules.*forDiamonds) ? DiamondId() : AnyResource(call, level);
      own.offers[place] = OfferOf(own.i_research_group, place, resource);
    }
  }
}

// Offers are kept by group, so they outlast a change of the technology's level. The first place is
// replaced but not erased, hence an empty map means that the player has had no offers here yet.
db::DonationOffers& OwnOffers(Call& call, const table::AllianceResearchMain& level) {
  db::DonationOffers& own = call.Own<db::DonationOffers>(level.ResearchGroup);
  if (own.offers.empty()) {
    own.offers[1] = OfferOf(level.ResearchGroup, 1, level.InitResource);
  }
  return own;
}

// As a Contribution it goes to the rankings as it is; the fund is only for the treasury.
struct DonationReward : Contribution {
  int64_t fund = 0;
};

DonationReward RewardOf(Call& call, const db::AllianceTech& technology, int64_t place) {
  // The mark names a level of research, not a group, so the boost ends once the technology moves
  // on to another level.
  const bool isMarked = call.Make<db::AllianceExt>(technology.alliance_id).tech_mark == technology.i_research;
  const double boost = isMarked ? 1 + Constant("alliance_donate_mark_boost") : 1;
  const Tier& tier = TierOf(technology.i_research_group);
  // The fraction is dropped only at the end: 25 at a ratio of 150 with a boost of 1.5 is 37.5
  // times 1.5, so 56, where cutting earlier would give 55.
  const auto share = [&](int64_t value) {
    return static_cast<int64_t>(static_cast<double>(value * RulesOfPlace(place).RewardRatio) / 100 * boost);
  };
  return {{share(tier.RewardDonationValue), share(tier.RewardAllianceExpValue), share(tier.RewardHonorValue)},
          share(tier.RewardFundValue)};
}

// ---- The wait ----

Json CoolDownOf(Call& call) {
  const db::DonationWait& wait = call.Own<db::DonationWait>();
  // A wait that is still running doesn't forbid a donation by itself, only a blocked one does. The
  // block isn't cleared when the time is over, so both must be looked at.
  return Json::Object({{"cd", wait.end}, {"can_donation", wait.is_blocked && wait.end > call.Now() ? 0 : 1}});
}

void ExtendWait(Call& call) {
  db::DonationWait& wait = call.Own<db::DonationWait>();
  Require(!wait.is_blocked || wait.end <= call.Now(), refusal::NotReady);
  // Waits add up until they reach the limit. With 600 for each and a limit of 1800, three
  // donations at once bring the end to 600, 1200 and 1800 from now; the third blocks, and the next
  // must await the whole end. A wait that is over counts from now, not from its old end.
  wait.end = std::max(wait.end, call.Now()) + WholeConstant("alliance_donate_cd");
  wait.is_blocked = wait.end - call.Now() >= WholeConstant("alliance_donate_cd_limit");
}

/// The technology's offers and the wait, as the client's donation window takes them.
void AnswerWithOffers(Call& call, const db::AllianceTech& technology) {
  Json offers = Json::Object();
  const auto& level = Row<table::AllianceResearchMain>(technology.i_research);
  // Looking at the offers creates the first one if there is none, so a player can ask for them
  // before his first donation.
  for (const auto& [place, offer] : OwnOffers(call, level).offers) {
    const DonationReward reward = RewardOf(call, technology, place);
    offers.Set(std::to_string(place), Json::Object({{"type", offer.type},
                                                    {"value", offer.value},
                                                    {"reward_donation", reward.donation},
                                                    {"reward_alliance_exp", reward.allianceExp},
                                                    {"reward_honor", reward.honor},
                                                    {"reward_fund", reward.fund}}));
  }
  call.payload.Set("donate", std::move(offers));
  call.payload.Set("cool_down", CoolDownOf(call));
}

const OnLogin tellDonationWait([](Call& call) { call.payload.Set("alliance_donation", CoolDownOf(call)); });

}  // namespace

bool IsOpenTo(const db::Alliance& alliance, int64_t group) {
  // The tier names a row of the levels table, and only that row's Level can be compared with the
  // alliance's.
  return alliance.level >= Row<table::AllianceLevels>(TierOf(group).ReqAllianceLevel).Level;
}

OPERATION(AllianceTech, GetResearchGroup) {
  const int64_t allianceId = RequireTitle(call, title::Vassal).alliance_id;
  AnswerWithOffers(call, TechnologyOf(call, allianceId, in.i_research_group));
}

OPERATION(AllianceTech, Donate) {
  const db::Alliance& alliance = RequireTitle(call, title::Vassal);
  Require(StrongholdLevel(call) >= WholeConstant("alliance_donate_min_level"), refusal::Locked);
  Require(IsOpenTo(alliance, in.i_research_group), refusal::Locked);
  db::AllianceTech& technology = TechnologyOf(call, alliance.alliance_id, in.i_research_group);
  // The client names the level it saw, so a donation from a window opened before the technology
  // moved on is refused instead of going to another level.
  Require(technology.i_research == in.i_research && technology.researched == 0 && !IsFilled(technology) &&
              !IsBeingResearched(call, technology),
          "This technology needs no more donations.");
  ExtendWait(call);

  const auto& level = Row<table::AllianceResearchMain>(technology.i_research);
  db::DonationOffers& own = OwnOffers(call, level);
  // The client counts from 0, the places from 1.
  const int64_t place = in.index + 1;
  // Points into the player's offers, so it mustn't be used after ChangeOffers, which may overwrite
  // or erase it.
  const DonationOffer* offer = own.offers.Find(place);
  Require(offer != nullptr, refusal::NotFound);
  Pay(call, {{offer->type, offer->value}}, {.diamonds = in.diamond});

  // The same reckoning as in AnswerWithOffers, so the player gets what his window showed as long
  // as the mark hasn't moved.
  const DonationReward reward = RewardOf(call, technology, place);
  technology.donation += reward.donation;
  Grant(call, IdOf<table::ResourceMain>("resource_alliance_honor"), reward.honor);
  call.Make<db::AllianceExt>(alliance.alliance_id).fund += reward.fund;
  GainAllianceExperience(call, alliance.alliance_id, reward.allianceExp);
  CountContribution(call, alliance.alliance_id, reward);
  ChangeOffers(call, own, level, place);
  Report(call, deed::Donated, in.i_research_group, reward.donation);
  TellOfTechnologies(call, alliance.alliance_id);
  // Comes last, so that the client sees the changed offers and the longer wait.
  AnswerWithOffers(call, technology);
}

OPERATION(AllianceTech, ClearCdTime) {
  db::DonationWait& wait = call.Own<db::DonationWait>();
  // The price depends on the time left, so it must be taken before the end is reset. Clearing the
  // block as well lets the waits add up from nothing again.
  PayDiamonds(call, PriceOfTime(Wait::AllianceDonation, static_cast<double>(wait.end - call.Now())));
  wait.end = call.Now();
  wait.is_blocked = false;
  call.payload.Set("cool_down", CoolDownOf(call));
}

}  // namespace server
