// ResourceDecomposeUIMediator: how many units of a composite resource are taken apart.
// ResourceDecomposeConfirmUIMediator: what that gives back.
#include "data/config/resources.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/economy/composition/parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/kit.h"
#include "net/requests/city.h"

// Takes units of a resource apart in two steps. The first window lets the player choose a count
// from 0 to what he owns and passes it on in the parameter of the second, which lists what comes
// back and sends the request after a confirmation. The gains are worked out here from the
// resource's CombineReq, in full for each unit. Until the confirmation nothing is taken.
class ResourceDecomposeUIMediator : public Window<ResourceDecomposeParameter> {
 public:
  using Self = ResourceDecomposeUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ResourceDecomposeParameter& given) override;
  void ShowOwned();
  void OnCountChanged(int64_t count) { BrimGUIUtils::ButtonEnable(*_btnSplit, count > 0); }
  void OnSplitClicked();

  Ref<engine::Text> _title;
  Ref<engine::Image> _icon;
  Ref<engine::Text> _owned;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Button> _btnSplit;
};
REGISTER_WINDOW(ResourceDecomposeUIMediator);

void ResourceDecomposeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("").Title(BIND(_title, "p_text_title")).Sample([] {
    return ResourceDecomposeParameter{ConfigRefer::ResourceMainConfig().s2i("resource_light_weapon_t1")};
  });
  window.Stage().Size(0, 180).Image(BIND(_icon, "p_icon_resource"));
  window.Column().Centered().Text(BIND(_owned, "p_text_own"));
  window.Part(BIND(_slider, "p_group_slider"));
  window.Foot().Button(BIND(_btnSplit, "p_btn_split"), "id_uppercase_dismantle", &Self::OnSplitClicked);
}

void ResourceDecomposeUIMediator::OnOpen(const ResourceDecomposeParameter& given) {
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(given.i_resource);
  // Without the resource there is nothing to show or count, so the window closes before it listens
  // to anything.
  if (resource == nullptr) {
    CloseSelf();
    return;
  }
  _title->SetText(resource->LocName());
  ShowSprite(_icon, resource->IconPath());
  // Sets up slider and button once by hand; after that the events below keep them current.
  ShowOwned();
  Listen().Event<GoodsChangedEvent>(&Self::ShowOwned);
  Listen().On(_slider->valueChanged, &Self::OnCountChanged);
}

// Runs on opening and again on each change of goods, so the limit of the slider follows the stock.
void ResourceDecomposeUIMediator::ShowOwned() {
  const int64_t owned = ModuleRefer::ResourceModule().GetResourceAmount(Given().i_resource);
  _owned->SetText(Utils::I18N("id_own_num", "1", AmountFormat::Short(owned)));
  // Offers everything that is owned: with 40 in stock the range is 0 to 40 and the offered count
  // is 40.
  _slider->SetupFor(Given().i_resource, owned, 0, owned);
  // Called directly, so the button is right even if setting up the slider reports no change. With
  // nothing in stock the count is 0 and the button goes off.
  OnCountChanged(_slider->CurCount());
}

void ResourceDecomposeUIMediator::OnSplitClicked() {
  // The confirmation window doesn't check its count, so a count of 0 has to be stopped here.
  if (_slider->CurCount() > 0) {
    Open<ResourceDecomposeConfirmUIMediator>(
        {.i_resource = Given().i_resource, .count = _slider->CurCount()});
  }
}

// One line of the gains, with the amount already multiplied by the number of units.
struct ResourceDecomposeItemData {
  int32_t i_resource = 0;
  int64_t amount = 0;
};

class ResourceDecomposeItemCell : public Part<ResourceDecomposeItemData> {
 public:
  using Self = ResourceDecomposeItemCell;
  static void Describe(WindowDescription<Self>& cell) {
    Pane row = cell.CardRow();
    row.Image(BIND(_icon, "p_icon_gain")).Size(56, 56);
    row.Text(BIND(_name, "p_text_gain"));
    row.Text(BIND(_amount, "p_value_gain")).Bold().AlignRight();
  }

 private:
  void OnFeed(const ResourceDecomposeItemData& item) override {
    // For an unknown resource the row stays without icon, name and amount.
    if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(item.i_resource)) {
      ShowSprite(_icon, resource->IconPath());
      _name->SetText(resource->LocName());
      _amount->SetText(AmountFormat::Short(item.amount));
    }
  }

  Ref<engine::Image> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _amount;
};
REGISTER_PART(ResourceDecomposeItemCell);

class ResourceDecomposeConfirmUIMediator : public Window<ResourceDecomposeConfirmParameter> {
 public:
  using Self = ResourceDecomposeConfirmUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ResourceDecomposeConfirmParameter& given) override;
  // The gains are shown only after the request is answered. That step is tied to the resource
  // module and carries its own copy of the gains, so it doesn't depend on this window still being
  // there. The closing step is tied to the window and closes all popups, the one with the slider
  // included.
  void OnSplitClicked() {
    SendRequest(CitySplitResourceParameter(Given().i_resource, Given().count), _btnSplit)
        .Then(&ModuleRefer::ResourceModule(),
              [gains = _resourceDict] { Open<HudItemCollectionMediator>(gains); })
        .Then(this, [] { UIManager::Instance().CloseAll(UIMediatorType::Popup); });
  }

  Ref<engine::Image> _icon;
  Ref<engine::Text> _name;
  Ref<PartList> _gains;
  Ref<engine::Button> _btnSplit;
  // Filled by OnOpen along with the visible rows, so the collection window later shows the same
  // amounts; they don't come from the server's answer.
  HudItemCollectionParameter _resourceDict;
};
REGISTER_WINDOW(ResourceDecomposeConfirmUIMediator);

void ResourceDecomposeConfirmUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_dismantle").Sample([] {
    return ResourceDecomposeConfirmParameter{
        .i_resource = ConfigRefer::ResourceMainConfig().s2i("resource_light_weapon_t1"), .count = 3};
  });
  Pane row = window.Row();
  row.Stage().Size(130, 130).Image(BIND(_icon, "p_icon_resource"));
  row.Heading(BIND(_name, "p_text_name"));
  window.Text("resource_decompose_gains");
  window.Repeat<ResourceDecomposeItemCell>(BIND(_gains, "p_gains"));
  window.Foot()
      .Button(BIND(_btnSplit, "p_btn_confirm_split"), "id_uppercase_confirm", &Self::OnSplitClicked)
      .Red();
}

void ResourceDecomposeConfirmUIMediator::OnOpen(const ResourceDecomposeConfirmParameter& given) {
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(given.i_resource);
  if (resource == nullptr) {
    CloseSelf();
    return;
  }
  ShowSprite(_icon, resource->IconPath());
  _name->SetText(Format("{0} {1}", AmountFormat::Whole(given.count), resource->LocName()));
  // Emptied first, or a second opening would add its gains to those of the one before.
  _resourceDict = {};
  std::vector<ResourceDecomposeItemData> gains;
  // For 3 units of a resource that needs 20 of one thing and 5 of another, this gives 60 and 15.
  // The product is 64 bits wide, because the count is.
  for (const auto& [id, each] : resource->CombineReq) {
    gains.push_back({id, each * given.count});
    _resourceDict.AddResource(id, each * given.count);
  }
  _gains->SetItems(gains);
}
