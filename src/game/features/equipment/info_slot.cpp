/*
 * Shows the piece that the player has chosen and offers whatever its state allows. A change of
 * selection or of an item leads to UpdateSlotData, which rereads the line, its state and any
 * forging job from EquipmentModule, then fills the head, the scrolled sections and the row of
 * buttons in that order. The sections and buttons rely on groupConfig and state being set
 * beforehand. The button handlers act on the same fields: they send requests through the module or
 * open another window, asking first where diamonds are to be spent. While a job is held,
 * OnLateFrame keeps its progress bar moving.
 */
#include "game/features/equipment/info_slot.h"

#include "data/config/benefits.h"
#include "data/config/equipment.h"
#include "data/config/equipment_suit.h"
#include "data/config/items.h"
#include "data/config/lord_gem.h"
#include "data/db/city_tile.h"
#include "data/db/lord.h"
#include "data/db/user_info.h"
#include "data/db/user_job.h"
#include "game/base/common_constant.h"
#include "game/base/feature_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/benefits/benefit_text.h"
#include "game/features/equipment/equipment_data_extensions.h"
#include "game/features/equipment/forge/parameters.h"
#include "game/features/equipment/gems/gem_slot.h"
#include "game/features/player/player_module.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/benefits/benefit_rows.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/costs/requirement_item.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "net/requests/city.h"
#include "util/localization/quality_color.h"
#include "util/ui/ui_utils.h"

/// The name of a suit's piece.
class SuitPieceName : public Part<std::string> {
 public:
  using Self = SuitPieceName;
  static void Describe(WindowDescription<Self>& part) { part.Text(BIND(_name)).Small(); }

 private:
  void OnFeed(const std::string& name) override { _name->SetText(name); }

  Ref<engine::Text> _name;
};

REGISTER_PART(SuitPieceName);
REGISTER_PART(EquipmentInfoSlot);

namespace {

// In the order in which Describe adds the tabs; ControlScroll compares the selected tab with these
// values.
enum class SubTab { Materials, Benefits };
// For suit boosts not yet reached and for pieces of a suit that are not worn.
constexpr const char* Inactive = "#786A59FF";
constexpr const char* Active = "#2A7A14FF";
constexpr const char* Warning = ColorConstant::TEXT_RED;

// The binding goes to the card around the heading and the content, so hiding it hides the whole
// section. The returned pane is the card, to be filled by the caller.
Pane Section(Pane body, Binding binding, const char* title) {
  Pane section = body.Card(std::move(binding)).Spacing(4);
  section.Heading(title).Small();
  return section;
}

// Compares addresses, not contents, so the line must be the table's own row and not a copy of it.
bool NamesLine(const EquipmentSuitConfigCell& tier, const EquipmentGroupConfigCell& line) {
  return LogicSuit::GetEquipmentByType(line.Position, tier) == &line;
}

}  // namespace

// The hint and InfoRoot take turns: UpdateSlotData shows exactly one of them. The parts bound here
// are filled later, so nothing about a piece is known at this point.
void EquipmentInfoSlot::Describe(WindowDescription<Self>& part) {
  part.Paragraph(BIND(_hint), "id_equipment_choose").Centered().Grow();
  Pane root = part.Column(BIND(InfoRoot)).Grow();
  Pane head = root.Row().On("sp_panel_dark").Light();
  head.Part(BIND(equipmentIcon, "p_item_avatar")).Size(96, 96);
  Pane texts = head.Column().Spacing(2);
  texts.Heading(BIND(itemName, "p_text_equipment_name")).AlignLeft();
  texts.Text(BIND(SuitQuality)).Small();
  texts.Text(BIND(itemTip)).Small();
  Pane tabs = root.Tabs(BIND(have_no_toggle), &Self::OnToggleChanged);
  tabs.Tab("id_uppercase_materials", "p_tab_resource").Tab("id_uppercase_benefits", "p_tab_other");
  DescribeBody(root.Scroll(BIND(layoutScrollRect)));
  // Starts hidden; ControlFunctions shows it whenever there is a hint to give.
  root.Paragraph(BIND(cantBuildText)).Centered().Tinted({0.85f, 0.08f, 0.04f}).Hidden();
  Pane progress = root.Column(BIND(progressBarRoot)).Spacing(2);
  progress.Text("id_crafting").Small().Centered();
  progress.Bar(BIND(progressBar)).Caption(BIND(progressRightText));
  DescribeFoot(root.Row().Centered());
}

