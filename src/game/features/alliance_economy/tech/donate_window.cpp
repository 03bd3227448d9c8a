// AllianceTechDonateUIMediator: one technology, and what the player can donate to it now.
#include "data/config/alliance_research.h"
#include "data/config/resources.h"
#include "framework/core/data_utils.h"
#include "game/base/push_constant.h"
#include "game/features/alliance_economy/economy_kit.h"
#include "game/features/alliance_economy/tech/alliance_tech_module.h"
#include "game/features/alliance_economy/tech/tech_bars.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/ui/costs/requirements.h"
#include "game/ui/do_when_free.h"
#include "game/ui/recent_change.h"
#include "game/ui/shop_links.h"
#include "net/requests/alliance_tech.h"

// What the window hands to one place of its grid. Group and research travel with the offer, so the
// slot can send the donation itself without asking the window.
struct AllianceDonateSlotData {
  int32_t i_research_group = 0;
  int32_t i_research = 0;
  // Goes out with the donation as it stands, while the window finds the same offer under index +
  // 1: place 0 shows key 1.
  int32_t index = 0;                                 // from 0
  std::optional<AllianceTechDonation> donationInfo;  // none while this place is closed
};

/// One offer: what it costs and what it earns.
class AllianceDonateSlot : public Part<AllianceDonateSlotData> {
 public:
  using Self = AllianceDonateSlot;
  static void Describe(WindowDescription<Self>& part);

 private:
  // Follows the order in which Describe adds the cards, the offer first and the unknown one
  // second; keep the two orders alike.
  enum class Case { Offer, Unknown };

  void OnFeed(const AllianceDonateSlotData& data) override;
  void OnDonateClick();
  /// Whether the player needn't wait any longer; otherwise he is asked about that.
  static bool MayDonate();
  // Takes the offer as it was when the player clicked, because the slot may have been fed another
  // one before the donation is sent.
  void DoDonate(const AllianceTechDonation& seen, int64_t diamonds);

  Ref<StateSwitch> _cases;
  Ref<engine::Text> _donationValue;
  Ref<engine::Text> _expValue;
  Ref<engine::Text> _honorValue;
  Ref<engine::Button> _donateBtn;
  Ref<PriceTag> _price;
};

REGISTER_PART(AllianceDonateSlot);

namespace {

// Compares by figures, since each answer builds its offers anew. reward_fund counts too, although
// the slot doesn't display it. The lambda must take its offer by reference: the tuple only refers
// to the fields and would outlive a copy.
bool IsSame(const AllianceTechDonation& a, const AllianceTechDonation& b) {
  const auto figures = [](const AllianceTechDonation& offer) {
    return std::tie(offer.type, offer.value, offer.reward_donation, offer.reward_alliance_exp,
                    offer.reward_honor, offer.reward_fund);
  };
  return figures(a) == figures(b);
}

}  // namespace

void AllianceDonateSlot::Describe(WindowDescription<Self>& part) {
  Pane cases = part.Size(0, 244).States(BIND(_cases));
  Pane offer = cases.Card();
  offer.Text("id_donation_rewards").Name("p_text_donate_rewards").Small();
  offer.Figure("id_donation", BIND(_donationValue, "p_value_alliance_donate"), "sp_icon_alliance_tech");
  offer.Figure("id_alliance_exp", BIND(_expValue, "p_value_alliance_exp"), "sp_icon_alliance");
  offer.Figure("id_honor", BIND(_honorValue, "p_value_alliance_honor"), "sp_icon_alliance_honor");
  offer.Foot()
      .Button(BIND(_donateBtn, "p_btn_donate_a"), "id_uppercase_donate", &Self::OnDonateClick)
      .Price(BIND(_price, "p_value_donate_a"));
  Pane unknown = cases.Card().On("sp_card_dark").Name("p_unknown_mask").Centered();
  unknown.Space();
  unknown.Heading("alliance_donate_unknown").Name("p_text_unknown").Large();
  unknown.Paragraph("alliance_donate_unknown_tip").Small();
  unknown.Space();
}

