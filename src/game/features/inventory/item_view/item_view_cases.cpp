// What the cases show, and which of their buttons.
#include "game/features/inventory/item_view/item_view_cases.h"

#include <algorithm>

#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/db/package.h"
#include "framework/core/sound_manager.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/inventory/item_view/item_view_results.h"
#include "game/features/inventory/items/parameters.h"
#include "game/ui/costs/requirement_item.h"
#include "game/ui/do_when_free.h"
#include "game/ui/kit.h"
#include "util/ui/ui_utils.h"

// Fills the right page of the item view and decides which of its buttons the player sees. A feed
// stores the config cell or the item, fills icons, texts and requirements, and ends in OnShow,
// which works out the buttons from what the player owns. Changes of resources or of the package
// lead to the same OnShow, possibly before anything has been fed, so the stored pointer doubles as
// the sign that there is something to show. Clicks that cost something go through WhenPaid or
// WithExpToNextLevel, which hand the action on at once or by way of the shortfall window.
REGISTER_PART(ItemViewRequirementComponent);

namespace {

constexpr float CaseIconSize = 92;

}  // namespace

// Amounts count here, not entries: a cost of {gold: 0} asks for nothing, while {gold: 0, wood: 5}
// does. Two empty costs give false, and OnFeed then hides the whole card.
bool ItemViewRequirementData::ShouldShowReq() const {
  const auto asksForAny = [](const Amounts& cost) {
    return std::any_of(cost.begin(), cost.end(), [](const auto& entry) { return entry.second > 0; });
  };
  return asksForAny(ItemResourceReq) || asksForAny(ItemForgeReq);
}

void ItemViewRequirementComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  card.Heading(BIND(_requireTitleText, "p_text_requirement_title")).Small();
  card.Repeat<RequirementItemComponent>(BIND(_rows));
  // The bound object is the whole column, so OnFeed hides the forge heading, the hint and the rows
  // with a single call.
  Pane forge = card.Column(BIND(_forgeTitle, "p_forge_requirement_title_component")).Spacing(4).Small();
  forge.Heading(BIND(_forgeRequireTitleText, "p_text_forge_requirement_title"));
  forge.Text(BIND(_forgeHintText));
  forge.Repeat<RequirementItemComponent>(BIND(_forgeRows));
}

void ItemViewRequirementComponent::OnFeed(const Data& data) {
  Object().SetActive(data.ShouldShowReq());
  _requireTitleText->SetText(Utils::I18N(data.titleKey));
  _forgeRequireTitleText->SetText(Utils::I18N(data.forgeTitleKey));
  _forgeHintText->SetText(Utils::I18N(data.forgeHintKey));
  _rows->SetItems(RequirementItem::Of(data.ItemResourceReq));
  // An empty forge cost removes the lower block while the upper rows stay. A page that only spends
  // resources leaves ItemForgeReq empty to get this.
  SetVisible(_forgeTitle, !data.ItemForgeReq.empty());
  _forgeRows->SetItems(RequirementItem::Of(data.ItemForgeReq, true));
}

// OnShow is virtual, so each case refreshes its own buttons. Titles, icons and the requirement
// list are not fed again by these events; that takes a new feed.
void ItemViewCase::OnBound() {
  // The shop's dialogs lie over the view without hiding it, so it is not shown anew after a purchase.
  Listen().Event(EventConstant::RESOURCE_CHANGED, &Self::OnShow);
  Listen().On(DBRefer::PackageDatabase().OnChanged, &Self::OnShow);
}