// The order here holds only until Manager runs, which moves the benefits to the front or the end.
void EquipmentInfoSlot::DescribeBody(Pane body) {
  Section(body, BIND(needResourceTitleRoot), "id_required_materials")
      .Repeat<RequirementItemComponent>(BIND(needResourceRoot));
  Pane benefits = Section(body, BIND(benefitTitleRoot), "id_equipment_benefits");
  benefits.Repeat<EquipmentBenefitItem>(BIND(benefitRoot)).Spacing(0);
  Section(body, BIND(gemTitleRoot), "id_microchips").Repeat<EquipmentGemInfoComponent>(BIND(gemRoot));
  Pane suit = Section(body, BIND(suitTitleRoot), "id_uppercase_set_boosts");
  suit.Text(BIND(stuiName)).Bold();
  suit.Repeat<SuitPieceName>(BIND(suit_equipment), 2).Spacing(0);
  suit.Repeat<EquipmentBenefitItem>(BIND(suitRoot)).Spacing(0);
}

// Lays out the buttons for all states side by side; ControlFunctions then leaves visible those
// that fit. A piece that is owned but not worn, for example, shows dismantle and equip, and
// enhance if it can still be upgraded.
void EquipmentInfoSlot::DescribeFoot(Pane foot) {
  const auto add = [&](Binding button, const char* caption, OwnerMethod<> onClick) {
    return foot.Button(std::move(button), caption, onClick).Size(164, 72);
  };
  add(BIND(dismantleButton, "p_btn_dismantle"), "id_uppercase_dismantle", &Self::OnDismantlePressed).Red();
  add(BIND(enhanceButton, "p_btn_enhance"), "id_uppercase_enhance", &Self::OnEnhancePressed)
      .Badge(BIND(redDot_enhance));
  add(BIND(putOnButton, "p_btn_equip"), "id_uppercase_equip", &Self::OnEquipmentPutOnPressed).Green();
  add(BIND(takeOutButton, "p_btn_remove"), "id_uppercase_remove", &Self::OnEquipmentTakeOutPressed);
  add(BIND(quickBuildButton, "p_btn_instant"), "id_uppercase_instant", &Self::OnQuickBuildPressed)
      .Yellow()
      .Price(BIND(quickBuildCost));
  Pane craft = add(BIND(normalBuildButton, "p_btn_craft"), "id_uppercase_craft", &Self::OnNormalBuildPressed);
  craft.Green().Detail("sp_icon_time", BIND(buildTimeText));
  craft.Badge(BIND(redDot_forge));
  add(BIND(cancelBuildButton, "p_btn_cancel"), "id_uppercase_cancel", &Self::OnCancelBuildPressed).Red();
  add(BIND(immediatelyBuildButton, "p_btn_finish"), "id_uppercase_instant", &Self::OnImmediatelyBuildPressed)
      .Yellow();
}

// Both events lead to the same full refresh, so a piece that is forged, worn or removed elsewhere
// is redrawn here without being chosen again.
void EquipmentInfoSlot::OnBound() {
  EquipmentModule& module = ModuleRefer::EquipmentModule();
  Listen().On(module.Selection().OnChange, &Self::UpdateSlotData);
  Listen().On(module.OnItemStateChange, &Self::UpdateSlotData);
}