void AllianceDonateSlot::OnFeed(const AllianceDonateSlotData& data) {
  _cases->Show(data.donationInfo ? Case::Offer : Case::Unknown);
  if (!data.donationInfo) {
    return;
  }
  // Gray is a hint here. OnDonateClick checks the level again and names the one that is needed.
  SetGray(_donateBtn, ModuleRefer::PlayerModule().StrongholdLevel() <
                          EconomyConstant(GameConfigNameConstant::ALLIANCE_DONATE_MIN_LEVEL));
  const AllianceTechDonation& offer = *data.donationInfo;
  _price->ShowResource(offer.type, offer.value);
  _donationValue->SetText(AmountFormat::Whole(offer.reward_donation));
  _expValue->SetText(AmountFormat::Whole(offer.reward_alliance_exp));
  _honorValue->SetText(AmountFormat::Whole(offer.reward_honor));
}

/// Once a wait has passed the server decides, whatever its last record says.
bool AllianceDonateSlot::MayDonate() {
  const AllianceTechModule& module = ModuleRefer::AllianceTechModule();
  // Both conditions are needed. With can_donation at 0 and 30 seconds left the player has to wait;
  // with 0 seconds left, or with can_donation at 1 and 30 seconds left, he may donate. Without a
  // cool-down LeftTime gives -1, which passes as well.
  const bool isWaiting = module.NeedClearCD() && module.LeftTime() > 0;
  if (isWaiting) {
    Open<AllianceTechClearCDUIMediator>();
  }
  return !isWaiting;
}

void AllianceDonateSlot::OnDonateClick() {
  // The order matters because MayDonate can open a window: a closed place stops before that, and a
  // player who is both waiting and below the level is asked about the wait first.
  if (!Item().donationInfo || !MayDonate()) {
    return;
  }
  if (const int32_t level = EconomyConstant(GameConfigNameConstant::ALLIANCE_DONATE_MIN_LEVEL);
      ModuleRefer::PlayerModule().StrongholdLevel() < level) {
    Toast("alliance_donate_hq_too_low", "0", level);
    return;
  }
  const AllianceTechDonation& offer = *Item().donationInfo;
  // With a price of 500 and 320 in stock, 180 are lacking. With 600 in stock the result is -100,
  // and the donation goes out with 0 diamonds.
  const int64_t lacking = offer.value - ModuleRefer::ResourceModule().GetResourceAmount(offer.type);
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(offer.type);
  if (lacking <= 0) {
    DoDonate(offer, 0);
  } else if (resource && resource->Type == "diamond") {
    Utils::ShowGetMoreDiamond();
  } else {
    // Only the lacking part is offered, and the diamonds agreed on there go out with the donation.
    // The lambda holds a copy of the offer, although the local is a reference, so a later feed
    // can't change what the player agreed to.
    OfferWithDeed(_donateBtn, {{offer.type, lacking}},
                  Weakly<int64_t>(this, [this, offer](int64_t diamonds) { DoDonate(offer, diamonds); }));
  }
}

/// A donation before this one may have brought other offers, or have been the last that was needed.
void AllianceDonateSlot::DoDonate(const AllianceTechDonation& seen, int64_t diamonds) {
  // The body may run later than the click, so it takes nothing but the offer and the diamonds from
  // that moment and reads the slot and the module again.
  DoWhenFree(*Object().GetInParents<UIMediator>(true), _donateBtn, Weakly(this, [this, seen, diamonds] {
    const AllianceTechModule& module = ModuleRefer::AllianceTechModule();
    const AllianceDonateSlotData& offered = Item();
    // Refuses if the place has closed, a figure differs or the bar is full. If the player agreed
    // to 500 and the place now asks 1000, he gets the toast and nothing is sent.
    if (!offered.donationInfo || !IsSame(*offered.donationInfo, seen) ||
        module.IsExpFull(offered.i_research_group)) {
      return Toast("toast_offer_changed");
    }
    // Asked a second time, as the donation before this one may have started a wait since the
    // click.
    if (MayDonate()) {
      // The answer isn't handled here: the window listens for this request's success, takes the
      // new offers from it and feeds the slots again.
      module.RequestAllianceTechDonate(offered.i_research_group, offered.i_research, offered.index, diamonds,
                                       _donateBtn);
    }
  }));
}