// The number given to the action is 0 when the player already owns the cost. StateOf is also what
// ShowButtonsFor asks, so a click takes the branch that matches the look of the button, even where
// a derived case overrides StateOf.
void ItemViewCase::WhenPaid(const Amounts& cost, PaidAction action) const {
  switch (StateOf(cost)) {
    case Affordability::Owned:
      return action(0);
    case Affordability::Buyable:  // unless he has just collected it
      // The lambda can run after this method has returned, so it holds copies of the cost, the
      // action and the button text. The text is fetched now because ShortfallButton is virtual and
      // would otherwise need this case to be there later.
      return DoWhenFree(*Object().GetInParents<UIMediator>(true), Lockable::Screen(),
                        [cost, action = std::move(action), deed = ShortfallButton()] {
                          // Affordability is asked again because it may have changed during the
                          // wait. If the player needed 100, had 60 at the click and has 100 by
                          // now, the action gets 0 and no shortfall window opens.
                          if (AffordabilityOf(cost) == Affordability::Owned) {
                            action(0);
                          } else {
                            OfferShortfall(cost, action, deed);
                          }
                        });
    case Affordability::Lacking:
      return Toast("toast_not_enough_material");
  }
}

// ---- Drawings ----

Pane ItemViewDrawingCase::DescribeFrame(Pane page, const std::string& deed, const std::string& deedKey,
                                        const std::string& buttonKey, OwnerMethod<> onClick) {
  // `deed` keeps the object names of the two drawing cases apart: "forge" gives p_text_forge,
  // p_btn_forge_1, p_btn_forge_2 and p_highlight_forge. Both buttons get the same caption and
  // handler and differ in colour; ShowButtonsFor picks the one to show.
  Pane top = page.Column().On("sp_panel_dark").Light().Centered();
  top.Heading(BIND(_titleText, "p_text_name_top_right"));
  Pane icons = top.Row();
  icons.Part(BIND(_lockedIcon, "p_avatar_item_1")).Size(CaseIconSize, CaseIconSize);
  Pane arrow = icons.Column().Size(150, 0).Spacing(0);
  arrow.Text(deedKey).Name("p_text_" + deed).Small();
  arrow.Image("sp_sign_right").Size(32, 32).Tinted(engine::Color::White());
  icons.Part(BIND(_unLockIcon, "p_avatar_item_2")).Size(CaseIconSize, CaseIconSize);
  // This pane is returned, and the callers put their own parts into it after the frame is
  // complete.
  Pane middle = page.Scroll();
  Pane foot = page.Row().Centered();
  foot.Button(BIND(_buttonWhileShort, "p_btn_" + deed + "_1"), buttonKey, onClick).Size(240, 64).Blue();
  Pane ready =
      foot.Button(BIND(_buttonWhileOwned, "p_btn_" + deed + "_2"), buttonKey, onClick).Size(240, 64).Green();
  ready.Badge(BIND(_highlightObj, "p_highlight_" + deed));
  return middle;
}

// One state drives all five calls, so the two looks can't contradict each other. Owned shows the
// green button with its highlight, Buyable the blue one, and Lacking the blue one in gray.
void ItemViewDrawingCase::ShowButtonsFor(const Amounts& cost) {
  const Affordability state = StateOf(cost);
  SetVisible(_buttonWhileShort, state != Affordability::Owned);
  SetVisible(_buttonWhileOwned, state == Affordability::Owned);
  SetVisible(_highlightObj, state == Affordability::Owned);
  SetGray(_buttonWhileShort, state == Affordability::Lacking);
  SetGray(_buttonWhileOwned, state == Affordability::Lacking);
}

// Virtual, so a derived case can name its drawings differently; both drawing cases take their
// title from here.
std::string ItemViewDrawingCase::NameOf(const ItemDrawingConfigCell& drawing) const {
  return Utils::I18N(drawing.Description);
}

void ItemViewRightPageCase0::DescribeWith(Pane page, const Captions& captions) {
  Pane middle = DescribeFrame(page, "activate", captions.deed, captions.activate, &Self::OnClickActivateBtn);
  Pane gain = middle.CardRow().Small();
  gain.Column().Size(120, 124).Part(BIND(_unLockBigIcon, "p_avatar_item")).Size(80, 80);
  Pane texts = gain.Column();
  texts.Paragraph(captions.gain).Name("p_text_level").Bold();
  texts.Paragraph(captions.tap).Name("p_text_tap_hint");
  middle.Part(BIND(_badgeRequirement));
}

