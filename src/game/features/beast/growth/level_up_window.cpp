// BeastLevelUpUIMediator: feeds the beasts items, and shows beforehand where that leads.
#include "data/config/items.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/base/shop_constant.h"
#include "game/features/beast/beast_links.h"
#include "game/features/beast/beast_looks.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/growth/beast_benefit_rows.h"
#include "game/features/beast/growth/beast_level_bar.h"
#include "game/features/beast/growth/beast_plans.h"
#include "game/features/beast/parameters.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/icons/icon_of.h"

/// One kind of item, and how many of it the player has chosen.
class BeastExpItemComponent : public BaseComponent {
 public:
  using Self = BeastExpItemComponent;

  // Sets the slider up anew for the item's present count, so a caller that wants to keep a choice
  // reads it first and sets it again afterwards, as ListItems does. The config row is kept by
  // pointer and has to outlive this one.
  void SetData(const ItemlistConfigCell& item, int64_t itemCount) {
    _itemConfigCell = &item;
    _baseIcon->FeedData(IconOf::Item(item.InternalId, itemCount));
    _textItemName->SetText(item.LocColorName());
    _sliderComponent->SetupFor(item.InternalId, 0, 0, itemCount);
  }
  int64_t GetSelectCount() const { return _sliderComponent->CurCount(); }
  int64_t GetMaxCount() const { return _sliderComponent->MaxCount(); }
  void SetSelectCount(int64_t selectCount) { _sliderComponent->SetCurCount(selectCount); }
  int32_t GetItemInternalId() const { return _itemConfigCell->InternalId; }
  int64_t GetItemExp() const { return static_cast<int64_t>(_itemConfigCell->Value); }
  int64_t GetAllExp() const { return GetSelectCount() * GetItemExp(); }

  /// The player has moved the slider.
  Delegate<void(Self& row, int64_t count)> onChosen;

  static void Describe(WindowDescription<Self>& row) {
    Pane card = row.CardRow();
    card.Part(BIND(_baseIcon)).Size(84, 84);
    Pane choice = card.Column();
    choice.Text(BIND(_textItemName)).Bold();
    choice.Part(BIND(_sliderComponent, "p_group_slider"));
  }

 private:
  void OnBound() override {
    Listen().On(_sliderComponent->valueChanged, [this](int64_t count) { onChosen(*this, count); });
  }

  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _textItemName;
  Ref<BaseSliderComponent> _sliderComponent;
  const ItemlistConfigCell* _itemConfigCell = nullptr;
};

REGISTER_PART(BeastExpItemComponent);

class BeastLevelUpUIMediator : public Window<> {
 public:
  using Self = BeastLevelUpUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void ListItems();
  BeastExpItemComponent& AddRow();
  void OnExpItemSelectCountChanged(BeastExpItemComponent& row, int64_t selectCount);
  int64_t GetAllAddedExp() const;
  Amounts ChosenItems() const;
  void UpdateExpEffect();
  void UpdateProgress(int64_t currentExp, int64_t total, int32_t currentLevel, int32_t shownLevel);
  void UpdateBenefitChange(int32_t currentLevel, int32_t nextLevel);
  void OnButtonUseClicked();
  void OnButtonMaxUseClicked();
  void OnGoBackClick();
  void OnButtonGoStoreClicked() { BeastLinks::OpenShop(ShopGroupName::ITEM_SHOP); }

  Ref<engine::Slider> _sliderFull;      // behind the others, once a level is passed
  Ref<engine::Slider> _sliderSelected;  // what the beasts have
  Ref<engine::Slider> _sliderTarget;    // what they will have
  Ref<engine::Text> _textExp;
  Ref<PartList> _benefitChangeCreator;
  Ref<PartList> _expItemCreator;
  Ref<engine::Button> _backBtn;
  Ref<engine::Button> _buttonGoStore;
  Ref<engine::Button> _buttonMaxUse;
  Ref<engine::Text> _maxUseText;
  Ref<engine::Button> _buttonUse;
  std::vector<Ref<BeastExpItemComponent>> _rows;
  bool _isMax = true;  // the next tap selects everything
};