// Redraws in three widths. UpdateUI does everything and ends in UpdateDonatePart, which shows
// either the offers or the full card and, with offers, ends in UpdateCD. Each listener calls the
// narrowest one that covers its change. The content stays hidden until the group's answer has
// brought offers.
class AllianceTechDonateUIMediator : public Window<TechnologyToDonateTo, MembersOnly> {
 public:
  using Self = AllianceTechDonateUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // In the order in which Describe adds the two states: the grid of offers, then the card for a
  // full bar.
  enum class Case { Offers, Full };
  using Offers = OrderedMap<int32_t, AllianceTechDonation>;

  void OnOpen(const TechnologyToDonateTo& given) override;
  void OnGroupLoaded(const BaseServiceResponse& response);
  void OnDonated(const BaseServiceResponse& response);
  void TakeOffers(const BaseServiceResponse& response);
  void ShowContent(bool isShown);
  void UpdateUI();
  void ShowBenefits(const AllianceResearchMainConfigCell* level);
  void UpdateDonatePart();
  void UpdateCD();
  void FollowResearch();
  void OnResearchClick();

  Ref<engine::SceneObject> _content;
  Ref<engine::Image> _techIcon;
  Ref<engine::Text> _levelText;
  Ref<engine::Text> _techName;
  Ref<engine::Text> _techDesc;
  Ref<engine::SceneObject> _currentBenefit;
  Ref<engine::Text> _currentBenefitValue;
  Ref<engine::SceneObject> _nextBenefit;
  Ref<engine::Text> _nextBenefitValue;
  Ref<engine::SceneObject> _markedGo;
  Ref<engine::Text> _markedRewardsText;
  Ref<AllianceDonateBar> _donateBar;
  Ref<engine::SceneObject> _donateCDGo;
  Ref<engine::Text> _donateCDValue;
  Ref<StateSwitch> _cases;
  Ref<PartList> _donateGrid;
  Ref<engine::Button> _researchBtn;
  Ref<engine::SceneObject> _noPermissionHint;  // why the research can't be started by him, or not yet
  Ref<engine::Text> _noPermissionText;

  std::optional<Offers> donationDict;  // by their places from 1; none until an answer brings them
  // True once slots have been filled, until a full bar is drawn. It lets UpdateDonatePart tell the
  // change from offers to full apart from a mere redraw of the full card.
  bool _hasOffered = false;
  RecentChange _filled;  // RESEARCH lies partly where the middle offer was
};

REGISTER_WINDOW(AllianceTechDonateUIMediator);

void AllianceTechDonateUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_alliance_tech").Size(1000, 0).Sample([] {
    // The sample technology is at level 1, so the research it collects for is the row of level 2.
    const auto* group = ConfigRefer::AllianceResearchGroupConfig().Find("builders");
    const auto* level = ConfigRefer::AllianceResearchMainConfig().GetByLevel(group->InternalId, 2);
    return TechnologyToDonateTo{1, level->InternalId, group->InternalId};
  });
  Pane content = window.Column(BIND(_content, "p_content"));
  Pane head = content.CardRow();
  head.Image(BIND(_techIcon, "p_icon_tech")).Size(112, 112);
  Pane texts = head.Column().Spacing(2);
  texts.Heading(BIND(_techName, "p_text_tech_name"));
  texts.Text(BIND(_levelText, "p_value_tech_lv"));
  texts.Text(BIND(_techDesc, "p_text_tech_benefit"));
  Pane facts = head.Column().Spacing(2);
  facts.Column(BIND(_currentBenefit, "p_text_current_level"))
      .Figure("id_current_level", BIND(_currentBenefitValue, "p_value_current_level"));
  facts.Column(BIND(_nextBenefit, "p_text_next_level"))
      .Figure("id_next_level", BIND(_nextBenefitValue, "p_value_next_level"));
  Pane marked = facts.Row(BIND(_markedGo, "p_tech_marked"));
  marked.Image("sp_icon_alliance_tech_marked").Size(32, 32);
  marked.Text(BIND(_markedRewardsText, "p_text_marked_rewards")).Bold();

  Pane progress = content.Row();
  progress.Part(BIND(_donateBar, "p_donate_bar"));
  progress.Row(BIND(_donateCDGo, "p_cd_time"))
      .Size(280, 0)
      .Figure("id_cooldown", BIND(_donateCDValue, "p_value_cd_time"), "sp_icon_time");

  Pane cases = content.States(BIND(_cases)).Size(0, 248);
  cases.Column().Repeat<AllianceDonateSlot>(BIND(_donateGrid, "p_donate_grid"), 3);
  Pane full = cases.Card().Centered();
  full.Space();
  full.Heading("id_full_donation");
  full.Column(BIND(_noPermissionHint, "p_no_permission_hint"))
      .Paragraph(BIND(_noPermissionText, "p_text_no_permission_hint"));
  full.Row()
      .Centered()
      .Button(BIND(_researchBtn, "p_btn_research"), "id_uppercase_research", &Self::OnResearchClick)
      .Green();
  full.Space();
}