// Needs a drawingCell whose drawing has a config row, as neither is checked here. OnFeedData sees
// to that by clearing drawingCell when the row is missing, so callers only have to test the
// pointer. The result refers to the row itself and is not a copy.
const Amounts& ItemViewRightPageCase0::ActivationCost() const {
  return ConfigRefer::ItemDrawingConfig().Find(drawingCell->GetDrawingItemInternalId())->ActivateItem;
}

void ItemViewRightPageCase0::OnFeedData(const DataObject& data) {
  drawingCell = data.As<const IDrawingItemConfig>();
  const int32_t drawingId = drawingCell ? drawingCell->GetDrawingItemInternalId() : 0;
  const auto* drawing = ConfigRefer::ItemDrawingConfig().Find(drawingId);
  if (drawing == nullptr) {
    // Without a row there is no activation cost, so the cell is dropped as well. OnShow and
    // OnClickActivateBtn then do nothing, instead of following a missing row in ActivationCost.
    drawingCell = nullptr;
    return;
  }
  _titleText->SetText(NameOf(*drawing) + UIUtils::Colorful(" (" + Utils::I18N("id_not_activated") + ")",
                                                           ColorConstant::TEXT_RED));
  // Both icons show the same drawing: the left one in its present lock state, the right one
  // without it, as it looks once activated.
  _lockedIcon->FeedData(IconOf::Drawing(drawingId, drawingCell->IsLocked()));
  _unLockIcon->FeedData(IconOf::Drawing(drawingId));
  _unLockBigIcon->FeedData(IconOf::Named(IconOf::Item(drawingCell->GetItemInternalId())));
  _badgeRequirement->Feed(Requirements());
  OnShow();
}

// The order of the two costs matters. The first is what activating takes now; the second is what
// forging will take later, and it goes under the forge heading. The buttons follow the first one
// alone.
ItemViewRequirementData ItemViewRightPageCase0::Requirements() const {
  return {ActivationCost(), drawingCell->GetResourceConsumeProduct()};
}

void ItemViewRightPageCase0::OnShow() {
  if (drawingCell != nullptr) {
    ShowButtonsFor(ActivationCost());
  }
}

void ItemViewRightPageCase0::OnClickActivateBtn() {
  if (drawingCell != nullptr) {
    // The drawing's id is copied at the click, because the action may run after a wait or a
    // shortfall window, when the page may have been fed another drawing.
    WhenPaid(ActivationCost(),
             Weakly<int64_t>(this, [this, drawingId = drawingCell->GetDrawingItemInternalId()](
                                       int64_t diamond) { Activate(drawingId, diamond); }));
  }
}

// One key serves as both the text over the arrow and the caption of the buttons, where the locked
// drawing has a key for each.
void ItemViewRightPageCase1::DescribeWith(Pane page, const std::string& forgeKey) {
  Pane middle = DescribeFrame(page, "forge", forgeKey, forgeKey, &Self::OnClickForgeBtn);
  middle.Part(BIND(_benefieInc));
  middle.Part(BIND(_badgeRequirement));
}

void ItemViewRightPageCase1::OnFeedData(const DataObject& data) {
  drawingCell = data.As<const IDrawingItemConfig>();
  if (drawingCell == nullptr) {
    return;
  }
  const int32_t drawingId = drawingCell->GetDrawingItemInternalId();
  const auto* drawing = ConfigRefer::ItemDrawingConfig().Find(drawingId);
  // A missing drawing row only leaves the title empty. Cost, icons and benefits come from the
  // level's own cell, so the page still works, unlike the locked case, whose cost lies in the row.
  _titleText->SetText(drawing ? NameOf(*drawing) : "");
  _lockedIcon->FeedData(IconOf::Drawing(drawingId, drawingCell->IsLocked()));
  // The right icon is the item that comes out of forging, not the drawing again.
  _unLockIcon->FeedData(IconOf::Item(drawingCell->GetItemInternalId()));
  _benefieInc->Feed(BenefitsOfLevel(*drawingCell));
  _badgeRequirement->Feed(Requirements());
  OnShow();
}

