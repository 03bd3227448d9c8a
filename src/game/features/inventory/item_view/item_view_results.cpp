// The three result windows share one body and differ by their titles.
#include "game/features/inventory/item_view/item_view_results.h"

#include "data/config/building_badge.h"
#include "data/config/items.h"
#include "game/ui/kit.h"

namespace {

// Turns levels from the config into the contents of three result windows, which share one body.
// The functions Forged, Activated and Upgraded fill only the fields their result has, and
// ItemViewSuccessComponent hides the icon, the benefits or the button when its field is empty.
// Each window passes its parameter to that body on opening; a tap closes it, and the button runs
// the caller's action first. A level without a list of lock levels counts as having an empty one.
std::vector<int32_t> LockLevelsOf(const IDrawingItemConfig& level) {
  const auto* levels = level.GetLcokLevel();
  return levels ? *levels : std::vector<int32_t>();
}

// Null stands for the top level. The next config is asked for only when HasNextLevel says there is
// one, and both BenefitsToNextLevel and Upgraded rely on the null.
const IDrawingItemConfig* NextLevelOf(const IDrawingItemConfig& level) {
  return level.HasNextLevel() ? level.GetNextDrawingItemConfig() : nullptr;
}

// For the windows' samples only. A badge with a next level is picked so that the upgrade sample
// has two levels to compare; the config must hold at least one, as the result is dereferenced
// unchecked.
const IDrawingItemConfig& SampleLevel() {
  return *ConfigRefer::BuildingBadgeMainConfig().First(
      [](const auto& badge) { return badge.HasNextLevel(); });
}

}  // namespace

// Only the right side is filled, which is how a level without a counterpart is given. The left
// side keeps its defaults.
ItemBenefitIncreaseData BenefitsOfLevel(const IDrawingItemConfig& level) {
  return {
      .rightLevel = level.GetLevel(), .rightBenefit = level.GetBenefits(), .lcokLevel = LockLevelsOf(level)};
}

// Level 3 with a next level 4 gives 3 on the left and 4 on the right. The top level has nothing to
// compare with and goes to the right alone. The lock levels are those of the given level, not of
// the next.
ItemBenefitIncreaseData BenefitsToNextLevel(const IDrawingItemConfig& level) {
  const IDrawingItemConfig* next = NextLevelOf(level);
  if (next == nullptr) {
    return BenefitsOfLevel(level);
  }
  return {.leftLevel = level.GetLevel(),
          .rightLevel = next->GetLevel(),
          .leftBenefit = level.GetBenefits(),
          .rightBenefit = next->GetBenefits(),
          .lcokLevel = LockLevelsOf(level)};
}

ItemViewResultParameter ItemViewResultParameter::Forged(const IDrawingItemConfig& level,
                                                        std::string buttonString, Delegate<void()> insert) {
  // The values follow the order of the struct's fields. The callback is what makes the button
  // appear in the window.
  return {IconOf::Item(level.GetItemInternalId()), BenefitsOfLevel(level), std::move(buttonString),
          std::move(insert)};
}

// Benefits and callback stay empty, so the window shows just the icon and its name.
ItemViewResultParameter ItemViewResultParameter::Activated(int32_t drawingId) {
  return {.iconData = IconOf::Drawing(drawingId)};
}

// Takes the level before the upgrade and works out the one reached. From 3 to 4, the icon is that
// of 4 and the benefits compare 3 with 4. If there is no next level, the given one is shown alone.
ItemViewResultParameter ItemViewResultParameter::Upgraded(const IDrawingItemConfig& former) {
  const IDrawingItemConfig* next = NextLevelOf(former);
  const IDrawingItemConfig& reached = next ? *next : former;
  ItemBenefitIncreaseData benefits = BenefitsToNextLevel(former);
  // BenefitsToNextLevel filled in the lock levels of the former level, but the window shows the
  // state after the upgrade.
  benefits.lcokLevel = LockLevelsOf(reached);
  return {.iconData = IconOf::Item(reached.GetItemInternalId()), .benefitInc = std::move(benefits)};
}