void AllianceTechDonateUIMediator::OnOpen(const TechnologyToDonateTo& given) {
  // Listening starts before the first drawing and the request, so changes that come while the
  // group is loading are followed too.
  Listen().Success<AllianceTechDonateParameter>(&Self::OnDonated);
  Listen().Success<AllianceTechClearCdTimeParameter>(&Self::UpdateCD);
  Listen().On(DBRefer::AllianceExtDatabase().OnBatchChanged, &Self::FollowResearch);
  Listen().On(DBRefer::AllianceJobDatabase().OnBatchChanged, &Self::FollowResearch);
  Listen().Push(PushConstant::ALLIANCE_TECH_UPDATED, &Self::UpdateUI);
  Listen().EverySecond(&Self::UpdateCD);
  // Draws what the config already tells, without offers. ShowContent then hides it until
  // OnGroupLoaded, but the window has its content to take its size from.
  UpdateUI();
  ShowContent(false);
  ModuleRefer::AllianceTechModule()
      .LoadGetAllianceTechGroup(given.i_research_group)
      .Then(this, &Self::OnGroupLoaded);
}

void AllianceTechDonateUIMediator::OnGroupLoaded(const BaseServiceResponse& response) {
  // Must come before ShowContent, which looks at donationDict. If no answer has brought offers,
  // the content stays hidden.
  TakeOffers(response);
  ShowContent(donationDict.has_value());
  UpdateUI();
}

/// It keeps its room: the window would change its size under the player's finger.
void AllianceTechDonateUIMediator::ShowContent(bool isShown) {
  auto& group = _content->GetOrAdd<engine::CanvasGroup>();
  group.alpha = isShown ? 1 : 0;
  // Goes together with alpha, so that buttons the player can't see don't take his clicks.
  group.interactable = isShown;
}

/// The answer may be about what was shown before.
void AllianceTechDonateUIMediator::OnDonated(const BaseServiceResponse& response) {
  const auto donation = response.ParamAs<AllianceTechDonateParameter>();
  if (!donation || donation->i_research_group != Given().i_research_group) {
    return;
  }
  TakeOffers(response);
  // Name, level and benefits come from Given() and the config, which a donation leaves alone, so
  // the lower part is enough.
  UpdateDonatePart();
}

void AllianceTechDonateUIMediator::TakeOffers(const BaseServiceResponse& response) {
  // An answer without a "donate" object keeps the offers that are already there instead of
  // emptying the places.
  if (const Json& offers = response.payload["donate"]; offers.IsObject()) {
    donationDict = DataUtils::ToObject<Offers>(offers);
  }
}

/// Any officer may begin this research, or another one.
void AllianceTechDonateUIMediator::FollowResearch() {
  // Once this technology is being researched there is nothing left to donate to. Research on
  // another one only changes the hint and the button, through IsBusy.
  if (ModuleRefer::AllianceTechModule().IsResearching(Given().i_research_group)) {
    CloseSelf();
  } else {
    UpdateDonatePart();
  }
}

void AllianceTechDonateUIMediator::UpdateUI() {
  const auto* group = ConfigRefer::AllianceResearchGroupConfig().Find(Given().i_research_group);
  if (!group) {
    return;
  }
  ShowSprite(_techIcon, group->ImagePath());
  _levelText->SetText(Utils::I18N("id_level_num", "0", Given().curLevel));
  _techName->SetText(group->LocName());
  _techDesc->SetText(group->LocDesc());
  ShowBenefits(
      ConfigRefer::AllianceResearchMainConfig().GetByLevel(Given().i_research_group, Given().curLevel));
  SetVisible(_markedGo, ModuleRefer::AllianceTechModule().IsTechMarked(Given().targetResearchId));
  const float boost =
      ConfigRefer::GameConfigsConfig().GetFloatValue(GameConfigNameConstant::ALLIANCE_DONATE_MARK_BOOST, 0);
  // The config holds a fraction: 0.2 reads as +20%, 0.125 as +12.5%, and a missing value as +0%.
  _markedRewardsText->SetText(Format("{0}: +{1:0.##}%", Utils::I18N("id_rewards"), boost * 100));
  UpdateDonatePart();
}