// Only the first cost is named, so ItemForgeReq stays empty and the forge block stays hidden.
ItemViewRequirementData ItemViewRightPageCase1::Requirements() const {
  return {.ItemResourceReq = drawingCell->GetResourceConsumeProduct()};
}

// The check stands here so that overrides of ShowBtnGroup can use drawingCell without testing it.
void ItemViewRightPageCase1::OnShow() {
  if (drawingCell != nullptr) {
    ShowBtnGroup();
  }
}

void ItemViewRightPageCase1::ShowBtnGroup() {
  ShowButtonsFor(drawingCell->GetResourceConsumeProduct());
}

// ---- An owned item ----

void ItemViewRightPageCase2::DescribeWith(Pane page, const Captions& captions) {
  Pane top = page.Row().On("sp_panel_dark").Light();
  top.Part(BIND(_baseIcon, "p_avatar_item")).Size(CaseIconSize, CaseIconSize);
  Pane texts = top.Column().Name("p_group_texts").Spacing(0);
  texts.Heading(BIND(_titleText, "p_text_name_top_right"));
  texts.Paragraph(BIND(_hintText, "p_text_equip_hint")).Small();
  Pane middle = page.Scroll();
  middle.Part(BIND(_benefieInc));
  middle.Part(BIND(_badgeRequirement));

  Pane foot = page.Grid(3).Size(0, 64);
  foot.Button(BIND(_decomposeBtn, "p_btn_decompose"), captions.decompose, &Self::OnClickDecomposeBtn).Red();
  // Three buttons lie on top of each other in one cell of the grid, and ShowBtnGroup leaves
  // exactly one visible. The highlight belongs to the stack, so it doesn't depend on which button
  // is shown.
  Pane slot = foot.Stack();
  slot.Button(BIND(_removeBtn, "p_btn_remove"), captions.remove, &Self::OnClickRemoveBtn).Grow();
  slot.Button(BIND(_equipBtn, "p_btn_equip"), captions.equip, &Self::OnClickEquipBtn).Grow();
  slot.Button(BIND(_replaceBtn, "p_btn_replace"), captions.replace, &Self::OnClickReplaceBtn).Grow();
  slot.Badge(BIND(_highlightEquipObj, "p_highlight_equip"));
  // The same arrangement for levelling: two looks of one button, or the text for the top level.
  Pane level = foot.Stack();
  level.Button(BIND(_enhance1Btn, "p_btn_enhance_1"), captions.enhance, &Self::OnClickEnhanceBtn).Grow();
  level.Button(BIND(_enhance2Btn, "p_btn_enhance_2"), captions.enhance, &Self::OnClickEnhanceBtn)
      .Grow()
      .Green();
  level.Text(BIND(_maxLevelText, "p_text_max_level"), "id_uppercase_maxed").Centered().Bold().Grow();
  level.Badge(BIND(_highlightEnhanceObj, "p_highlight_enhance"));
}

void ItemViewRightPageCase2::OnFeedData(const DataObject& data) {
  _drawingItem = data.Shared<IDrawingItem>();
  _drawingItemConfigCell = _drawingItem ? _drawingItem->GetDrawingCreateConfig() : nullptr;
  // HasItem tests the config cell, which is null both without an item and for an item without a
  // config. When it holds, _drawingItem is set too, and the methods below rely on both.
  if (!HasItem()) {
    Object().SetActive(false);
    return;
  }
  const auto* item = ConfigRefer::ItemlistConfig().Find(_drawingItem->GetItemId());
  _baseIcon->FeedData(IconOf::Item(_drawingItem->GetItemId()));
  _titleText->SetText(item ? item->LocColorName() : "");
  _hintText->SetText(item ? item->LocDescription() : "");
  _benefieInc->Feed(Benefits());
  // The experience goes in as an ordinary cost. An amount of 0 makes the requirement card hide
  // itself.
  _badgeRequirement->Feed({.ItemResourceReq = ExpToNextLevel()});
  OnShow();
}