// Dereferences the line and its default piece unchecked. Call it only while a piece is shown;
// UpdateSlotData returns early otherwise, before anything that needs it.
const EquipmentMainConfigCell& EquipmentInfoSlot::Piece() const {
  return *groupConfig->DefaultEquipment2Cell();
}

void EquipmentInfoSlot::UpdateSlotData() {
  EquipmentModule& module = ModuleRefer::EquipmentModule();
  // Copied before both fields are overwritten, for the comparison at the end. A refresh that
  // leaves line and state alone keeps the scroll position; going from HAVENO to BUILDING on the
  // same line returns to the top.
  const std::pair shownBefore(groupConfig, state);
  groupConfig = module.Selection().GetOwnHighest();
  const bool isShown = groupConfig != nullptr && groupConfig->DefaultEquipment2Cell() != nullptr;
  SetVisible(InfoRoot, isShown);
  SetVisible(_hint, !isShown);
  // Cleared ahead of the early return, so that OnLateFrame doesn't go on drawing the job of a
  // piece that is no longer shown.
  equipmentJob = nullptr;
  if (!isShown) {
    return;
  }
  state = module.GetEquipmentState(*groupConfig);
  // The job may be missing even in this state; the progress bar and the cancel and finish buttons
  // then stay hidden.
  if (state == PageState::BUILDING) {
    equipmentJob = module.GetJobsByID(groupConfig->DefaultEquipment);
  }
  SetVisible(progressBarRoot, equipmentJob != nullptr);
  SetHeadInfo();
  ControlScroll();
  ControlFunctions();
  if (shownBefore != std::pair(groupConfig, state)) {
    ScrollToTop();
  }
}

// The remaining time is held at 0 or above, since a job can run out before the state change that
// removes it arrives. At -3 the text is still that of 0.
void EquipmentInfoSlot::OnLateFrame() {
  if (equipmentJob) {
    progressBar->SetValue(equipmentJob->PastPercent());
    progressRightText->SetText(Utils::FormatSimpleTime(std::max<int64_t>(0, equipmentJob->LeftTime())));
  }
}

void EquipmentInfoSlot::SetHeadInfo() {
  const EquipmentMainConfigCell& piece = Piece();
  const auto* item = EquipmentDataExtensions::GetEquipmentItem(piece);
  const std::string stateText = EquipmentModule::GetEquipmentStateString(state);
  const int32_t itemId = EquipmentDataExtensions::GetItemInternalID(piece);
  const auto icon = stateText.empty() ? IconOf::Item(itemId) : IconOf::Item(itemId, stateText);
  icon->UiTipsType = BaseIcon::BaseIconData::UITipsType::None;
  equipmentIcon->FeedData(icon);
  itemName->SetText(item ? item->LocColorName() : "");
  SuitQuality->SetText(SuitGrade());
  SetVisible(SuitQuality, !SuitGrade().empty());
  const auto& lord = ModuleRefer::PlayerModule().UserInfo();
  // The requirement is always shown and turns red only for a known lord below it. With a required
  // level of 20, level 18 gives red and level 20 the plain text.
  const std::string level = Utils::I18N("id_requires_lord_level_num", "0", piece.EquipLevelReq);
  itemTip->SetText(lord && lord->level < piece.EquipLevelReq ? UIUtils::Colorful(level, Warning) : level);
}

// Finds the first tier of the same suit that lists this very line at its position and returns that
// tier's quality in its colour. The group is compared first, so the lookup by position runs only
// for tiers of this suit. Without a match the text is empty and SetHeadInfo hides it.
std::string EquipmentInfoSlot::SuitGrade() const {
  const auto* tier = ConfigRefer::EquipmentSuitConfig().First([this](const EquipmentSuitConfigCell& one) {
    return one.SuitGroup == groupConfig->SuitGroup && NamesLine(one, *groupConfig);
  });
  return tier ? Utils::GetQualityColoredText(tier->Quality, Utils::I18N(tier->QualityDescription)) : "";
}