REGISTER_WINDOW(BeastLevelUpUIMediator);

namespace {

const BeastLevelConfigCell* LevelRow(int32_t level) {
  return ConfigRefer::BeastLevelConfig().GetByLevel(level);
}

/// The experience at which a level ends; the last one ends where it begins.
int64_t EndOfLevel(const BeastLevelConfigCell& row, int32_t level) {
  const BeastLevelConfigCell* next = LevelRow(level + 1);
  return next ? next->Exp : row.Exp;
}

// Exp in the rows counts from the very beginning, not from the level before. With rows of 0, 100
// and 250 for levels 1 to 3, an exp of 120 takes level 1 to 2, and exactly 250 takes it to 3,
// where the missing fourth row ends the loop. The building's limit plays no part here.
int32_t CalcNextLevel(int32_t level, int64_t exp) {
  while (LevelRow(level + 1) && exp >= LevelRow(level + 1)->Exp) {
    ++level;
  }
  return level;
}

}  // namespace

void BeastLevelUpUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("beast_level_up_title")
      .Size(1200, 640)
      .CloseButton(BIND(_backBtn, "p_btn_close"), &Self::OnGoBackClick);
  auto [left, right] = window.Columns(2, 3);
  left.Stage().Image("sp_building_beast_altar");
  Pane bars = left.Stack().Size(0, 36);
  bars.Cover({}, "sp_bar_back");
  bars.Bar(BIND(_sliderFull)).On("sp_bar_blue").Grow();
  bars.Bar(BIND(_sliderTarget)).On("sp_bar_yellow").Grow();
  bars.Bar(BIND(_sliderSelected)).Grow();
  bars.Text(BIND(_textExp, "p_text_exp")).Light().Bold().Centered().Grow();
  BeastLooks::DarkCard(left).Repeat<BeastBenefitChangeComponent>(BIND(_benefitChangeCreator));

  right.Scroll().Repeat<BeastExpItemComponent>(BIND(_expItemCreator)).Empty("beast_no_exp_items");
  Pane foot = right.Foot();
  foot.Button(BIND(_buttonGoStore, "p_btn_store"), "id_uppercase_get_more", &Self::OnButtonGoStoreClicked)
      .Green();
  foot.Button(BIND(_buttonMaxUse, "p_btn_max"), "", &Self::OnButtonMaxUseClicked)
      .Caption(BIND(_maxUseText), "id_uppercase_select_all");
  foot.Button(BIND(_buttonUse, "p_btn_use"), "id_uppercase_use", &Self::OnButtonUseClicked);
}

void BeastLevelUpUIMediator::OnOpen() {
  for (const auto& bar : {_sliderFull, _sliderSelected, _sliderTarget}) {
    bar->Get<engine::Image>()->SetEnabled(false);  // they share one background
  }
  Listen().Event<GoodsChangedEvent>(&Self::ListItems);
  ListItems();
}

/// What is chosen of an item stays chosen, as far as the beasts can still use it.
void BeastLevelUpUIMediator::ListItems() {
  // Read before the rows are cleared or set up again, which would lose the choice.
  const Amounts chosen = ChosenItems();
  std::vector<const ItemlistConfigCell*> items;
  for (const std::string& id : ModuleRefer::BeastModule().GetAllExpItemId()) {
    const auto* item = ConfigRefer::ItemlistConfig().Find(id);
    if (Beasts::OwnedCount(item->InternalId) > 0) {
      items.push_back(item);
    }
  }
  // Rows that stay are left in place: the player may be typing there.
  if (!std::ranges::equal(items, _rows, {}, &ItemlistConfigCell::InternalId,
                          [](const auto& row) { return row->GetItemInternalId(); })) {
    _rows.clear();
    _expItemCreator->Clear();
  }
  for (size_t i = 0; i < items.size(); ++i) {
    // At this point _rows either matches items one for one or is empty. In the second case it
    // grows with i, so every pass adds a row.
    BeastExpItemComponent& row = i < _rows.size() ? *_rows[i] : AddRow();
    row.SetData(*items[i], Beasts::OwnedCount(items[i]->InternalId));
    // Goes through the handler rather than straight to the slider, since the altar's experience
    // may have grown and fewer items may fit now.
    if (const int64_t count = chosen.Get(items[i]->InternalId); count > 0) {
      OnExpItemSelectCountChanged(row, count);
    }
  }
  SetVisible(_buttonGoStore, _rows.empty());
  SetVisible(_buttonMaxUse, !_rows.empty());
  SetVisible(_buttonUse, !_rows.empty());
  // The loop refreshes the preview only for rows with a choice, so this call covers a list in
  // which nothing is chosen.
  UpdateExpEffect();
}

