// AssetManagerMediator: a developer's window that lists what is loaded, how often it is held, and why.
#include "base/format.h"
#include "engine/ui/widgets.h"
#include "framework/assets/asset_bundle_cache.h"
#include "framework/assets/asset_manager.h"
#include "framework/ui/base_component.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"

/// One asset or bundle.
class AssetInfoElement : public BaseComponent {
 public:
  using Self = AssetInfoElement;

  /// Takes an AssetCacheRefInfo.
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void AddText(std::string_view title, std::string_view content);

  // A hidden line of text that AddText clones for its output; it is never filled itself.
  Ref<engine::Text> _template;
};

// Lists the manager's assets and then the loader's bundles, one cloned row for each record.
// Opening the window loads nothing into the list: rows are added when Refresh is pressed.
class AssetManagerMediator : public UIMediator {
 public:
  using Self = AssetManagerMediator;

  void OnOpen(const std::shared_ptr<UIParameter>&) override {}
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnRefresh();
  void OnExit();
  void AddAssetInfo(const AssetCacheRefInfo& info);

  // The hidden row from which AddAssetInfo makes its copies, placed under _dataRoot.
  Ref<AssetInfoElement> _template;
  Ref<engine::Button> _refresh;
  Ref<engine::Button> _exit;
  Ref<engine::SceneObject> _dataRoot;
};

REGISTER_WINDOW(AssetManagerMediator);
REGISTER_PART(AssetInfoElement);

void AssetInfoElement::Describe(WindowDescription<Self>& part) {
  // Hidden, so that the pattern itself does not appear as an empty line among its copies.
  part.On("sp_card").Text(BIND(_template, "p_text_line")).Small().Hidden();
}

void AssetInfoElement::OnFeedData(const DataObject& data) {
  // Data of another type comes back as null, and the element then stays without lines.
  const auto info = data.As<AssetCacheRefInfo>();
  if (info == nullptr) {
    return;
  }
  AddText("type", "Asset cache");
  AddText("asset path", info->assetPath);
  AddText("ref", std::to_string(info->refCount));
  // An asset with three reasons gets three lines here, and one without reasons gets none.
  for (const std::string& reason : info->reasons) {
    AddText("reason", reason);
  }
}

// Clones the object that carries the template text and puts it below this element. The copy is
// switched on because its pattern is hidden. The title "ref" with the content "2" reads "    ref:
// 2".
void AssetInfoElement::AddText(std::string_view title, std::string_view content) {
  engine::SceneObject& line = engine::Instantiate(_template->Object(), &Place());
  line.SetActive(true);
  line.Get<engine::Text>()->SetText(Format("    {0}:   {1}", title, content));
}

void AssetManagerMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("Assets").Size(1100, 640);
  Pane assets = window.Scroll().Column(BIND(_dataRoot, "p_group_data"));
  assets.Part(BIND(_template, "p_panel_asset")).Hidden();
  Pane foot = window.Foot();
  foot.Button(BIND(_refresh, "p_btn_refresh"), "Refresh", &Self::OnRefresh);
  foot.Button(BIND(_exit, "p_btn_exit"), "Exit", &Self::OnExit);
}

void AssetManagerMediator::OnRefresh() {
  for (const AssetCacheRefInfo& info : AssetManager::Instance().DumpAssetRefCount()) {
    AddAssetInfo(info);
  }
  for (const AssetCacheRefInfo& info : AssetLoaderManager::Instance().BundleLoader().DumpBundleInfo()) {
    AddAssetInfo(info);
  }
}

void AssetManagerMediator::AddAssetInfo(const AssetCacheRefInfo& info) {
  engine::SceneObject& row = engine::Instantiate(_template->Object(), &_dataRoot->Place());
  row.SetActive(true);
  // The record is copied into shared ownership because info refers to an element of a temporary
  // list, which is gone once the loop in OnRefresh ends.
  row.Get<AssetInfoElement>()->FeedData(std::make_shared<AssetCacheRefInfo>(info));
}

void AssetManagerMediator::OnExit() {
  // RuntimeId tells the manager which open window to close.
  UIManager::Instance().Close(RuntimeId);
}