// ---- The sections ----

void EquipmentInfoSlot::OnToggleChanged(int) {
  // The sections are switched first, so that the jump to the top applies to the newly shown ones.
  ControlScroll();
  ScrollToTop();
}

// Movement is stopped first, as a swipe still running would carry the view away from the top
// again.
void EquipmentInfoSlot::ScrollToTop() {
  layoutScrollRect->StopMovement();
  layoutScrollRect->SetNormalizedPosition(1, 1);
}

// The choice between materials and benefits exists only for a piece that is not owned and can be
// forged. In every other case the benefits are shown, even if the materials tab was the last one
// selected.
void EquipmentInfoSlot::ControlScroll() {
  const bool hasSubTabs = state == PageState::HAVENO && Piece().IsForge;
  SetVisible(have_no_toggle, hasSubTabs);
  Manager(hasSubTabs && have_no_toggle->Selected<SubTab>() == SubTab::Materials);
}

/// The benefits of a piece that the player lacks come first, those of his own last.
void EquipmentInfoSlot::Manager(bool isForMaterials) {
  // Sets the visibility of whole groups before the sections are filled. The order matters:
  // ShowGem, ShowSuit and ShowBenefit afterwards hide their own title again when they have nothing
  // to show.
  SetVisible(needResourceTitleRoot, isForMaterials);
  SetVisible(benefitTitleRoot, !isForMaterials);
  SetVisible(gemTitleRoot, !isForMaterials);
  SetVisible(suitTitleRoot, !isForMaterials);
  engine::Transform& benefits = *benefitTitleRoot->Get<engine::Transform>();
  if (state == PageState::HAVENO) {
    benefits.SetAsFirstSibling();
  } else {
    benefits.SetAsLastSibling();
  }
  if (isForMaterials) {
    ShowNeedResource();
  } else {
    ShowGem();
    ShowSuit();
    ShowBenefit();
  }
}

// Joins both costs into one list, the items first and the resources after them.
void EquipmentInfoSlot::ShowNeedResource() {
  auto needs = RequirementItem::Of(Piece().ItemEquipmentForge);
  std::ranges::copy(RequirementItem::Of(Piece().ItemEquipmentForgeMaterial), std::back_inserter(needs));
  needResourceRoot->SetItems(needs);
}

void EquipmentInfoSlot::ShowGem() {
  const std::vector<int32_t>& types = Piece().GemType;
  // While the feature is closed the title is hidden and the loop doesn't run, so the list is
  // emptied as well.
  const bool isOpen = ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::LORD_GEM);
  SetVisible(gemTitleRoot, isOpen && !types.empty());
  const auto owned = ModuleRefer::EquipmentModule().FindOwned(groupConfig->InternalId);
  std::vector<EquipmentGemInfoData> slots;
  for (size_t i = 0; isOpen && i < types.size(); ++i) {
    const auto* type = ConfigRefer::LordGemTypeConfig().Find(types[i]);
    // GetGemIdBySlot counts from 0, but the slot handed on counts from 1. The third type has i =
    // 2, so chip 2 is looked up and i_slot becomes 3. For a piece that is not owned, chip and
    // equipment are both -1.
    slots.push_back({.i_gem_item = owned ? owned->GetGemIdBySlot(static_cast<int32_t>(i)) : -1,
                     .i_gem_type = type ? type->Id : "",
                     .i_equipment = owned ? Piece().InternalId : -1,
                     .i_slot = static_cast<int32_t>(i) + 1});
  }
  gemRoot->SetItems(slots);
}