class ItemViewSuccessComponent : public Part<ItemViewResultParameter> {
 public:
  using Self = ItemViewSuccessComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane body = part.Column();
    Pane stage = body.Stage().Size(0, 210);
    stage.Part(BIND(_baseIcon, "p_avatar_item")).Size(130, 130).At(Edge::Top, {0, 14});
    stage.Row()
        .On("sp_panel_dark")
        .Size(420, 50)
        .At(Edge::Bottom, {0, 10})
        .Heading(BIND(_nameText, "p_text_name"));
    body.Part(BIND(_benefitInc));
    // The caption is empty here because OnFeed writes the caller's finished text into
    // operationText.
    Pane button = body.Button(BIND(operationButton, "p_btn_operatiion"), "", &Self::OnOperationCallBack);
    button.Green().Size(240, 64).Caption(BIND(operationText, "p_text_operatiion"));
    body.Text("id_tap_to_close").Name("p_text_continue").Centered().Small();
  }

 private:
  void OnFeed(const ItemViewResultParameter& result) override {
    SetVisible(_baseIcon, result.iconData != nullptr);
    if (result.iconData) {
      _baseIcon->FeedData(result.iconData);
      _nameText->SetText(result.iconData->GetName());
    }
    operationText->SetText(result.buttonString);
    SetVisible(operationButton, static_cast<bool>(result.buttonCallBack));
    SetVisible(_benefitInc, result.benefitInc.has_value());
    // The result is const, so the benefits are copied before the flag is changed and then moved
    // into the part.
    if (auto benefits = result.benefitInc) {
      // By the time this window opens, the left side is the level the item had before, not its
      // present one.
      benefits->leftIsNow = false;
      _benefitInc->Feed(std::move(*benefits));
    }
  }

  void OnOperationCallBack() {
    // The callback is copied first, so it stays alive even if the action changes or closes what
    // holds it. The action runs before the window closes. Closing names the forge window because,
    // of the three functions above, only Forged sets a callback.
    if (const auto action = Item().buttonCallBack) {
      action();
      CloseWindow<ItemViewForgeUIMediator>();
    }
  }

  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _nameText;
  Ref<ItemBenefitIncreaseComponent> _benefitInc;
  Ref<engine::Button> operationButton;
  Ref<engine::Text> operationText;
};

class ItemViewResultWindow : public Window<ItemViewResultParameter> {
 public:
  using Self = ItemViewResultWindow;
  static void Describe(WindowDescription<Self>& window) {
    // The click belongs to the column around the whole body, so a tap outside the button closes
    // the window.
    window.Column().OnClick(&Self::CloseSelf).Name("p_btn_continue").Part(BIND(_itemView, "p_common"));
  }

 private:
  void OnOpen(const ItemViewResultParameter& given) override { _itemView->Feed(given); }

  Ref<ItemViewSuccessComponent> _itemView;
};

class ItemViewForgeUIMediator : public ItemViewResultWindow {
 public:
  static void Describe(WindowDescription<ItemViewForgeUIMediator>& window) {
    window.Base<ItemViewResultWindow>().Popup("banner_craft_success").Sample([] {
      // The empty lambda still counts as a callback, so the sample shows the button too.
      return ItemViewResultParameter::Forged(SampleLevel(), Utils::I18N("id_uppercase_insert"), [] {});
    });
  }
};

class ItemViewUnlockUIMediator : public ItemViewResultWindow {
 public:
  static void Describe(WindowDescription<ItemViewUnlockUIMediator>& window) {
    window.Base<ItemViewResultWindow>().Popup("banner_activate_success").Sample([] {
      return ItemViewResultParameter::Activated(ConfigRefer::ItemDrawingConfig().s2i("drawing_war_badge"));
    });
  }
};

class ItemViewUpgradeUIMediator : public ItemViewResultWindow {
 public:
  static void Describe(WindowDescription<ItemViewUpgradeUIMediator>& window) {
    window.Base<ItemViewResultWindow>().Popup("banner_upgrade_success").Sample([] {
      return ItemViewResultParameter::Upgraded(SampleLevel());
    });
  }
};

REGISTER_PART(ItemViewSuccessComponent);
REGISTER_WINDOW(ItemViewForgeUIMediator);
REGISTER_WINDOW(ItemViewUnlockUIMediator);
REGISTER_WINDOW(ItemViewUpgradeUIMediator);