ItemBenefitIncreaseData ItemViewRightPageCase2::Benefits() const {
  return BenefitsToNextLevel(*_drawingItemConfigCell);
}

// The highlights depend on a comparison with the inserted item, which this class doesn't make.
// ShowHighLightObj is empty here, and an override can pass its result to ShowHighLights.
void ItemViewRightPageCase2::OnShow() {
  if (HasItem()) {
    ShowBtnGroup();
    ShowHighLightObj();
  }
}

// Each stack gets one visible entry. For an item that is not in use, with a next level, too little
// experience and another item in the slot, these are _enhance1Btn and _replaceBtn.
void ItemViewRightPageCase2::ShowBtnGroup() {
  const bool hasNext = _drawingItemConfigCell->HasNextLevel();
  const bool hasExp = _drawingItemConfigCell->HasExpToNextLevel();
  SetVisible(_enhance1Btn, hasNext && !hasExp);
  SetVisible(_enhance2Btn, hasNext && hasExp);
  SetVisible(_maxLevelText, !hasNext);
  const bool isUsed = _drawingItem->IsInUsed();
  SetVisible(_removeBtn, isUsed);
  SetVisible(_equipBtn, !isUsed && !HasItemInLeftActive());
  SetVisible(_replaceBtn, !isUsed && HasItemInLeftActive());
}

// The two marks exclude each other, since one needs an item outside the slot and the other an item
// in it. At the top level the enhance mark stays off, however much experience there is.
void ItemViewRightPageCase2::ShowHighLights(bool isBetterThanInserted) {
  const bool isUsed = _drawingItem->IsInUsed();
  SetVisible(_highlightEquipObj, !isUsed && isBetterThanInserted);
  SetVisible(_highlightEnhanceObj,
             isUsed && _drawingItemConfigCell->HasNextLevel() && _drawingItemConfigCell->HasExpToNextLevel());
}

// Turns the resource's text Id into the number that Amounts is keyed by. An override of
// ExpResource thereby changes the requirement, the shortfall and the yield of decomposing
// together.
Amounts ItemViewRightPageCase2::Experience(int64_t amount) const {
  return {{ConfigRefer::ResourceMainConfig().s2i(ExpResource()), amount}};
}

Amounts ItemViewRightPageCase2::ExpToNextLevel() const {
  return Experience(_drawingItemConfigCell->GetExpToNextLevel());
}

// Asks the same question that chooses between the two enhance buttons, so the click matches the
// look. Needs an item, and has no toast branch: any lack of experience leads to the shortfall
// window.
void ItemViewRightPageCase2::WithExpToNextLevel(PaidAction upgrade) const {
  if (_drawingItemConfigCell->HasExpToNextLevel()) {
    upgrade(0);
  } else {
    OfferShortfall(ExpToNextLevel(), std::move(upgrade), ShortfallButton());
  }
}

void ItemViewRightPageCase2::WhenFree(const Lockable& button, Delegate<void()> order) const {
  DoWhenFree(button, std::move(order));
}

void ItemViewRightPageCase2::AskToDecompose(std::string title, std::string inquiry, std::string reward,
                                            Delegate<void(int32_t, int64_t)> onConfirm) const {
  // MaxCount is 1 for an item in use, so the dialog offers just that one. The 0 otherwise means no
  // fixed limit, and the dialog takes the number in the bag. DecomposeOneGet is the yield of a
  // single item.
  Open<ItemDecomposeUIMediator>({.ItemId = _drawingItem->GetItemId(),
                                 .MaxCount = _drawingItem->IsInUsed() ? 1 : 0,
                                 .DecomposeOneGet = Experience(_drawingItemConfigCell->GetDecomposeExp()),
                                 .OnConfirmClick = std::move(onConfirm),
                                 .Title = std::move(title),
                                 .Inquiry = std::move(inquiry),
                                 .Reward = std::move(reward)});
}