// One row for each benefit, headed by the number of pieces it takes. A suit without benefits hides
// the section and leaves the old rows in it unseen.
void EquipmentInfoSlot::ShowSuit() {
  const auto* suit = groupConfig->SuitGroup2Cell();
  SetVisible(suitTitleRoot, suit && suit->IsHaveSuitBenefit());
  if (suit == nullptr || !suit->IsHaveSuitBenefit()) {
    return;
  }
  stuiName->SetText(suit->LocName());
  const int32_t worn = ModuleRefer::EquipmentModule().GetUserSingeSuitCount(suit->InternalId);
  std::vector<EquipmentBenefitItem::Data> rows;
  for (const auto& [count, benefits] : suit->BenefitMap()) {
    // Each step is judged on its own: with 3 pieces worn, the boosts for 2 are coloured as active
    // and those for 4 as inactive.
    const char* color = worn >= count ? Active : Inactive;
    for (const Benefit& benefit : *benefits) {
      rows.push_back(
          {UIUtils::Colorful(Utils::I18N("id_num_pieces", "0", count) + " " + benefit.LocName(), color),
           UIUtils::Colorful(BenefitExtension::GetValueStrAddtion(benefit), color), true});
    }
  }
  suitRoot->SetItems(rows);
  ShowEquipmentNames(*suit);
}

/// Of each position the worn piece in its colour, or else that of the last tier in grey.
void EquipmentInfoSlot::ShowEquipmentNames(const EquipmentSuitGroupConfigCell& suit_group) {
  const auto& lord = ModuleRefer::PlayerModule().UserInfo();
  // The order of this list decides which name remains in grey when no tier of a position is worn.
  const auto tiers = ConfigRefer::EquipmentSuitConfig().All(
      [&](const EquipmentSuitConfigCell& tier) { return tier.SuitGroup == suit_group.InternalId; });
  std::vector<std::string> names;
  for (int32_t position = 1; position <= 6; ++position) {
    // Added before the tiers are searched, so each of the six positions keeps its place in the
    // list, with an empty name if no tier has a piece for it.
    std::string& name = names.emplace_back();
    for (const EquipmentSuitConfigCell* tier : tiers) {
      const auto* line = LogicSuit::GetEquipmentByType(position, *tier);
      const auto* piece = line ? line->DefaultEquipment2Cell() : nullptr;
      const auto* item = piece ? EquipmentDataExtensions::GetEquipmentItem(*piece) : nullptr;
      if (item == nullptr) {
        continue;
      }
      // The break protects the worn name from later tiers. With three tiers and the second worn,
      // the first is written in grey, the second replaces it in colour and the third is never
      // reached. With none worn, the third remains in grey.
      if (lord && lord->GetEquipmentIDbyPos(position) == piece->InternalId) {
        name = item->LocColorName();
        break;
      }
      name = UIUtils::Colorful(item->LocName(), Inactive);
    }
  }
  suit_equipment->SetItems(names);
}

void EquipmentInfoSlot::ShowBenefit() {
  SetVisible(benefitTitleRoot, !Piece().Benefit.empty());
  benefitRoot->SetItems(Piece().Benefit);
}

// ---- What can be done ----

std::string EquipmentInfoSlot::Obstacle() const {
  // The first obstacle found is the one shown, so the order of the checks sets their priority: a
  // closed feature comes before everything else, and a craft in progress before a forge under
  // construction.
  const FeatureOpenModule& features = ModuleRefer::FeatureOpenModule();
  if (!features.IsFeatureOpen(FeatureNameConstant::LORD_EQUIP)) {
    return features.GetCommonTips(FeatureNameConstant::LORD_EQUIP);
  }
  const EquipmentModule& module = ModuleRefer::EquipmentModule();
  const auto forge = module.CityTile();
  const auto* suit = groupConfig->SuitGroup2Cell();
  const bool isOwned = state == PageState::HAVE || state == PageState::DRESSED;
  if (state == PageState::HAVENO && !Piece().IsForge) {
    return Utils::I18N("equipment_can_not_craft_description");
  }
  if (state == PageState::HAVENO && module.HaveEquipmentBuilding()) {
    return Utils::I18N("forge_crafting_in_progress_tip");
  }
  if (state == PageState::HAVENO && forge && forge->job_id > 0) {
    return Utils::I18N("forge_under_construction_tip");
  }
  // An owned piece of such a suit can be handled without a forge. Any other case, including
  // forging a piece of the same suit, yields the tip that the forge is not built.
  const bool isWorkSuit = suit && suit->EquipmentType == 1;
  return forge || (isOwned && isWorkSuit) ? "" : Utils::I18N("forge_not_built_yet_tip");
}