// The new row has no item yet, so SetData has to follow before anything reads its id or
// experience.
BeastExpItemComponent& BeastLevelUpUIMediator::AddRow() {
  auto& row = _expItemCreator->Add<BeastExpItemComponent>();
  _rows.emplace_back(&row);
  row.onChosen = To<&Self::OnExpItemSelectCountChanged>(this);
  return row;
}

/// No whole item goes beyond the start of the highest level that the building allows.
void BeastLevelUpUIMediator::OnExpItemSelectCountChanged(BeastExpItemComponent& row, int64_t selectCount) {
  const auto altar = Beasts::OwnAltar();
  const BeastLevelConfigCell* cap = LevelRow(ModuleRefer::BeastModule().GetBeastMaxLevel());
  // Without an altar or a row for the highest level, or with a start of 0 there, the count stays
  // as it was asked for.
  if (altar && cap && cap->Exp != 0) {
    // The total still holds this row's count as the slider has it now, so that share is taken out
    // first. With a limit of 1000, 400 in the altar and 300 from other rows, 300 is left for this
    // one.
    const int64_t ofOtherRows = GetAllAddedExp() - row.GetAllExp();
    selectCount = ItemsThatFit(selectCount, row.GetItemExp(), cap->Exp - altar->xp - ofOtherRows);
  }
  row.SetSelectCount(selectCount);
  UpdateExpEffect();
}

int64_t BeastLevelUpUIMediator::GetAllAddedExp() const {
  int64_t sum = 0;
  for (const auto& row : _rows) {
    sum += row->GetAllExp();
  }
  return sum;
}

// Leaves out items with a count of 0, so an empty result means that nothing is chosen; both the
// state of the use button and its handler rely on that.
Amounts BeastLevelUpUIMediator::ChosenItems() const {
  Amounts chosen;
  for (const auto& row : _rows) {
    if (const int64_t count = row->GetSelectCount(); count > 0) {
      chosen[row->GetItemInternalId()] = count;
    }
  }
  return chosen;
}

void BeastLevelUpUIMediator::UpdateExpEffect() {
  const auto altar = Beasts::OwnAltar();
  if (!altar) {
    return;
  }
  const int64_t total = altar->xp + GetAllAddedExp();
  const int32_t nextLevel = CalcNextLevel(altar->beast_level, total);
  const int32_t cap = ModuleRefer::BeastModule().GetBeastMaxLevel();
  // The bar stops one level short of the limit. With a limit of 10, a total that reaches the start
  // of level 10 is drawn as level 9 filled to its end, while the benefits below are those of level
  // 10.
  UpdateProgress(altar->xp, total, altar->beast_level, std::min(nextLevel, cap - 1));
  UpdateBenefitChange(altar->beast_level, nextLevel);
  BrimGUIUtils::ButtonEnable(*_buttonUse, !ChosenItems().empty());
}