void AllianceTechDonateUIMediator::ShowBenefits(const AllianceResearchMainConfigCell* level) {
  // A null row is handed on to BenefitOfLevel, which therefore has to accept it. An empty text
  // hides the whole row with its title.
  const auto show = [](const auto& row, const auto& value, const AllianceResearchMainConfigCell* shown) {
    const std::string benefit = BenefitOfLevel(shown);
    SetVisible(row, !benefit.empty());
    value->SetText(benefit);
  };
  // An endless technology shows neither benefit. For others at level 4 the rows of levels 4 and 5
  // are looked up.
  const bool isEndless = level && level->IsUnlimit();
  show(_currentBenefit, _currentBenefitValue, isEndless ? nullptr : level);
  show(_nextBenefit, _nextBenefitValue,
       isEndless ? nullptr
                 : ConfigRefer::AllianceResearchMainConfig().GetByLevel(Given().i_research_group,
                                                                        Given().curLevel + 1));
}

void AllianceTechDonateUIMediator::UpdateDonatePart() {
  _donateBar->Feed(AllianceDonateBarData{.i_research_group = Given().i_research_group});
  const bool isOfficer = ModuleRefer::PlayerModule().IsR4orAbove();
  if (ModuleRefer::AllianceTechModule().IsExpFull(Given().i_research_group)) {
    // Marks the moment only when offers were on show before. Later redraws of the full card don't
    // mark it again, and neither does a window that opens with a full bar.
    if (std::exchange(_hasOffered, false)) {
      _filled.Mark();
    }
    const bool isBusy = ModuleRefer::AllianceTechModule().IsBusy();
    // Research elsewhere is explained to everyone and goes before the missing authority. An
    // officer in an idle alliance sees no hint and an enabled button; while the alliance is busy
    // he sees the hint and a disabled one.
    SetVisible(_noPermissionHint, isBusy || !isOfficer);
    _noPermissionText->SetText(
        Utils::I18N(isBusy ? "alliance_tech_other_research_tip" : "alliance_tech_research_authority_tip"));
    SetVisible(_researchBtn, isOfficer);
    BrimGUIUtils::ButtonEnable(*_researchBtn, !isBusy);
    _cases->Show(Case::Full);
    return;
  }
  _cases->Show(Case::Offers);
  if (!donationDict) {
    return;
  }
  std::vector<AllianceDonateSlotData> slots;
  for (int32_t index = 0; index < 3; ++index) {
    // Places count from 0 and keys from 1, so index 2 takes key 3. A key that is absent gives a
    // slot without an offer, which shows its unknown card.
    const AllianceTechDonation* offer = donationDict->Find(index + 1);
    slots.push_back({Given().i_research_group, Given().targetResearchId, index,
                     offer ? std::optional(*offer) : std::nullopt});
  }
  _donateGrid->SetItems(slots);
  _hasOffered = true;
  // The answer that brought the offers may have changed the wait as well; this shows it without
  // waiting for the next second.
  UpdateCD();
}

void AllianceTechDonateUIMediator::UpdateCD() {
  const AllianceTechModule& module = ModuleRefer::AllianceTechModule();
  const int32_t left = module.LeftTime();
  SetVisible(_donateCDGo, left > 0);
  if (left > 0) {
    // Time may run while donating is still allowed. The color tells the cases apart: bad if the
    // player has to wait, good if he doesn't.
    _donateCDValue->SetText(BrimGUIUtils::GetColoredText(module.NeedClearCD() ? BadColor : GoodColor,
                                                         Utils::FormatSimpleTime(left)));
  }
}

void AllianceTechDonateUIMediator::OnResearchClick() {
  // A tap meant for the middle offer could land on this button just after the bar has filled, and
  // would start a research for the whole alliance.
  if (!_filled.IsSeen()) {
    return;
  }
  ModuleRefer::AllianceTechModule()
      .RequestAlianceTechResearch(Given().i_research_group, Given().targetResearchId, _researchBtn)
      .Then(this, &Self::CloseSelf);
}