void EquipmentInfoSlot::ControlFunctions() {
  const EquipmentModule& module = ModuleRefer::EquipmentModule();
  const EquipmentMainConfigCell& piece = Piece();
  const std::string obstacle = Obstacle();
  // Any obstacle makes this false for every state, which hides all the buttons at once and leaves
  // only the text.
  const auto isIn = [&](PageState wanted) { return obstacle.empty() && state == wanted; };
  const bool isOwned = isIn(PageState::HAVE) || isIn(PageState::DRESSED);
  const bool canUpgrade = isOwned && module.CanUpgradeNext(piece);

  SetVisible(dismantleButton, isOwned);
  SetVisible(enhanceButton, canUpgrade);
  // The dot needs both a further level and the means to pay for it.
  SetVisible(redDot_enhance, canUpgrade && module.ResourceEnoughForEnhance(*groupConfig));
  SetVisible(putOnButton, isIn(PageState::HAVE));
  SetVisible(takeOutButton, isIn(PageState::DRESSED));
  SetVisible(normalBuildButton, isIn(PageState::HAVENO));
  SetVisible(quickBuildButton, isIn(PageState::HAVENO));
  const bool isUnderWay = isIn(PageState::BUILDING) && equipmentJob;  // without a job it is being collected
  SetVisible(cancelBuildButton, isUnderWay);
  SetVisible(immediatelyBuildButton, isUnderWay);

  const auto& lord = ModuleRefer::PlayerModule().UserInfo();
  // Too low a level leaves the button visible but disabled, as does a lord that is not known.
  BrimGUIUtils::ButtonEnable(*putOnButton, lord && lord->level >= piece.EquipLevelReq);
  // Price, time and red dot belong to the craft buttons, so they are refreshed only when those are
  // visible.
  if (isIn(PageState::HAVENO)) {
    quickBuildCost->ShowDiamonds(piece.InstantDiamond());
    // The benefits are applied to the table's time and the fraction is dropped, so 90.7 becomes
    // 90.
    buildTimeText->SetText(Utils::FormatSimpleTime(
        static_cast<int64_t>(ModuleRefer::BenefitModule().GetValue("calc_forge_time", piece.ForgeTime))));
    SetVisible(redDot_forge, module.ResourceEnoughForForge(*groupConfig));
    // True when a forging item is lacking. BuildingAlert repeats the test and answers with a toast
    // instead of a request.
    const bool isInPackage = module.IsLackIPAItem(piece.ItemEquipmentForge);
    SetGray(normalBuildButton, isInPackage);
    SetGray(quickBuildButton, isInPackage);
  }
  // isOwned already implies that there is no obstacle, so the notice of the highest level never
  // covers one.
  const std::string hint = isOwned && !canUpgrade ? Utils::I18N("equipment_upgrade_max") : obstacle;
  SetVisible(cantBuildText, !hint.empty());
  cantBuildText->SetText(hint);
}

// Pays only for missing materials and leaves the forging time to run.
void EquipmentInfoSlot::OnNormalBuildPressed() {
  BuildingAlert(false, Piece().InstantDiamondNoTime());
}

void EquipmentInfoSlot::OnQuickBuildPressed() {
  BuildingAlert(true, Piece().InstantDiamond());
}