// Draws one level at a time: the one that the total leads to. The step before the text moves the
// bar for that level directly before the text among its siblings: _sliderTarget once a level is
// passed, otherwise _sliderSelected.
void BeastLevelUpUIMediator::UpdateProgress(int64_t currentExp, int64_t total, int32_t currentLevel,
                                            int32_t shownLevel) {
  const BeastLevelConfigCell* current = LevelRow(currentLevel);
  const BeastLevelConfigCell* shown = LevelRow(shownLevel);
  if (shownLevel < currentLevel || !current || !shown) {
    return;
  }
  const bool rises = shownLevel > currentLevel;
  const int64_t end = EndOfLevel(*shown, shownLevel);
  SetVisible(_sliderFull, rises);
  // What the beasts have now is shown up to one level ahead: going from 3 to 4 keeps this bar,
  // going from 3 to 5 hides it.
  SetVisible(_sliderSelected, shownLevel <= currentLevel + 1);
  _sliderFull->SetValue(1);
  _sliderSelected->SetValue(
      Beasts::Share(currentExp - current->Exp, EndOfLevel(*current, currentLevel) - current->Exp));
  _sliderTarget->SetValue(Beasts::Share(total - shown->Exp, end - shown->Exp));
  (rises ? _sliderTarget : _sliderSelected)->Place().SetSiblingIndex(_textExp->Place().SiblingIndex() - 1);
  // Within a level the text counts from its start, after a rise from zero. For a level from 100 to
  // 250, a total of 175 reads as 75 of 150; for a risen one from 250 to 450, a total of 300 reads
  // as 300 of 450.
  const int64_t start = rises ? 0 : current->Exp;
  _textExp->SetText(ProgressText(total - start, end - start));
}

void BeastLevelUpUIMediator::UpdateBenefitChange(int32_t currentLevel, int32_t nextLevel) {
  const BeastLevelConfigCell* current = LevelRow(currentLevel);
  const BeastLevelConfigCell* next = LevelRow(nextLevel);
  if (!current || !next) {
    return;
  }
  // Without a rise there is nothing to compare, so the second column is a white dash instead of a
  // green value.
  const auto addLine = [this, rises = nextLevel != currentLevel](std::string before, std::string after) {
    auto& line = _benefitChangeCreator->Add<BeastBenefitChangeComponent>();
    line.SetData(std::move(before), rises ? std::move(after) : "-");
    line.SetColor(engine::Color::White(), rises ? engine::Color{0, 1, 0} : engine::Color::White());
  };
  const std::string level = Utils::I18N("id_level") + " ";
  _benefitChangeCreator->Clear();
  addLine(level + std::to_string(currentLevel), level + std::to_string(nextLevel));
  for (const Benefit& benefit : current->Benefits) {
    if (const Benefit* later = FindBenefit(next->Benefits, benefit.benefit_id)) {
      addLine(BenefitLine(benefit, false), BenefitLine(*later, false));
    }
  }
}

void BeastLevelUpUIMediator::OnButtonUseClicked() {
  if (const Amounts chosen = ChosenItems(); !chosen.empty()) {
    // Both outcomes lead back to the beasts, so the window does not stay open after a failed
    // request.
    ModuleRefer::BeastModule()
        .SendLevelUpRequest(chosen, _buttonUse)
        .Then(this, &Self::OnGoBackClick)
        .Else(this, &Self::OnGoBackClick);
  }
}

/// Back to the beasts.
void BeastLevelUpUIMediator::OnGoBackClick() {
  UIManager::Instance().Close(RuntimeId, nullptr, false);
}

void BeastLevelUpUIMediator::OnButtonMaxUseClicked() {
  // Rows are filled in list order, each up to what the altar and the other rows leave. With room
  // for 500, three items of 100 in the first row leave 200 for the next if nothing was chosen
  // before.
  for (const auto& row : _rows) {
    OnExpItemSelectCountChanged(*row, _isMax ? row->GetMaxCount() : 0);
  }
  // Names what the next tap will do, so it is worked out from _isMax before the flip.
  _maxUseText->SetText(Utils::I18N(_isMax ? "id_uppercase_reset" : "id_uppercase_select_all"));
  _isMax = !_isMax;
}