// Shared by both craft buttons. Missing items or a missing forge end it; a price of 0 sends the
// request at once, and any other price asks the player first.
void EquipmentInfoSlot::BuildingAlert(bool instant, int64_t diamond) {
  const EquipmentModule& module = ModuleRefer::EquipmentModule();
  const EquipmentMainConfigCell* piece = &Piece();
  const auto forge = module.CityTile();
  if (module.IsLackIPAItem(piece->ItemEquipmentForge)) {
    return Toast("toast_not_enough_material");
  }
  if (!forge) {
    return;
  }
  const Lockable button = instant ? quickBuildButton : normalBuildButton;
  // Captures by value, because after a question it runs when this method has long returned. Piece,
  // price and forge slot remain those of the press, even if another piece has been chosen since.
  const auto send = [=, slot = forge->i_slot] {
    ModuleRefer::EquipmentModule().SendForgeEquipment(slot, piece->InternalId, diamond, instant, button,
                                                      instant ? std::any(piece) : std::any());
  };
  if (diamond == 0) {
    return send();
  }
  const auto* item = EquipmentDataExtensions::GetEquipmentItem(*piece);
  // The question shows a shortened price, rounded up so that it never looks lower than the cost;
  // the exact amount is passed separately.
  AskForDiamonds(
      "id_uppercase_confirm",
      Utils::I18NEX("equipment_materials_buy_confirm", AmountFormat::Short(diamond, RoundOffType::ROUND_UP),
                    item ? item->LocName() : ""),
      diamond, send);
}

void EquipmentInfoSlot::OnImmediatelyBuildPressed() {
  if (!equipmentJob) {
    return;
  }
  // The job's id is copied now, so the answer applies to the job that was asked about even if
  // equipmentJob has been replaced. The price is read only when the player agrees.
  const auto finish = [this, job = equipmentJob->JobId()] {
    const int64_t price = ModuleRefer::EquipmentModule().GetSpeedupDiamond();  // it has fallen meanwhile
    SendRequest(CitySpeedUpByDiamondParameter(job, price), immediatelyBuildButton);
  };
  // finish uses a button of this slot, so it is passed through Weakly and not on its own.
  AskToFinishJob(equipmentJob->JobId(), Weakly(this, finish));
}

// Reuses the dismantling window, listing the costs of forging where OnDismantlePressed lists the
// yield.
void EquipmentInfoSlot::OnCancelBuildPressed() {
  Open<EquipmentDismantleMediator>({.operation = EquipmentDismantleParameter::Operation::op_cancel,
                                    .equipmentGroup = groupConfig,
                                    .dismantleItem = Piece().ItemEquipmentForge,
                                    .dismantleResource = Piece().ItemEquipmentForgeMaterial});
}

// Adds up the chips in the piece and the items it yields, by item. Two equal chips and a yield of
// 1 of the same item make one entry of 3.
void EquipmentInfoSlot::OnDismantlePressed() {
  Amounts returned;
  if (const auto owned = ModuleRefer::EquipmentModule().FindOwned(groupConfig->InternalId)) {
    for (const int32_t chip : owned->GetAllGems()) {
      ++returned[chip];
    }
  }
  for (const auto& [item, count] : Piece().DismantleItem) {
    returned[item] += count;
  }
  Open<EquipmentDismantleMediator>({.equipmentGroup = groupConfig,
                                    .dismantleItem = std::move(returned),
                                    .dismantleResource = Piece().DismantleResource});
}

void EquipmentInfoSlot::OnEquipmentPutOnPressed() {
  ModuleRefer::EquipmentModule().SendEquipEquipment(*groupConfig, putOnButton);
}

void EquipmentInfoSlot::OnEquipmentTakeOutPressed() {
  ModuleRefer::EquipmentModule().SendUnEquipEquipment(*groupConfig, takeOutButton);
}

// Piece() refers to the table's row and not to a temporary, so its address stays usable after this
// call.
void EquipmentInfoSlot::OnEnhancePressed() {
  Open<EquipmentEnhanceMediator>({.equipmentMain = &Piece()});
}
